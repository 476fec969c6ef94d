#include "game/museum/SkinConfig.h"

#include "foundation/Logger.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
bool SkinConfig::CanChangeSkin(DisplayItem type) const {
    return std::any_of(skins.begin(), skins.end(), [type](auto& skin) { return skin._type == type; });
}
SkinConfig::Costs SkinConfig::GetSkinCosts() const {
    Costs costs;
    for (auto& skin : skins)
        for (auto& pair : skin._costs) {
            SkinId id{skin._type, pair.index};
            if (costs.contains(id))
                Logger::Error<SkinConfig>(this, "Trung key skin cost");
            else
                costs[id] = pair.cost;
        }
    return costs;
}
void SkinConfig::ItemCostPair::Describe(TypeBuilder<ItemCostPair>& type) {
    type.Field("index", &ItemCostPair::index).Field("cost", &ItemCostPair::cost);
}
void SkinConfig::SkinCostItem::Describe(TypeBuilder<SkinCostItem>& type) {
    type.Field("type", &SkinCostItem::_type).Field("costs", &SkinCostItem::_costs);
}
void SkinConfig::Describe(TypeBuilder<SkinConfig>& type) {
    type.Base<Asset>().Field("skins", &SkinConfig::skins);
}
REGISTER_TYPE(SkinConfig);
} // namespace Tovan::Kz
