#pragma once
#include "game/offers/VideoOffer.h"

namespace Tovan::Kz {
struct INoMoneyAdsAttachCondition;

// Beside something to pay for: gold for a video, once the player has none left and this would be enough.
class NoMoneyAds : public VideoOfferPanel {
public:
    void OnClickAds(bool skipGem);
    void UpdateTicketStatus() { ShowPrice(); }
    void OnEnable() override;
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<NoMoneyAds>& type);

private:
    bool IsNeeded(SecuredDouble reward) const;
    void Show(SecuredDouble reward);
    Ref<INoMoneyAdsAttachCondition> attach;
};
} // namespace Tovan::Kz
