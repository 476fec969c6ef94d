#pragma once
#include "platform/Platform.h"

namespace Platform {
enum class AdKind { Interstitial, Rewarded, AppOpen, Banner };
struct AdReport {
    enum Event {
        Started,
        Loaded,
        LoadFailed,
        Displayed,
        DisplayFailed,
        Hidden,
        Clicked,
        Expired,
        Reward,
        Opened,
        Closed,
        Revenue
    } event = Started;
    AdKind kind = AdKind::Interstitial;
    string unit, text, network, precision, format; // text: the error, or the label of the reward
    int code = 0;
    double amount = 0; // of the reward, or US dollars
    int show = 0;      // of which show it tells
};
// Every show ends in exactly one Hidden or DisplayFailed, also when nothing was loaded.
struct IAds {
    virtual ~IAds() = default;
    virtual void Start(string_view key, function<void(const AdReport&)> report) = 0; // reports come from any thread
    virtual void SetConsent(bool given) = 0;
    virtual bool HasConsent() = 0;
    virtual std::optional<bool> RulesApply() = 0; // none: not known
    virtual bool Offers(AdKind kind) = 0;         // else the game asks for none of that kind
    virtual void Load(AdKind kind, string_view unit) = 0;
    virtual bool IsReady(AdKind kind, string_view unit) = 0; // cheap enough for every frame
    virtual void Show(AdKind kind, string_view unit, string_view placement, int show = 0) = 0; // reports name the show
    virtual void CreateBanner(string_view unit, int position) = 0;
    virtual void ShowBanner(std::uint32_t background) = 0;
    virtual void HideBanner() = 0;
    virtual void DestroyBanner() = 0;
    virtual void ShowTestScreen() = 0;
    virtual void OnPause(bool paused) = 0;
};
} // namespace Platform
