#include "economy/views/PowerUpViews.h"

namespace Tovan::Boost {
void PowerUpView::Follow(bool on) {
    PowerUpViewBase::Follow(on);
    auto shown = PowerUp();
    if (!shown) return;
    shown->OnNoThanks.Remove(this, &PowerUpView::OnNoThanks);
    if (on) shown->OnNoThanks.Add(this, &PowerUpView::OnNoThanks);
}
void PowerUpView::Describe(TypeBuilder<PowerUpView>& type) {
    type.Base<PowerUpViewBase>().Field("NoThanksEvent", &PowerUpView::NoThanksEvent).Method("Deny", &PowerUpView::Deny);
}
REGISTER_TYPE(PowerUpView);
REGISTER_TYPE(PowerUpGoldView);
} // namespace Tovan::Boost
