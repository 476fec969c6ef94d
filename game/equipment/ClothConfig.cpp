#include "game/equipment/ClothConfig.h"

#include "engine/drawing/Pictures.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void Cloth::Describe(TypeBuilder<Cloth>& type) {
    type.Field("Id", &Cloth::Id)
        .Field("Type", &Cloth::Type)
        .Field("Level", &Cloth::Level)
        .Field("Xp", &Cloth::Xp)
        .Field("BluePrint", &Cloth::BluePrint);
}

int ClothConfig::MaterialNeed(ClothType type) const {
    for (auto& [wanted, count] : materialCreateFromBlueprint)
        if (wanted == type) return count;
    return 0;
}
float ClothConfig::GetBoost(ClothBoost boost, int level) const {
    float sum = 0;
    for (const ClothBoostInfo& info : boostInfos)
        if (info._boostType == boost) sum += info.GetBoostValue(level);
    return sum;
}
void ClothConfig::CraftMaterial::Describe(TypeBuilder<CraftMaterial>& type) {
    type.Field("type", &CraftMaterial::type).Field("count", &CraftMaterial::count);
}
void ClothConfig::ClothBoostInfo::Describe(TypeBuilder<ClothBoostInfo>& type) {
    type.Field("boostType", &ClothBoostInfo::_boostType).Field("boostValues", &ClothBoostInfo::_boostValues);
}
void ClothConfig::Describe(TypeBuilder<ClothConfig>& type) {
    type.Base<Asset>()
        .Field("type", &ClothConfig::type)
        .Field("model", &ClothConfig::model)
        .Field("rarity", &ClothConfig::rarity)
        .Field("position", &ClothConfig::position)
        .Field("displayName", &ClothConfig::displayName)
        .Field("description", &ClothConfig::description)
        .Field("displayImage", &ClothConfig::displayImage)
        .Field("materialCreateFromBlueprint", &ClothConfig::materialCreateFromBlueprint)
        .Field("boostInfos", &ClothConfig::boostInfos);
}
REGISTER_TYPE(ClothConfig);
} // namespace Tovan::Kz
