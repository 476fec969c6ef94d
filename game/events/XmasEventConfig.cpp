#include "game/events/XmasEventConfig.h"

#include "engine/sound/Sound.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void AccumulateReward::Describe(TypeBuilder<AccumulateReward>& type) {
    type.Field("spinNumber", &AccumulateReward::spinNumber).Field("reward", &AccumulateReward::reward);
}
int64_t XmasEventConfig::MaxAccumulate() const {
    int64_t most = 0;
    for (const AccumulateReward& gift : accumulateRewards) most = std::max(most, gift.spinNumber);
    return most;
}
void XmasEventConfig::Describe(TypeBuilder<XmasEventConfig>& type) {
    type.Base<Asset>()
        .Field("playTime", &XmasEventConfig::playTime)
        .Field("claimTime", &XmasEventConfig::claimTime)
        .Field("dailyTasks", &XmasEventConfig::dailyTasks)
        .Field("permanentTasks", &XmasEventConfig::permanentTasks)
        .Field("rewards", &XmasEventConfig::rewards)
        .Field("spinRatios", &XmasEventConfig::spinRatios)
        .Field("accumulateRewards", &XmasEventConfig::accumulateRewards)
        .Field("soundHighlight", &XmasEventConfig::soundHighlight)
        .Field("soundWon", &XmasEventConfig::soundWon);
}
REGISTER_TYPE(XmasEventConfig);
} // namespace Tovan::Kz
