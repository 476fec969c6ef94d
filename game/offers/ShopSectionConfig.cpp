#include "game/offers/ShopSectionConfig.h"

#include "engine/drawing/Pictures.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void ShopReward::Describe(TypeBuilder<ShopReward>& type) {
    type.Field("type", &ShopReward::type).Field("value", &ShopReward::value).Field("minValue", &ShopReward::minValue);
}
void ShopItemConfig::Describe(TypeBuilder<ShopItemConfig>& type) {
    type.Field("icon", &ShopItemConfig::icon)
        .Field("type", &ShopItemConfig::_type)
        .Field("cost", &ShopItemConfig::cost)
        .Field("rewards", &ShopItemConfig::rewards);
}
void ShopSectionConfig::Describe(TypeBuilder<ShopSectionConfig>& type) {
    type.Base<Asset>()
        .Field("name", &ShopSectionConfig::title)
        .Field("type", &ShopSectionConfig::type)
        .Field("items", &ShopSectionConfig::items);
}
REGISTER_TYPE(ShopSectionConfig);
} // namespace Tovan::Kz
