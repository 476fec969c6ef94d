#pragma once
#include <map>
#include <string>
#include <vector>

#include "platform/Platform.h"

namespace Tovan {
// What an economy of several worlds tells the shell, for support and for reminders. This game has none.
struct IWorlds {
    struct Report {
        int index = 0;
        Platform::Path file;
        std::map<std::string, std::string> statistics;
    };
    struct Reminders { // seconds until there is money enough for it; 0: no reminder
        double nextMachine = 0, nextPrestige = 0;
    };
    virtual ~IWorlds() = default;
    virtual bool IsSavingBlocked() const = 0;
    virtual std::vector<Report> Reports() const = 0;
    virtual Reminders GetReminders() const = 0;
    static inline IWorlds* Instance = nullptr;
};
} // namespace Tovan
