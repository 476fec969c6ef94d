#include "game/hud/ChargeTools.h"

#include "app/Listen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Widgets.h"
#include "foundation/TimeUtils.h"
#include "game/core/CurrencyActions.h"
#include "game/core/GlobalVar.h"
#include "game/core/TimeManager.h"
#include "game/museum/ICleanFossilManager.h"
#include "game/museum/ILeadingTourManager.h"
#include "game/offers/OfferSigns.h"
#include "monetisation/Mediation.h"

namespace Tovan::Kz::UI {
using Engine::Color, Engine::Ease, Engine::FadeTo;

static Color Mix(Color from, Color to, float share) {
    auto mix = [share](float a, float b) { return a * (1 - share) + b * share; };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

// ---- showing and hiding ----
void ChargeTool::OnCreate() {
    gemRest = gem->transform->LocalPosition();
    Listen(true); // also while the screen hides it
}
void ChargeTool::OnDestroy() {
    Listen(false);
}
void ChargeTool::OnEnable() {
    buttons->SetLocalScale(Vec3(showCleanButton));
    buttons->object->SetActive(showCleanButton);
}
void ChargeTool::Listen(bool on) {
    Kz::Listen(this, on, &ChargeTool::OnNewSecond, &ChargeTool::OnCurrencyChange);
}
void ChargeTool::Toggle(bool on, const function<void()>& callback) {
    showCleanButton = on;
    showing.Kill();
    if (!on) {
        showing = Engine::ScaleTo(*buttons, Vec3(0), 0.15f).SetEase(Ease::InSine).OnComplete([this] {
            buttons->object->SetActive(false);
        });
        return;
    }
    action = callback;
    buttons->object->SetActive(true);
    gem->transform->SetLocalPosition(gemRest);
    gem->alpha = 0;
    constexpr float wayOut = 200; // the price comes out from behind the button
    showing = Engine::TweenSequence(*object)
                  .Append(Engine::ScaleTo(*buttons, Vec3(1), 0.5f).SetEase(Ease::OutBack))
                  .Join(FadeTo(*gem, 1, 0.2f).SetDelay(0.2f))
                  .Join(Engine::MoveLocalTo(*gem->transform, gemRest + Vec3(wayOut, 0, 0), 0.2f));
    Refresh();
}
bool ChargeTool::AcceptsPress() {
    double now = TimeUtils::CurrentSeconds(), since = now - lastPress;
    if (since >= 0 && since < double(traits.pressGuard)) return false; // below 0: the clock was set back
    lastPress = now;
    return true;
}
void ChargeTool::Press() {
    if (!AcceptsPress()) return;
    showing.Kill();
    showCleanButton = false;
    buttons->object->SetActive(false);
    if (auto call = std::exchange(action, nullptr)) call();
}
void ChargeTool::ClickChargeAction(bool skipGem) {
    if (AcceptsPress())
        Charge(skipGem, [tool = Ref(this)] {
            if (tool) tool->Refresh();
        });
}

// ---- what it says ----
void ChargeTool::OnCurrencyChange(const CurrencyChangeAction& change) {
    bool isPrice = traits.watchesDiamonds && !GlobalVar::no_ads_ticket && change.Type == Currency::DIAMOND;
    if (change.Type == Currency::TICKET || isPrice) Refresh();
}
void ChargeTool::Refresh() {
    Battery battery = GetBattery();
    ShowPrice();
    ShowBattery(battery);
    if (battery.charged != BatteryImageInCharge) Pulse(battery.charged);
    ShowOffer(battery.charged == 0);
    textTimeCharge->text.clear();
    textTimeCharge->MarkDirty();
    glow->color = Glow(battery);
    glow->MarkDirty();
    mainButton->interactable = battery.charged > 0;
}
void ChargeTool::ShowPrice() {
    ShowAdPrice(*iconVideo, *iconFreeAds);
    ShowGemPrice(*gem, *gemUseSkipAds);
}
template <class Service> ChargeTool::Battery ChargeTool::BatteryOf() const {
    auto* service = Get<Service>();
    return {service->BatteryCharged(), service->Config()->BatteryMaxCharge(), service->RemainTimeChanged(),
            service->ChargeSecond()};
}
void ChargeTool::ShowBattery(const Battery& battery) {
    float rest = float(battery.remainTime) / float(std::max<int64_t>(1, battery.chargeSecond));
    for (int i = 0; i < int(batteries.size()); ++i) {
        Image& image = *batteries[std::size_t(i)];
        image.object->SetActive(i < battery.capacity);
        image.color = i < battery.charged    ? colorFull
                      : i == battery.charged ? Mix(colorCharged, colorEmpty, rest)
                                             : colorEmpty;
        image.MarkDirty();
    }
}
Engine::CanvasGroup* ChargeTool::Cell(int index) const {
    bool exists = index >= 0 && index < int(batteries.size());
    return exists ? batteries[std::size_t(index)]->object->parent->Get<Engine::CanvasGroup>() : nullptr;
}
void ChargeTool::Pulse(int charged) { // of the cell that is being charged
    pulse.Kill();
    if (auto* before = Cell(std::exchange(BatteryImageInCharge, charged))) before->alpha = 1;
    auto* cell = Cell(charged);
    if (!cell) return;
    Engine::TweenSequence beat(*cell);
    beat.Append(FadeTo(*cell, 0.4f, 0.45f).SetEase(Ease::InSine))
        .Interval(traits.pulsePause)
        .Append(FadeTo(*cell, 1, 0.45f).SetEase(Ease::OutSine))
        .SetLoops(-1);
    pulse = beat;
}
void ChargeTool::ShowOffer(bool isEmpty) {
    bool hasVideo = Ads::Mediation::IsRewardedAvailable();
    if (isEmpty && hasVideo && !chargeButtons->ActiveSelf()) ReportAppeared(traits.reward);
    chargeButtons->SetActive(isEmpty);
    blocking->SetActive(!hasVideo);
    if (auto* button = chargeButtons->Get<Engine::Button>()) button->interactable = hasVideo;
}
Color ChargeTool::Glow(const Battery& battery) const {
    if (battery.charged == 0) return colorGlowEmpty;
    float charge = float(battery.charged) / float(std::max(1, battery.capacity));
    return Mix(colorGlowLow, colorGlowFull, charge);
}
void ChargeTool::Describe(TypeBuilder<ChargeTool>& type) {
    type.Base<KzMono>()
        .Field("buttons", &ChargeTool::buttons)
        .Field("chargeButtons", &ChargeTool::chargeButtons)
        .Field("textTimeCharge", &ChargeTool::textTimeCharge)
        .Field("batteries", &ChargeTool::batteries)
        .Field("glow", &ChargeTool::glow)
        .Field("iconVideo", &ChargeTool::iconVideo)
        .Field("iconFreeAds", &ChargeTool::iconFreeAds)
        .Field("gem", &ChargeTool::gem)
        .Field("gemUseSkipAds", &ChargeTool::gemUseSkipAds)
        .Field("blocking", &ChargeTool::blocking)
        .Field("colorEmpty", &ChargeTool::colorEmpty)
        .Field("colorCharged", &ChargeTool::colorCharged)
        .Field("colorFull", &ChargeTool::colorFull)
        .Field("colorGlowEmpty", &ChargeTool::colorGlowEmpty)
        .Field("colorGlowLow", &ChargeTool::colorGlowLow)
        .Field("colorGlowFull", &ChargeTool::colorGlowFull)
        .Method("ClickChargeAction", &ChargeTool::ClickChargeAction);
}
REGISTER_TYPE(ChargeTool);

// ---- cleaning ----
CleanUI::CleanUI() : ChargeTool({Ads::RewardType::charge_clean_machine, 1.1f, 0.2f, true}) {}
ChargeTool::Battery CleanUI::GetBattery() const {
    return BatteryOf<ICleanFossilManager>();
}
void CleanUI::Charge(bool skipGem, function<void()> callback) {
    Get<ICleanFossilManager>()->WatchAdsCharge(skipGem, std::move(callback));
}
void CleanUI::Listen(bool on) {
    ChargeTool::Listen(on);
    Kz::Listen(this, on, &CleanUI::OnToggle);
}
void CleanUI::OnToggle(const ToogleCleanButton& toggled) {
    Toggle(toggled.On, toggled.CleanAction);
}
void CleanUI::Describe(TypeBuilder<CleanUI>& type) {
    type.Base<ChargeTool>()
        .Field("cleanButton", &CleanUI::mainButton)
        .Method("ClickCleanAction", &CleanUI::ClickCleanAction);
}
REGISTER_TYPE(CleanUI);

// ---- tours ----
LeadingTourUI::LeadingTourUI() : ChargeTool({Ads::RewardType::charge_lead_tour, 1.5f, 0.1f, false}) {}
ChargeTool::Battery LeadingTourUI::GetBattery() const {
    return BatteryOf<ILeadingTourManager>();
}
void LeadingTourUI::Charge(bool skipGem, function<void()> callback) {
    Get<ILeadingTourManager>()->WatchAdsCharge(skipGem, std::move(callback));
}
void LeadingTourUI::Listen(bool on) {
    ChargeTool::Listen(on);
    Kz::Listen(this, on, &LeadingTourUI::OnToggle);
}
void LeadingTourUI::OnToggle(const ToogleLeadingTourButton& toggled) {
    Toggle(toggled.On, toggled.LeadAction);
}
void LeadingTourUI::Describe(TypeBuilder<LeadingTourUI>& type) {
    type.Base<ChargeTool>()
        .Field("leadButton", &LeadingTourUI::mainButton)
        .Method("ClickLeadAction", &LeadingTourUI::ClickLeadAction);
}
REGISTER_TYPE(LeadingTourUI);
} // namespace Tovan::Kz::UI
