/*
 * Looks up the designers' ad settings, works out what offers and gold rewards are worth, and runs
 * the request for a rewarded video. Init must come before the offers are used: it makes one
 * AdsElement for each configured cycle and gives it the upgrades that raise its value. A video
 * request first checks the diamonds if it may be skipped with them, then goes to Mediation, while
 * actions tell the rest of the game that it was asked for and completed.
 */
#include "monetisation/AdsManager.h"

#include <cmath>

#include "engine/drawing/Pictures.h"
#include "foundation/Constances.h"
#include "game/core/GetStats.h"
#include "game/core/GlobalVar.h"
#include "game/core/ICurrencyService.h"
#include "game/core/IEffectService.h"
#include "game/core/IUpgradableAttributes.h"
#include "ui/game/CanvasUI.h"
#include "ui/game/PopupCanvas.h"

using Engine::Random, Engine::TypeBuilder;

namespace Tovan::Kz {
// ---- what designers say ----
const AdsConfig::AdsCycle& AdsConfig::Find(AdsType type) const {
    // Static because a reference to it is returned: a type without an entry gets default settings,
    // never a dangling reference or a null. If a type is listed twice, the first entry wins.
    static const AdsCycle unlisted;
    for (const AdsCycle& cycle : adsCycles)
        if (cycle.type == type) return cycle;
    return unlisted;
}
int AdsConfig::GetCycle(AdsType type) const {
    return Random::Range(Find(type).cycleMin, Find(type).cycleMax);
}
const AdsConfig::ForceIntersItem& AdsConfig::GetForceInters(ForceInters type) const {
    static const ForceIntersItem unlisted;
    for (const ForceIntersItem& item : forceInterses)
        if (item.type == type) return item;
    return unlisted;
}
// Draws a new number on each call. Whoever shows the amount and pays it later has to keep the
// result, or the two will differ.
float AdsConfig::ForceIntersItem::GoldMult() const {
    return Random::Range(minGold, maxGold);
}
int AdsConfig::ForceIntersItem::Diamond() const {
    return Random::Range(minDiamond, maxDiamond);
}
float AdsConfig::TreasureAdsGold() const {
    return Random::Range(treasureAdsMinGold, treasureAdsMaxGold);
}
int AdsConfig::TreasureAdsDiamond() const {
    return Random::Range(treasureAdsMinDiamond, treasureAdsMaxDiamond + 1);
}
void AdsConfig::AdsCycle::Describe(TypeBuilder<AdsCycle>& type) {
    type.Field("displayImage", &AdsCycle::displayImage)
        .Field("type", &AdsCycle::type)
        .Field("cycleMin", &AdsCycle::cycleMin)
        .Field("cycleMax", &AdsCycle::cycleMax)
        .Field("delay", &AdsCycle::delay)
        .Field("params", &AdsCycle::params);
}
void AdsConfig::ForceIntersItem::Describe(TypeBuilder<ForceIntersItem>& type) {
    type.Field("type", &ForceIntersItem::type)
        .Field("minGold", &ForceIntersItem::minGold)
        .Field("maxGold", &ForceIntersItem::maxGold)
        .Field("minDiamond", &ForceIntersItem::minDiamond)
        .Field("maxDiamond", &ForceIntersItem::maxDiamond)
        .Field("params", &ForceIntersItem::params)
        .Field("description", &ForceIntersItem::description);
}
void AdsConfig::Describe(TypeBuilder<AdsConfig>& type) {
    type.Base<Asset>()
        .Field("adsCycles", &AdsConfig::adsCycles)
        .Field("forceInterses", &AdsConfig::forceInterses)
        .Field("noMoneyAdsGold", &AdsConfig::noMoneyAdsGold)
        .Field("treasureAdsMinGold", &AdsConfig::treasureAdsMinGold)
        .Field("treasureAdsMaxGold", &AdsConfig::treasureAdsMaxGold)
        .Field("treasureAdsMinDiamond", &AdsConfig::treasureAdsMinDiamond)
        .Field("treasureAdsMaxDiamond", &AdsConfig::treasureAdsMaxDiamond)
        .Field("minGoldReward", &AdsConfig::minGoldReward);
}
REGISTER_TYPE(AdsConfig);

// ---- one offer ----
int64_t AdsElement::AffectTime() const {
    // nearbyint rounds to the nearest whole number and, in the default rounding mode, halves to
    // the even one: 1.5 * 5 = 7.5 gives 8, but 1.5 * 3 = 4.5 gives 4.
    return int64_t(std::nearbyint(BoostDuration * float(BaseAffectTime)));
}
double AdsElement::Value() const {
    // Only these two offers grow with the upgrade, and the result is cut to a whole number: a base
    // of 15 with a factor of 1.5 is 22.5 and gives 22. Before Init has set upgrades, the plain
    // base value is returned.
    bool isRaised = type == AdsType::FOR_MONEY || type == AdsType::FOR_DIAMOND;
    if (!isRaised || !upgrades) return BaseValue;
    return std::trunc(BaseValue * double(upgrades->GetValue(UpgradableAttribute::AD_BOOST_VALUE)));
}

void AdsManager::Init(IApp& app) {
    for (const auto& cycle : _config->AdsCycles()) {
        AdsElement& element = listAds[cycle.type];
        element.type = cycle.type;
        element.upgrades = app.Get<IUpgradableAttributes>();
    }
}
int64_t AdsManager::GetGoldReward(double multiple) const {
    // The cast drops the fraction before the comparison, and the configured minimum then lifts
    // small results: with a ticket value of 30, a multiple of 2.5 and a minimum of 100, 75 becomes
    // 100.
    auto gold = int64_t(double(Stats()->GetTicketValue(Stats()->RegionGoldType())) * multiple);
    return std::max(gold, _config->MinGoldReward());
}
void AdsManager::ShowRewardedVideo(Ads::RewardType type, function<void()> complete, function<void()> notComplete,
                                   bool skipByGem) {
    auto* actions = Get<IActionService>();
    // Having exactly the price is enough: at a price of 10, 9 diamonds lead to the shop and 10 go
    // on. A refusal returns before any action is dispatched.
    if (skipByGem && double(Get<ICurrencyService>()->Get(Currency::DIAMOND)) < GlobalVar::gemUseSkipAds) {
        UI::CanvasUI::Instance->_PopupCanvas()->ShowShopPopup("#Diamond");
        Get<IEffectService>()->ShowNotiText("Not enough diamond", Constances::notiTextColor);
        if (notComplete) notComplete(); // whoever asks waits for an answer
        return;
    }
    // The asker's own callback runs before the action, so listeners to the action find its work
    // done. The lambda holds a bare pointer to the action service, which must therefore still
    // exist when the video ends.
    auto rewarded = [actions, complete = std::move(complete)] {
        if (complete) complete();
        actions->Dispatch<RewardedAdsTraditionCompleteAction>();
    };
    Ads::Mediation::ShowRewardedVideo(type, rewarded, std::move(notComplete), skipByGem);
    RestartInters();
    // Dispatched as soon as the request has been made; it doesn't wait for a report that the ad is
    // on the screen.
    actions->Dispatch<RewardedAdsTraditionShownAction>();
}
void AdsManager::Describe(TypeBuilder<AdsManager>& type) {
    type.Base<KzMono>().Base<IAdsManager>().Field("config", &AdsManager::_config);
}
REGISTER_TYPE(AdsManager);
} // namespace Tovan::Kz
