#include "economy/views/OfferViews.h"

#include "foundation/CoroutineUtils.h"

namespace Tovan::Offer {
REGISTER_TYPE(OfferView);
REGISTER_TYPE(OfferShopBanner);
void DoubleOfferView::Describe(TypeBuilder<DoubleOfferView>& type) {
    type.Base<OfferViewBase<DoubleProductOffer>>().Method("PurchaseSecond", &DoubleOfferView::PurchaseSecond);
}
REGISTER_TYPE(DoubleOfferView);

// ---- the banner ----
const vector<string>& OfferButton::BindingFilters() const {
    static const vector<string> filters{"default", "progress"};
    return filters;
}
Ref<Engine::Sprite> OfferButton::Sprite() const {
    auto own = PriorOffer ? PriorOffer->OverrideOfferButton() : Ref<Engine::Sprite>();
    return own ? own : AssetManager::AssetSelector::UseValue<Engine::Sprite>(sprite, nullptr);
}
void OfferButton::OnWorldSet(Core::World* world) {
    TearDown();
    World = world;
    Setup();
}
void OfferButton::Setup() {
    if (!Manager()) return;
    Manager()->OnNoticeBannerOfferChanged.Add(this, &OfferButton::ChangePriorOffer);
    ChangePriorOffer(Manager()->OfferForBannerNotice.Get());
}
void OfferButton::TearDown() {
    if (Manager()) Manager()->OnNoticeBannerOfferChanged.Remove(this, &OfferButton::ChangePriorOffer);
}
void OfferButton::ChangePriorOffer(ProductOffer* offer) {
    if (PriorOffer) PriorOffer->TimerChanged.Remove(this, &OfferButton::OnTimer);
    PriorOffer = offer;
    if (PriorOffer) PriorOffer->TimerChanged.Add(this, &OfferButton::OnTimer);
    TriggerChanged(0xFFFF);
}
void OfferButton::Describe(TypeBuilder<OfferButton>& type) {
    type.Base<ProviderComponent>()
        .Field("sprite", &OfferButton::sprite)
        .Field("onShowPopup", &OfferButton::onShowPopup)
        .Field("PriorOffer", &OfferButton::PriorOffer)
        .Property("Sprite", &OfferButton::Sprite)
        .Property("HasOffer", &OfferButton::HasOffer)
        .Property("LastChance", &OfferButton::LastChance)
        .Property("Remaining", &OfferButton::Remaining)
        .Method("ShowPopup", &OfferButton::ShowPopup)
        .Method("TriggerChangedAll", &OfferButton::TriggerChangedAll)
        .Mark(MasterTool::MethodAttribute{});
}
REGISTER_TYPE(OfferButton);
void OpenOfferButton::Describe(TypeBuilder<OpenOfferButton>& type) {
    type.Base<Component>().Field("offer", &OpenOfferButton::offer).Method("Open", &OpenOfferButton::Open);
}
REGISTER_TYPE(OpenOfferButton);

// ---- the popup ----
void OfferPopupTrigger::OnWorldSet(Core::World* world) {
    TearDown();
    World = world;
    Setup();
    if (World && World->Index == 0) Settings::SetIrritatingPopup(Settings::IrritatingPopup() + 1);
    ManualTrigger(1);
}
void OfferPopupTrigger::Setup() {
    if (Manager()) {
        Manager()->OnNoticePopupOfferChanged.Add(this, &OfferPopupTrigger::OnNotice);
        PriorOffer = Manager()->OfferForPopupNotice;
    }
    vipCondition.Setup();
    popupConditions.Setup();
    popupConditions.Changed.Add(this, &OfferPopupTrigger::OnConditionChanged);
}
void OfferPopupTrigger::TearDown() {
    if (Manager()) Manager()->OnNoticePopupOfferChanged.Remove(this, &OfferPopupTrigger::OnNotice);
    popupConditions.Changed.Remove(this, &OfferPopupTrigger::OnConditionChanged);
    vipCondition.TearDown();
    popupConditions.TearDown();
}
void OfferPopupTrigger::ManualTrigger(float delay) {
    CoroutineUtils::Delay(*this, delay, [this] { Decide(); });
}
void OfferPopupTrigger::Decide() {
    bool isVip = !vipCondition.conditions.empty() && vipCondition.Meets(); // VIPs see it every other time
    if (!PriorOffer || (!PriorOffer->LastChance() && isVip && Settings::IrritatingPopup() != 0)) return TriggerNext();
    PresentWhenPossible();
}
void OfferPopupTrigger::PresentWhenPossible() {
    ShouldTriggerPopup = !popupConditions.MeetsOrEmpty();
    if (!ShouldTriggerPopup) ShowPopup();
}
void OfferPopupTrigger::TriggerNext() {
    ShouldTriggerPopup = false;
    ValueTrigger_TriggerNext();
}
void OfferPopupTrigger::ValueTrigger_TriggerNext() {
    triggerNext = 1;
    ValueChanged(0, 1);
}
void OfferPopupTrigger::OnNotice(ProductOffer* offer, bool shouldShowPopup) {
    Logger::Log<OfferPopupTrigger>("OnNoticeOfferChanged: {0}", offer ? offer->ToText() : "");
    PriorOffer = offer;
    ShouldTriggerPopup = false;
    if (offer && shouldShowPopup) PresentWhenPossible();
}
void OfferPopupTrigger::OnConditionChanged() {
    if (ShouldTriggerPopup && popupConditions.Meets()) PresentWhenPossible();
}
void OfferPopupTrigger::ShowPopup() {
    if (!PriorOffer) return;
    Logger::Log<OfferPopupTrigger>("Show Offer: {0}", PriorOffer->ToText());
    onShowPopup();
}
void OfferPopupTrigger::LogConditions() const {
    vipCondition.Log();
    popupConditions.Log();
}
void OfferPopupTrigger::Describe(TypeBuilder<OfferPopupTrigger>& type) {
    type.Base<Component>()
        .Field("vipCondition", &OfferPopupTrigger::vipCondition)
        .Field("popupConditions", &OfferPopupTrigger::popupConditions)
        .Field("onShowPopup", &OfferPopupTrigger::onShowPopup)
        .Method("LogConditions", &OfferPopupTrigger::LogConditions)
        .Mark(MasterTool::MethodAttribute{});
}
REGISTER_TYPE(OfferPopupTrigger);
} // namespace Tovan::Offer
