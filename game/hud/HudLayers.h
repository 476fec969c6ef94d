#pragma once
#include "foundation/EventDispatcher.h"
#include "game/hud/CanvasViewBase.h"
#include "ui/widgets/TweenComponents.h"

// The layers into which a scene's screen is split.
namespace Tovan::Kz::UI {
// Others hide all of it while the player looks at something else.
class MainCanvas : public CanvasViewBase<DummyData> {
public:
    static void Describe(TypeBuilder<MainCanvas>& type) { type.Base<CanvasViewBase>(); }
};
class HeaderCanvas : public Tovan::UI::CanvasView<DummyData> {
public:
    void ShowSettingPopup();
    static void Describe(TypeBuilder<HeaderCanvas>& type);
};
struct TooltipCanvas : Tovan::UI::CanvasView<DummyData> {
    static void Describe(TypeBuilder<TooltipCanvas>& type) { type.Base<CanvasView>(); }
};
struct BottomLeftCanvas : Tovan::UI::CanvasView<DummyData> {
    static void Describe(TypeBuilder<BottomLeftCanvas>& type) { type.Base<CanvasView>(); }
};
struct BottomRightCanvas : Tovan::UI::CanvasView<DummyData> {
    static void Describe(TypeBuilder<BottomRightCanvas>& type) { type.Base<CanvasView>(); }
};

// Slides away while any popup is open.
class CanvasLayer : public CanvasViewBase<DummyData> {
public:
    Ref<Tween::DOMonoBase> tween;
    int order = 0;
    int Order() const { return order; }
    void Setup(DummyData data) override;
    void Cleanup() override;
    static void Describe(TypeBuilder<CanvasLayer>& type);

protected:
    virtual void OnPopupAction(EventType key, const Value& data);

private:
    int count = 0; // open popups of both controllers
};
struct TopLeftCanvas : CanvasLayer {
    static void Describe(TypeBuilder<TopLeftCanvas>& type) { type.Base<CanvasLayer>(); }
};
struct TopRightCanvas : CanvasLayer {
    static void Describe(TypeBuilder<TopRightCanvas>& type) { type.Base<CanvasLayer>(); }
};

// The counters come above popups that ask for it.
class CurrencyCanvas : public CanvasLayer {
public:
    static constexpr int min_layer = 2, max_layer = 10;
    bool UseTicket() const;
    bool _HighlightStatus() const { return highlightStatus; }
    void HighlightCurrencies(bool state);
    static void Describe(TypeBuilder<CurrencyCanvas>& type);

protected:
    void OnPopupAction(EventType key, const Value& data) override;

private:
    vector<bool> highlightStack; // of the open popups, the last shown at the end
    bool highlightStatus = false;
};
} // namespace Tovan::Kz::UI
