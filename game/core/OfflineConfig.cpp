#include "game/core/OfflineConfig.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void OfflineConfig::Describe(TypeBuilder<OfflineConfig>& type) {
    type.Base<Asset>()
        .Field("minTime", &OfflineConfig::minTime)
        .Field("maxTime", &OfflineConfig::maxTime)
        .Field("rewardRate", &OfflineConfig::rewardRate)
        .Field("watchAdsRate", &OfflineConfig::watchAdsRate);
}
REGISTER_TYPE(OfflineConfig);
} // namespace Tovan::Kz
