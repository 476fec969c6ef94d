#include "game/hud/HudLayers.h"

#include "engine/ui/Canvas.h"
#include "game/core/GlobalVar.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/PopupCanvas.h"

namespace Tovan::Kz::UI {
using Tovan::UI::PopupChangedEventData;
using PopupStep = PopupChangedEventData::PopupState;

void HeaderCanvas::ShowSettingPopup() {
    if (CanvasUI::Instance) CanvasUI::Instance->_PopupCanvas()->ShowSettingPopup();
}
void HeaderCanvas::Describe(TypeBuilder<HeaderCanvas>& type) {
    type.Base<CanvasView>().Method("ShowSettingPopup", &HeaderCanvas::ShowSettingPopup);
}
REGISTER_TYPE(MainCanvas);
REGISTER_TYPE(HeaderCanvas);
REGISTER_TYPE(TooltipCanvas);
REGISTER_TYPE(BottomLeftCanvas);
REGISTER_TYPE(BottomRightCanvas);

void CanvasLayer::Setup(DummyData data) {
    CanvasViewBase::Setup(data);
    EventDispatcher::Instance().AddListener(EventType::PopupChanged, this, &CanvasLayer::OnPopupAction, 0);
}
void CanvasLayer::Cleanup() {
    CanvasViewBase::Cleanup();
    EventDispatcher::Instance().RemoveListener(EventType::PopupChanged, this, &CanvasLayer::OnPopupAction);
}
void CanvasLayer::OnPopupAction(EventType, const Value& data) {
    auto* change = data.If<PopupChangedEventData>();
    if (!change) return;
    if (change->State == PopupStep::BeginShow && count++ == 0 && tween) tween->Run();
    if (change->State == PopupStep::BeginDismiss && --count == 0 && tween) tween->RunInvert();
}
void CanvasLayer::Describe(TypeBuilder<CanvasLayer>& type) {
    type.Base<CanvasViewBase>().Field("tween", &CanvasLayer::tween).Field("order", &CanvasLayer::order);
}
REGISTER_TYPE(CanvasLayer);
REGISTER_TYPE(TopLeftCanvas);
REGISTER_TYPE(TopRightCanvas);

bool CurrencyCanvas::UseTicket() const {
    return GlobalVar::no_ads_ticket;
}
void CurrencyCanvas::OnPopupAction(EventType, const Value& data) {
    auto* change = data.If<PopupChangedEventData>();
    if (!change) return;
    if (change->State == PopupStep::BeginShow)
        highlightStack.push_back(change->Popup->HasTag(Tovan::UI::PopupTags::HIGHLIGHT_CURRENCIES));
    else if (change->State == PopupStep::BeginDismiss && !highlightStack.empty())
        highlightStack.pop_back();
    else
        return;
    HighlightCurrencies(!highlightStack.empty() && highlightStack.back());
}
void CurrencyCanvas::HighlightCurrencies(bool state) {
    if (state == highlightStatus) return;
    object->Get<Canvas>()->order = state ? max_layer : min_layer;
    highlightStatus = state;
    TriggerChanged(-1);
}
void CurrencyCanvas::Describe(TypeBuilder<CurrencyCanvas>& type) {
    type.Base<CanvasLayer>()
        .Property("UseTicket", &CurrencyCanvas::UseTicket)
        .Property("_HighlightStatus", &CurrencyCanvas::_HighlightStatus);
}
REGISTER_TYPE(CurrencyCanvas);
} // namespace Tovan::Kz::UI
