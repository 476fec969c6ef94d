#pragma once
#include "game/core/CurrencyActions.h"
#include "game/core/UpgradeAction.h"
#include "game/events/Tasks.h"

namespace Tovan::Kz {
class SavableManager;
struct ClaimGPRewardAction;
struct CraftClothAction;
struct DigAction;
struct OpenBoxAction;
struct PlacePieceAction;
struct PopupShownAction;
struct UpgradeClothAction;

// Joins what designers say of a task with its record, listens to the deeds that it asks for and counts them there.
// Nothing counts while the trusted time is unknown.
class TaskCounter : public Engine::Object { // so that the bus passes it over once it is gone
public:
    TaskCounter(SavableManager& owner, const TaskMember& task, TaskInfo& info, bool& hasProgress)
        : owner(owner), task(task), Info(info), hasProgress(hasProgress) {}
    void Init(); // counts from now on, unless the task is complete or closed
    void UnBind();
    void SetProgress(int64_t value);

    template <class T> T* Get() const; // for Listen
private:
    void Bind();
    void Follow(bool on);
    void CheckInstantlyCompletedTask();
    void CheckCompleted();
    void MarkDone();
    void IncProgress(int64_t value) { SetProgress(Info.Progress + value); }

    void Increase1Progress() { IncProgress(1); }
    void OnPiecePlaced(const PlacePieceAction& placed);
    void OnDig(const DigAction& dig);
    void OnCurrencyChanged(const CurrencyChangeAction& change);
    void OnUpgraded(const UpgradeAction& upgrade);
    void OnBoxOpenned(const OpenBoxAction& opened);
    void OnClothCrafted(const CraftClothAction& crafted);
    void OnClothUpgraded(const UpgradeClothAction& upgraded);
    void OnPopupShown(const PopupShownAction& shown);
    void OnGPRewardClaimed(const ClaimGPRewardAction& claimed);
    void OnGPPointChange();

    SavableManager& owner; // of the record
    const TaskMember& task;
    TaskInfo& Info;
    bool& hasProgress; // that isn't saved yet
    bool hasBinded = false;
};

// The tasks that a player has in one place: their records, as they are saved, and who counts for them.
class TaskList {
public:
    explicit TaskList(SavableManager& owner) : owner(owner) {}
    const vector<TaskInfo>& Infos() const { return infos; }
    bool IsEmpty() const { return infos.empty(); }
    // Nobody counts for them yet. A record without a task is left out.
    void Set(vector<TaskInfo> records, const vector<TaskMember>& members);
    void Clear() { Set({}, *tasks); }
    void Init(); // counts for all that are open; what nobody can do any more is left out
    void UnBind();
    void Close(); // what isn't complete by now stays so

    // The task whose reward is due now; none if it was claimed before or isn't complete. It is never due again.
    const TaskMember* Claim(int index);
    vector<int> Claimable() const; // all that are complete and not claimed
    // Once a second. Progress comes with every stroke of the shovel: it is saved here, a complete task at once.
    void KeepUp();

private:
    TaskEnum KindOf(const TaskInfo& info) const { return (*tasks)[std::size_t(info.Index)]._type; }
    bool IsOver(const TaskInfo& info) const; // nobody can do that much any more
    void AskForWhatIsLeft();

    SavableManager& owner;
    vector<TaskInfo> infos;
    bool hasProgress = false;
    static inline const vector<TaskMember> noTasks;
    const vector<TaskMember>* tasks = &noTasks;
    vector<std::unique_ptr<TaskCounter>> counters;
};
} // namespace Tovan::Kz
