#include "developer/DevUI.h"

#include "app/Settings.h"
#include "app/storage/GameSettings.h"
#include "engine/types/Format.h"
#include "foundation/Logger.h"
#include "game/core/GlobalVar.h"
#include "game/core/ICurrencyService.h"
#include "game/core/ISceneService.h"
#include "game/core/IUpgradableAttributes.h"
#include "game/core/SavableManager.h"
#include "game/digging/IDiggingSite.h"
#include "game/digging/IRegionManager.h"
#include "game/digging/SiteTypes.h"
#include "game/equipment/IClothesManager.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/PopupCanvas.h"
#include "game/museum/IDisplayItems.h"
#include "game/museum/MuseumActions.h"
#include "game/offers/IAdsManager.h"
#include "game/offers/IShopManager.h"
#include "game/story/IQuestManager.h"
#include "game/story/IStoryManager.h"
#include "monetisation/Mediation.h"
#include "platform/Services.h"

using namespace Engine;
using namespace Tovan;
using namespace Tovan::Kz;
using Tovan::Ads::Mediation;

static constexpr Color green{0, 1, 0, 1}, white{1, 1, 1, 1}, grey{64 / 255.f, 64 / 255.f, 64 / 255.f, 1};

// ---- what the panel's entries say ----
template <class Number> static Number WholeNumber(const InputField& entry) {
    if (auto number = ParseNumber<Number>(entry.text)) return *number;
    throw std::invalid_argument("\"" + entry.text + "\" is no whole number in range");
}
template <class Chosen> static Chosen Selected(const Dropdown& dropdown) {
    for (auto [name, value] : Names(Chosen{}))
        if (name == dropdown.Caption()) return value;
    throw std::invalid_argument("nothing is called \"" + dropdown.Caption() + "\"");
}
void DevUI::OnStart() {
    for (auto [name, type] : Names(Attribute{})) _dropdownUpgrade->options.emplace_back(name);
    for (auto [name, type] : Names(Currency{}))
        if (type != Currency::KEY_MINI_GAME && type != Currency::GOLD_MINI_GAME)
            _dropdownCurrency->options.emplace_back(name);
}
void DevUI::AddCurrency() {
    if (goldCheatText->text.empty()) return;
    AddCurrency(Selected<Currency>(*_dropdownCurrency), WholeNumber<int64_t>(*goldCheatText));
}
void DevUI::SetCurrency() {
    if (goldCheatText->text.empty()) return;
    SetCurrency(Selected<Currency>(*_dropdownCurrency), WholeNumber<int64_t>(*goldCheatText));
}
void DevUI::SetLevelUpgrade() {
    if (upgradeLevelText->text.empty()) return;
    SetLevelUpgrade(Selected<Attribute>(*_dropdownUpgrade), WholeNumber<int>(*upgradeLevelText));
}
void DevUI::AddAllEquipments() {
    AddAllEquipments(equipmentLevelText->text.empty() ? 1 : WholeNumber<int>(*equipmentLevelText));
}

// ---- money and strength ----
void DevUI::AddCurrency(Currency type, int64_t amount) { // nobody gets into debt
    auto& wallet = *Get<ICurrencyService>();
    wallet.AddDirect(type, std::max(double(amount), -double(wallet.Get(type))), CollectType::Add);
}
void DevUI::SetCurrency(Currency type, int64_t amount) {
    Get<ICurrencyService>()->Set(type, double(std::max<int64_t>(amount, 0)));
}
void DevUI::SetLevelUpgrade(Attribute type, int level) {
    if (level < 0) return Logger::Error<DevUI>(this, "there is no level {0}", level);
    Get<IUpgradableAttributes>()->SetLevel(type, level);
}
void DevUI::GodMode() {
    godMode = !godMode;
    godModeImage->color = godMode ? green : grey;
    MapConstance::FINDABLE_DISTANCE = godMode ? 100 : 0.1f;
    SetLevelUpgrade(Attribute::CHARACTER_POWER, godMode ? 80 : 1);
    SetLevelUpgrade(Attribute::CHARACTER_SPEED, godMode ? 50 : 1);
    SetLevelUpgrade(Attribute::CHARACTER_DIG_SPEED, godMode ? 1000 : 1);
}
void DevUI::UseLocalTime() {
    GlobalVar::UseLocalTime(!GlobalVar::IsUseLocalTime());
    localTimeImage->color = GlobalVar::IsUseLocalTime() ? green : white;
}

