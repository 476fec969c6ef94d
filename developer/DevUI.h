#pragma once
#include "app/KzMono.h"
#include "engine/ui/Widgets.h"
#include "game/core/Currency.h"
#include "game/core/UpgradableAttribute.h"
#include "game/offers/BoxEnum.h"

// The developers' cheats. Each that needs values can be called with them, from a play script or a test; the panel's
// buttons call it without, and it takes what its entries say.
class DevUI : public Tovan::Kz::KzMono {
public:
    using Currency = Tovan::Kz::Currency;
    using Attribute = Tovan::Kz::UpgradableAttribute;
    static inline std::function<void()> beginAnew; // the program starts again, and nothing more is written

    void AddCurrency(), SetCurrency(), SetLevelUpgrade(), AddAllEquipments(); // what the entries say
    void AddCurrency(Currency type, std::int64_t amount), SetCurrency(Currency type, std::int64_t amount);
    void SetLevelUpgrade(Attribute type, int level);
    void AddAllEquipments(int level);
    void AddAllBlueprint();
    void GodMode();
    void UseLocalTime();

    void ShowBanner(), HideBanner(), Debug();
    void NoInter(), FastInter(), NormalInter();
    void AddSmallBox(), AddBigBox(), AddPassBox(), AddPremiumPassBox(), AddXmasBox(), AddPremiumXmasBox();

    void CompleteSite(), ResetSite();
    void LoadScene(const std::string& sceneName);
    void AddAllPieces();
    void DoneTut();
    void ShowReview();
    void CallVisitor();
    void ClearCache(); // the next game is a new player's
    void Toggle();
    void LoadLevel(int) {}
    void CheatPiece() {}
    void ClearVip() {}

    void OnStart() override;
    static void Describe(Engine::TypeBuilder<DevUI>& type);

private:
    void AddBox(Tovan::Kz::BoxEnum box);
    void SetInterstitials(int seconds);
    Engine::Ref<Engine::InputField> goldCheatText, upgradeLevelText, equipmentLevelText;
    Engine::Ref<Engine::Dropdown> _dropdownUpgrade, _dropdownCurrency;
    Engine::Ref<Engine::Image> godModeImage, localTimeImage;
    bool godMode = false;
};

// Hides its object as soon as it shows.
class DevUIController : public Engine::Component {
public:
    void OnEnable() override;
    static void Describe(Engine::TypeBuilder<DevUIController>& type) { type.Base<Component>(); }
};
