#include "app/Settings.h"

#include "app/Cryptors.h"
#include "app/NativeBridge.h"
#include "app/storage/GameSettings.h"
#include "engine/types/Format.h"
#include "foundation/Extensions.h"
#include "platform/Device.h"
#include "platform/Preferences.h"
#include "platform/Services.h"

using Platform::Services;

namespace Tovan {
namespace {
constexpr const char *keyCurrentVersion = "__current_version__", *keyLaunchCount = "__launch_count__",
                     *keyIrritatingPopup = "IrritatingPopup", *keyTaps = "__taps__";

Platform::IPreferences& Prefs() {
    return *Services::now->preferences;
}
template <class T> T ParsedPref(string_view key, T defaultValue) {
    return Engine::ParseNumber<T>(Prefs().GetText(key, "")).value_or(defaultValue);
}
template <class T> void WritePref(string_view key, T value) { // the shortest text that reads back
    Prefs().SetText(key, Engine::ToText(value));
}
int PrefInt(string_view key, int defaultValue) {
    return Prefs().GetInt(key, defaultValue);
}
void SetPrefInt(string_view key, int value) {
    Prefs().SetInt(key, value);
}
float PrefFloat(string_view key, float defaultValue) {
    return Prefs().GetFloat(key, defaultValue);
}
void SetPrefFloat(string_view key, float value) {
    Prefs().SetFloat(key, value);
}

// The same key for every version, or all that was stored is lost. A build can bring its own.
Helper::AbstractCryptor& PrefsCryptor() {
    static Helper::SimpleCryptor cryptor(Services::now->Setting("preferences key", "q7#Vd2!mZk9@Lx4w"));
    return cryptor;
}
template <class T>
T ReadSecured(string_view key, T defaultValue, T (Helper::AbstractCryptor::*decrypt)(string_view text)) {
    string text = Prefs().GetText(PrefsCryptor().Encrypt(key), "");
    return text.empty() ? defaultValue : (PrefsCryptor().*decrypt)(text);
}
template <class T> void WriteSecured(string_view key, T value) {
    Prefs().SetText(PrefsCryptor().Encrypt(key), PrefsCryptor().Encrypt(value));
}
} // namespace

using BoolCell = Settings::Cell<bool>;
BoolCell Settings::MusicEnabled{"__music_enabled__", &PrefsGetBool, &PrefsSetBool, true};
BoolCell Settings::SfxEnabled{"__sfx_enabled__", &PrefsGetBool, &PrefsSetBool, true};
BoolCell Settings::Sfx3DEnabled{"__sfx_3d_enabled__", &PrefsGetBool, &PrefsSetBool, true};
BoolCell Settings::VibrateEnabled{"__vibrate_enabled__", &PrefsGetBool, &PrefsSetBool, true};
BoolCell Settings::NotificationEnabled{"__notification_enabled__", &PrefsGetBool, &PrefsSetBool, true};
Settings::Cell<float> Settings::MusicVolume{"__music_volume__", &PrefFloat, &SetPrefFloat, 1};
Settings::Cell<float> Settings::SfxVolume{"__sfx_volume__", &PrefFloat, &SetPrefFloat, 1};
BoolCell Settings::Rated{"__current_rated_", &PrefsGetBool, &PrefsSetBool, false};
BoolCell Settings::ShowRatePopup{"__current_show_rate_popup__", &PrefsGetBool, &PrefsSetBool, false};
BoolCell Settings::TOSRead{"__TOS_read_", &PrefsGetBool, &PrefsSetBool, false};
BoolCell Settings::DeleteAccRequested{"__delete_acc_requested_", &PrefsGetBool, &PrefsSetBool, false};
BoolCell Settings::BuyMaxGeneratorUnit{"BuyMaxGeneratorUnit", &PrefsGetBool, &PrefsSetBool, false};
Settings::Cell<double> Settings::LifeTimeValue{"__life_time_value_", &PrefsGetDouble, &PrefsSetDouble, 0};
Settings::Cell<int> Settings::FirstInstalledVersion{"_first_installed_", &PrefInt, &SetPrefInt, -1};
Settings::Cell<int64_t> Settings::InstallTimeTicks{"AnalyticsInstallTime", &PrefsGetLong, &PrefsSetLong, -1};

void Settings::Initialize() {
    int version = VersionCode();
    if (FirstInstalledVersion < 0) FirstInstalledVersion.SetValue(version);
    PreviousVersion = CurrentVersion();
    SetPrefInt(keyCurrentVersion, version);
    if (InstallTimeTicks <= 0) InstallTimeTicks.SetValue(TimeUtils::CurrentTicks());
    SetPrefInt(keyLaunchCount, LaunchCount() + 1);
    Prefs().Flush();
}
int Settings::CurrentVersion() {
    return PrefInt(keyCurrentVersion, -1);
}
int Settings::LaunchCount() {
    return PrefInt(keyLaunchCount, 0);
}
int Settings::IrritatingPopup() {
    return PrefInt(keyIrritatingPopup, -1);
}
void Settings::SetIrritatingPopup(int value) {
    SetPrefInt(keyIrritatingPopup, value % 2);
}
TimeUtils::DateTime Settings::InstallTime() {
    return TimeUtils::TicksToDateTime(InstallTimeTicks);
}
double Settings::HoursSinceInstall() {
    return TimeUtils::TimespanHours(TimeUtils::CurrentTicks(), InstallTimeTicks);
}
double Settings::DaysSinceInstall() {
    return TimeUtils::TimespanDays(TimeUtils::CurrentTicks(), InstallTimeTicks);
}

int Settings::VersionCode() {
    return Utils::GetAppVersionCode();
}
string Settings::VersionName() {
    return Utils::GetAppVersionName();
}
string Settings::VersionString() {
    return VersionName() + "-" + std::to_string(VersionCode());
}
string Settings::DeviceId() {
    return Services::now->device->Fact("device");
}
string Settings::DeviceModel() {
    return Services::now->device->Fact("model");
}
BinaryDataStorage& Settings::UniversalSettings() {
    return BinaryDataStorage::Instance();
}
int64_t Settings::Taps() {
    return UniversalSettings().Get(keyTaps, int64_t(0));
}
void Settings::SetTaps(int64_t value) {
    UniversalSettings().Set(keyTaps, value);
}

string Global::AppID() {
    return Utils::GetPackageName();
}
string Global::AppStoreLink() {
    return Services::now->Setting("store page") + AppID();
}

bool Settings::PrefsGetBool(string_view key, bool defaultValue) {
    return ParsedPref(key, int(defaultValue)) > 0;
}
void Settings::PrefsSetBool(string_view key, bool value) {
    Prefs().SetText(key, value ? "1" : "0");
}
int64_t Settings::PrefsGetLong(string_view key, int64_t defaultValue) {
    return ParsedPref(key, defaultValue);
}
void Settings::PrefsSetLong(string_view key, int64_t value) {
    WritePref(key, value);
}
double Settings::PrefsGetDouble(string_view key, double defaultValue) {
    return ParsedPref(key, defaultValue);
}
void Settings::PrefsSetDouble(string_view key, double value) {
    WritePref(key, value);
}
Engine::Vec3 Settings::PrefsGetVector3(string_view key) {
    return Extensions::ToVector3(Prefs().GetText(key, ""));
}
void Settings::PrefsSetVector3(string_view key, Engine::Vec3 value) {
    Prefs().SetText(key, Extensions::ToSerializeString(value));
}

bool Settings::SecuredPrefsGetBool(string_view key, bool defaultValue) {
    return ReadSecured(key, defaultValue, &Helper::AbstractCryptor::DecryptBool);
}
int Settings::SecuredPrefsGetInt(string_view key, int defaultValue) {
    return ReadSecured(key, defaultValue, &Helper::AbstractCryptor::DecryptInt);
}
int64_t Settings::SecuredPrefsGetLong(string_view key, int64_t defaultValue) {
    return ReadSecured(key, defaultValue, &Helper::AbstractCryptor::DecryptLong);
}
float Settings::SecuredPrefsGetFloat(string_view key, float defaultValue) {
    return ReadSecured(key, defaultValue, &Helper::AbstractCryptor::DecryptFloat);
}
double Settings::SecuredPrefsGetDouble(string_view key, double defaultValue) {
    return ReadSecured(key, defaultValue, &Helper::AbstractCryptor::DecryptDouble);
}
string Settings::SecuredPrefsGetString(string_view key, string_view defaultValue) {
    return ReadSecured<string>(key, string(defaultValue), &Helper::AbstractCryptor::Decrypt);
}
void Settings::SecuredPrefsSetBool(string_view key, bool value) {
    WriteSecured(key, value);
}
void Settings::SecuredPrefsSetInt(string_view key, int value) {
    WriteSecured(key, value);
}
void Settings::SecuredPrefsSetLong(string_view key, int64_t value) {
    WriteSecured(key, value);
}
void Settings::SecuredPrefsSetFloat(string_view key, float value) {
    WriteSecured(key, value);
}
void Settings::SecuredPrefsSetDouble(string_view key, double value) {
    WriteSecured(key, value);
}
void Settings::SecuredPrefsSetString(string_view key, string_view value) {
    WriteSecured(key, value);
}
bool Settings::SecuredPrefsHasKey(string_view key) {
    return Prefs().Has(PrefsCryptor().Encrypt(key));
}
void Settings::SecuredPrefsDeleteKey(string_view key) {
    Prefs().Remove(PrefsCryptor().Encrypt(key));
}

// ---- for data bindings ----
namespace {
template <auto& cell> struct BoundCell {
    using Kind = decltype(cell.Value());
    static Kind Read() { return cell.Value(); }
    static void Write(Kind value) { cell.SetValue(value); }
};
template <auto& cell> void OfferCell(Engine::TypeBuilder<Settings>& type, string_view name) {
    type.StaticProperty(name, &BoundCell<cell>::Read, &BoundCell<cell>::Write);
}
} // namespace

void Settings::Describe(Engine::TypeBuilder<Settings>& type) {
    OfferCell<MusicEnabled>(type, "MusicEnabled");
    OfferCell<SfxEnabled>(type, "SfxEnabled");
    OfferCell<Sfx3DEnabled>(type, "Sfx3DEnabled");
    OfferCell<VibrateEnabled>(type, "VibrateEnabled");
    OfferCell<NotificationEnabled>(type, "NotificationEnabled");
    OfferCell<MusicVolume>(type, "MusicVolume");
    OfferCell<SfxVolume>(type, "SfxVolume");
    OfferCell<Rated>(type, "Rated");
    OfferCell<ShowRatePopup>(type, "ShowRatePopup");
    OfferCell<TOSRead>(type, "TOSRead");
    OfferCell<DeleteAccRequested>(type, "DeleteAccRequested");
    OfferCell<BuyMaxGeneratorUnit>(type, "BuyMaxGeneratorUnit");
    OfferCell<LifeTimeValue>(type, "LifeTimeValue");
    OfferCell<FirstInstalledVersion>(type, "FirstInstalledVersion");
    OfferCell<InstallTimeTicks>(type, "InstallTimeTicks");
    type.StaticProperty("IrritatingPopup", &IrritatingPopup, &SetIrritatingPopup)
        .StaticProperty("Taps", &Taps, &SetTaps)
        .StaticProperty("CurrentVersion", &CurrentVersion)
        .StaticProperty("GameUpdated", &GameUpdated)
        .StaticProperty("GameFirstLaunch", &GameFirstLaunch)
        .StaticProperty("InstallTime", &InstallTime)
        .StaticProperty("HoursSinceInstall", &HoursSinceInstall)
        .StaticProperty("DaysSinceInstall", &DaysSinceInstall)
        .StaticProperty("Os", &Os)
        .StaticProperty("VersionCode", &VersionCode)
        .StaticProperty("VersionName", &VersionName)
        .StaticProperty("VersionString", &VersionString)
        .StaticProperty("DeviceId", &DeviceId)
        .StaticProperty("DeviceModel", &DeviceModel)
        .StaticProperty("LaunchCount", &LaunchCount);
}
REGISTER_TYPE(Settings);
} // namespace Tovan
