#include "game/core/UpgradableAttributeConfig.h"

#include "engine/drawing/Pictures.h"
#include "engine/types/Format.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
SecuredDouble UpgradableAttributeConfig::RegionBalance::GetCost(int level) const {
    if (listCost.empty()) return std::ceil(_a + _b * std::pow(_c, level));
    int place = level - _startLevel;
    if (place >= int(listCost.size())) return listCost.back();
    return listCost.at(std::size_t(place)).Ceiling();
}
float UpgradableAttributeConfig::RegionBalance::GetValue(int level) const {
    return _baseValue + _perLevelValue * float(level);
}
const UpgradableAttributeConfig::RegionBalance& UpgradableAttributeConfig::GetRegionBalance(Region region) const {
    for (Region wanted : {region, Region::None})
        for (const RegionBalance& balance : regionBalances)
            if (balance._region == wanted) return balance;
    throw std::out_of_range(Engine::Format("{0}: regionBalances: none for {1}", name, region));
}
void UpgradableAttributeConfig::RegionBalance::Describe(TypeBuilder<RegionBalance>& type) {
    type.Field("region", &RegionBalance::_region)
        .Field("startLevel", &RegionBalance::_startLevel)
        .Field("maxLevel", &RegionBalance::_maxLevel)
        .Field("currencyPaid", &RegionBalance::_currencyPaid)
        .Field("a", &RegionBalance::_a)
        .Field("b", &RegionBalance::_b)
        .Field("c", &RegionBalance::_c)
        .Field("baseValue", &RegionBalance::_baseValue)
        .Field("perLevelValue", &RegionBalance::_perLevelValue)
        .Field("listCost", &RegionBalance::listCost);
}
void UpgradableAttributeConfig::Describe(TypeBuilder<UpgradableAttributeConfig>& type) {
    using Config = UpgradableAttributeConfig;
    type.Base<Asset>()
        .Field("displayName", &Config::displayName)
        .Field("description", &Config::description)
        .Field("icon", &Config::icon)
        .Field("type", &Config::type)
        .Field("currencyPaid", &Config::_currencyPaid)
        .Field("regionBalances", &Config::regionBalances);
}
REGISTER_TYPE(UpgradableAttributeConfig);
} // namespace Tovan::Kz
