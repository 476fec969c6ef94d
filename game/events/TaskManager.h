#pragma once
#include "game/core/SavableManager.h"
#include "game/events/ITaskManager.h"

namespace Tovan::Kz {
// The challenge event has not begun.
class TaskManager : public KzMono, public ITaskManager {
public:
    void Init(IApp&) override {}
    void StartUp() override {}
    void Cleanup() override {}
    const vector<TaskInfo>& TaskInfos() const override { return taskInfos; }
    const TaskConfig* Config() const override { return _config.Get(); }
    int TaskGroupIndex() const override { return -1; }
    bool IsInPlayTime() const override { return false; }
    int64_t TimeEndSeason() const override { return 0; }
    int64_t TimeNextSeason() const override { return 0; }
    void SaveProgress() override {}
    void ClaimTaskMember(const TaskInfo&) override {}
    bool IsGroupComplete() const override { return false; }
    void ClaimGroupTaskRewards() override {}
    bool CanReceiveRewards() const override { return false; }
    string GetName(TaskEnum) const override { return {}; }
    void SetNewCompleteTask(bool) override {}
    bool HasNewCompleteTask() const override { return false; }
    bool IsEnable() const override { return false; }
    static void Describe(Engine::TypeBuilder<TaskManager>& type);

private:
    Ref<TaskConfig> _config;
    vector<TaskInfo> taskInfos;
};
} // namespace Tovan::Kz
