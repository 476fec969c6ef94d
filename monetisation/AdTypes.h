#pragma once
#include <string>

#include "engine/types/EnumNames.h"

namespace Tovan::Ads {
enum class AdType { Banner, Interstitial, Rewarded };
// What a rewarded video is for: its placement, too.
enum class RewardType {
    None = 0,
    bus = 1,
    offline = 2,
    money = 3,
    money_site = 4,
    money_gallery = 5,
    diamond = 6,
    diamond_site = 7,
    diamond_gallery = 8,
    x2_money = 9,
    no_money = 10,
    visitor = 11,
    complete_slot = 12,
    complete_site = 13,
    worker_site = 14,
    power_site = 15,
    worker_UI = 16,
    power_UI = 17,
    power = 18,
    worker = 19,
    treasure_chest = 20,
    charge_clean_machine = 21,
    charge_lead_tour = 22,
    reward_spin = 23,
    free_spin_coin = 24
};
constexpr auto& Names(RewardType) {
    return Engine::namesBetween<RewardType::None, RewardType::free_spin_coin>;
}
enum class BannerPosition { TopLeft, TopCenter, TopRight, Centered, BottomLeft, BottomCenter, BottomRight };
struct Reward { // what the ad service says of it; the game gives its own
    std::string label;
    int amount = 0;
    std::string ToString(std::string_view = {}) const;
};
} // namespace Tovan::Ads
