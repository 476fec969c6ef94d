#pragma once
#include "engine/assets/Assets.h"
#include "monetisation/AbstractMediation.h"

namespace Tovan::EditorMock {
using Ads::string, Ads::string_view, Ads::function;

// How often ads come, and how late.
class EditorMediationSettings : public Engine::Asset {
public:
    // The share is compared with a random number, so a higher one means more hits. The delay lies
    // between Min and Max, and equal limits make it fixed.
    float interstitialHit = 1, interstitialLatencyMin = 1, interstitialLatencyMax = 5; // a share; seconds
    float rewardedHit = 1, rewardedLatencyMin = 1, rewardedLatencyMax = 5;
    static EditorMediationSettings& Instance();
    static void Describe(Engine::TypeBuilder<EditorMediationSettings>& type);
};

// An ad service with as much luck as its settings say.
class EditorMediation : public Ads::AbstractMediation {
public:
    static EditorMediationSettings& Settings() { return EditorMediationSettings::Instance(); }
    void ForceNewRewarded();
    void ExpireRewarded();

    bool HasUserConsent() const override { return hasUserConsent; }
    void SetHasUserConsent(bool given) override { hasUserConsent = given; }
    void Initialize(function<void()> callback, bool supportInterstitial, bool supportBanner) override;
    // The new ID is ignored, but a rewarded load still starts, with its usual events.
    void HotSwitchRewardedID(const string&) override { LoadRewarded(); }
    void ShowAppOpen() override {}
    void LoadAppOpen() override {}
    // Nothing to prepare: ShowBanner works without an earlier load.
    void LoadBanner(Ads::BannerPosition) override {}
    void ShowBanner() override;
    void HideBanner() override;
    void DestroyBanner() override { HideBanner(); }
    bool IsInterstitialAvailable() const override { return _isInterstitialAvailable; }
    void LoadInterstitial() override;
    void ShowInterstitial(const string& placement, int show) override;
    bool IsRewardedAvailable() const override { return _isRewardedAvailable; }
    void LoadRewarded() override;
    void DoShowRewarded(const string& placement, int show) override;

private:
    void Load(string_view operation, float hit, float latencyMin, float latencyMax, function<void(bool hit)> done);
    // Held from Initialize until its delay ends, then emptied.
    function<void()> initCallback;
    // An ad still counts as available while it is on screen.
    bool hasUserConsent = false, _isInterstitialAvailable = false, _isRewardedAvailable = false;
};
} // namespace Tovan::EditorMock
