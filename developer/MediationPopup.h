/*
 * A popup for trying ads by hand, with its state laid out for bindings. For each kind of ad,
 * availability and a loading flag together give the state, and the event handlers keep the flag up
 * to date between OnBeginShow and OnBeginDismiss.
 */
#pragma once
#include "monetisation/AbstractMediation.h"
#include "ui/popups/PopupLife.h"

namespace Tovan::UI {
// Loads and shows ads by hand, past the game's own rules. It needs no popup controller.
class MediationPopup : public Popup<DummyData> {
public:
    void Open();
    string Name() const;
    const string& Error() const { return error; }
    bool InterstitialAvailable() const, RewardedAvailable() const;
    // For each kind exactly one of three holds: an ad is available, one is loading, or one can be
    // loaded. Availability comes first, so a load that runs while an ad is ready doesn't show as
    // loading.
    bool ShoudlLoadInterstitial() const { return !InterstitialAvailable() && !interstitialLoading; }
    bool ShoudlShowInterstitialLoading() const { return !InterstitialAvailable() && interstitialLoading; }
    bool ShoudlLoadRewarded() const { return !RewardedAvailable() && !rewardedLoading; }
    bool ShoudlShowRewardedLoading() const { return !RewardedAvailable() && rewardedLoading; }

    void ShowBanner(), HideBanner();
    void LoadInterstitial(), ShowInterstitial();
    void LoadRewarded(), ShowRewarded();
    void ShowTestSuite();
    static void Describe(TypeBuilder<MediationPopup>& type);

protected:
    void OnBeginShow(bool animated) override;
    void OnBeginDismiss(bool animated, float seconds) override;

private:
    void OnInterstitialLoaded(), OnInterstitialDismissed();
    void OnInterstitialLoadFailed(const Ads::AdUnit& ad, const string& why);
    void OnRewardedLoaded(), OnRewardedDismissed();
    void OnRewardedLoadFailed(const Ads::AdUnit& ad, const string& why);
    void Note(bool& loading, bool isLoading, const string& newError);
    // The latest message of either kind; empty when there is none.
    string error;
    bool interstitialLoading = false, rewardedLoading = false;
};
} // namespace Tovan::UI
