#pragma once
#include "engine/drawing/Pictures.h"
#include "foundation/Secured.h"
#include "game/core/CurrencyActions.h"
#include "game/core/IUpgradableAttributes.h"
#include "game/hud/CanvasViewBase.h"

namespace Tovan::Kz {
struct ICurrencyService;
}
namespace Tovan::Kz::UI {
// A row of the upgrades: what it brings, what it costs, and the button that buys it.
class CanvasUpgradeableView : public CanvasViewBase<UpgradableAttribute> {
public:
    enum Changes { Static = 1, Currency = 2, Upgraded = 4 }; // "Static", "Currency", "Upgrade" for binders
    SpriteSet SpriteAsset() const;
    string Cost() const;
    double Value() const;
    int CurrentLevel() const;
    int MaxLevel() const;
    bool MaxUpgraded() const;
    bool CanUpgrade() const;
    string LevelStatus() const;
    string LevelStatusWorker() const;
    Ref<Sprite> Icon() const;
    string DisplayName() const;
    string Description() const;
    void Upgrade();
    void CheckTutorialStatus();

    const vector<string>& BindingFilters() const override;
    static void Describe(TypeBuilder<CanvasUpgradeableView>& type);

protected:
    void DoSetup() override;

private:
    void OnUpgraded(const UpgradeAction& upgrade);
    void OnCurrencyChanged(const CurrencyChangeAction& change);
    string ValueText(double value) const;
    Ref<SceneObject> tutorial;
    IUpgradableAttributes* upgrades = nullptr;
    ICurrencyService* currencyService = nullptr;
    const UpgradableAttributeConfig* config = nullptr;
};
} // namespace Tovan::Kz::UI
