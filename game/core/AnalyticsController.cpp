#include "game/core/AnalyticsController.h"

#include "foundation/Logger.h"
#include "foundation/StringUtils.h"
#include "game/core/GlobalVar.h"
#include "game/digging/IRegionManager.h"
#include "game/events/Tasks.h"
#include "game/story/IStoryManager.h"
#include "monetisation/Analytics.h"
#include "monetisation/AnalyticsClients.h"

namespace Tovan::Kz {
void AnalyticsController::Setup() {
    actionService = Get<IActionService>();
    Analytics::Analytics::Levels = [this] { return ReachedLevels(); };
    actionService->Subscribe<EventsAction>(this, &AnalyticsController::OnComplete);
    actionService->Subscribe<TaskMemberCompleteAction>(this, &AnalyticsController::OnTaskComplete);
}
void AnalyticsController::OnDisable() {
    if (!actionService) return;
    actionService->Unsubscribe<EventsAction>(this, &AnalyticsController::OnComplete);
    actionService->Unsubscribe<TaskMemberCompleteAction>(this, &AnalyticsController::OnTaskComplete);
}

void AnalyticsController::OnComplete(const EventsAction& action) {
    bool isStepNumber = action.Name.size() == 1 || action.Name.size() == 2;
    if (isStepNumber) {
        if (action.Type == Events::ReachTutorialX) LogEventCostCenter(LevelEvent::StartTutorial, action.Name);
        if (action.Type == Events::CompleteTutorialX) LogEventCostCenter(LevelEvent::EndTutorial, action.Name);
        return;
    }
    Analytics::Analytics::LogEvent(action.Name);
    if (action.Type == Events::UnlockSiteN) LogEventCostCenter(LevelEvent::StartSite, action.Name);
    if (action.Type == Events::CompleteSiteN) LogEventCostCenter(LevelEvent::EndSite, action.Name);
}
// The number that a name ends with. A step of the story is nothing else; sites go up to 99.
static string LevelText(string_view name, bool isSite) {
    std::size_t length = std::min<std::size_t>(name.size(), 2);
    if (isSite && length == 2 && !(name[name.size() - 2] >= '1' && name[name.size() - 2] <= '9')) length = 1;
    return string(name.substr(name.size() - length));
}
void AnalyticsController::LogEventCostCenter(LevelEvent type, string_view name) {
    bool isSite = type == LevelEvent::StartSite || type == LevelEvent::EndSite;
    bool isStart = type == LevelEvent::StartSite || type == LevelEvent::StartTutorial;
    string level = LevelText(name, isSite), mode = isSite ? "diggingsite" : "tutorial";
    Platform::Parameters parameters{{"level", level}, {"level_mode", mode}};
    if (!isStart) parameters.emplace_back("success", "true");
    Logger::Log<Analytics::Analytics>("{0} NAME {1} LEVEL MODE {2}", isStart ? "LEVEL_START" : "LEVEL_END", level,
                                      mode);
    Analytics::FirebaseAnalytics::LogEventCostCenter(isStart ? "level_start" : "level_end", parameters);
}
vector<Analytics::Analytics::Level> AnalyticsController::ReachedLevels() const {
    return {{"diggingsite", Get<IRegionManager>()->DSOpennedAnalytics()},
            {"tutorial", int(Get<IStoryManager>()->CurrentPlot()) - 1}};
}
void AnalyticsController::OnTaskComplete(const TaskMemberCompleteAction& action) {
    if (GlobalVar::digging_pass_enabled) return; // the challenge event sleeps
    for (auto& [name, task] : Names(TaskEnum{}))
        if (task == action.Type) {
            string event = Engine::Format(Events::CompleteEventTask, StringUtils::ToSnakeCase(name));
            Logger::Log<AnalyticsController>("{0}", event);
            Analytics::Analytics::LogEvent(event);
        }
}
void AnalyticsController::Describe(Engine::TypeBuilder<AnalyticsController>& type) {
    type.Base<KzMono>();
}
REGISTER_TYPE(AnalyticsController);
} // namespace Tovan::Kz
