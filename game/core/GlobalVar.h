#pragma once
#include <cstdint>
#include <vector>

#include "foundation/LazyValue.h"
#include "foundation/SharedSwitch.h"

namespace Tovan::Kz {
enum class CameraMode { DEFAULT = 0, CAM_MOVE = 1, PLAYER_MOVE = 2 };

void ShowMainScreenUnless(bool hidden);

// The first-person view in the gallery. It hides the main screen.
struct FirstPersonSwitch {
    operator bool() const { return on; }
    FirstPersonSwitch& operator=(bool value);

private:
    bool on = false;
    Hold screenHidden;
};

// Switches of the whole game. Most come from remote values: the app applies them after a successful fetch.
struct GlobalVar {
    static inline int DigMode = 0;      // 0 shovel, 1 roller
    static inline int TypeOfInters = 1; // interstitials: 0 none, 1 plain, 2 with a reward
    static inline std::int64_t IntersInterval = 60;
    static inline int show_inters_if_no_rv = 0;
    static inline bool app_open_ads_enabled = false, banner_enabled = true;
    static inline std::int64_t minigame_clean_dirty_cycle = 420, minigame_clean_battery_charge_time = 120; // seconds
    static inline bool digging_pass_enabled = true; // the season pass; without it runs the challenge event
    static inline bool fossil_dirty_at_start = false, auto_cleaning = false, start_ice_age = false;
    static inline bool no_ads_ticket = true; // tickets replace rewarded videos
    static inline int gemUseSkipAds = 1;     // diamonds that replace one
    static inline std::vector<double> SKANSchema;
    static inline bool hasDiggableTreasure = true;
    static inline bool enabled_iap_no_ads = false;
    static inline bool xmas_open = false;
    static inline bool IsCameraDev = false;
    static inline CameraMode CamMode = CameraMode::DEFAULT;

    static inline SharedSwitch BlockMoving;                           // Keep() it while the player must stand still
    static inline SharedSwitch HideMainScreen{&ShowMainScreenUnless}; // and this one while only the scene is seen
    static inline FirstPersonSwitch EnableFirstPerson;

    // For developers: the clock runs on the device's time, without a jump.
    static void UseLocalTime(bool on);
    static bool IsUseLocalTime() { return isUseLocalTime; }
    static inline std::int64_t DeltaLocalTime = 0;

private:
    static inline bool isUseLocalTime = false;
};

struct KeyPlayerPrefs {
    static constexpr const char* KeyCanShowRatePopup = "__can_show_rate_popup__";
    static Common::PlayerPrefsValue<bool> CanShowRate; // the player is asked for a rating at the next fitting moment
};
} // namespace Tovan::Kz
