#pragma once
#include "game/events/Tasks.h"

namespace Tovan::Kz {
struct GPReward { // one row of the reward track
    string commonReward, premiumReward;
    static void Describe(Engine::TypeBuilder<GPReward>& type);
};
struct GamePassConfig : Engine::Asset {
    int64_t playTime = 172'800, restTime = 172'800; // seconds
    vector<TaskMember> dailyTasks;
    int64_t pointPerRank = 100;
    vector<GPReward> rewards;
    static void Describe(Engine::TypeBuilder<GamePassConfig>& type);
};
} // namespace Tovan::Kz
