#pragma once
#include "economy/LifeCycle.h"
#include "foundation/Conditions.h"

namespace Tovan {
// Remembers how far the player has come: the name of the last condition of category "Progress" that was met.
class AnalyticsCustomTrigger : public Engine::Asset {
public:
    class Trigger {
    public:
        Engine::Event<Trigger&> Changed;
        void Setup(), TearDown();
        bool Meets() const { return condition.Meets(); }
        const std::string& Name() const { return name; }
        const std::string& Category() const { return category; }
        static void Describe(Engine::TypeBuilder<Trigger>& type);

    private:
        void OnChanged() { Changed(*this); }
        std::string category, name;
        ValueCondition condition;
    };
    void Setup(), TearDown();
    static std::string RecentProgress(); // "nan" at first
    static void SetRecentProgress(const std::string& progress);
    static void Describe(Engine::TypeBuilder<AnalyticsCustomTrigger>& type);

private:
    void OnTriggerChanged(Trigger& trigger);
    std::vector<Trigger> triggers, lteTriggers; // those of events are only watched
};
} // namespace Tovan
