#pragma once
#include "foundation/SmallComponents.h"
#include "game/hud/PopupBase.h"
#include "ui/popups/PopupController.h"

namespace Engine {
class Text;
}
namespace Tovan::Kz::UI {
// What the museum earned meanwhile: gold that is already in the wallet, and the seconds away. For a video it is
// multiplied by what the needle points at.
class PopupOfflineReward : public PopupBase<std::pair<int64_t, int64_t>>,
                           public IEscapeResponder,
                           public Tovan::UI::ITakesMore {
public:
    bool TakesMore() const override { return !clickWatchAds && !hasClickClose; }
    void TakeMore(const Value& data) override; // of the next absence
    void WatchAds();
    void ClickClose();
    bool HandleEscape() override { return ClickClose(), true; }
    void WatchAdsCompleted(); // the gold has been paid
    void WatchAdsDismiss();

    void Cleanup() override;
    void OnUpdate() override;
    static void Describe(TypeBuilder<PopupOfflineReward>& type);

protected:
    void DoSetup() override;

private:
    void Tell();
    void SendAppeared();
    void SwingArrow();
    void SelectMultiplier();
    void AskForVideo();
    SceneObject& CloneMultiplier();
    void ShowMultiplied(int64_t newReward);
    void UpdateNumber(Text& nodeText, int64_t oldValue, int64_t newValue, float actionTime);
    void DoClose(float delay);

    Ref<Text> rewardText, maxOfflineTimeText;
    Ref<SceneObject> arrow, adsIcon, ticketIcon;
    vector<Ref<Text>> textMultiplier;
    vector<int> multiplierValue;
    vector<float> multiplierAngle; // the first one below the arrow counts
    std::size_t multiplierIndex = 0;
    float angle = 0, dir = 1;
    bool isShow = false, clickWatchAds = false, watchAdsDone = false, hasClickClose = false;
};
} // namespace Tovan::Kz::UI
