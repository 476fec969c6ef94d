#include "game/hud/CanvasUI.h"

#include "foundation/Logger.h"
#include "game/core/GlobalVar.h"
#include "game/hud/CanvasCurrencyView.h"
#include "game/hud/HudLayers.h"
#include "game/hud/PopupCanvas.h"
#include "game/hud/ShopButtons.h"
#include "ui/popups/Tooltip.h"

namespace Tovan::Kz::UI {
void CanvasUI::OnEnable() {
    Instance = this; // before the others: they look for it in their set-up
    Setup(NoData());
}
void CanvasUI::OnDisable() {
    if (Instance == this) Instance = nullptr;
    Cleanup();
}
bool CanvasUI::IsFree() {
    return Instance && !Instance->IsPopupOpen() && !GlobalVar::HideMainScreen;
}
bool CanvasUI::CanTell(string_view popupClass) {
    return Instance && !Instance->_TopPopupCanvas()->Current() && Instance->_PopupCanvas()->CanShow(popupClass);
}
template <class T> T* CanvasUI::Cached(Ref<T>& cache) {
    if (!cache) cache = FindSubView<T>();
    return cache.Get();
}
// Both are there, or an exception says that the data of the screen has lost them.
PopupCanvas* CanvasUI::_PopupCanvas() {
    return &*Ref(Cached(popupCanvas));
}
TopPopupCanvas* CanvasUI::_TopPopupCanvas() {
    return &*Ref(Cached(topPopupCanvas));
}
MainCanvas* CanvasUI::_MainCanvas() {
    return Cached(mainCanvas);
}
bool CanvasUI::IsPopupOpen() {
    return _PopupCanvas()->Current() || _TopPopupCanvas()->Current();
}
Component* CanvasUI::PiggyBankButton() {
    return object->GetBelow<ButtonPiggyBank>(true);
}
Tovan::UI::SimpleTooltip* CanvasUI::_Tooltip() {
    auto* layer = tooltip ? nullptr : FindSubView<TooltipCanvas>();
    if (layer) tooltip = layer->FindSubView<Tovan::UI::SimpleTooltip>();
    return tooltip.Get();
}

Vec3 CanvasUI::GetCurrencyPosition(Currency type) {
    auto& counter = currencyCanvasTransforms[type];
    if (!counter)
        for (auto* view : object->GetAllBelow<CanvasCurrencyView>(true)) // tickets may be switched off
            currencyCanvasTransforms[view->Type()] = view->transform;
    if (counter) return counter->Position();
    if (!std::exchange(missesCounter, true)) Logger::Error<CanvasUI>(this, "No counter of currency {0}", type);
    auto corners = static_cast<RectTransform&>(*transform).WorldCorners(); // the middle of the upper edge
    return (corners[1] + corners[2]) / 2.f;
}
void CanvasUI::Describe(TypeBuilder<CanvasUI>& type) {
    type.Base<CanvasViewBase>().Field("cam", &CanvasUI::cam);
}
REGISTER_TYPE(DiggingSiteUI);
} // namespace Tovan::Kz::UI
