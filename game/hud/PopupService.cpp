#include "game/hud/PopupService.h"

#include "engine/objects/World.h"
#include "game/core/TouchActions.h"

namespace Tovan::Kz {
using Tovan::UI::PopupState;

void Popup::ClosePopup() {
    Get<IPopupService>()->ClosePopup(*this);
    Get<IActionService>()->Dispatch<PopupChangeAction>(PopupState::Dismissing);
}
void Popup::Describe(Engine::TypeBuilder<Popup>& type) {
    type.Base<KzMono>().Field("isCache", &Popup::isCache).Method("Close", &Popup::ClosePopup);
}

void PopupService::Init(IApp& app) {
    actions = app.Get<IActionService>();
}
Popup* PopupService::PopupCreator(Kind kind) {
    for (auto& cached : caches)
        if (cached && kind(*cached)) {
            cached->object->SetActive(true);
            return cached.Get();
        }
    for (auto& model : listPopupTemplate) {
        if (!model || !kind(*model)) continue;
        auto* popup = Engine::Copy(*model->object, transform)->Get<Popup>();
        if (popup->isCache) caches.emplace_back(popup);
        return popup;
    }
    return nullptr;
}
Popup* PopupService::ShowPopup(Kind kind, const PopupData& data) {
    Popup* popup = PopupCreator(kind);
    if (!popup) return nullptr;
    popup->InitData(data);
    if (!actions) actions = Get<IActionService>();
    actions->Dispatch<PopupChangeAction>(PopupState::Showing);
    actions->Dispatch<TouchUpAction>(); // the player stops
    return popup;
}
void PopupService::ClosePopup(Popup& popup) {
    if (popup.isCache)
        popup.object->SetActive(false);
    else
        Engine::Destroy(popup.object);
}
bool PopupService::IsPopupShown(Kind kind) const {
    return std::any_of(object->children.begin(), object->children.end(), [kind](auto& child) {
        auto* popup = child->ActiveSelf() ? child->template Get<Popup>() : nullptr;
        return popup && kind(*popup);
    });
}
void PopupService::Describe(Engine::TypeBuilder<PopupService>& type) {
    type.Base<KzMono>().Field("listPopupTemplate", &PopupService::listPopupTemplate);
}
REGISTER_TYPE(PopupService);

void PopupNoti::InitData(const PopupData& data) {
    auto notice = data.As<PopupNotiData>();
    titleText->text = notice.title;
    contentText->text = notice.content;
    okText->text = notice.okText;
    okAction = std::move(notice.okAction);
    btnOk->onClick.RemoveAll();
    btnOk->onClick.Add(this, &PopupNoti::PressOk);
}
void PopupNoti::PressOk() {
    auto chosen = std::exchange(okAction, nullptr); // it may open the next notice, in this very popup
    ClosePopup();
    if (chosen) chosen();
}
void PopupNoti::Describe(Engine::TypeBuilder<PopupNoti>& type) {
    type.Base<Popup>()
        .Field("titleText", &PopupNoti::titleText)
        .Field("contentText", &PopupNoti::contentText)
        .Field("okText", &PopupNoti::okText)
        .Field("btnOk", &PopupNoti::btnOk);
}
REGISTER_TYPE(PopupNoti);
} // namespace Tovan::Kz
