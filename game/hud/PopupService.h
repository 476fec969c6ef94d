#pragma once
#include <functional>

#include "app/ActionService.h"
#include "app/KzMono.h"
#include "engine/ui/Widgets.h"
#include "ui/popups/IPopup.h"

// Simple popups, one beside the other: nobody stacks them.
namespace Tovan::Kz {
struct PopupChangeAction : IAction {
    Tovan::UI::PopupState State = Tovan::UI::PopupState::Idle;
};

// What a popup is opened with: none where it needs nothing.
using PopupData = Engine::Value;

class Popup : public KzMono {
public:
    bool isCache = true; // hidden when it closes, and used again; else destroyed
    virtual void ClosePopup();
    virtual void InitData(const PopupData& data) = 0;
    static void Describe(Engine::TypeBuilder<Popup>& type);
};

struct IPopupService : virtual IManager {
    template <class T> T* ShowPopup(PopupData data = {}) { return static_cast<T*>(ShowPopup(&IsA<T>, data)); }
    template <class T> void ClosePopup() {
        for (T* popup : Engine::FindAll<T>()) ClosePopup(*popup);
    }
    template <class T> bool IsPopupShown() const { return IsPopupShown(&IsA<T>); }
    virtual void ClosePopup(Popup& popup) = 0;
    void CloseAllPopups() { ClosePopup<Popup>(); }

protected:
    using Kind = bool (*)(const Popup& popup);
    template <class T> static bool IsA(const Popup& popup) { return dynamic_cast<const T*>(&popup); }
    virtual Popup* ShowPopup(Kind kind, const PopupData& data) = 0; // none without a template
    virtual bool IsPopupShown(Kind kind) const = 0;
};

class PopupService : public KzMono, public IPopupService {
public:
    using IPopupService::ClosePopup;
    void Init(IApp& app) override;
    void StartUp() override {}
    void Cleanup() override {}
    void ClosePopup(Popup& popup) override;
    static void Describe(Engine::TypeBuilder<PopupService>& type);

protected:
    Popup* ShowPopup(Kind kind, const PopupData& data) override;
    bool IsPopupShown(Kind kind) const override;

private:
    Popup* PopupCreator(Kind kind);
    vector<Ref<Popup>> listPopupTemplate, caches;
    IActionService* actions = nullptr;
};

// A notice with one button.
struct PopupNotiData {
    string title = "Notification", content = "...";
    std::function<void()> okAction;
    string okText = "ok";
};
class PopupNoti : public Popup {
public:
    void InitData(const PopupData& data) override;
    static void Describe(Engine::TypeBuilder<PopupNoti>& type);

private:
    void PressOk();
    Ref<Engine::Text> titleText, contentText, okText;
    Ref<Engine::Button> btnOk;
    std::function<void()> okAction;
};
} // namespace Tovan::Kz
