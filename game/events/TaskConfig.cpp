#include "game/events/TaskConfig.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void TaskGroup::Describe(TypeBuilder<TaskGroup>& type) {
    type.Field("taskList", &TaskGroup::_taskList).Field("rewards", &TaskGroup::_rewards);
}
const TaskGroup* TaskConfig::GetTaskGroup(int index) const {
    return index >= 0 && index < int(taskGroups.size()) ? &taskGroups[std::size_t(index)] : nullptr;
}
const TaskMember* TaskConfig::GetTaskMember(int taskGroupIndex, int index) const {
    const TaskGroup* group = GetTaskGroup(taskGroupIndex);
    return group && index >= 0 && index < int(group->_taskList.size()) ? &group->_taskList[std::size_t(index)]
                                                                       : nullptr;
}
vector<TaskInfo> TaskConfig::CreateTaskInfos(int taskGroupIndex, int64_t ticketValue) const {
    const TaskGroup* group = GetTaskGroup(taskGroupIndex);
    if (!group) return {};
    return CreateRecords(group->_taskList, ticketValue > 0 ? ticketValue : leastMoneyUnit);
}
void TaskConfig::Describe(TypeBuilder<TaskConfig>& type) {
    type.Base<Asset>()
        .Field("playTime", &TaskConfig::playTime)
        .Field("restTime", &TaskConfig::restTime)
        .Field("taskGroups", &TaskConfig::taskGroups);
}
REGISTER_TYPE(TaskConfig);
} // namespace Tovan::Kz
