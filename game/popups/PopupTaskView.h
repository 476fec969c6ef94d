#pragma once
#include "game/events/Tasks.h"
#include "game/hud/PopupBase.h"
#include "ui/views/CanvasListView.h"

namespace Tovan::Kz {
struct ITaskManager;
}
namespace Tovan::Kz::UI {
// The challenge event: a chest, and the tasks that open it.
class PopupTaskView : public PopupBase<DummyData> {
public:
    Tovan::UI::ListData Items() const { return Tovan::UI::MakeListData(listTask); }
    bool IsInPlayTime() const;
    void Setup(DummyData data) override;
    void Cleanup() override;
    static void Describe(TypeBuilder<PopupTaskView>& type);

private:
    void Follow(bool on);
    void SetupData();
    void ShowNewTasks();
    void GetTextTime();
    void OnNewSecond();
    Ref<Tovan::UI::CanvasListView> listView;
    vector<TaskInfo> listTask;
    string TextTime;
};

// One of its tasks. Its data is a copy of the record, renewed with every deed that counts.
class TaskItem : public CanvasViewBase<TaskInfo> {
public:
    bool isMoneyReward() const { return FirstReward().starts_with("gold:"); }
    string Reward() const;
    float CompleteRatio() const;
    string TaskName() const;
    Ref<Engine::Sprite> DisplayIcon() const { return _TaskMember->displayIcon; }
    string CompleteStatus() const;
    void ClaimReward();
    static void Describe(TypeBuilder<TaskItem>& type);

protected:
    void DoSetup() override;
    void DoCleanup() override;

private:
    const string& FirstReward() const;
    void OnTaskChange(const TaskMemberChangeAction& change);
    void Renew(const TaskInfo& info);
    Ref<Transform> rewardTransform;
    const TaskMember* _TaskMember = nullptr;
};

// Its chest.
class GroupTaskItem : public CanvasViewBase<DummyData> {
public:
    float CompleteRatio() const;
    string CompleteStatus() const;
    bool IsComplete() const;
    void ClaimReward();
    static void Describe(TypeBuilder<GroupTaskItem>& type);

protected:
    void DoSetup() override;
    void DoCleanup() override;

private:
    int Claimed() const;
    void Refresh() { TriggerChanged(-1); }
    Ref<Transform> chestTransform;
};
} // namespace Tovan::Kz::UI
