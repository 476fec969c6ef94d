#pragma once
#include "engine/ui/Widgets.h"
#include "foundation/SharedSwitch.h"
#include "foundation/SmallComponents.h"
#include "game/hud/PopupBase.h"

namespace Engine {
struct AudioClip;
class Text;
} // namespace Engine
namespace Tovan::Kz::UI {
class XMasTabMission;
class XMasTabSpin;

// The winter fair: its wheel, its missions, and music of its own.
class PopupXMasEvent : public PopupBase<DummyData>, public IEscapeResponder {
public:
    enum class Tab { Spin, Mission };
    void Setup(DummyData data) override;
    void Cleanup() override;
    void Close() override;
    void ChangeTabSpin();
    void ChangeTabMission();
    void ClickClose();
    bool HandleEscape() override { return ClickClose(), true; }
    void OpenPopupTips();
    static void Describe(TypeBuilder<PopupXMasEvent>& type);

private:
    static inline Tab CurrentTab = Tab::Mission; // the choice outlives the popup
    void Follow(bool on);
    void ChangeTab(Tab tab);
    void ShowTab();
    void DoAppear();
    void OnNewSecond();

    Ref<XMasTabSpin> tabSpin;
    Ref<XMasTabMission> tabMission;
    Ref<Engine::Button> btnTabSpin, btnTabMission;
    Ref<SceneObject> notiMission, notiSpin;
    Ref<Engine::Text> textTime;
    Ref<CanvasGroup> bg, banner;
    Ref<Engine::AudioClip> clip;
    Hold othersAreSilent;
};

// How the fair works.
struct PopupXMasEventTips : PopupBase<DummyData> {
    static void Describe(TypeBuilder<PopupXMasEventTips>& type) { type.Base<PopupBase>(); }
};
} // namespace Tovan::Kz::UI
