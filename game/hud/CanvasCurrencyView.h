#pragma once
#include "engine/motion/Tween.h"
#include "foundation/Secured.h"
#include "game/core/Currency.h"
#include "game/core/CurrencyActions.h"
#include "game/hud/CanvasViewBase.h"

namespace Tovan::Kz {
struct ICurrencyService;
struct IStoryManager;
} // namespace Tovan::Kz
namespace Tovan::Kz::UI {
// The counter of one currency. It follows the wallet, but waits for coins that still fly.
class CanvasCurrencyView : public CanvasViewBase<DummyData> {
public:
    Currency Type() const { return type; }
    SecuredDouble Amount() const;
    string DisplayValue() const;
    bool isShow() const; // the money of the current region
    bool IsButtonShopEnable() const;
    void ShowShopSection();
    static void Describe(TypeBuilder<CanvasCurrencyView>& type);

protected:
    void DoSetup() override;
    void DoCleanup() override;

private:
    void OnCurrencyChanged(const CurrencyChangeAction& change);
    void OnStoryChanged() { TriggerChanged(Upgrade); }
    void OnClaimOffline();
    SecuredDouble Taken() const; // without what guests still hold out to the player
    void ShowNow(SecuredDouble amount);
    void CountUp();
    Currency type{};
    SecuredDouble displayValue = 0;
    Engine::TweenHandle counting;
    ICurrencyService* currencyService = nullptr;
    IStoryManager* storyManager = nullptr;
};
} // namespace Tovan::Kz::UI
