#pragma once
#include <map>
#include <mutex>

#include "platform/Ads.h"

namespace Platform {
// Ads that load after a while, sometimes not, and run behind a progress bar.
class LocalAds : public IAds {
public:
    double loadingTakes = 2, lasts = 5; // seconds
    int failsEvery = 7;                 // each so many loads one fails; 1: all, 0: none

    void Start(string_view key, function<void(const AdReport&)> report) override;
    void SetConsent(bool given) override { consent = given; }
    bool HasConsent() override { return consent; }
    std::optional<bool> RulesApply() override { return false; }
    void Load(AdKind kind, string_view unit) override;
    bool IsReady(AdKind kind, string_view unit) override;
    void Show(AdKind kind, string_view unit, string_view placement) override;
    void CreateBanner(string_view unit, int position, std::uint32_t background) override;
    void HideBanner() override {}
    void DestroyBanner() override {}
    void ShowTestScreen() override;
    void OnPause(bool) override {}

private:
    using Place = std::pair<AdKind, string>;
    void Report(AdReport report);
    void OnOver(const Place& place, bool watched);
    function<void(const AdReport&)> report;
    std::mutex lock;              // ads load on a thread of their own
    std::map<Place, bool> loaded; // false: on the way
    bool consent = false, showing = false;
    int loads = 0;
};
} // namespace Platform
