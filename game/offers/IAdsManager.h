#pragma once
#include "app/ActionService.h"
#include "engine/types/OrderedMap.h"
#include "monetisation/AdTypes.h"

namespace Engine {
struct Sprite;
}
namespace Tovan::Kz {
struct IUpgradableAttributes;

// The offers of rewarded videos, each with a rhythm of its own.
enum class AdsType {
    FOR_MONEY = 0,
    FOR_VISITOR = 1,
    FOR_WORKER = 2,
    InterstitialAds = 3, // no offer: the pace of interstitials
    FOR_DIAMOND = 4,
    FOR_POWER = 5,
    MULTIPLE_PROFIT = 6
};
constexpr auto& Names(AdsType) {
    return Engine::namesBetween<AdsType::FOR_MONEY, AdsType::MULTIPLE_PROFIT>;
}
// Moments for an interstitial, or for one that pays.
enum class ForceInters {
    NONE = 0,
    sell_ticket = 1,
    complete_build_slot = 2,
    complete_build_site = 3,
    place_fossils = 4,
    collect_money_site = 5,
    complete_floor_digging_site = 6,
    close_popup = 7,
    change_scene = 8
};
constexpr auto& Names(ForceInters) {
    return Engine::namesBetween<ForceInters::NONE, ForceInters::change_scene>;
}

class AdsConfig : public Engine::Asset {
public:
    struct AdsCycle {
        Ref<Engine::Sprite> displayImage;
        AdsType type = AdsType::FOR_MONEY;
        int cycleMin = 0, cycleMax = 0, delay = 0; // seconds
        vector<float> params;
        static void Describe(Engine::TypeBuilder<AdsCycle>& type);
    };
    struct ForceIntersItem {
        ForceInters type = ForceInters::NONE;
        float minGold = 0, maxGold = 0; // in ticket values
        int minDiamond = 0, maxDiamond = 0;
        vector<float> params;
        string description;     // "&gold%" stands for the gold
        float GoldMult() const; // drawn anew at each question, as all that follows
        int Diamond() const;
        static void Describe(Engine::TypeBuilder<ForceIntersItem>& type);
    };
    const vector<AdsCycle>& AdsCycles() const { return adsCycles; }
    int GetCycle(AdsType type) const;
    int GetDelay(AdsType type) const { return Find(type).delay; } // a type without an entry: zeros and nothing
    const vector<float>& GetParams(AdsType type) const { return Find(type).params; }
    Ref<Engine::Sprite> GetDisplayImage(AdsType type) const { return Find(type).displayImage; }
    const ForceIntersItem& GetForceInters(ForceInters type) const;
    float NoMoneyAdsGold() const { return noMoneyAdsGold; }
    float TreasureAdsGold() const;
    int TreasureAdsDiamond() const;
    int64_t MinGoldReward() const { return minGoldReward; }
    static void Describe(Engine::TypeBuilder<AdsConfig>& type);

private:
    const AdsCycle& Find(AdsType type) const;
    vector<AdsCycle> adsCycles;
    vector<ForceIntersItem> forceInterses;
    float noMoneyAdsGold = 0, treasureAdsMinGold = 0, treasureAdsMaxGold = 0;
    int treasureAdsMinDiamond = 0, treasureAdsMaxDiamond = 0;
    int64_t minGoldReward = 0;
};

// One offer: what it is worth, and how long it has worked since it was earned.
struct AdsElement {
    AdsType type = AdsType::FOR_MONEY;
    bool IsAvaiable = false;
    double BaseValue = 0;
    int64_t Cycle = 0, BaseAffectTime = 0, TimeCounting = 0; // seconds
    float BoostDuration = 1;

    int64_t AffectTime() const;
    bool IsInDelayTime() const { return TimeCounting < AffectTime(); } // its boost runs
    double RemainTime() const { return double(Cycle + AffectTime() - TimeCounting); }
    double Value() const;
    const IUpgradableAttributes* upgrades = nullptr; // they raise what money and diamonds are worth
};

struct CycleAdsActiveAction : IAction {
    AdsType Type = AdsType::FOR_MONEY;
};
struct CycleAdsCompleteAction : IAction {
    AdsType Type = AdsType::FOR_MONEY;
};
struct ForceIntersAction : IAction { // an interstitial that pays is on offer
    ForceInters Type = ForceInters::NONE;
    function<void()> ClickAdsAction;
    int64_t Gold = 0, Diamond = 0;
};
struct IntersContextShownAction : IAction {};
struct IntersTraditionShownAction : IAction {};
struct RewardedAdsTraditionShownAction : IAction {};
struct RewardedAdsTraditionCompleteAction : IAction {};
struct InterstitialAction : IAction {};
struct InterstitialCompleteAction : IAction {};

struct IAdsManager : virtual IManager {
    using Elements = Engine::OrderedMap<AdsType, AdsElement>;
    virtual const AdsConfig* Config() const = 0;
    virtual const Elements& ListAds() const = 0;
    const AdsElement* Element(AdsType type) const { // none when no offer of that kind is configured
        auto found = ListAds().find(type);
        return found == ListAds().end() ? nullptr : &found->second;
    }
    virtual int MoneyCaseIndex() const = 0;
    int DiamondPocketIndex() const { return 1 - MoneyCaseIndex(); }
    virtual void CompeleteAds(AdsType type) = 0;
    bool IsRunningForceInters() const { return RunningForceInters() != ForceInters::NONE; }
    virtual ForceInters RunningForceInters() const = 0;
    virtual void SetRunningForceInters(ForceInters type) = 0;
    virtual int64_t GetGoldReward(double multiple) const = 0;
    virtual void RestartInters() = 0;
    virtual void SetCycle(AdsType type) = 0; // takes over an interval that has changed
    virtual void ShowRewardedVideo(Ads::RewardType type, function<void()> complete, function<void()> notComplete,
                                   bool skipByGem) = 0;
};
} // namespace Tovan::Kz
