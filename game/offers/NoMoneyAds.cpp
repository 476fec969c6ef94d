#include "game/offers/NoMoneyAds.h"

#include "engine/types/Format.h"
#include "engine/ui/Graphics.h"
#include "engine/ui/Widgets.h"
#include "game/core/GetStats.h"
#include "game/core/GlobalVar.h"
#include "game/core/ICurrencyService.h"
#include "game/core/Player.h"
#include "game/offers/IAdsManager.h"
#include "game/offers/INoMoneyAdsAttachCondition.h"
#include "monetisation/Mediation.h"

namespace Tovan::Kz {
static SecuredDouble Reward(const BaseApp& app) {
    float tickets = app.IApp::Get<IAdsManager>()->Config()->NoMoneyAdsGold();
    return double(tickets * float(app.IApp::Get<GetStats>()->TicketValue()));
}

void NoMoneyAds::OnEnable() {
    VideoOfferPanel::OnEnable();
    attach = object->GetAbove<INoMoneyAdsAttachCondition>();
}
bool NoMoneyAds::IsNeeded(SecuredDouble reward) const {
    if (!attach->NoAdsEnabled() || Stats()->TicketValue() < 1) return false;
    if (double(Get<ICurrencyService>()->Get(Stats()->RegionGoldType())) != 0) return false;
    if (double(attach->MoneyNeeded()) > double(reward)) return false;
    return Player::GroundDistance(attach->Position()) <= attach->NoAdsRadius();
}
void NoMoneyAds::OnUpdate() {
    if (!attach || !Player::Figure() || GlobalVar::EnableFirstPerson) return;
    if (!attach->NoAdsEnabled() && !showing) return;
    SecuredDouble reward = Reward(*app());
    bool isNeeded = IsNeeded(reward);
    if (isNeeded && !showing)
        Show(reward);
    else if (!isNeeded && showing)
        Close();
    showing = isNeeded;
    if (showing) ShowAvailability();
}
void NoMoneyAds::Show(SecuredDouble reward) {
    if (Ads::Mediation::IsRewardedAvailable()) ReportAppeared(Ads::RewardType::no_money);
    descText->text = Engine::Format("+{0:0.#}", reward);
    ShowPrice();
    constexpr float hidden = -110; // the diamonds come out from behind the panel
    Open(hidden, 0);
}
void NoMoneyAds::OnClickAds(bool skipGem) {
    if (!showing) return; // a second tap while it closes
    auto complete = [app = app(), place = transform->Position()] { GiveGold(*app, Reward(*app), place, 150); };
    Get<IAdsManager>()->ShowRewardedVideo(Ads::RewardType::no_money, complete, {}, skipGem);
}
void NoMoneyAds::Describe(Engine::TypeBuilder<NoMoneyAds>& type) {
    type.Base<VideoOfferPanel>()
        .Field("iconVideo", &NoMoneyAds::iconVideo)
        .Field("iconFreeAds", &NoMoneyAds::iconFreeAds)
        .Field("buttonNoAds", &NoMoneyAds::button)
        .Method("OnClickAds", &NoMoneyAds::OnClickAds)
        .Method("UpdateTicketStatus", &NoMoneyAds::UpdateTicketStatus);
}
REGISTER_TYPE(NoMoneyAds);
} // namespace Tovan::Kz
