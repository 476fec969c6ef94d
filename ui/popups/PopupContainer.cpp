#include "ui/popups/PopupContainer.h"

#include "engine/motion/Tween.h"
#include "engine/ui/Widgets.h"
#include "foundation/Logger.h"
#include "ui/widgets/SuperImage.h"

namespace Tovan::UI {
static vector<ScrollView*> ScrollViewsOf(IPopup& popup) {
    return popup.Rectangle()->object->GetAllBelow<ScrollView>(true);
}
void PopupContainer::OnCreate() {
    Dim(false);
}
void PopupContainer::Dim(bool on) {
    if (!_image) _image = object->Get<SuperImage>();
    if (!_image) return;
    _image->SetEnabled(on);
    if (on) _image->UpdateVertices(nullptr, Vec4(0));
}
bool PopupContainer::Holds(const IPopup& popup) const {
    return std::find(popups.begin(), popups.end(), &popup) != popups.end();
}

bool PopupContainer::Push(IPopup& popup, bool superImage, bool animated, bool dismissCurrent, bool pauseCurrent) {
    if (auto* group = object->Get<CanvasGroup>()) {
        KillTweens(*this); // of the last one that left
        group->alpha = 1;
    }
    IPopup* current = Current();
    if (Holds(popup) || (current && !current->Pauseable())) {
        Logger::Error<PopupContainer>(popup.Rectangle(),
                                      Holds(popup) ? "Popup already shown" : "Current Popup cannot be paused");
        return false;
    }
    if (superImage) Dim(true);
    if (current && dismissCurrent && current->Dismissable()) {
        popups.pop_back();
        current->SetListener(nullptr);
        current->Dismiss(true);
        if (current->CurrentState() == PopupState::Showing) current->ForceClose(); // too early to fade out
    } else if (current && pauseCurrent)
        current->Pause(true);
    for (ScrollView* view : ScrollViewsOf(popup)) {
        view->SetEnabled(false);
        view->SetNormalized({view->Normalized().x, 1}); // at the top; pagers are where they have been set
    }
    popups.push_back(&popup);
    popup.Rectangle()->SetLastSibling();
    popup.SetListener(this);
    popup.Show(animated);
    return true;
}
void PopupContainer::Pop(bool animated) {
    if (IPopup* current = Current()) current->Dismiss(animated);
}
void PopupContainer::PopAll() {
    PopWhile([](IPopup&) { return true; });
}
void PopupContainer::PopWhile(bool (*goesOn)(IPopup& popup)) {
    while (Current() && goesOn(*Current())) {
        IPopup& popup = *Current();
        bool announced = popup.CurrentState() == PopupState::Dismissing;
        popup.SetListener(nullptr);
        if (listener && !announced) listener->OnBeginDismiss(*this, popup);
        popup.Dismiss(false);
        if (popup.CurrentState() != PopupState::Idle) popup.ForceClose();
        std::erase(popups, &popup);
        if (listener) listener->OnDismissed(*this, popup);
    }
    Dim(Current());
}

// ---- steps of the popups ----
void PopupContainer::PauseIfCovered(IPopup& popup) {
    if (Holds(popup) && Current() != &popup) popup.Pause(true);
}
void PopupContainer::OnBeginShow(IPopup& popup, bool) {
    if (listener) listener->OnBeginShow(*this, popup);
}
void PopupContainer::OnShown(IPopup& popup) {
    for (ScrollView* view : ScrollViewsOf(popup)) view->SetEnabled(true);
    if (listener) listener->OnShown(*this, popup);
    PauseIfCovered(popup);
}
void PopupContainer::OnPaused(IPopup& popup) {
    if (listener) listener->OnPaused(*this, popup);
}
void PopupContainer::OnResumed(IPopup& popup) {
    if (listener) listener->OnResumed(*this, popup);
    PauseIfCovered(popup);
}
void PopupContainer::OnBeginDismiss(IPopup& popup, bool animated) {
    if (listener) listener->OnBeginDismiss(*this, popup);
    auto* group = object->Get<CanvasGroup>();
    if (!animated || !group || popups.size() != 1) return;
    TweenValue<float>(
        *this, [group] { return group->alpha; }, [group](float alpha) { group->alpha = alpha; }, 0, 0.2f)
        .SetRealTime();
}
void PopupContainer::OnDismissed(IPopup& popup) {
    bool wasOnTop = Current() == &popup;
    popup.SetListener(nullptr);
    std::erase(popups, &popup);
    if (wasOnTop && Current()) Current()->Resume(true);
    Dim(Current());
    if (listener) listener->OnDismissed(*this, popup);
}
void PopupContainer::Describe(TypeBuilder<PopupContainer>& type) {
    type.Base<Component>();
}
REGISTER_TYPE(PopupContainer);
} // namespace Tovan::UI
