#include "game/dormant/MinigameConfig.h"

namespace Tovan::Kz {
string MinigameConfig::GetRewardCode(int index) const {
    return index >= 0 && index < int(rewards.size()) ? rewards[std::size_t(index)] : string();
}
void MinigameConfig::Describe(Engine::TypeBuilder<MinigameConfig>& type) {
    type.Base<Asset>()
        .Field("playTime", &MinigameConfig::playTime)
        .Field("restTime", &MinigameConfig::restTime)
        .Field("startTime", &MinigameConfig::startTime)
        .Field("rewards", &MinigameConfig::rewards);
}
REGISTER_TYPE(MinigameConfig);
} // namespace Tovan::Kz
