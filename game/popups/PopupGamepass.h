#pragma once
#include "game/hud/PopupBase.h"

namespace Engine {
struct Button;
struct Particles;
class Text;
} // namespace Engine
namespace Tovan::UI {
class SmoothSlider;
}
namespace Tovan::Kz::UI {
class GPTabRewards;
class GPTabTasks;

// The season pass while it is played: the rank, and two tabs for tasks and rewards.
class PopupGamepass : public PopupBase<DummyData> {
public:
    void Setup(DummyData data) override;
    void Cleanup() override;
    void OnUpdate() override;
    void ChangeTab(bool toRewards);
    void ToTabReward();
    void ShowPopupTips();
    static void Describe(TypeBuilder<PopupGamepass>& type);

private:
    static inline bool isTabReward = false; // the choice outlives the popup
    void Follow(bool on);
    void ShowTab();
    void ShowBadges();
    void ShowTabButton(Button& button, bool isShown, Color tint);
    void ShowRankAndPoint();
    void WriteRankAndPoint();
    void ShowBtnGetPremium();
    void UpdateTextTime();
    void OnGPPointChanged();
    void OnGPRouteReset();
    void OnTimeEnded() { Close(); }

    Ref<GPTabTasks> tabTasks;
    Ref<GPTabRewards> tabRewards;
    Ref<Text> textRank, textPoint, textTimeEndEvent;
    Ref<Tovan::UI::SmoothSlider> sliderpoint;
    Ref<Button> btnTasks, btnRewards;
    Ref<SceneObject> iconNotiRewards, iconNotiTasks, btnGetPremium;
    Ref<RectTransform> bg;
    Ref<Engine::Particles> dirt;
    float nextTimeDirt = 0;
    int64_t lastRank = 0;
};

// Between two seasons. It gives way to the pass as soon as the next one begins.
class GPWaitPopup : public PopupBase<DummyData> {
public:
    void Setup(DummyData data) override;
    void Cleanup() override;
    static void Describe(TypeBuilder<GPWaitPopup>& type);

private:
    void OnNewSecond();
    string TextTime;
};

// How the pass works.
struct PopupGPTips : PopupBase<DummyData> {
    static void Describe(TypeBuilder<PopupGPTips>& type) { type.Base<PopupBase>(); }
};
} // namespace Tovan::Kz::UI
