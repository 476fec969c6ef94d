/*
 * Lets code written against AbstractMediation run with no ads behind it. Consent is remembered,
 * questions about available ads are answered with no, and loading or showing does nothing.
 */
#pragma once
#include "foundation/Executor.h"
#include "monetisation/AbstractMediation.h"

// Services without ads: they start, and never have one.
namespace Tovan::Ads {
class DummyMediation : public AbstractMediation {
public:
    bool HasUserConsent() const override { return hasConsent; }
    void SetHasUserConsent(bool given) override { hasConsent = given; }
    void Initialize(function<void()> callback, bool, bool) override {
        // The callback arrives later, through the Executor, and not within this call. Both flags
        // are ignored.
        Executor::Instance()->Delay(2, std::move(callback));
    }
    void ShowAppOpen() override {}
    void LoadAppOpen() override {}
    void LoadBanner(BannerPosition) override {}
    void ShowBanner() override {}
    void HideBanner() override {}
    void DestroyBanner() override {}
    bool IsInterstitialAvailable() const override { return false; }
    void LoadInterstitial() override {}
    void ShowInterstitial(const string&, int) override {}
    bool IsRewardedAvailable() const override { return false; }
    void LoadRewarded() override {}
    // Nothing tells the caller that no ad was shown, so IsRewardedAvailable has to be asked first.
    void DoShowRewarded(const string&, int) override {}

private:
    bool hasConsent = false;
};
struct AppLovinAds : DummyMediation {};
struct IronSourceAds : DummyMediation {};
struct HouseAds : DummyMediation {};
struct PartnerAds : DummyMediation {};
struct MopubAds : DummyMediation {};
} // namespace Tovan::Ads
