#include "game/museum/DisplayItems.h"

#include "engine/drawing/Pictures.h"
#include "game/screens/PopupCollectionItemData.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
// ---- what designers say ----
void Piece::Describe(TypeBuilder<Piece>& type) {
    type.Field("Type", &Piece::Type).Field("Index", &Piece::Index);
}
PieceSize DisplayItemConfig::GetPieceSize(int index) const {
    return _piecesSize.at(std::size_t(index));
}
vector<string> DisplayItemConfig::GetListTourDesc() const {
    return tourDescs;
}
void DisplayItemConfig::Describe(TypeBuilder<DisplayItemConfig>& type) {
    using Config = DisplayItemConfig;
    type.Base<Asset>()
        .Field("type", &Config::_type)
        .Field("displayName", &Config::displayName)
        .Field("collectionName", &Config::collectionName)
        .Field("otherName", &Config::otherName)
        .Field("galleryBelong", &Config::_galleryBelong)
        .Field("isMainFossil", &Config::_isMainFossil)
        .Field("image", &Config::image)
        .Field("collectionImage", &Config::collectionImage)
        .Field("progressImage", &Config::progressImage)
        .Field("openSlotCost", &Config::_openSlotCost)
        .Field("completeReward", &Config::completeReward)
        .Field("pieceDisplayValue", &Config::_pieceDisplayValue)
        .Field("completeDisplayValue", &Config::_completeDisplayValue)
        .Field("models", &Config::_models)
        .Field("pieces", &Config::pieces)
        .Field("piecesSize", &Config::_piecesSize)
        .Field("piecePrice", &Config::_piecePrice)
        .Field("category", &Config::_category)
        .Field("info", &Config::info)
        .Field("time", &Config::time)
        .Field("height", &Config::height)
        .Field("height2length", &Config::height2length)
        .Field("weight", &Config::weight)
        .Field("age", &Config::age)
        .Field("clade", &Config::clade)
        .Field("tourDescs", &Config::tourDescs);
}
REGISTER_TYPE(DisplayItemConfig);

bool SkinConfig::CanChangeSkin(DisplayItem type) const {
    return std::any_of(_skins.begin(), _skins.end(), [type](auto& skin) { return skin._type == type; });
}
bool SkinConfig::FindCost(DisplayItem type, int index, Cost& cost) const {
    cost = {};
    for (auto& skin : _skins)
        for (auto& pair : skin._costs)
            if (skin._type == type && pair.index == index) {
                cost = pair.cost;
                return true;
            }
    return false;
}
void SkinConfig::ItemCostPair::Describe(TypeBuilder<ItemCostPair>& type) {
    type.Field("index", &ItemCostPair::index).Field("cost", &ItemCostPair::cost);
}
void SkinConfig::SkinCostItem::Describe(TypeBuilder<SkinCostItem>& type) {
    type.Field("type", &SkinCostItem::_type).Field("costs", &SkinCostItem::_costs);
}
void SkinConfig::Describe(TypeBuilder<SkinConfig>& type) {
    type.Base<Asset>().Field("skins", &SkinConfig::_skins);
}
REGISTER_TYPE(SkinConfig);

// ---- the collection ----
void DisplayItems::Init(IApp& app) {
    SavableManager::Init(app);
    _configs = Engine::Assets::LoadAll<DisplayItemConfig>("Configs/DisplayItem");
}
const DisplayItemConfig* DisplayItems::GetConfig(DisplayItem type) const {
    for (auto& config : _configs)
        if (config->Type() == type) return config.Get();
    return nullptr;
}
vector<DisplayItem> DisplayItems::GetAllRegionsItems(Region region) const {
    vector<DisplayItem> items;
    for (auto& config : _configs)
        if (config->GalleryBelong() == region) items.push_back(config->Type());
    return items;
}
UI::PopupCollectionItemData DisplayItems::GetInfo(DisplayItem type) const {
    const DisplayItemConfig& config = *GetConfig(type);
    return {config.DisplayName(), config.Height(), config.Time(), config.Age(),
            config.Info(),        config.Clade(),  config.Image()};
}
Engine::SceneObject* DisplayItems::GetModelSkin(DisplayItem type, int skinIndex) const {
    return GetConfig(type)->Models().at(std::size_t(skinIndex)).Get();
}
bool DisplayItems::GetSkinCost(DisplayItem type, int index, Cost& cost) const {
    return _skinConfig->FindCost(type, index, cost);
}
void DisplayItems::Describe(TypeBuilder<DisplayItems>& type) {
    type.Base<SavableManager>()
        .Base<IDisplayItems>()
        .Field("skinConfig", &DisplayItems::_skinConfig)
        .Field("exhibit", &DisplayItems::exhibit);
}
REGISTER_TYPE(DisplayItems);
} // namespace Tovan::Kz
