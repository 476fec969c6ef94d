#pragma once
#include <functional>

#include "foundation/RandomPicks.h"

namespace Tovan::Kz {
// One turn of a prize wheel: where it will stop, and what to call then. The coin is taken and the prize given at that
// moment, both at once.
struct WheelTurn {
    int slot = 0;
    std::function<void()> receiveReward;
};

// Slot i comes up as often as its weight says. Without any weight it is the first.
inline int DrawSlot(const std::vector<int>& weights) {
    return std::max(0, GetRandomIndex(weights));
}
} // namespace Tovan::Kz
