#include "platform/local/Ads.h"

#include "engine/objects/Log.h"
#include "platform/Delays.h"
#include "platform/Screen.h"
#include "platform/Services.h"

namespace Platform {
void LocalAds::Report(AdReport made) { // as late as the real ones, and from a thread of theirs
    Services::now->delays->After(0.05, [this, made = std::move(made)] { report(made); });
}
void LocalAds::Start(string_view, function<void(const AdReport&)> listener) {
    report = std::move(listener);
    Report({AdReport::Started});
}
void LocalAds::Load(AdKind kind, string_view unit) {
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
void LocalAds::Show(AdKind kind, string_view unit, string_view) {
    Place place{kind, unit};
    auto& screen = Services::now->screen;
    if (!IsReady(kind, unit) || showing || !screen)
        return Report({AdReport::DisplayFailed, kind, place.second, screen ? "not ready" : "no screen to show it on"});
    {
        std::lock_guard guard(lock);
        loaded.erase(place);
    }
    showing = true;
    Report({AdReport::Displayed, kind, place.second});
    screen->ShowAd(kind == AdKind::Rewarded ? "Your reward is near" : "Short break", lasts,
                   [this, place](bool watched) { OnOver(place, watched); });
}
void LocalAds::OnOver(const Place& place, bool watched) {
    if (!std::exchange(showing, false)) return; // a screen that answers twice
    auto& [kind, unit] = place;
    if (watched && kind == AdKind::Rewarded) Report({AdReport::Reward, kind, unit, "reward", {}, {}, {}, 0, 1});
    if (watched) Report({AdReport::Revenue, kind, unit, {}, "local", "estimated", "full screen", 0, 0.01});
    Report({AdReport::Hidden, kind, unit});
}
void LocalAds::CreateBanner(string_view unit, int, std::uint32_t) { // loaded, and nothing to see
    Report({AdReport::Loaded, AdKind::Banner, string(unit)});
}
void LocalAds::ShowTestScreen() {
    Engine::Log(Engine::LogLevel::Info, "These ads have no test screen");
}
} // namespace Platform
