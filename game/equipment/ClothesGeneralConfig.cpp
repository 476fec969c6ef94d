#include "game/equipment/ClothesGeneralConfig.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void ClothesGeneralConfig::LoadConfig() {
    clothes = Engine::Assets::LoadAll<ClothConfig>("Configs/Clothes");
    byType.clear();
    for (auto& config : clothes) byType.emplace(config->Type(), config.Get()); // the first one of a type
}
const ClothConfig* ClothesGeneralConfig::GetClothConfig(ClothType type) const {
    auto found = byType.find(type);
    return found == byType.end() ? nullptr : found->second;
}
const ClothConfig& ClothesGeneralConfig::Look(ClothType type) const {
    const ClothConfig* config = GetClothConfig(type);
    return config ? *config : unknown;
}
int64_t ClothesGeneralConfig::GetBaseXP(ClothRarity rarity, bool isBlueprint) const {
    for (const BaseXP& base : baseXPConfig)
        if (base._iden.type == rarity && base._iden.isBlueprint == isBlueprint) return base._baseXPValue;
    return -1;
}
const ClothesGeneralConfig::GeneralInfo* ClothesGeneralConfig::Find(ClothRarity rarity) const {
    for (const GeneralInfo& info : generalInfo)
        if (info._ratity == rarity) return &info;
    return nullptr;
}
int64_t ClothesGeneralConfig::XpToNextLevel(ClothRarity rarity, int level) const {
    const GeneralInfo* info = Find(rarity);
    return info ? AtLevel(info->_xpToNextLevels, level).Value() : -1;
}
int64_t ClothesGeneralConfig::GetTotalXP(ClothRarity rarity, int level) const {
    const GeneralInfo* info = Find(rarity);
    if (!info) return -1;
    int64_t sum = 0;
    for (int i = 0; i < std::min(level, int(info->_xpToNextLevels.size())); ++i)
        sum += info->_xpToNextLevels[std::size_t(i)];
    return sum;
}
float ClothesGeneralConfig::GetProfitIncrease(ClothRarity rarity, int level) const {
    const GeneralInfo* info = Find(rarity);
    return info ? float(AtLevel(info->_profitInc, level)) / 100 : -1;
}
void ClothesGeneralConfig::BaseXPIdentify::Describe(TypeBuilder<BaseXPIdentify>& type) {
    type.Field("type", &BaseXPIdentify::type).Field("isBlueprint", &BaseXPIdentify::isBlueprint);
}
void ClothesGeneralConfig::BaseXP::Describe(TypeBuilder<BaseXP>& type) {
    type.Field("iden", &BaseXP::_iden).Field("baseXPValue", &BaseXP::_baseXPValue);
}
void ClothesGeneralConfig::GeneralInfo::Describe(TypeBuilder<GeneralInfo>& type) {
    type.Field("ratity", &GeneralInfo::_ratity)
        .Field("profitInc", &GeneralInfo::_profitInc)
        .Field("xpToNextLevels", &GeneralInfo::_xpToNextLevels);
}
void ClothesGeneralConfig::Describe(TypeBuilder<ClothesGeneralConfig>& type) {
    type.Base<Asset>()
        .Field("maxLevel", &ClothesGeneralConfig::maxLevel)
        .Field("baseXPConfig", &ClothesGeneralConfig::baseXPConfig)
        .Field("generalInfo", &ClothesGeneralConfig::generalInfo);
}
REGISTER_TYPE(ClothesGeneralConfig);
} // namespace Tovan::Kz
