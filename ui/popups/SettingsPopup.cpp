#include "ui/popups/SettingsPopup.h"

#include "app/NativeBridge.h"
#include "app/Settings.h"
#include "foundation/CommonExtensions.h"
#include "monetisation/Mediation.h"
#include "platform/Device.h"
#include "platform/Services.h"

namespace Tovan::UI {
// Where the publisher is found: settings of a build.
static string PageSetting(const char* name) {
    return Platform::Services::now->Setting(name, "loamwright");
}

bool SettingsPopup::SfxEnabled() const {
    return Settings::SfxEnabled;
}
bool SettingsPopup::MusicEnabled() const {
    return Settings::MusicEnabled;
}
bool SettingsPopup::VibrateEnabled() const {
    return Settings::VibrateEnabled;
}
bool SettingsPopup::NotificationEnabled() const {
    return Settings::NotificationEnabled;
}
float SettingsPopup::MusicVolume() const {
    return Settings::MusicVolume;
}
float SettingsPopup::SfxVolume() const {
    return Settings::SfxVolume;
}
string SettingsPopup::Version() const {
    return Helper::Utils::GetAppVersionName() + "-" + std::to_string(Helper::Utils::GetAppVersionCode());
}
void SettingsPopup::Setup(GeneralPopupData data) {
    if (layoutRebuildHelper) layoutRebuildHelper->RebuildOnEndFrame();
    PopupView::Setup(data);
}
void SettingsPopup::ToggleSfx() {
    Settings::SfxEnabled.SetValue(!SfxEnabled());
    TriggerChanged(-1);
}
void SettingsPopup::ToggleMusic() {
    Settings::MusicEnabled.SetValue(!MusicEnabled());
    TriggerChanged(-1);
}
void SettingsPopup::ToggleVibrate() {
    Settings::VibrateEnabled.SetValue(!VibrateEnabled());
    TriggerChanged(-1);
}
void SettingsPopup::OpenFacebook() {
    Platform::Services::now->device->Open(PageSetting("FacebookUrl"));
}
void SettingsPopup::OpenInstagram() {
    Helper::Utils::OpenInstagram(PageSetting("InstagramId"));
}
void SettingsPopup::OpenTwitter() {
    Helper::Utils::OpenTwitter(PageSetting("TwitterId"));
}
void SettingsPopup::ShowMediationDebugger() {
    Ads::Mediation::ShowDebugger();
}
void SettingsPopup::CopyUserID() {
    CommonExtensions::CopyToClipboard(userID);
}
void SettingsPopup::Describe(TypeBuilder<SettingsPopup>& type) {
    type.Base<Popup<GeneralPopupData>>()
        .Field("userText", &SettingsPopup::userText)
        .Field("layoutRebuildHelper", &SettingsPopup::layoutRebuildHelper)
        .Property("IsChina", &SettingsPopup::IsChina)
        .Property("IsIOS", &SettingsPopup::IsIOS)
        .Property("SfxEnabled", &SettingsPopup::SfxEnabled)
        .Property("MusicEnabled", &SettingsPopup::MusicEnabled)
        .Property("VibrateEnabled", &SettingsPopup::VibrateEnabled)
        .Property("NotificationEnabled", &SettingsPopup::NotificationEnabled)
        .Property("MusicVolume", &SettingsPopup::MusicVolume)
        .Property("SfxVolume", &SettingsPopup::SfxVolume)
        .Property("Version", &SettingsPopup::Version)
        .Property("UserID", &SettingsPopup::UserID)
        .Method("ToggleSfx", &SettingsPopup::ToggleSfx)
        .Method("ToggleMusic", &SettingsPopup::ToggleMusic)
        .Method("ToggleVibrate", &SettingsPopup::ToggleVibrate)
        .Method("OpenFacebook", &SettingsPopup::OpenFacebook)
        .Method("OpenInstagram", &SettingsPopup::OpenInstagram)
        .Method("OpenTwitter", &SettingsPopup::OpenTwitter)
        .Method("ShowMediationDebugger", &SettingsPopup::ShowMediationDebugger)
        .Method("CopyUserID", &SettingsPopup::CopyUserID)
        .Method("OpenSupport", &SettingsPopup::OpenSupport)
        .Method("ShowGameInfoPopup", &SettingsPopup::ShowGameInfoPopup);
}
REGISTER_TYPE(SettingsPopup);
} // namespace Tovan::UI
