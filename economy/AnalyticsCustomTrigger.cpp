#include "economy/AnalyticsCustomTrigger.h"

#include "app/Settings.h"
#include "app/storage/GameSettings.h"

namespace Tovan {
static constexpr const char* progressKey = "analytics-recent-progress";

void AnalyticsCustomTrigger::Trigger::Setup() {
    condition.Setup();
    if (condition.Valid()) condition.Changed.Add(this, &Trigger::OnChanged);
}
void AnalyticsCustomTrigger::Trigger::TearDown() {
    condition.Changed.Remove(this, &Trigger::OnChanged);
    condition.TearDown();
}
void AnalyticsCustomTrigger::Trigger::Describe(Engine::TypeBuilder<Trigger>& type) {
    type.Field("category", &Trigger::category).Field("name", &Trigger::name).Field("condition", &Trigger::condition);
}

void AnalyticsCustomTrigger::Setup() {
    for (Trigger& trigger : triggers) {
        trigger.Setup();
        trigger.Changed.Add(this, &AnalyticsCustomTrigger::OnTriggerChanged);
    }
    for (Trigger& trigger : lteTriggers) trigger.Setup();
}
void AnalyticsCustomTrigger::TearDown() {
    for (Trigger& trigger : triggers) {
        trigger.TearDown();
        trigger.Changed.Remove(this, &AnalyticsCustomTrigger::OnTriggerChanged);
    }
    for (Trigger& trigger : lteTriggers) trigger.TearDown();
}
void AnalyticsCustomTrigger::OnTriggerChanged(Trigger& trigger) {
    if (trigger.Meets() && trigger.Category() == "Progress") SetRecentProgress(trigger.Name());
}
std::string AnalyticsCustomTrigger::RecentProgress() {
    return Settings::UniversalSettings().Get(progressKey, std::string("nan"));
}
void AnalyticsCustomTrigger::SetRecentProgress(const std::string& progress) {
    Settings::UniversalSettings().Set(progressKey, progress);
}
void AnalyticsCustomTrigger::Describe(Engine::TypeBuilder<AnalyticsCustomTrigger>& type) {
    type.Base<Asset>()
        .Field("triggers", &AnalyticsCustomTrigger::triggers)
        .Field("lteTriggers", &AnalyticsCustomTrigger::lteTriggers);
}
REGISTER_TYPE(AnalyticsCustomTrigger);
} // namespace Tovan
