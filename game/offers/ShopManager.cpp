#include "game/offers/ShopManager.h"

#include "engine/drawing/Pictures.h"
#include "monetisation/Store.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
// ---- boxes ----
const BoxConfig::Box* BoxConfig::GetBoxConfig(BoxEnum type) const {
    for (const Box& box : boxes)
        if (box.type == type) return &box;
    return nullptr;
}
void BoxConfig::Box::Describe(TypeBuilder<Box>& type) {
    type.Field("type", &Box::type)
        .Field("displayName", &Box::displayName)
        .Field("cost", &Box::cost)
        .Field("clothNumber", &Box::clothNumber)
        .Field("commonRate", &Box::commonRate)
        .Field("rareRate", &Box::rareRate)
        .Field("epicRate", &Box::epicRate)
        .Field("legendaryRate", &Box::legendaryRate)
        .Field("ultimateRate", &Box::ultimateRate)
        .Field("minDiamond", &Box::minDiamond)
        .Field("maxDiamond", &Box::maxDiamond)
        .Field("epic_xmas_item", &Box::epic_xmas_item);
}
void BoxConfig::Describe(TypeBuilder<BoxConfig>& type) {
    type.Base<Asset>().Field("boxes", &BoxConfig::boxes);
}
REGISTER_TYPE(BoxConfig);

// ---- sections of the shop ----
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

// ---- the manager ----
void ShopManager::Init(IApp& app) {
    SavableManager::Init(app);
    _actionService = app.Get<IActionService>();
    Load();
    for (auto& [name, box] : Names(BoxEnum{})) boxOpenables[box];
}
void ShopManager::LoadPersistentData(PersistentData& data) {
    boxOpenables = data.Get<decltype(boxOpenables)>("BoxOpenables");
}
const ShopSectionConfig* ShopManager::GetConfig(ShopSectionType type) const {
    for (auto& section : sectionConfigs)
        if (section && section->type == type) return section.Get();
    throw std::out_of_range("the shop has no section " + std::to_string(int(type)));
}
void ShopManager::AddBox(BoxEnum type, int64_t number) {
    boxOpenables[type] += number;
    _actionService->Dispatch<AddBoxAction>();
    Save();
}
bool ShopManager::IsVip() const {
    return Purchasing::Store::Instance().GetIsVIP();
}
bool ShopManager::HasNoAds() const {
    return Purchasing::Store::Instance().GetNoAds();
}
void ShopManager::Describe(TypeBuilder<ShopManager>& type) {
    type.Base<SavableManager>()
        .Base<IShopManager>()
        .Field("sectionConfigs", &ShopManager::sectionConfigs)
        .Field("boxConfig", &ShopManager::boxConfig);
}
REGISTER_TYPE(ShopManager);
} // namespace Tovan::Kz
