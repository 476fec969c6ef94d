#include "game/hud/FakeIntertitial.h"

#include "app/Listen.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/PopupCanvas.h"
#include "game/offers/IAdsManager.h"
#include "monetisation/Mediation.h"

namespace Tovan::Kz::UI {
void FakeIntertitial::DoSetup() {
    CanvasViewBase::DoSetup();
    Listen(this, true, &FakeIntertitial::OnOffer);
}
void FakeIntertitial::DoCleanup() {
    Listen(this, false, &FakeIntertitial::OnOffer);
    CanvasViewBase::DoCleanup();
}
void FakeIntertitial::OnOffer(const ForceIntersAction& offer) {
    if (Ads::Mediation::IsInterstitialAvailable()) CanvasUI::Instance->_PopupCanvas()->ShowInterPopup(offer);
}
void FakeIntertitial::Describe(TypeBuilder<FakeIntertitial>& type) {
    type.Base<CanvasViewBase>();
}
REGISTER_TYPE(FakeIntertitial);
} // namespace Tovan::Kz::UI
