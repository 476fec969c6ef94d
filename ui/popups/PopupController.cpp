#include "ui/popups/PopupController.h"

#include "app/ActionService.h"
#include "engine/assets/TreeReader.h"
#include "foundation/EventDispatcher.h"
#include "foundation/Logger.h"
#include "ui/popups/PopupActions.h"
#include "ui/popups/PopupLife.h"

namespace Tovan::UI {
PopupContainer& BasePopupController::Container() {
    return *object->Get<PopupContainer>();
}
vector<IPopup*> BasePopupController::Popups() {
    auto open = Container().Popups();
    std::reverse(open.begin(), open.end());
    return open;
}

// ---- the instances ----
void BasePopupController::Setup(DummyData data) {
    if (!std::exchange(constructed, true)) MakeInstances();
    CanvasView::Setup(data);
}
void BasePopupController::MakeInstances() {
    Container().SetListener(this);
    for (auto& model : popups) {
        if (!model) continue;
        if (!model->Get<IPopup>()) {
            Logger::Error<BasePopupController>(this, "{0} is not an IPopup", model->name);
            continue;
        }
        auto copy = Twin(*model);
        copy->SetActive(false); // until its first show
        instancedPopups.emplace_back(Hang(std::move(copy), object));
    }
}
IPopup* BasePopupController::InstanceOf(string_view popupClass) const {
    for (auto& instance : instancedPopups) {
        auto* popup = instance ? instance->Get<IPopup>() : nullptr;
        auto* part = dynamic_cast<Component*>(popup);
        if (part && (part->Type().fullName == popupClass || part->Type().shortName == popupClass)) return popup;
    }
    return nullptr;
}

bool BasePopupController::IsOpen(string_view popupClass) {
    IPopup* popup = InstanceOf(popupClass);
    return popup && Container().Holds(*popup);
}
bool BasePopupController::CanShow(string_view popupClass) {
    if (!IsOpen(popupClass)) return true;
    auto* open = dynamic_cast<ITakesMore*>(InstanceOf(popupClass));
    return open && open->TakesMore();
}

IPopup* BasePopupController::Show(string_view popupClass, const Value& data, Flags flags) {
    IPopup* popup = InstanceOf(popupClass);
    if (!popup) {
        Logger::Error<BasePopupController>(this, "No popup of type {0}", string(popupClass));
        return nullptr;
    }
    if (&popup->DataType() != data.Type()) {
        Logger::Error<BasePopupController>(this, "Popup {0} cannot handle {1}", string(popupClass),
                                           data.Type() ? data.Type()->fullName : "");
        return nullptr;
    }
    if (Container().Holds(*popup)) {
        if (CanShow(popupClass))
            dynamic_cast<ITakesMore&>(*popup).TakeMore(data);
        else
            Logger::Error<PopupContainer>(popup->Rectangle(), "Popup already shown");
        return popup;
    }
    try {
        popup->Rectangle()->object->SetActive(true);
        popup->SetupWith(data);
    } catch (const std::exception& error) {
        Logger::Error<BasePopupController>(this, "{0}: set-up: {1}", string(popupClass), error.what());
        popup->ForceClose();
        return nullptr;
    }
    if (!Container().Push(*popup, flags.superImage, flags.animated, flags.dismissCurrent, flags.pauseCurrent))
        popup->ForceClose(); // it must not stay on the screen outside the stack
    return popup;
}

// ---- steps of the popups ----
void BasePopupController::Publish(PopupChangedEventData::PopupState state, IPopup& popup) {
    EventDispatcher::Instance().Dispatch(EventType::PopupChanged, PopupChangedEventData{state, this, &popup});
}
void BasePopupController::OnBeginShow(PopupContainer& container, IPopup& popup) {
    events.onBeginShow(&container, &popup);
    Publish(PopupChangedEventData::PopupState::BeginShow, popup);
}
void BasePopupController::OnShown(PopupContainer& container, IPopup& popup) {
    events.onShown(&container, &popup);
    Publish(PopupChangedEventData::PopupState::Shown, popup);
    if (auto* actions = Get<Kz::IActionService>()) actions->Dispatch<Kz::PopupShownAction>(&popup);
}
void BasePopupController::OnPaused(PopupContainer& container, IPopup& popup) {
    events.onPaused(&container, &popup);
}
void BasePopupController::OnResumed(PopupContainer& container, IPopup& popup) {
    events.onResumed(&container, &popup);
}
void BasePopupController::OnBeginDismiss(PopupContainer& container, IPopup& popup) {
    events.onBeginDismiss(&container, &popup);
    Publish(PopupChangedEventData::PopupState::BeginDismiss, popup);
}
void BasePopupController::OnDismissed(PopupContainer& container, IPopup& popup) {
    events.onDismissed(&container, &popup);
    Publish(PopupChangedEventData::PopupState::Dismissed, popup);
}

bool BasePopupController::HandleEscape() {
    IPopup* current = Current();
    if (!current) return false;
    if (escapeBehavior.blockEscapeIfPopupExists || !current->DismissByBackey()) return true;
    if (current->CurrentState() != PopupState::Shown) return true; // it takes no touches either
    if (auto* responder = dynamic_cast<IEscapeResponder*>(current)) return responder->HandleEscape();
    if (auto* popup = dynamic_cast<PopupLife*>(current))
        popup->Close(); // as its own button does
    else
        current->Dismiss(true);
    return true;
}
void BasePopupController::OnDestroy() { // what is still open has handlers on buses that live longer
    if (object->Get<PopupContainer>()) Container().PopAll();
    CanvasView::OnDestroy();
}

void PopupEvents::Describe(TypeBuilder<PopupEvents>& type) {
    type.Field("onBeginShow", &PopupEvents::onBeginShow)
        .Field("onShown", &PopupEvents::onShown)
        .Field("onPaused", &PopupEvents::onPaused)
        .Field("onResumed", &PopupEvents::onResumed)
        .Field("onBeginDismiss", &PopupEvents::onBeginDismiss)
        .Field("onDismissed", &PopupEvents::onDismissed);
}
void EscapeBehavior::Describe(TypeBuilder<EscapeBehavior>& type) {
    type.Field("blockEscapeIfPopupExists", &EscapeBehavior::blockEscapeIfPopupExists);
}
void BasePopupController::Describe(TypeBuilder<BasePopupController>& type) {
    type.Base<CanvasView<DummyData>>()
        .Needs<PopupContainer>()
        .Base<IEscapeResponder>()
        .Field("escapeBehavior", &BasePopupController::escapeBehavior)
        .Field("popups", &BasePopupController::popups)
        .Field("events", &BasePopupController::events);
}
} // namespace Tovan::UI
