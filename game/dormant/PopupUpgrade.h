#pragma once
#include "game/core/CurrencyActions.h"
#include "game/core/IUpgradableAttributes.h"
#include "game/hud/PopupService.h"
#include "ui/widgets/Controls.h"

// The upgrades as they once were shown: no screen opens them any more.
namespace Tovan::Kz {
class UpgradableAttributeUI : public KzMono { // one upgrade and its button
public:
    UpgradableAttribute Type() const { return type; }
    void SetType(UpgradableAttribute type);
    virtual void UpdateUI();
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<UpgradableAttributeUI>& type);

private:
    const UpgradableAttributeConfig& Config() const { return Get<IUpgradableAttributes>()->GetConfig(type); }
    void OnUpgraded(const UpgradeAction& upgrade);
    void OnCurrencyChanged(const CurrencyChangeAction& change);
    UpgradableAttribute type = UpgradableAttribute::CHARACTER_SPEED;
    Ref<Engine::Text> textLevel;
    string format; // "{}" stands for the level; empty: the level alone
    Ref<Tovan::UI::ButtonWithCost> buttonUpgrade;
    IActionService* actions = nullptr;
};
class PopupUpgrade_Item : public UpgradableAttributeUI {
public:
    void UpdateUI() override;
    static void Describe(Engine::TypeBuilder<PopupUpgrade_Item>& type);

private:
    Ref<Engine::Text> titleText;
};

class PopupUpgrade : public Popup {
public:
    vector<UpgradableAttribute> upgradeItems{UpgradableAttribute::CHARACTER_SPEED, UpgradableAttribute::CHARACTER_POWER,
                                             UpgradableAttribute::TICKET_EMPLOYEE};
    void InitData(const PopupData&) override { ShowAllUpgradeItems(); }
    void ShowAllUpgradeItems();
    static void Describe(Engine::TypeBuilder<PopupUpgrade>& type);

private:
    Ref<PopupUpgrade_Item> pieceItemPrefab;
    Ref<Engine::Transform> content;
    vector<Ref<PopupUpgrade_Item>> listItemGO; // used again at the next opening
};
} // namespace Tovan::Kz
