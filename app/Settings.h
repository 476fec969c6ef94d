#pragma once
#include "foundation/LazyValue.h"
#include "foundation/TimeUtils.h"

namespace Tovan {
struct BinaryDataStorage;

// The player's switches, facts about the installation, and small values in the phone's preferences. The names are read
// by data bindings, too.
struct Settings {
    template <class T> using Cell = Common::PlayerPrefsValue<T>;
    static constexpr bool IsDebugMode = false, China = false, Android = true, IOS = false, DeviceRelease = true;
    static constexpr bool Editor = false, NetworkTime = true;

    static Cell<bool> MusicEnabled, SfxEnabled, Sfx3DEnabled, VibrateEnabled, NotificationEnabled;
    static Cell<float> MusicVolume, SfxVolume;
    static Cell<bool> Rated, ShowRatePopup, TOSRead, DeleteAccRequested, BuyMaxGeneratorUnit;
    static Cell<double> LifeTimeValue;
    static Cell<int> FirstInstalledVersion;
    static Cell<int64_t> InstallTimeTicks;

    static void Initialize(); // once a start, before anything else reads the settings
    static inline int PreviousVersion = -1;
    static int CurrentVersion(), LaunchCount(), IrritatingPopup();
    static void SetIrritatingPopup(int value);
    static bool GameUpdated() { return PreviousVersion > 0 && PreviousVersion != CurrentVersion(); }
    static bool GameFirstLaunch() { return PreviousVersion < 0; }
    static TimeUtils::DateTime InstallTime();
    static double HoursSinceInstall(), DaysSinceInstall();

    static int VersionCode();
    static string VersionName(), VersionString(), DeviceId(), DeviceModel();
    static string Os() { return "android"; }
    static BinaryDataStorage& UniversalSettings();
    static int64_t Taps();
    static void SetTaps(int64_t value);

    // Values that the preferences themselves don't know, as texts.
    static bool PrefsGetBool(string_view key, bool defaultValue);
    static void PrefsSetBool(string_view key, bool value);
    static int64_t PrefsGetLong(string_view key, int64_t defaultValue);
    static void PrefsSetLong(string_view key, int64_t value);
    static double PrefsGetDouble(string_view key, double defaultValue);
    static void PrefsSetDouble(string_view key, double value);
    static Engine::Vec3 PrefsGetVector3(string_view key);
    static void PrefsSetVector3(string_view key, Engine::Vec3 value);

    // For what a player should not change by hand: names and values are scrambled.
    static bool SecuredPrefsGetBool(string_view key, bool defaultValue);
    static int SecuredPrefsGetInt(string_view key, int defaultValue);
    static int64_t SecuredPrefsGetLong(string_view key, int64_t defaultValue);
    static float SecuredPrefsGetFloat(string_view key, float defaultValue);
    static double SecuredPrefsGetDouble(string_view key, double defaultValue);
    static string SecuredPrefsGetString(string_view key, string_view defaultValue);
    static void SecuredPrefsSetBool(string_view key, bool value);
    static void SecuredPrefsSetInt(string_view key, int value);
    static void SecuredPrefsSetLong(string_view key, int64_t value);
    static void SecuredPrefsSetFloat(string_view key, float value);
    static void SecuredPrefsSetDouble(string_view key, double value);
    static void SecuredPrefsSetString(string_view key, string_view value);
    static bool SecuredPrefsHasKey(string_view key);
    static void SecuredPrefsDeleteKey(string_view key);
    static void Describe(Engine::TypeBuilder<Settings>& type);
};

struct Global {
    static constexpr bool AbTest = false;
    static constexpr int UserSegmentCount = 2, DefaultSegment = 0;
    static string AppID(), AppStoreLink();
};

// What holds for this run only.
struct SessionSettings {
    static inline bool AppPausedByAds = false;
    class Trigger { // gives its value once, then always the opposite
    public:
        explicit Trigger(bool value) : value(value) {}
        bool Use() { return std::exchange(used, true) ? !value : value; }

    private:
        bool value, used = false;
    };
};
} // namespace Tovan
