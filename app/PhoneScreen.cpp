#include "app/PhoneScreen.h"

#include "engine/ui/Graphics.h"
#include "platform/Services.h"

using namespace Engine;
using Platform::Services;

namespace Tovan {
static constexpr double toastLasts = 2.5;

void PhoneScreen::OnCreate() {
    KeepAcrossLoads(object);
    Services::now->screen = std::shared_ptr<IScreen>(this, [](IScreen*) {}); // the scene owns it
}
void PhoneScreen::OnDestroy() {
    if (Services::now && Services::now->screen.get() == this) Services::now->screen = nullptr;
}
void PhoneScreen::OnUpdate() {
    if (toastLeft > 0 && (toastLeft -= Time::UnscaledDelta()) <= 0) toast->SetActive(false);
    if (!adDone) return;
    adShown += Time::UnscaledDelta();
    progress->fill = float(adShown / adLasts);
    if (adShown >= adLasts) EndAd(true);
}

void PhoneScreen::ShowToast(string_view text) {
    toastText->text = text;
    toastLeft = toastLasts;
    toast->SetActive(true);
}

void PhoneScreen::ShowAlert(string_view newTitle, string_view newMessage, span<const string> newButtons,
                            function<void(int)> done) {
    alerts.push_back({string(newTitle), string(newMessage), {newButtons.begin(), newButtons.end()}, std::move(done)});
    if (alerts.size() == 1) ShowNextAlert();
}
void PhoneScreen::ShowNextAlert() {
    alert->SetActive(!alerts.empty());
    if (alerts.empty()) return;
    const Alert& next = alerts.front();
    title->text = next.title;
    message->text = next.message;
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        buttons[i]->SetActive(i < next.buttons.size());
        if (i < next.buttons.size()) labels[i]->text = next.buttons[i];
    }
}
void PhoneScreen::Press(int button) {
    if (alerts.empty()) return;
    auto done = std::move(alerts.front().done);
    alerts.pop_front();
    ShowNextAlert();
    if (done) done(button);
}

void PhoneScreen::ShowAd(string_view label, double seconds, function<void(bool)> done) {
    adLabel->text = label;
    adLasts = seconds;
    adShown = 0;
    adDone = std::move(done);
    ad->SetActive(true);
}
void PhoneScreen::EndAd(bool watched) {
    ad->SetActive(false);
    if (auto done = std::exchange(adDone, {})) done(watched);
}

void PhoneScreen::ShowPurchase(string_view newProduct, string_view newPrice, span<const string> methods,
                               function<void(int)> done) {
    if (purchaseDone) return done(-1); // one at a time
    product->text = newProduct;
    price->text = newPrice;
    ways.assign(methods.begin(), methods.end());
    way = int(ways.size()) - 1;
    NextMethod(); // the first
    purchaseDone = std::move(done);
    purchase->SetActive(true);
}
void PhoneScreen::NextMethod() {
    way = (way + 1) % int(ways.size());
    method->text = ways[std::size_t(way)];
}
void PhoneScreen::EndPurchase(int chosen) {
    purchase->SetActive(false);
    if (auto done = std::exchange(purchaseDone, {})) done(chosen);
}

void PhoneScreen::Describe(TypeBuilder<PhoneScreen>& type) {
    type.Base<Component>()
        .Field("alert", &PhoneScreen::alert)
        .Field("title", &PhoneScreen::title)
        .Field("message", &PhoneScreen::message)
        .Field("buttons", &PhoneScreen::buttons)
        .Field("labels", &PhoneScreen::labels)
        .Field("ad", &PhoneScreen::ad)
        .Field("adLabel", &PhoneScreen::adLabel)
        .Field("progress", &PhoneScreen::progress)
        .Field("toast", &PhoneScreen::toast)
        .Field("toastText", &PhoneScreen::toastText)
        .Field("purchase", &PhoneScreen::purchase)
        .Field("product", &PhoneScreen::product)
        .Field("price", &PhoneScreen::price)
        .Field("method", &PhoneScreen::method)
        .Method("NextMethod", &PhoneScreen::NextMethod)
        .Method("Pay", &PhoneScreen::Pay)
        .Method("CancelPurchase", &PhoneScreen::CancelPurchase)
        .Method("Press", &PhoneScreen::Press)
        .Method("BreakOff", &PhoneScreen::BreakOff);
}
REGISTER_TYPE(PhoneScreen);
} // namespace Tovan
