#pragma once
#include "app/KzMono.h"
#include "engine/types/EnumNames.h"

namespace Tovan::Kz {
enum class AchievementEnum {
    OPENED_SLOTS = 0,
    SELL_TICKETS = 1,
    DIG_TILES = 2,
    OPEN_DS = 3,
    COMPLETED_DS = 4,
    COMPLETED_ITEMS = 5,
    SPENT_MONEY = 6,
    UPGRADE_WORKER_NUMBER = 7,
    UPGRADE_TICKET_PRICE = 8,
    UPGRADE_VISITOR = 9,
    UPGRADE_POWER = 10,
    COLLECT_TIPS_GOLD = 11
};
constexpr auto& Names(AchievementEnum) {
    return Engine::namesBetween<AchievementEnum::OPENED_SLOTS, AchievementEnum::COLLECT_TIPS_GOLD>;
}
struct Milestone {
    int64_t milestone = 0, gold = 0, diamond = 0;
    static void Describe(Engine::TypeBuilder<Milestone>& type);
};
struct Achievement {
    string displayedName; // "{}" stands for the milestone
    AchievementEnum type = AchievementEnum::OPENED_SLOTS;
    vector<Milestone> milestones; // rising
    static void Describe(Engine::TypeBuilder<Achievement>& type);
};
class AchievementConfig : public Engine::Asset {
public:
    const vector<Achievement>& Achievements() const { return achievements; }
    const Achievement* GetConfig(AchievementEnum type) const;
    const Milestone* GetNextMilestone(AchievementEnum type, int64_t count) const;
    const Milestone* GetReceivableMilestone(AchievementEnum type, int64_t received, int64_t count) const;
    static void Describe(Engine::TypeBuilder<AchievementConfig>& type);

private:
    vector<Achievement> achievements;
};
} // namespace Tovan::Kz