// ---- ads ----
void DevUI::ShowBanner() {
    Mediation::SupportBanner = true;
    Mediation::ShowBanner(Ads::BannerPosition::BottomCenter);
}
void DevUI::HideBanner() {
    Mediation::HideBanner();
}
void DevUI::Debug() {
    Mediation::ShowDebugger();
}
void DevUI::NoInter() {
    GlobalVar::TypeOfInters = 0;
}
void DevUI::SetInterstitials(int seconds) {
    GlobalVar::TypeOfInters = 1;
    GlobalVar::IntersInterval = seconds;
    Get<IAdsManager>()->SetCycle(AdsType::InterstitialAds);
    Platform::Services::now->options.settings["interstitials"] = "yes"; // as where somebody earns from them
    Mediation::ShouldRequestLoadAds();
}
void DevUI::FastInter() {
    SetInterstitials(5);
}
void DevUI::NormalInter() {
    SetInterstitials(60);
}

// ---- boxes and outfit ----
void DevUI::AddBox(BoxEnum box) {
    Get<IShopManager>()->AddBox(box, 1);
}
void DevUI::AddSmallBox() {
    AddBox(BoxEnum::Small);
}
void DevUI::AddBigBox() {
    AddBox(BoxEnum::Big);
}
void DevUI::AddPassBox() {
    AddBox(BoxEnum::Pass);
}
void DevUI::AddPremiumPassBox() {
    AddBox(BoxEnum::PremiumPass);
}
void DevUI::AddXmasBox() {
    AddBox(BoxEnum::XMas);
}
void DevUI::AddPremiumXmasBox() {
    AddBox(BoxEnum::PremiumXMas);
}
void DevUI::AddAllEquipments(int level) {
    for (auto [name, type] : Names(ClothType{}))
        Get<IClothesManager>()->GenerateCloth(type, std::clamp(level, 1, 20), true);
}
void DevUI::AddAllBlueprint() {
    auto& clothes = *Get<IClothesManager>();
    for (auto [name, type] : Names(ClothType{})) {
        ClothRarity rarity = clothes.Config()->GetClothConfig(type)->Rarity();
        if (rarity == ClothRarity::Legendary || rarity == ClothRarity::Ultimate) clothes.GenerateBlueprint(type, true);
    }
}

// ---- museum and digging site ----
void DevUI::CompleteSite() {
    auto& scenes = *Get<ISceneService>();
    if (scenes.GetActiveScene() != "SceneDiggingSite") return;
    Get<IRegionManager>()->Add1Key();
    Get<IRegionManager>()->CompletedSite();
    scenes.LoadScene("SceneGallery"); // nobody stands in a pit that counts as done
}
void DevUI::ResetSite() {
    auto& site = *Get<IRegionManager>()->GetDS();
    if (!site.Config()) return Logger::Error<DevUI>(this, "there is no site to reset yet");
    site.ResetSite();
    LoadScene("SceneDiggingSite");
}
void DevUI::LoadScene(const string& sceneName) {
    auto& regions = *Get<IRegionManager>();
    if (sceneName == "SceneDiggingSite") // the site of the last visit, or a new museum's first
        regions.GoToDiggingSite(std::max(regions.SiteIndexToLoad(), 0));
    else
        Get<ISceneService>()->LoadScene(sceneName);
}
void DevUI::AddAllPieces() {
    auto& museum = *Get<IDisplayItems>();
    for (auto [name, type] : Names(DisplayItem{}))
        if (auto* config = museum.GetConfig(type))
            for (int piece = 0; piece < config->PieceCount(); ++piece) museum.CollectPiece(type, piece);
    LoadScene(Get<ISceneService>()->GetActiveScene()); // stands and bag look at what is held when they begin
}
void DevUI::CallVisitor() {
    Get<IActionService>()->Dispatch<SpawnVisitorAction>(1, true);
}

