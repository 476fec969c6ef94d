#pragma once
#include <optional>

#include "app/ActionService.h"
#include "engine/types/EnumNames.h"
#include "foundation/Secured.h"

namespace Engine {
struct Asset;
struct Sprite;
} // namespace Engine
namespace Tovan::Kz {
// What tasks count. Saves and configurations hold the numbers, analytics the names.
enum class TaskEnum {
    CompleteMainFossils = 0,
    BuildPodium = 1,
    DigTiles = 2,
    SellTickets = 3,
    SpendMoney = 4,
    CleanFossils = 5,
    LeadGroupsOfVisitors = 6,
    HireWorker = 10,
    CollectTips = 11,
    WatchAds = 12,
    OpenBoxes = 13,
    OpenSmallBox = 14,
    OpenBigBox = 15,
    OpenPassBox = 16,
    OpenPremiumPassBox = 17,
    DailyLogin = 18,
    SpendNDiamonds = 19,
    OpenNewGallery = 20,
    SalvageItems = 21,
    UnlockDecorateItems = 22,
    MakeIAP = 23,
    InviteNHelper = 24,
    UnlockNPose = 25,
    UpgradeNTimes = 26,
    ResearchNTimes = 27,
    CollectMoney = 28,
    Spin = 29,
    ReadFossilInformation = 30,
    VisitMuseumList = 31,
    ClaimDiggingPassReward = 32,
    ClaimPremiumDiggingPassReward = 33,
    ReachDiggingPassRank = 34,
    CompleteGallery = 35
};
constexpr auto& Names(TaskEnum) {
    return Engine::namesBetween<TaskEnum::CompleteMainFossils, TaskEnum::CompleteGallery>;
}

// The progress of one task, as it is saved.
struct TaskInfo {
    int Index = 0; // of its definition in the configuration
    bool IsCompleted = false, IsClaimed = false, IsEnabled = false;
    SecuredLong Progress, Milestone;
    static void Describe(Engine::TypeBuilder<TaskInfo>& type);
};
// What designers say of a task.
struct TaskMember {
    TaskEnum _type = TaskEnum::CompleteMainFossils;
    SecuredLong _milestone;
    Ref<Engine::Sprite> displayIcon;
    vector<string> rewards;       // their owner says how they are read
    int64_t RewardNumber() const; // the first one, where events pay in points or coins of their own
    static void Describe(Engine::TypeBuilder<TaskMember>& type);
};

bool IsAboutMoney(TaskEnum kind);        // such tasks ask the more, the richer the player is
const char* DoneOnceMark(TaskEnum kind); // the preference that remembers tasks which are done once for ever
void MarkDoneOnce(TaskEnum kind);
int64_t RoundMilestone(int64_t amount); // 34.5 million to 34 million, 3,456 to 3,000
// An open record for each task, in order. Milestones of money count in units of what the player earns; without a unit
// they stand as they are written.
constexpr int64_t leastMoneyUnit = 200;
vector<TaskInfo> CreateRecords(const vector<TaskMember>& tasks, std::optional<int64_t> moneyUnit);

// What a configuration promises. One wrong text is an error line and holds up nothing else.
void GiveReward(GetStats& stats, const string& reward, const Engine::Asset& source);

struct TaskMemberChangeAction : IAction {
    const TaskInfo* Info = nullptr;
};
struct TaskMemberCompleteAction : IAction { // once, when the milestone is reached
    TaskEnum Type = TaskEnum::CompleteMainFossils;
};
} // namespace Tovan::Kz
