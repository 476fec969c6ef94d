#include "game/popups/PassTasks.h"

#include "app/Listen.h"
#include "engine/ui/Graphics.h"
#include "foundation/StringUtils.h"
#include "game/core/TimeManager.h"
#include "game/events/GamePass.h"
#include "game/events/ITaskManager.h"

namespace Tovan::Kz::UI {
void GPTaskItem::SetInfo(const TaskInfo& info) {
    TaskRow::SetInfo(info, Get<GamePass>()->Config()->dailyTasks.at(std::size_t(info.Index)));
}
const vector<TaskInfo>& GPTaskItem::Infos() const {
    return Get<GamePass>()->TaskInfos();
}
void GPTaskItem::Claim(const TaskInfo& info) {
    Get<GamePass>()->ClaimDailyTask(info);
}
void GPTaskItem::Describe(Engine::TypeBuilder<GPTaskItem>& type) {
    type.Base<TaskRow>();
}
REGISTER_TYPE(GPTaskItem);

void GPTabTasks::OnEnable() {
    ShowTasks();
    Follow(true);
    UpdateTextTime();
}
void GPTabTasks::OnDisable() {
    Follow(false);
}
void GPTabTasks::Follow(bool on) {
    ListenTo<GPTaskInitAction>(this, on, &GPTabTasks::ShowTasks);
    ListenTo<NewSecondAction>(this, on, &GPTabTasks::UpdateTextTime);
}
void GPTabTasks::ShowTasks() {
    auto* pass = Get<GamePass>();
    vector<TaskInfo> infos = pass->TaskInfos();
    SortTasks(infos, pass->Config()->dailyTasks, *Get<ITaskManager>());
    auto& rows = taskObjs.Show(infos.size(), *taskPrefab, *taskObjParent);
    for (std::size_t i = 0; i < infos.size(); ++i) rows[i]->SetInfo(infos[i]);
}
void GPTabTasks::UpdateTextTime() {
    int64_t rest = Get<GamePass>()->NextTimeResetDailyTask() - TimeManager::ServerSecond();
    textTimeResetTasks->text = StringUtils::ToTextTime(double(rest), ":");
}
void GPTabTasks::Describe(Engine::TypeBuilder<GPTabTasks>& type) {
    type.Base<KzMono>()
        .Field("taskPrefab", &GPTabTasks::taskPrefab)
        .Field("taskObjParent", &GPTabTasks::taskObjParent)
        .Field("textTimeResetTasks", &GPTabTasks::textTimeResetTasks);
}
REGISTER_TYPE(GPTabTasks);
} // namespace Tovan::Kz::UI
