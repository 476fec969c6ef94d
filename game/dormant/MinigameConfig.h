#pragma once
#include "game/events/SeasonClock.h"
#include "game/events/Tasks.h"

namespace Tovan::Kz {
class MinigameConfig : public Engine::Asset {
public:
    int64_t PlayTime() const { return playTime; }
    int64_t RestTime() const { return restTime; }
    int64_t StartTime() const { return startTime; }
    string GetRewardCode(int index) const; // empty beyond the last milestone
    static void Describe(Engine::TypeBuilder<MinigameConfig>& type);

private:
    int64_t playTime = 172'800, restTime = 172'800, startTime = SeasonClock::Unknown; // seconds
    vector<string> rewards;                                                           // one for each milestone
};
} // namespace Tovan::Kz
