#pragma once
#include "game/core/SavableManager.h"
#include "game/events/ITaskManager.h"
#include "game/events/SeasonClock.h"
#include "game/events/TaskCounter.h"

namespace Tovan::Kz {
struct PlacePieceAnimDoneAction;

// Runs the challenge event, season by season on the trusted time. It sleeps while there is a season pass; the names of
// tasks are asked of it all the same.
class TaskManager : public SavableManager, public ITaskManager {
public:
    TaskManager() : tasks(*this) {}
    string Key() const override { return "TaskManager"; }
    void Init(IApp& app) override;
    void StartUp() override;
    void Cleanup() override;
    void OnDisable() override { tasks.UnBind(); }
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override;

    const vector<TaskInfo>& TaskInfos() const override { return tasks.Infos(); }
    const TaskConfig* Config() const override { return config.Get(); }
    int TaskGroupIndex() const override { return taskGroupIndex; }
    bool IsInPlayTime() const override { return isInPlayTime; }
    int64_t TimeEndSeason() const override;
    int64_t TimeNextSeason() const override;
    void SaveProgress() override;
    void ClaimTaskMember(const TaskInfo& taskInfo) override;
    bool IsGroupComplete() const override;
    void ClaimGroupTaskRewards() override;
    bool CanReceiveRewards() const override { return !tasks.Claimable().empty() || IsGroupComplete(); }
    string GetName(TaskEnum type) const override;
    void SetNewCompleteTask(bool value) override;
    bool HasNewCompleteTask() const override { return hasNewCompleteTask; }
    bool IsEnable() const override { return actions && isEnable; }
    static void Describe(Engine::TypeBuilder<TaskManager>& type);

private:
    void Listen(bool on);
    void OnPiecePlaced(const PlacePieceAnimDoneAction& placed);
    void OnNewSecond();
    void SetupTimePoint();
    void FollowSeasons();
    void CloseSeason();
    void ShowGroup(int index); // with new tasks
    void ShowGroup(int index, vector<TaskInfo> records);
    void InitTask();
    void Grant(const vector<string>& rewards);

    Ref<TaskConfig> config;
    IActionService* actions = nullptr; // none while the event sleeps
    SeasonClock clock;
    bool isEnable = false, isInPlayTime = true, hasNewCompleteTask = false;
    int taskGroupIndex = -1, season = -1;
    TaskList tasks; // of the current group
};
} // namespace Tovan::Kz
