#include "game/events/GamePassConfig.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void GPReward::Describe(TypeBuilder<GPReward>& type) {
    type.Field("commonReward", &GPReward::commonReward).Field("premiumReward", &GPReward::premiumReward);
}
void GamePassConfig::Describe(TypeBuilder<GamePassConfig>& type) {
    type.Base<Asset>()
        .Field("playTime", &GamePassConfig::playTime)
        .Field("restTime", &GamePassConfig::restTime)
        .Field("dailyTasks", &GamePassConfig::dailyTasks)
        .Field("pointPerRank", &GamePassConfig::pointPerRank)
        .Field("rewards", &GamePassConfig::rewards);
}
REGISTER_TYPE(GamePassConfig);
} // namespace Tovan::Kz
