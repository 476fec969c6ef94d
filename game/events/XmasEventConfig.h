#pragma once
#include "game/events/Tasks.h"

namespace Engine {
struct AudioClip;
}
namespace Tovan::Kz {
struct AccumulateReward {
    int64_t spinNumber = 0;
    string reward;
    static void Describe(Engine::TypeBuilder<AccumulateReward>& type);
};
struct XmasEventConfig : Engine::Asset {
    int64_t playTime = 1'209'600, claimTime = 86'400; // seconds
    vector<TaskMember> dailyTasks, permanentTasks;
    vector<string> rewards; // one for each slot of the wheel
    vector<int> spinRatios; // their weights
    vector<AccumulateReward> accumulateRewards;
    Ref<Engine::AudioClip> soundHighlight, soundWon;
    int64_t MaxAccumulate() const; // turns that count towards gifts
    static void Describe(Engine::TypeBuilder<XmasEventConfig>& type);
};
} // namespace Tovan::Kz
