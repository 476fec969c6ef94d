#pragma once
#include "foundation/SmallComponents.h"
#include "ui/popups/PopupContainer.h"
#include "ui/views/CanvasView.h"

namespace Tovan::UI {
struct PopupEvents {
    SceneEvent<PopupContainer*, IPopup*> onBeginShow, onShown, onPaused, onResumed, onBeginDismiss, onDismissed;
    static void Describe(TypeBuilder<PopupEvents>& type);
};
struct EscapeBehavior {
    bool blockEscapeIfPopupExists = false;
    static void Describe(TypeBuilder<EscapeBehavior>& type);
};
class BasePopupController;

// For a popup that also takes in what comes while it is open, until the player has chosen.
struct ITakesMore {
    virtual ~ITakesMore() = default;
    virtual bool TakesMore() const = 0;
    virtual void TakeMore(const Value& data) = 0; // as it is shown with
};

// What EventType::PopupChanged carries.
struct PopupChangedEventData {
    enum class PopupState { None, BeginShow, Shown, BeginDismiss, Dismissed };
    PopupState State = PopupState::None;
    BasePopupController* Controller = nullptr;
    IPopup* Popup = nullptr;
};

// Owns one stack of popups: makes an instance of each template once, and shows them by class.
class BasePopupController : public CanvasView<DummyData>, public PopupContainer::IListener, public IEscapeResponder {
public:
    EscapeBehavior escapeBehavior;
    vector<Ref<SceneObject>> popups; // templates
    PopupEvents events;

    PopupContainer& Container();
    IPopup* Current() { return Container().Current(); }
    vector<IPopup*> Popups(); // the current one first
    int PopupCount() { return Container().PopupCount(); }
    bool IsOpen(string_view popupClass);  // perhaps below others
    bool CanShow(string_view popupClass); // it is closed, or takes more

    struct Flags {
        bool animated = true, superImage = true, dismissCurrent = false, pauseCurrent = true;
    };
    template <class TPopup, class TPopupData> TPopup* Show(TPopupData data, Flags flags) {
        return dynamic_cast<TPopup*>(Show(RecordOf<TPopup>().fullName, std::move(data), flags));
    }
    template <class TPopup, class TPopupData> TPopup* Show(TPopupData data) {
        return Show<TPopup>(std::move(data), Flags{});
    }
    IPopup* Show(string_view popupClass, const Value& data, Flags flags); // none when it can't be shown
    IPopup* Show(string_view popupClass, const Value& data) { return Show(popupClass, data, Flags{}); }
    void DismissAll() { Container().PopAll(); }
    template <class T> void DismissTo() { Container().PopTo<T>(); }

    void Setup(DummyData data) override;
    void OnDestroy() override;
    bool HandleEscape() override;
    void OnBeginShow(PopupContainer& container, IPopup& popup) override;
    void OnShown(PopupContainer& container, IPopup& popup) override;
    void OnPaused(PopupContainer& container, IPopup& popup) override;
    void OnResumed(PopupContainer& container, IPopup& popup) override;
    void OnBeginDismiss(PopupContainer& container, IPopup& popup) override;
    void OnDismissed(PopupContainer& container, IPopup& popup) override;
    static void Describe(TypeBuilder<BasePopupController>& type);

private:
    void MakeInstances();
    IPopup* InstanceOf(string_view popupClass) const;
    void Publish(PopupChangedEventData::PopupState state, IPopup& popup);
    vector<Ref<SceneObject>> instancedPopups;
    bool constructed = false;
};
} // namespace Tovan::UI
