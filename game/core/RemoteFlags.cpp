#include "game/core/RemoteFlags.h"

#include <charconv>

#include "foundation/Logger.h"
#include "game/core/GlobalVar.h"
#include "monetisation/Mediation.h"
#include "platform/Preferences.h"
#include "platform/RemoteValues.h"
#include "platform/Services.h"

using Platform::Services;

namespace Tovan::Kz {
void RemoteFlags::SetDefaults() {
    Services::now->remoteValues->SetDefaults({{"no_ads_ticket", true},
                                              {"app_open_ads_enabled", false},
                                              {"inters_interval", 60},
                                              {"minigame_clean_battery_charge_time", 300},
                                              {"show_inters_if_no_rv", false},
                                              {"type_of_inters", 1},
                                              {"minigame_clean_dirty_cycle", 300},
                                              {"xmas_event_enabled", false}});
}

namespace {
constexpr int notPinned = -1;
int Pinned(const char* key, int remote) {
    auto& preferences = *Services::now->preferences;
    int used = preferences.GetInt(key, notPinned);
    if (used == notPinned) preferences.SetInt(key, used = remote);
    Logger::Log<RemoteFlags>("{0}: remote {1}, in use {2}", key, remote, used);
    return used;
}
// A key that nobody has given a value yet leaves its switch alone.
bool IsKnown(const char* key) {
    return Services::now->remoteValues->Has(key) || Services::now->preferences->Has(key);
}
void ApplyFlag(const char* key, auto& flag) {
    if (IsKnown(key)) flag = Pinned(key, Services::now->remoteValues->GetFlag(key)) == 1;
}
void ApplyNumber(const char* key, auto& number) {
    if (IsKnown(key)) number = Pinned(key, int(Services::now->remoteValues->GetInteger(key)));
}
std::vector<double> PinnedNumbers(const char* key) { // a text with commas
    auto& preferences = *Services::now->preferences;
    string remote = Services::now->remoteValues->GetText(key), used = preferences.GetText(key, "");
    if (used.empty() && !remote.empty()) preferences.SetText(key, used = remote);
    Logger::Log<RemoteFlags>("{0}: remote {1}, in use {2}", key, remote, used);
    std::vector<double> numbers;
    for (std::size_t start = 0; start < used.size();) {
        std::size_t end = std::min(used.find(',', start), used.size());
        double number = 0;
        std::from_chars(used.data() + start, used.data() + end, number);
        numbers.push_back(number);
        start = end + 1;
    }
    return numbers;
}
} // namespace

void RemoteFlags::SetConfigVariable() {
    ApplyNumber("type_of_inters", GlobalVar::TypeOfInters);
    ApplyNumber("inters_interval", GlobalVar::IntersInterval);
    ApplyFlag("show_inters_if_no_rv", GlobalVar::show_inters_if_no_rv);
    ApplyFlag("app_open_ads_enabled", GlobalVar::app_open_ads_enabled);
    ApplyNumber("minigame_clean_dirty_cycle", GlobalVar::minigame_clean_dirty_cycle);
    ApplyNumber("minigame_clean_battery_charge_time", GlobalVar::minigame_clean_battery_charge_time);
    ApplyFlag("digging_pass_enabled", GlobalVar::digging_pass_enabled);
    ApplyFlag("enabled_iap_no_ads", GlobalVar::enabled_iap_no_ads);
    Ads::Mediation::SupportAppOpen = GlobalVar::app_open_ads_enabled;
    Ads::Mediation::SupportBanner = GlobalVar::banner_enabled;
    ApplyFlag("no_ads_ticket", GlobalVar::no_ads_ticket);
    if (!GlobalVar::no_ads_ticket) GlobalVar::gemUseSkipAds = 2;
    GlobalVar::SKANSchema = PinnedNumbers("skan_schema");
    GlobalVar::xmas_open = Services::now->remoteValues->GetFlag("xmas_event_enabled"); // follows every fetch
}
} // namespace Tovan::Kz
