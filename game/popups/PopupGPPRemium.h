#pragma once
#include "foundation/EventDispatcher.h"
#include "game/hud/PopupBase.h"
#include "game/popups/RewardIcon.h"
#include "game/popups/TaskRow.h"

namespace Tovan::Purchasing {
class ProductButton;
}
namespace Tovan::Kz::UI {
class TooltipReward;

// Offers the premium half of the reward track, with all that lies in it.
class PopupGPPRemium : public PopupBase<DummyData> {
public:
    void Setup(DummyData data) override;
    void Cleanup() override;
    static void Describe(TypeBuilder<PopupGPPRemium>& type);

private:
    void OnPurchaseSuccess(EventType key, const Value& product);
    void ShowListRewards();
    vector<string> Contents() const; // summed by their kind
    Ref<Purchasing::ProductButton> productButton;
    Ref<GPRewardIcon> iconRwdRoot;
    Ref<Transform> scrollViewContent;
    Ref<TooltipReward> tooltipReward;
    RowPool<GPRewardIcon> icons;
};
} // namespace Tovan::Kz::UI
