/*
 * Pretends to be an ad service: each load is a draw of luck that is reported after a delay, and
 * ads are shown on MockCanvas. A load goes through Load, which decides hit or miss at once and
 * later sets the availability flag and raises the matching event. Showing raises the displayed
 * event first, and the flag falls when the ad closes, just before the dismissed event. Chances and
 * delays come from EditorMediationSettings, read anew at each load.
 */
#include "developer/EditorMediation.h"

#include "engine/types/Format.h"
#include "foundation/Executor.h"
#include "ui/phone/MockCanvas.h"

namespace Tovan::EditorMock {
// The load and expiry events have no particular ad to name, so they share this default unit.
static const Ads::AdUnit noUnit;

EditorMediationSettings& EditorMediationSettings::Instance() {
    static Engine::Ref<EditorMediationSettings> settings; // empty again after a restart of the engine
    // Tested at each call rather than loaded in the static's initialiser, which would run once and
    // leave the reference empty after a restart.
    if (!settings) settings = Engine::Assets::Load<EditorMediationSettings>("Configs/EditorMediationSettings");
    return *settings;
}
void EditorMediationSettings::Describe(Engine::TypeBuilder<EditorMediationSettings>& type) {
    type.Base<Asset>()
        .Field("interstitialHit", &EditorMediationSettings::interstitialHit)
        .Field("interstitialLatencyMin", &EditorMediationSettings::interstitialLatencyMin)
        .Field("interstitialLatencyMax", &EditorMediationSettings::interstitialLatencyMax)
        .Field("rewardedHit", &EditorMediationSettings::rewardedHit)
        .Field("rewardedLatencyMin", &EditorMediationSettings::rewardedLatencyMin)
        .Field("rewardedLatencyMax", &EditorMediationSettings::rewardedLatencyMax);
}
REGISTER_TYPE(EditorMediationSettings);

void EditorMediation::Initialize(function<void()> callback, bool, bool) {
    initCallback = std::move(callback);
    // The flag is set before the callback runs, so the callback can already read it. The exchange
    // empties initCallback before the call, so each callback runs once, and one that calls
    // Initialize again doesn't lose its new callback. A null callback is skipped.
    auto finish = [this] {
        IsGdprApplicable = true;
        if (auto call = std::exchange(initCallback, nullptr)) call();
    };
    Executor::Instance()->Delay(1, finish, true);
}

// ---- loading ----
void EditorMediation::Load(string_view operation, float hit, float latencyMin, float latencyMax,
                           function<void(bool hit)> done) {
    bool isHit = Engine::Random::Value() < hit;
    // A point between the two limits: with 1 and 5, a draw of 0.5 gives 1 + 0.5 * 4 = 3 seconds.
    // This draw is separate from the one for the hit, so misses are as late as hits.
    float delay = latencyMin + Engine::Random::Value() * (latencyMax - latencyMin);
    Log(operation, Engine::Format("{0} in {1} seconds", isHit ? "Hit" : "Failed", delay));
    Executor::Instance()->Delay(delay, [isHit, done] { done(isHit); });
}
void EditorMediation::LoadInterstitial() {
    const auto& chances = Settings();
    Load("LoadInterstitial", chances.interstitialHit, chances.interstitialLatencyMin, chances.interstitialLatencyMax,
         [this](bool hit) {
             // Set before the event, so that a listener that asks for availability gets the new
             // answer. A miss also clears the flag of an ad that was ready from an earlier load.
             _isInterstitialAvailable = hit;
             hit ? OnInterstitialLoaded(noUnit) : OnInterstitialLoadFailed(noUnit, {});
         });
}
void EditorMediation::LoadRewarded() {
    const auto& chances = Settings();
    Load("LoadRewarded", chances.rewardedHit, chances.rewardedLatencyMin, chances.rewardedLatencyMax, [this](bool hit) {
        _isRewardedAvailable = hit;
        hit ? OnRewardedAdLoaded(noUnit) : OnRewardedAdLoadFailed(noUnit, {});
    });
}
// Brings an ad after one second whatever the settings say, with the same event as a lucky load.
void EditorMediation::ForceNewRewarded() {
    Executor::Instance()->Delay(1, [this] {
        _isRewardedAvailable = true;
        OnRewardedAdLoaded(noUnit);
    });
}
// Takes the ad away at once. The flag falls before the event, so a listener sees that there is
// nothing left to show.
void EditorMediation::ExpireRewarded() {
    _isRewardedAvailable = false;
    OnRewardedAdExpired(noUnit);
}

// ---- showing ----
void EditorMediation::ShowBanner() {
    MockCanvas::ShowBanner();
}
void EditorMediation::HideBanner() {
    MockCanvas::HideBanner();
}
void EditorMediation::ShowInterstitial(const string&, int show) {
    const Ads::AdUnit ad{"", show};
    OnInterstitialDisplayed(ad);
    // The closure holds its own copy of the ad, as the local one is gone once this method returns.
    MockCanvas::ShowInterstitial([this, ad] {
        _isInterstitialAvailable = false;
        OnInterstitialDismissed(ad);
    });
}
void EditorMediation::DoShowRewarded(const string&, int show) {
    const Ads::AdUnit ad{"", show};
    OnRewardedAdDisplayed(ad);
    auto close = [this, ad] {
        _isRewardedAvailable = false;
        OnRewardedAdDismissed(ad);
    };
    // Watching to the end pays the reward and then closes like any other ad, so the reward event
    // comes before the dismissed one. Closing early runs close alone and pays nothing.
    auto complete = [this, ad, close] {
        OnRewardedAdReceivedReward(ad, {"Gold", 1});
        close();
    };
    MockCanvas::ShowRewarded(complete, close);
}
} // namespace Tovan::EditorMock
