#include "game/events/Tasks.h"

#include "engine/drawing/Pictures.h"
#include "engine/types/Format.h"
#include "foundation/Logger.h"
#include "game/core/GetStats.h"
#include "platform/Preferences.h"
#include "platform/Services.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void TaskInfo::Describe(TypeBuilder<TaskInfo>& type) {
    type.Field("Index", &TaskInfo::Index)
        .Field("IsCompleted", &TaskInfo::IsCompleted)
        .Field("IsClaimed", &TaskInfo::IsClaimed)
        .Field("IsEnabled", &TaskInfo::IsEnabled)
        .Field("Progress", &TaskInfo::Progress)
        .Field("Milestone", &TaskInfo::Milestone);
}
void TaskMember::Describe(TypeBuilder<TaskMember>& type) {
    type.Field("type", &TaskMember::_type)
        .Field("milestone", &TaskMember::_milestone)
        .Field("displayIcon", &TaskMember::displayIcon)
        .Field("rewards", &TaskMember::rewards);
}

int64_t TaskMember::RewardNumber() const {
    return rewards.empty() ? 0 : Engine::ParseNumber<int64_t>(rewards[0]).value_or(0);
}
bool IsAboutMoney(TaskEnum kind) {
    return kind == TaskEnum::SpendMoney || kind == TaskEnum::CollectMoney;
}
const char* DoneOnceMark(TaskEnum kind) {
    return kind == TaskEnum::ReadFossilInformation ? "ReadFossilInformation"
           : kind == TaskEnum::VisitMuseumList     ? "VisitMuseumList"
                                                   : nullptr;
}
void MarkDoneOnce(TaskEnum kind) {
    if (const char* mark = DoneOnceMark(kind)) Platform::Services::now->preferences->SetInt(mark, 1);
}
int64_t RoundMilestone(int64_t amount) {
    if (amount <= 0) return 0;
    int64_t power = 1'000'000;
    while (power > amount) power /= 10;
    return amount / power * power;
}
vector<TaskInfo> CreateRecords(const vector<TaskMember>& tasks, std::optional<int64_t> moneyUnit) {
    vector<TaskInfo> records;
    for (const TaskMember& task : tasks) {
        int64_t milestone = task._milestone;
        if (moneyUnit && IsAboutMoney(task._type)) milestone = RoundMilestone(milestone * *moneyUnit);
        records.push_back({.Index = int(records.size()), .IsEnabled = true, .Milestone = milestone});
    }
    return records;
}
void GiveReward(GetStats& stats, const string& reward, const Engine::Asset& source) {
    try {
        stats.ReceiveRewards(reward);
    } catch (const std::exception& error) {
        Logger::Error("Reward", "{0}: {1}: {2}", source.name, reward, error.what());
    }
}
} // namespace Tovan::Kz
