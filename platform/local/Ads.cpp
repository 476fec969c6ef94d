#include "platform/local/Ads.h"

#include "engine/objects/Log.h"
#include "platform/Delays.h"
#include "platform/Screen.h"
#include "platform/Services.h"

namespace Platform {
LocalAds::LocalAds() {
    if (Services::now->options.scripted) failsEvery = 0;
}
bool LocalAds::Offers(AdKind kind) {
    return kind == AdKind::Rewarded || kind == AdKind::AppOpen || Services::now->Setting("interstitials") == "yes";
}
void LocalAds::Report(AdReport made) { // as late as the real ones, and from a thread of theirs
    if (isSilent) return;
    Services::now->delays->After(0.05, [this, made = std::move(made)] { report(made); });
}
void LocalAds::Start(string_view, function<void(const AdReport&)> listener) {
    report = std::move(listener);
    Report({AdReport::Started});
}
void LocalAds::Load(AdKind kind, string_view unit) {
    if (isSilent) return;
    Place place{kind, unit};
    std::lock_guard guard(lock);
    if (!loaded.emplace(place, false).second) return; // there already, or on its way
    bool fails = failsEvery > 0 && ++loads % failsEvery == 0;
    Services::now->delays->After(loadingTakes, [this, place, fails] {
        {
            std::lock_guard inner(lock);
            if (fails)
                loaded.erase(place);
            else
                loaded[place] = true;
        }
        report({fails ? AdReport::LoadFailed : AdReport::Loaded, place.first, place.second, fails ? "no fill" : ""});
    });
}
bool LocalAds::IsReady(AdKind kind, string_view unit) {
    std::lock_guard guard(lock);
    auto found = loaded.find(Place{kind, unit});
    return found != loaded.end() && found->second;
}
void LocalAds::Show(AdKind kind, string_view unit, string_view, int show) {
    Place place{kind, unit};
    auto& screen = Services::now->screen;
    if (!IsReady(kind, unit) || showing || !screen)
        return Report({.event = AdReport::DisplayFailed,
                       .kind = kind,
                       .unit = place.second,
                       .text = screen ? "not ready" : "no screen to show it on",
                       .show = show});
    {
        std::lock_guard guard(lock);
        loaded.erase(place);
    }
    showing = true;
    Report({.event = AdReport::Displayed, .kind = kind, .unit = place.second, .show = show});
    screen->ShowAd(kind, [this, place, show](bool watched) { OnOver(place, show, watched); });
}
void LocalAds::OnOver(const Place& place, int show, bool watched) {
    if (!std::exchange(showing, false)) return; // a screen that answers twice
    AdReport made{.kind = place.first, .unit = place.second, .show = show};
    auto tell = [&](AdReport::Event event, const char* text = "", double amount = 0) {
        made.event = event, made.text = text, made.amount = amount;
        Report(made);
    };
    if (watched && made.kind == AdKind::Rewarded) tell(AdReport::Reward, "reward", 1);
    if (watched) {
        made.network = "local", made.precision = "estimated", made.format = "full screen";
        tell(AdReport::Revenue, "", 0.01);
    }
    tell(AdReport::Hidden);
}
void LocalAds::CreateBanner(string_view unit, int) { // it has one place, at the lower edge
    Report({.event = AdReport::Loaded, .kind = AdKind::Banner, .unit = string(unit)});
}
void LocalAds::SetBanner(bool shown) {
    if (auto& screen = Services::now->screen) screen->SetBanner(shown);
}
void LocalAds::ShowTestScreen() {
    const char* answer = "These ads have no test screen";
    if (auto& screen = Services::now->screen) return screen->ShowToast(answer);
    Engine::Log(Engine::LogLevel::Info, answer);
}
} // namespace Platform
