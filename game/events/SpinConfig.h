#pragma once
#include "app/KzMono.h"

namespace Tovan::Kz {
// The lucky wheel.
struct SpinConfig : Engine::Asset {
    int maxFreeToken = 1, maxRewardToken = 5;
    vector<string> rewards;                                       // one for each slot of the wheel
    vector<int> spinRatios;                                       // their weights
    int64_t timeGetFreeSpin = 86'400, timeGetRewardSpin = 14'400; // seconds
    static void Describe(Engine::TypeBuilder<SpinConfig>& type);
};
} // namespace Tovan::Kz
