#include "game/events/SpinConfig.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void SpinConfig::Describe(TypeBuilder<SpinConfig>& type) {
    type.Base<Asset>()
        .Field("maxFreeToken", &SpinConfig::maxFreeToken)
        .Field("maxRewardToken", &SpinConfig::maxRewardToken)
        .Field("rewards", &SpinConfig::rewards)
        .Field("spinRatios", &SpinConfig::spinRatios)
        .Field("timeGetFreeSpin", &SpinConfig::timeGetFreeSpin)
        .Field("timeGetRewardSpin", &SpinConfig::timeGetRewardSpin);
}
REGISTER_TYPE(SpinConfig);
} // namespace Tovan::Kz
