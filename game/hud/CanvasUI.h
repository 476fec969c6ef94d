#pragma once
#include <map>

#include "game/core/Currency.h"
#include "game/hud/CanvasViewBase.h"

namespace Engine {
class Camera;
}
namespace Tovan::UI {
class SimpleTooltip;
}
namespace Tovan::Kz::UI {
class ButtonPiggyBank;
class MainCanvas;
class PopupCanvas;
class TopPopupCanvas;

// The root of a scene's screen. It sets up the whole tree of views when it is enabled.
class CanvasUI : public CanvasViewBase<DummyData> {
public:
    static inline CanvasUI* Instance = nullptr; // of the current scene; none between scenes
    static bool IsFree(); // for what opens by itself: the player neither reads nor is busy with an exhibit
    // For what tells of the time away: nothing would lie above it, and if it is open it takes more.
    static bool CanTell(string_view popupClass);

    Camera* Cam() const { return cam.Get(); }
    PopupCanvas* _PopupCanvas();
    TopPopupCanvas* _TopPopupCanvas();
    MainCanvas* _MainCanvas();
    bool IsPopupOpen(); // on either layer
    Tovan::UI::SimpleTooltip* _Tooltip();
    Component* PiggyBankButton();
    Vec3 GetCurrencyPosition(Currency type); // of its counter, in the world: where loot flies to

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<CanvasUI>& type);

private:
    template <class T> T* Cached(Ref<T>& cache);
    Ref<Camera> cam;
    Ref<PopupCanvas> popupCanvas;
    Ref<TopPopupCanvas> topPopupCanvas;
    Ref<MainCanvas> mainCanvas;
    Ref<Tovan::UI::SimpleTooltip> tooltip;
    std::map<Currency, Ref<Transform>> currencyCanvasTransforms;
    bool missesCounter = false;
};
class DiggingSiteUI : public CanvasUI {
public:
    static void Describe(TypeBuilder<DiggingSiteUI>& type) { type.Base<CanvasUI>(); }
};
} // namespace Tovan::Kz::UI
