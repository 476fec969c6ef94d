#pragma once
#include "ui/popups/IPopup.h"

namespace Tovan::UI {
class SuperImage;

// The stack of open popups of one controller: it pauses the one below, dims the screen, and fades out with the last.
class PopupContainer : public Component, public IPopupListener {
public:
    struct IListener { // hears a step after the container has done its part of it
        virtual ~IListener() = default;
        virtual void OnBeginShow(PopupContainer& container, IPopup& popup) = 0;
        virtual void OnShown(PopupContainer& container, IPopup& popup) = 0;
        virtual void OnPaused(PopupContainer& container, IPopup& popup) = 0;
        virtual void OnResumed(PopupContainer& container, IPopup& popup) = 0;
        virtual void OnBeginDismiss(PopupContainer& container, IPopup& popup) = 0;
        virtual void OnDismissed(PopupContainer& container, IPopup& popup) = 0;
    };
    const vector<IPopup*>& Popups() const { return popups; } // the current one is last
    int PopupCount() const { return int(popups.size()); }
    IPopup* Current() const { return popups.empty() ? nullptr : popups.back(); }
    bool Holds(const IPopup& popup) const;
    IListener* Listener() const { return listener; }
    void SetListener(IListener* newListener) { listener = newListener; }

    bool Push(IPopup& popup, bool superImage, bool animated, bool dismissCurrent, bool pauseCurrent); // false: refused
    void Pop(bool animated);
    void PopAll();
    template <class T> void PopTo() { // closes from the top until a T is there
        PopWhile([](IPopup& popup) { return !dynamic_cast<T*>(&popup); });
    }

    void OnCreate() override;
    void OnBeginShow(IPopup& popup, bool animated) override;
    void OnShown(IPopup& popup) override;
    void OnBeginDismiss(IPopup& popup, bool animated) override;
    void OnDismissed(IPopup& popup) override;
    void OnPaused(IPopup& popup) override;
    void OnResumed(IPopup& popup) override;
    static void Describe(TypeBuilder<PopupContainer>& type);

private:
    void PopWhile(bool (*goesOn)(IPopup& popup));
    void PauseIfCovered(IPopup& popup); // another one came above it while it opened or resumed
    void Dim(bool on);
    Ref<SuperImage> _image;
    vector<IPopup*> popups;
    IListener* listener = nullptr;
};
} // namespace Tovan::UI