// ---- the story, and its beginning ----
void DevUI::DoneTut() {
    Get<IStoryManager>()->DoneTutorial();
    Get<IQuestManager>()->DoneAllTutorialQuest();
}
void DevUI::ShowReview() {
    auto* screen = Kz::UI::CanvasUI::Instance;
    if (!screen) return Logger::Error<DevUI>(this, "there is no screen yet");
    screen->_PopupCanvas()->ShowRatePopup();
}
// Whatever still runs would save the old player's progress again.
void DevUI::ClearCache() {
    Get<ISaveDataSerializer>()->ClearSaveData();
    Settings::UniversalSettings().Data().Clear();
    Settings::UniversalSettings().Save();
    beginAnew();
}
void DevUI::Toggle() {
    object->SetActive(!object->ActiveSelf());
    object->SetActive(false);
}

void DevUI::Describe(TypeBuilder<DevUI>& type) {
    using Press = void (DevUI::*)();
    using Amount = void (DevUI::*)(Currency, int64_t);
    type.Base<KzMono>()
        .Field("goldCheatText", &DevUI::goldCheatText)
        .Field("upgradeLevelText", &DevUI::upgradeLevelText)
        .Field("equipmentLevelText", &DevUI::equipmentLevelText)
        .Field("dropdownUpgrade", &DevUI::_dropdownUpgrade)
        .Field("dropdownCurrency", &DevUI::_dropdownCurrency)
        .Field("godModeImage", &DevUI::godModeImage)
        .Field("localTimeImage", &DevUI::localTimeImage)
        .Method("AddCurrency", Press(&DevUI::AddCurrency))
        .Method("AddCurrency", Amount(&DevUI::AddCurrency))
        .Method("SetCurrency", Press(&DevUI::SetCurrency))
        .Method("SetCurrency", Amount(&DevUI::SetCurrency))
        .Method("SetLevelUpgrade", Press(&DevUI::SetLevelUpgrade))
        .Method("SetLevelUpgrade", static_cast<void (DevUI::*)(Attribute, int)>(&DevUI::SetLevelUpgrade))
        .Method("AddAllEquipments", Press(&DevUI::AddAllEquipments))
        .Method("AddAllEquipments", static_cast<void (DevUI::*)(int)>(&DevUI::AddAllEquipments))
        .Method("AddAllBlueprint", &DevUI::AddAllBlueprint)
        .Method("GodMode", &DevUI::GodMode)
        .Method("UseLocalTime", &DevUI::UseLocalTime)
        .Method("ShowBanner", &DevUI::ShowBanner)
        .Method("HideBanner", &DevUI::HideBanner)
        .Method("Debug", &DevUI::Debug)
        .Method("NoInter", &DevUI::NoInter)
        .Method("FastInter", &DevUI::FastInter)
        .Method("NormalInter", &DevUI::NormalInter)
        .Method("AddSmallBox", &DevUI::AddSmallBox)
        .Method("AddBigBox", &DevUI::AddBigBox)
        .Method("AddPassBox", &DevUI::AddPassBox)
        .Method("AddPremiumPassBox", &DevUI::AddPremiumPassBox)
        .Method("AddXmasBox", &DevUI::AddXmasBox)
        .Method("AddPremiumXmasBox", &DevUI::AddPremiumXmasBox)
        .Method("CompleteSite", &DevUI::CompleteSite)
        .Method("ResetSite", &DevUI::ResetSite)
        .Method("LoadScene", &DevUI::LoadScene)
        .Method("AddAllPieces", &DevUI::AddAllPieces)
        .Method("DoneTut", &DevUI::DoneTut)
        .Method("ShowReview", &DevUI::ShowReview)
        .Method("CallVisitor", &DevUI::CallVisitor)
        .Method("ClearCache", &DevUI::ClearCache)
        .Method("Toggle", &DevUI::Toggle)
        .Method("LoadLevel", &DevUI::LoadLevel)
        .Method("CheatPiece", &DevUI::CheatPiece)
        .Method("ClearVip", &DevUI::ClearVip);
}
REGISTER_TYPE(DevUI);

void DevUIController::OnEnable() {
    object->SetActive(false);
}
REGISTER_TYPE(DevUIController);
