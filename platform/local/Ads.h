#pragma once
#include <map>
#include <mutex>

#include "platform/Ads.h"

namespace Platform {
// Ads that load after a while, sometimes not, and run behind a progress bar. Nobody earns from them: breaks and banner
// are forced on players only where the settings say "interstitials = yes".
class LocalAds : public IAds {
public:
    LocalAds();
    double loadingTakes = 2; // seconds
    int failsEvery = 7;      // each so many loads one fails; 1: all, 0: none. Scripted ones always load
    bool isSilent = false;   // nothing is reported any more

    void Start(string_view key, function<void(const AdReport&)> report) override;
    void SetConsent(bool given) override { consent = given; }
    bool HasConsent() override { return consent; }
    std::optional<bool> RulesApply() override { return false; }
    bool Offers(AdKind kind) override;
    void Load(AdKind kind, string_view unit) override;
    bool IsReady(AdKind kind, string_view unit) override;
    void Show(AdKind kind, string_view unit, string_view placement, int show) override;
    void CreateBanner(string_view unit, int position) override;
    void ShowBanner(std::uint32_t) override { SetBanner(true); }
    void HideBanner() override { SetBanner(false); }
    void DestroyBanner() override { SetBanner(false); }
    void ShowTestScreen() override;
    void OnPause(bool) override {}

private:
    using Place = std::pair<AdKind, string>;
    void Report(AdReport report);
    static void SetBanner(bool shown);
    void OnOver(const Place& place, int show, bool watched);
    function<void(const AdReport&)> report;
    std::mutex lock;              // ads load on a thread of their own
    std::map<Place, bool> loaded; // false: on the way
    bool consent = false, showing = false;
    int loads = 0;
};
} // namespace Platform
