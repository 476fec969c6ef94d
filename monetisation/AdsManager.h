/*
 * Implements IAdsManager with most of the offer machinery left empty, keeping the configuration,
 * the list of offers and the running forced interstitial. The list is filled by Init from the
 * configuration, which must be set by then; the running type is merely stored and handed back.
 */
#pragma once
#include "app/KzMono.h"
#include "monetisation/IAdsManager.h"

namespace Tovan::Kz {
// A game without offers: none is open, no boost runs. Videos are shown to whoever asks for one.
class AdsManager : public KzMono, public IAdsManager {
public:
    void Init(IApp& app) override;
    void StartUp() override {}
    void Cleanup() override {}
    const AdsConfig* Config() const override { return _config.Get(); }
    const Elements& ListAds() const override { return listAds; }
    int MoneyCaseIndex() const override { return 0; }
    void CompeleteAds(AdsType) override {}
    ForceInters RunningForceInters() const override { return runningForceInters; }
    void SetRunningForceInters(ForceInters type) override { runningForceInters = type; }
    int64_t GetGoldReward(double multiple) const override;
    void RestartInters() override {}
    void ShowRewardedVideo(Ads::RewardType type, function<void()> complete, function<void()> notComplete,
                           bool skipByGem) override;
    static void Describe(Engine::TypeBuilder<AdsManager>& type);

private:
    // Registered as "config" in Describe. Init and GetGoldReward use it without a null check.
    Ref<AdsConfig> _config;
    Elements listAds;
    ForceInters runningForceInters = ForceInters::NONE;
};
} // namespace Tovan::Kz
