#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Graphics.h"
#include "game/hud/CanvasViewBase.h"
#include "monetisation/AdTypes.h"

namespace Engine {
struct Button;
struct CanvasGroup;
} // namespace Engine
namespace Tovan::Kz {
struct CurrencyChangeAction;
struct NewSecondAction;
struct ToogleCleanButton;
struct ToogleLeadingTourButton;
} // namespace Tovan::Kz
namespace Tovan::Kz::UI {
// A button for something that takes a charge, its battery, and the offer to fill that for a video.
class ChargeTool : public KzMono {
public:
    bool ShowCleanButton() const { return showCleanButton; }
    void ClickChargeAction(bool skipGem);
    void OnCreate() override;
    void OnEnable() override;
    void OnDestroy() override;
    static void Describe(TypeBuilder<ChargeTool>& type);

protected:
    struct Traits {
        Ads::RewardType reward;
        float pressGuard; // seconds between two presses
        float pulsePause;
        bool watchesDiamonds;
    };
    struct Battery {
        int charged = 0, capacity = 0;
        int64_t remainTime = 0, chargeSecond = 1;
    };
    explicit ChargeTool(Traits traits) : traits(traits) {}
    template <class Service> Battery BatteryOf() const;
    virtual Battery GetBattery() const = 0;
    virtual void Charge(bool skipGem, function<void()> callback) = 0;
    virtual void Listen(bool on);
    void Toggle(bool on, const function<void()>& callback);
    void Press();
    Ref<Engine::Button> mainButton;

private:
    void OnCurrencyChange(const CurrencyChangeAction& action);
    void OnNewSecond(const NewSecondAction&) { Refresh(); }
    bool AcceptsPress();
    void Refresh();
    void ShowPrice();
    void ShowBattery(const Battery& battery);
    void Pulse(int charged);
    Engine::CanvasGroup* Cell(int index) const;
    void ShowOffer(bool isEmpty);
    Engine::Color Glow(const Battery& battery) const;

    const Traits traits;
    Ref<Transform> buttons;
    Ref<Engine::SceneObject> chargeButtons, iconVideo, iconFreeAds, blocking;
    Ref<Engine::Text> textTimeCharge, gemUseSkipAds;
    vector<Ref<Image>> batteries;
    Ref<Image> glow;
    Ref<Engine::CanvasGroup> gem;
    Engine::Color colorEmpty, colorCharged, colorFull, colorGlowEmpty, colorGlowLow, colorGlowFull;

    bool showCleanButton = false;
    function<void()> action;
    Vec3 gemRest{0};
    Engine::TweenHandle showing, pulse;
    int BatteryImageInCharge = -1;
    double lastPress = -1;
};

class CleanUI : public ChargeTool {
public:
    CleanUI();
    void ClickCleanAction() { Press(); }
    static void Describe(TypeBuilder<CleanUI>& type);

protected:
    Battery GetBattery() const override;
    void Charge(bool skipGem, function<void()> callback) override;
    void Listen(bool on) override;

private:
    void OnToggle(const ToogleCleanButton& action);
};
class LeadingTourUI : public ChargeTool {
public:
    LeadingTourUI();
    void ClickLeadAction() { Press(); }
    static void Describe(TypeBuilder<LeadingTourUI>& type);

protected:
    Battery GetBattery() const override;
    void Charge(bool skipGem, function<void()> callback) override;
    void Listen(bool on) override;

private:
    void OnToggle(const ToogleLeadingTourButton& action);
};
} // namespace Tovan::Kz::UI
