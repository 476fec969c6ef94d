/*
 * Decides by the clock whether an interstitial may be shown. Whoever shows one must report it, or
 * the wait does not start again.
 */
#pragma once
#include "foundation/TimeUtils.h"

namespace Tovan::Ads {
struct IInterstitialEventData {
    virtual ~IInterstitialEventData() = default;
};
// Says whether it is time for a break.
struct IInterstitialStrategy {
    virtual ~IInterstitialStrategy() = default;
    virtual bool ShouldShowInterstitial(const IInterstitialEventData* data) = 0;
    virtual void OnInterstitialShown() = 0;
    virtual void OnRewardedBonus() = 0;
};
struct InterstitialStrategyInterval : IInterstitialStrategy {
    static constexpr double DefaultIntervalSeconds = 90, FirstDelaySeconds = 15;
    double Interval = DefaultIntervalSeconds;
    // Starts 15 seconds in the future, so the first break comes more than 15 + 90 = 105 seconds
    // after construction.
    double lastShownSeconds = TimeUtils::CurrentSeconds() + FirstDelaySeconds;

    bool ShouldShowInterstitial(const IInterstitialEventData*) override {
        return Interval < TimeUtils::CurrentSeconds() - lastShownSeconds;
    }
    void OnInterstitialShown() override { lastShownSeconds = TimeUtils::CurrentSeconds(); }
    // A rewarded bonus restarts the full wait, just as an interstitial does.
    void OnRewardedBonus() override { lastShownSeconds = TimeUtils::CurrentSeconds(); }
};
} // namespace Tovan::Ads
