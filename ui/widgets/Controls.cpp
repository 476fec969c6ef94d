#include "ui/widgets/Controls.h"

namespace Tovan::UI {
void ButtonWithCost::OnCreate() {
    if (!textPrice) textPrice = object->GetBelow<Text>(true);
}
void ButtonWithCost::SetAction(std::function<void()> action) {
    Btn().onClick.RemoveAll();
    Btn().onClick.Add(this, std::move(action));
}
void ButtonWithCost::SetPrice(const SecuredDouble& newPrice, const SecuredDouble& userGold) {
    price = newPrice;
    disable = false;
    Check(userGold);
}
void ButtonWithCost::Check(const SecuredDouble& userGold) {
    Btn().interactable = !disable && double(price) <= double(userGold);
}
void ButtonWithCost::Disable(const string& text) {
    disable = true;
    Btn().interactable = false;
    if (!text.empty() && textPrice) textPrice->text = text;
}
void ButtonWithCost::Describe(TypeBuilder<ButtonWithCost>& type) {
    type.Base<Component>().Field("textPrice", &ButtonWithCost::textPrice);
}
REGISTER_TYPE(ButtonWithCost);

void SmoothSlider::ChangeValue(float val, std::function<void()> cb) {
    realValue = std::clamp(val, low, high); // else it would never arrive
    changed = true;
    callback = std::move(cb);
}
void SmoothSlider::SetValue(float val) {
    Set(val);
    realValue = Get();
}
void SmoothSlider::OnLateUpdate() {
    if (!changed) return;
    float step = speed * Time::Delta(), way = realValue - Get();
    Set(std::abs(way) <= step ? realValue : Get() + std::copysign(step, way));
    if (Get() != realValue) return;
    changed = false;
    if (callback) std::exchange(callback, {})();
}
void SmoothSlider::Describe(TypeBuilder<SmoothSlider>& type) {
    type.Base<Slider>().Field("speed", &SmoothSlider::speed);
}
REGISTER_TYPE(SmoothSlider);

void SoftCanvasViewToggler::Toggle(bool enable) {
    isActive = enable;
    if (canvasGroup) {
        canvasGroup->alpha = enable ? 1 : 0;
        canvasGroup->interactable = canvasGroup->blocksTouches = enable;
    }
    if (layoutElement) layoutElement->ignored = !enable;
}
void SoftCanvasViewToggler::Describe(TypeBuilder<SoftCanvasViewToggler>& type) {
    type.Base<Component>()
        .Field("canvasGroup", &SoftCanvasViewToggler::canvasGroup)
        .Field("layoutElement", &SoftCanvasViewToggler::layoutElement)
        .Method("Toggle", &SoftCanvasViewToggler::Toggle);
}
REGISTER_TYPE(SoftCanvasViewToggler);
} // namespace Tovan::UI
