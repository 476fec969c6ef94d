#pragma once
#include "monetisation/AbstractMediation.h"

namespace Platform {
struct AdReport;
}
namespace Tovan::Ads {
// The one that is used: it drives the phone's ads, and tells analytics what they earn.
class MAX : public AbstractMediation {
public:
    MAX();
    string RewardedVideoAdUnit;
    static void InitNoMediation();
    static void UpdateConversionValue(double) {}

    bool HasUserConsent() const override;
    void SetHasUserConsent(bool given) override;
    void Initialize(function<void()> callback, bool supportInterstitial, bool supportBanner) override;
    void OnApplicationPause(bool pause) override;
    void ShowTestSuite() override;
    void HotSwitchRewardedID(const string& rewardedId) override;
    void ShowAppOpen() override;
    void LoadAppOpen() override;
    void LoadBanner(BannerPosition position) override;
    void ShowBanner() override;
    void HideBanner() override;
    void DestroyBanner() override;
    bool IsInterstitialAvailable() const override;
    void LoadInterstitial() override;
    void ShowInterstitial(const string& placement, int show) override;
    bool IsRewardedAvailable() const override;
    void LoadRewarded() override;
    void DoShowRewarded(const string& placement, int show) override;

private:
    void OnReport(const Platform::AdReport& report); // on any thread
    void OnInterstitial(const Platform::AdReport& report);
    void OnRewarded(const Platform::AdReport& report);
    void OnOther(const Platform::AdReport& report); // from here on the main one
    void OnInitialized();
    void OnAdRevenuePaidEvent(const Platform::AdReport& report);
    const string bannerAdUnit, interstitialAdUnit, appOpenAdUnit;
    function<void()> initCallback;
};
} // namespace Tovan::Ads
