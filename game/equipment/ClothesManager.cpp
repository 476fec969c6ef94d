#include "game/equipment/ClothesManager.h"

#include "engine/drawing/Pictures.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/PopupCanvas.h"

using Engine::Random, Engine::TypeBuilder;

namespace Tovan::Kz {
string_view IClothesManager::GetBoostName(ClothBoost boost) {
    switch (boost) {
    case ClothBoost::AllProfit: return "All Profit";
    case ClothBoost::PlayerPower: return "Player Power";
    case ClothBoost::DigFaster: return "Dig Speed";
    case ClothBoost::LuckyStrike: return "Critical Strike";
    case ClothBoost::MultiDig: return "Multi Dig";
    case ClothBoost::GoldenStrike: return "Golden Strike";
    case ClothBoost::DigFasterAll: return "Everyone Dig Speed";
    case ClothBoost::GoldenStrikeAll: return "Everyone Golden Strike";
    case ClothBoost::LuckyStrikeAll: return "Everyone Critical Strike";
    case ClothBoost::MultiDigAll: return "Everyone Multi-dig";
    }
    return {};
}

// ---- life ----
void ClothesManager::Init(IApp& app) {
    SavableManager::Init(app);
    _config->LoadConfig();
    actions = app.Get<IActionService>();
    Load();
}
void ClothesManager::LoadPersistentData(PersistentData& data) {
    idSeed = data.Get("idSeed", idSeed);
    playerCloths = data.Get<vector<Cloth>>("PlayerCloths");
    wearing = data.Get<decltype(wearing)>("Wearing");
    clothStatus = data.Get<decltype(clothStatus)>("ClothStatus");
}
void ClothesManager::SavePersistentData(PersistentData& data) {
    data.Set("idSeed", idSeed);
    data.Set("PlayerCloths", playerCloths);
    data.Set("Wearing", wearing);
    data.Set("ClothStatus", clothStatus);
}

// ---- the bag ----
const ClothConfig& ClothesManager::ConfigOf(const Cloth& cloth) const {
    const ClothConfig* config = _config->GetClothConfig(cloth.Type);
    if (!config) throw std::out_of_range("no equipment is called " + std::to_string(int(cloth.Type)));
    return *config;
}
const Cloth* ClothesManager::GetCloth(SecuredLong id) const {
    for (const Cloth& cloth : playerCloths)
        if (cloth.Id == id) return &cloth;
    return nullptr;
}
Cloth& ClothesManager::InBag(const Cloth& cloth) {
    const Cloth* own = GetCloth(cloth.Id);
    if (!own) throw std::out_of_range("no such equipment in the bag");
    return const_cast<Cloth&>(*own);
}
void ClothesManager::AddToBag(const Cloth& cloth) {
    int& status = clothStatus[cloth.Type];
    if (status == NotOwned) status = NotSeen;
    playerCloths.push_back(cloth);
    Save();
    actions->Dispatch<OpenNewClothAction>();
}
void ClothesManager::Consume(const vector<Cloth>& materials) {
    for (const Cloth& material : materials) {
        std::erase_if(playerCloths, [&](const Cloth& cloth) { return cloth.Id == material.Id; });
        if (GetClothStatus(material.Type) == NotSeen) clothStatus[material.Type] = NotOwned;
    }
}
void ClothesManager::WatchNewCloth(ClothType type) {
    if (!clothStatus.contains(type)) return;
    clothStatus[type] = Seen;
    actions->Dispatch<WatchNewClothAction>();
}

// ---- what is worn ----
const Cloth* ClothesManager::GetCloth(ClothPosition position) const {
    return GetCloth(wearing.value(position, nothing));
}
bool ClothesManager::IsWearing(const Cloth& cloth) const {
    return std::any_of(wearing.begin(), wearing.end(), [&](auto& worn) { return worn.second == cloth.Id; });
}
void ClothesManager::Put(const Cloth& cloth, SecuredLong id) {
    wearing[ConfigOf(cloth).Position()] = id;
    actions->Dispatch<ChangeClothAction>();
    Save();
}
float ClothesManager::GetBoost(ClothBoost boost) const {
    float sum = 0;
    for (auto& [position, id] : wearing)
        if (const Cloth* cloth = GetCloth(id)) sum += ConfigOf(*cloth).GetBoost(boost, cloth->Level);
    return sum;
}
Engine::SceneObject* ClothesManager::GetWearingModel(ClothPosition body) const {
    const Cloth* cloth = GetCloth(body);
    return cloth ? ConfigOf(*cloth).Model() : nullptr;
}

// ---- new ones ----
template <class Test> ClothType ClothesManager::RandomType(Test fits) const {
    vector<ClothType> types;
    for (auto& config : _config->Clothes())
        if (fits(*config)) types.push_back(config->Type());
    return types.at(std::size_t(Random::Range(0, int(types.size()))));
}
Cloth ClothesManager::Make(ClothType type, int level, bool isBlueprint, bool addToBag) {
    Cloth cloth{idSeed++, type, level, 0, isBlueprint};
    if (addToBag) AddToBag(cloth);
    return cloth;
}
Cloth ClothesManager::GenerateCloth(ClothType type, int level, bool addToBag) {
    return Make(type, level, false, addToBag);
}
Cloth ClothesManager::GenerateBlueprint(ClothType type, bool addToBag) {
    return Make(type, 1, true, addToBag);
}
Cloth ClothesManager::GenerateRandomCloth(ClothRarity rarity, bool addToBag) {
    return GenerateCloth(RandomType([rarity](auto& config) { return config.Rarity() == rarity; }), 1, addToBag);
}
Cloth ClothesManager::GenerateRandomBlueprint(ClothRarity rarity, bool addToBag) {
    return GenerateBlueprint(RandomType([rarity](auto& config) { return config.Rarity() == rarity; }), addToBag);
}
Cloth ClothesManager::GenerateRandomCloth(ClothRarity rarity, ClothPosition position, bool addToBag) {
    int maxLevel = rarity == ClothRarity::Common ? 7 : rarity == ClothRarity::Rare ? 5 : 3;
    ClothType type =
        RandomType([=](auto& config) { return config.Rarity() == rarity && config.Position() == position; });
    int level = Random::Range(1, maxLevel + 1);
    if (addToBag) return GenerateCloth(type, level, true);
    return {notInTheBag, type, level, 0, false};
}
Cloth ClothesManager::GenerateRandomXmasCloth(bool addToBag) {
    auto isOfXmas = [](auto& config) {
        ClothType type = config.Type();
        return type == ClothType::Pileus || type == ClothType::SantaSuit || type == ClothType::PineTree;
    };
    return GenerateCloth(RandomType(isOfXmas), 1, addToBag);
}

// ---- feeding and crafting ----
int64_t ClothesManager::GetContributeXPFromMaterials(const vector<Cloth>& materials) const {
    int64_t sum = 0;
    for (const Cloth& material : materials) {
        ClothRarity rarity = ConfigOf(material).Rarity();
        sum += _config->GetBaseXP(rarity, material.BluePrint) + _config->GetTotalXP(rarity, material.Level) / 2;
    }
    return sum;
}
std::pair<int, int64_t> ClothesManager::GetNewLevelAndXP(const Cloth& cloth, int64_t contributeXP) const {
    int level = cloth.Level;
    int64_t xp = cloth.Xp;
    for (ClothRarity rarity = ConfigOf(cloth).Rarity(); level < _config->MaxLevel(); ++level) {
        int64_t need = _config->XpToNextLevel(rarity, level);
        if (xp + contributeXP < need) return {level, xp + contributeXP};
        contributeXP -= need - xp;
        xp = 0;
    }
    return {_config->MaxLevel(), 0}; // what is beyond the last level is lost
}
void ClothesManager::UpgradeCloth(const Cloth& main, const vector<Cloth>& materials) {
    int64_t offered = GetContributeXPFromMaterials(materials);
    Consume(materials);
    Cloth& cloth = InBag(main);
    int oldLevel = cloth.Level;
    auto [level, xp] = GetNewLevelAndXP(cloth, offered);
    cloth.Level = level;
    cloth.Xp = xp;
    actions->Dispatch<UpgradeClothAction>(cloth, materials, oldLevel);
    Save();
}
bool ClothesManager::CheckCraftable(ClothType type, const vector<Cloth>& materials) const {
    for (auto& [wanted, count] : ConfigOf({0, type}).MaterialCreateFromBlueprint()) {
        auto isWanted = [wanted = wanted](const Cloth& cloth) { return cloth.Type == wanted; };
        if (std::count_if(materials.begin(), materials.end(), isWanted) < count) return false;
    }
    return true;
}
void ClothesManager::Craft(const Cloth& data, const vector<Cloth>& materials) {
    if (!CheckCraftable(data.Type, materials)) return;
    Consume(materials);
    Cloth& cloth = InBag(data);
    cloth.BluePrint = false;
    actions->Dispatch<CraftClothAction>(cloth, materials);
    if (auto* screen = UI::CanvasUI::Instance) screen->_TopPopupCanvas()->ShowEquipmentInfoPopup(cloth);
    Save();
}
void ClothesManager::Describe(TypeBuilder<ClothesManager>& type) {
    type.Base<SavableManager>().Base<IClothesManager>().Field("config", &ClothesManager::_config);
}
REGISTER_TYPE(ClothesManager);
} // namespace Tovan::Kz
