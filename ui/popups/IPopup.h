#pragma once
#include "engine/types/EnumNames.h"
#include "engine/ui/RectTransform.h"
#include "ui/views/View.h"

namespace Tovan::UI {
enum class PopupState { Idle, Showing, Shown, Paused, Dismissing };

// Marks that other parts of the screen look for.
enum class PopupTags { NONE = 1, HIGHLIGHT_CURRENCIES = 2, FULL_SCREEN = 4, HIDE_BANNER_AD = 8 };
constexpr auto& Names(PopupTags) {
    return Engine::namesBetween<PopupTags::NONE, PopupTags::HIDE_BANNER_AD>;
}

struct IPopup;
struct IPopupListener { // hears every step of a popup, after the popup's own part of it
    virtual ~IPopupListener() = default;
    virtual void OnBeginShow(IPopup& popup, bool animated) = 0;
    virtual void OnShown(IPopup& popup) = 0;
    virtual void OnBeginDismiss(IPopup& popup, bool animated) = 0;
    virtual void OnDismissed(IPopup& popup) = 0;
    virtual void OnPaused(IPopup& popup) = 0;
    virtual void OnResumed(IPopup& popup) = 0;
};

// A call that doesn't fit the popup's state does nothing.
struct IPopup : virtual IViewBase {
    virtual RectTransform* Rectangle() = 0;
    virtual IPopupListener* Listener() const = 0;
    virtual void SetListener(IPopupListener* listener) = 0;
    virtual bool Dismissable() const = 0; // may give way to the next popup
    virtual bool Pauseable() const = 0;   // else no other popup opens above it
    virtual bool DismissByBackey() const = 0;
    virtual const vector<PopupTags>& Tags() const = 0;
    virtual bool HasTag(PopupTags tag) const = 0;
    virtual PopupState CurrentState() const = 0;
    virtual void Show(bool animated) = 0;
    virtual void Dismiss(bool animated) = 0;
    virtual void Pause(bool animated) = 0;
    virtual void Resume(bool animated) = 0;
    virtual void ForceClose() = 0; // at once and from any state; its listener hears nothing
};
} // namespace Tovan::UI
