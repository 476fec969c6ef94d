#include "game/events/Wheel.h"

#include <numeric>

#include "engine/Engine.h"

namespace Tovan::Kz {
int DrawSlot(const std::vector<int>& weights) {
    int draw = Engine::Random::Range(0, std::accumulate(weights.begin(), weights.end(), 0));
    for (std::size_t slot = 0; slot < weights.size(); ++slot)
        if ((draw -= weights[slot]) < 0) return int(slot);
    return 0;
}
} // namespace Tovan::Kz
