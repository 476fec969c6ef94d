#pragma once
#include "foundation/EventDispatcher.h"
#include "foundation/SharedSwitch.h"
#include "foundation/SmallComponents.h"
#include "game/events/Wheel.h"
#include "game/hud/PopupBase.h"
#include "game/popups/RewardIcon.h"

namespace Tovan::Kz {
class SpinManager;
}
namespace Tovan::Kz::UI {
// A slot of the lucky wheel.
class SpinItem : public RewardIcon {
public:
    void DoFocus(float delay); // a pulse
    void ShowEffectReceive();
    static void Describe(TypeBuilder<SpinItem>& type);

protected:
    int64_t ManyDiamonds() const override { return 4; }
    RisingPicture ClothFlight() const override { return {.seconds = 1.5f}; }
    string PictureName() const override { return textRewardType == "cash_mul" ? "cash" : RewardIcon::PictureName(); }
    void ShowQuantity() override;

private:
    void Ghost(Component& part, float grows);
};

// The lucky wheel: a free spin each day, more for videos.
class PopupSpin : public PopupBase<DummyData>, public IEscapeResponder {
public:
    void Setup(DummyData data) override;
    void Cleanup() override;
    void ClickSpin();
    void ClickClose();
    bool HandleEscape() override { return ClickClose(), true; }
    static void Describe(TypeBuilder<PopupSpin>& type);

private:
    void Follow(bool on);
    void ShowUI();
    void ShowTextTime();
    void ShowTokens(int tokens);
    void OnTicketChange();
    void OnVideoAvailable(EventType, const Value&) { ReportAppearedOnce(); }
    void ReportAppearedOnce();
    void ShowAppearance();
    void SpinForVideo();
    void DoSpin(WheelTurn turn);
    void OnStopped(const WheelTurn& turn);
    void ShowTicketDecrease();
    static float GetAngleOfReward(int slot) { return float(slot) * 60 + 30; }

    Ref<Transform> wheel, banner, spinMachine, btnBack, pointer, center;
    Ref<CanvasGroup> background;
    Ref<SceneObject> btnFreeSpin, btnRewardSpin, iconNotiFreeSpin, titleNextFreeSpin;
    Ref<Text> textRewardTicket, textDecreeTicket, textNextFreeSpin, textNextRewardSpin, titleFreeSpinReady;
    vector<Ref<SpinItem>> spinItems; // in the order of the wheel
    SpinManager* spin = nullptr;
    Hold othersAreSilent;
    bool IsSpinning = false, waitsForVideo = false, isShow = false; // isShow: the offer was reported
};
} // namespace Tovan::Kz::UI
