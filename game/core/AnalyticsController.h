#pragma once
#include "game/core/EventsAction.h"
#include "monetisation/Analytics.h"

namespace Tovan::Kz {
struct TaskMemberCompleteAction;

// Hands the game's events on to analytics. Steps of the story and digging sites count as levels, too.
class AnalyticsController : public KzMono {
public:
    enum class LevelEvent { StartSite, EndSite, StartTutorial, EndTutorial };
    enum class LevelMode { tutorial, diggingsite };
    void Setup(); // once the services are there
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<AnalyticsController>& type);

private:
    void OnComplete(const EventsAction& action);
    void OnTaskComplete(const TaskMemberCompleteAction& action);
    void LogEventCostCenter(LevelEvent type, string_view name);
    vector<Analytics::Analytics::Level> ReachedLevels() const;
    IActionService* actionService = nullptr;
};
} // namespace Tovan::Kz
