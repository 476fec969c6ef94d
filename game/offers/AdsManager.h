#pragma once
#include "foundation/EventDispatcher.h"
#include "game/core/SavableManager.h"
#include "game/offers/IAdsManager.h"

namespace Tovan::UI {
struct IPopup;
}
namespace Tovan::Kz {
struct CollectBoxAction;
struct DigAction;
struct IStoryManager;
struct IUpgradableAttributes;
struct OpenSlotAction;
struct PlacePieceAnimDoneAction;
struct UpgradeAction;

// Gives each offer its rhythm: it waits, is open until the player takes it, and then works for a while.
class AdsManager : public SavableManager, public IAdsManager {
public:
    string Key() const override { return "AdsManager"; }
    void Init(IApp& app) override;
    void Cleanup() override;
    void OnPause(bool paused) override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override;

    const AdsConfig* Config() const override { return config.Get(); }
    const Elements& ListAds() const override { return listAds; }
    int MoneyCaseIndex() const override { return moneyCaseIndex; }
    void CompeleteAds(AdsType type) override;
    ForceInters RunningForceInters() const override { return runningForceInters; }
    void SetRunningForceInters(ForceInters type) override { runningForceInters = type; }
    bool HideBannerStatus() const { return hideBannerStatus; }
    int64_t GetGoldReward(double multiple) const override;
    void RestartInters() override;
    void SetCycle(AdsType type) override;
    void ShowRewardedVideo(Ads::RewardType type, function<void()> complete, function<void()> notComplete,
                           bool skipByGem) override;
    static void Describe(Engine::TypeBuilder<AdsManager>& type);

    struct SaveAdsData {
        bool IsShowing = false;
        double Value = 0;
        int64_t Cycle = 0, Delay = 0, TimeCounting = 0;
        float BoostDuration = 1;
        static void Describe(Engine::TypeBuilder<SaveAdsData>& type);
    };

private:
    void Listen(bool on);
    void OnNewSecond();
    void OnUpgrade(const UpgradeAction& action);
    void OnQuestDone();
    AdsElement NewElement(AdsType type) const;
    AdsElement Restored(AdsType type, const SaveAdsData& saved) const;
    void ReadCycle(AdsElement& offer) const;
    void SetValue(AdsElement& offer) const;
    bool IsDue(const AdsElement& offer) const;
    void Activate(AdsElement& offer);
    void PlaceMoneyCase(AdsType activated);
    void Grant(const AdsElement& offer);

    // Moments between two things to do: an ad may come here.
    void OnTicketsSold();
    void OnSiteUnlocked() { ShowInters(ForceInters::complete_build_site); }
    void OnChangeScene() { ShowInters(ForceInters::change_scene); }
    void OnSlotOpened(const OpenSlotAction& action);
    void OnPiecePlaced(const PlacePieceAnimDoneAction& action);
    void OnDig(const DigAction& action);
    void OnBoxCollected();
    void OnPopupChanged(EventType event, const Engine::Value& data);
    void ShowIntersSoon(ForceInters type);
    void ShowInters(ForceInters type);
    void ShowTraditionalInters();

    // The ones that pay. While one is on offer, the player stands still.
    void ShowContextInters(ForceInters type);
    void OnOfferAccepted(const ForceIntersAction& offer);
    void CelebrateOffer(const ForceIntersAction& offer);
    void EndOffer();

    void FollowBannerHider(bool isOver, const Tovan::UI::IPopup& popup);
    void HideBanner(bool hidden);

    Ref<AdsConfig> config;
    Elements listAds;
    ForceInters runningForceInters = ForceInters::NONE;
    int moneyCaseIndex = 0;
    int saveCount = 30;
    int bannerHiders = 0; // open popups that want no banner
    bool hideBannerStatus = false;
    IActionService* actions = nullptr;
    IStoryManager* story = nullptr;
    IUpgradableAttributes* upgrades = nullptr;
};
} // namespace Tovan::Kz
