/*
 * Puts one interface between the game and an ad SDK. Requests go down: starting, loading, asking
 * what is available and showing, which a derived class implements for its service. Reports come
 * back up: the OnInterstitial and OnRewardedAd methods take what the service says, and the event
 * of the matching name brings it to the listeners together with the ad's AdUnit. Banners and app
 * open ads have requests but no events here.
 */
#pragma once
#include <functional>
#include <optional>

#include "engine/objects/Event.h"
#include "monetisation/AdTypes.h"

namespace Tovan::Ads {
using std::string, std::string_view, std::function;

// What a report is about. Shows are numbered, so that a late report isn't taken for one of the next ad.
struct AdUnit {
    string id;
    int show = 0;
};

// An ad service as the game needs it. Its reports may come on any thread; they are handed over to the main one, one a
// frame, and raise the events there.
class AbstractMediation {
public:
    // Report<> passes just the AdUnit; Report<string> adds a const string&, Report<Reward> a const
    // Reward&. These are references, so a listener that needs the values later has to copy them.
    template <class... More> using Report = Engine::Event<const AdUnit&, const More&...>;
    virtual ~AbstractMediation() = default;

    // Three states: testing the optional itself in an if asks whether the answer is known, not
    // whether it is yes. A known "no" still tests true, so look at the value as well.
    std::optional<bool> IsGdprApplicable; // none: not known
    Report<> OnInterstitialLoadedEvent, OnInterstitialDisplayedEvent, OnInterstitialClickedEvent,
        OnInterstitialDismissedEvent, OnInterstitialExpiredEvent;
    Report<string> OnInterstitialLoadFailedEvent, OnInterstitialDisplayFailedEvent; // with the error
    Report<> OnRewardedAdLoadedEvent, OnRewardedAdDisplayedEvent, OnRewardedAdClickedEvent, OnRewardedAdDismissedEvent,
        OnRewardedAdExpiredEvent;
    Report<string> OnRewardedAdLoadFailedEvent, OnRewardedAdDisplayFailedEvent;
    Report<Reward> OnRewardedAdReceivedRewardEvent;

    virtual string Name() const;
    virtual bool HasUserConsent() const = 0;
    virtual void SetHasUserConsent(bool given) = 0;
    virtual void Initialize(function<void()> callback, bool supportInterstitial, bool supportBanner) = 0;
    virtual void OnApplicationPause(bool) {}
    virtual void ShowTestSuite();
    virtual void HotSwitchRewardedID(const string& rewardedId);
    virtual void GrantGdpr() {}
    virtual void RevokeGdpr() {}

    virtual void ShowAppOpen() = 0;
    virtual void LoadAppOpen() = 0;
    virtual void LoadBanner(BannerPosition position) = 0;
    virtual void ShowBanner() = 0;
    virtual void HideBanner() = 0;
    virtual void DestroyBanner() = 0;
    virtual bool IsInterstitialAvailable() const = 0;
    virtual void LoadInterstitial() = 0;
    virtual void ShowInterstitial(const string& placement, int show) = 0;
    virtual bool IsRewardedAvailable() const = 0;
    virtual void LoadRewarded() = 0;
    virtual void DoShowRewarded(const string& placement, int show) = 0;
    // An overridable step in front of DoShowRewarded. By default it passes placement and show
    // number straight on, so a derived class can act before the ad without touching its service
    // call.
    virtual void ShowRewarded(const string& placement, int show) { DoShowRewarded(placement, show); }

    virtual void OnInterstitialLoaded(const AdUnit& ad);
    virtual void OnInterstitialLoadFailed(const AdUnit& ad, const string& error);
    virtual void OnInterstitialDisplayed(const AdUnit& ad);
    virtual void OnInterstitialDisplayFailed(const AdUnit& ad, const string& error);
    virtual void OnInterstitialClicked(const AdUnit& ad);
    virtual void OnInterstitialDismissed(const AdUnit& ad);
    virtual void OnInterstitialExpired(const AdUnit& ad);
    virtual void OnRewardedAdLoaded(const AdUnit& ad);
    virtual void OnRewardedAdLoadFailed(const AdUnit& ad, const string& error);
    virtual void OnRewardedAdDisplayed(const AdUnit& ad);
    virtual void OnRewardedAdDisplayFailed(const AdUnit& ad, const string& error);
    virtual void OnRewardedAdClicked(const AdUnit& ad);
    virtual void OnRewardedAdDismissed(const AdUnit& ad);
    virtual void OnRewardedAdReceivedReward(const AdUnit& ad, const Reward& reward);
    virtual void OnRewardedAdExpired(const AdUnit& ad);

protected:
    static void DispatchMainThread(function<void()> callback);
    void Log(string_view method, string_view message) const;
    void Error(string_view method, string_view message) const;

private:
    // type_identity_t keeps the last parameters out of deduction: More comes from the event alone,
    // so an argument that merely converts to string fits a Report<string> instead of causing a
    // deduction conflict.
    template <class... More>
    void HandOver(const Report<More...>& event, const AdUnit& ad, const std::type_identity_t<More>&... more);
    void HandOverError(const Report<string>& event, string_view method, const AdUnit& ad, const string& error);
};
} // namespace Tovan::Ads
