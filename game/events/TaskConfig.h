#pragma once
#include "game/events/Tasks.h"

namespace Tovan::Kz {
struct TaskGroup {
    vector<TaskMember> _taskList;
    vector<string> _rewards; // once the whole group is claimed
    static void Describe(Engine::TypeBuilder<TaskGroup>& type);
};
class TaskConfig : public Engine::Asset {
public:
    int64_t PlayTime() const { return playTime; }
    int64_t RestTime() const { return restTime; }
    const TaskGroup* GetTaskGroup(int index) const; // none outside the list
    const TaskMember* GetTaskMember(int taskGroupIndex, int index) const;
    vector<TaskInfo> CreateTaskInfos(int taskGroupIndex, int64_t ticketValue) const; // all open
    static void Describe(Engine::TypeBuilder<TaskConfig>& type);

private:
    int64_t playTime = 172'800, restTime = 172'800; // seconds
    vector<TaskGroup> taskGroups;
};
} // namespace Tovan::Kz
