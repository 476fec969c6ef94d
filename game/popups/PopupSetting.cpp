#include "game/popups/PopupSetting.h"

#include "app/NativeBridge.h"
#include "app/Settings.h"
#include "foundation/CommonExtensions.h"
#include "foundation/Constances.h"
#include "game/core/IEffectService.h"
#include "platform/Device.h"
#include "platform/Services.h"

namespace Tovan::Kz::UI {
// A setting of the build.
static string SupportEmail() {
    return Platform::Services::now->Setting("supportEmail", "support@loamwright.example");
}

bool PopupSetting::SfxEnabled() const {
    return Settings::SfxEnabled;
}
bool PopupSetting::MusicEnabled() const {
    return Settings::MusicEnabled;
}
bool PopupSetting::VibrateEnabled() const {
    return Settings::VibrateEnabled;
}
string PopupSetting::Version() const {
    return "V" + Helper::Utils::GetAppVersionName();
}
void PopupSetting::ToggleSfx() {
    Settings::SfxEnabled.SetValue(!SfxEnabled());
    TriggerChanged(-1);
}
void PopupSetting::ToggleMusic() {
    Settings::MusicEnabled.SetValue(!MusicEnabled());
    TriggerChanged(-1);
}
void PopupSetting::ToggleVibrate() {
    Settings::VibrateEnabled.SetValue(!VibrateEnabled());
    TriggerChanged(-1);
}
void PopupSetting::CopyEmailToClipBoard() {
    CommonExtensions::CopyToClipboard(SupportEmail());
    Get<IEffectService>()->ShowNotiText("copied to clipboard", Constances::notiTextColor);
}
void PopupSetting::SendEmail() {
    Platform::Services::now->device->Open("mailto:" + SupportEmail() + "?subject=Loamwright%20feedback&body=");
    CopyEmailToClipBoard(); // nobody tells us whether there is a mail program
}
void PopupSetting::Describe(TypeBuilder<PopupSetting>& type) {
    type.Base<PopupBase>()
        .Property("SfxEnabled", &PopupSetting::SfxEnabled)
        .Property("MusicEnabled", &PopupSetting::MusicEnabled)
        .Property("VibrateEnabled", &PopupSetting::VibrateEnabled)
        .Property("Version", &PopupSetting::Version)
        .Method("ToggleSfx", &PopupSetting::ToggleSfx)
        .Method("ToggleMusic", &PopupSetting::ToggleMusic)
        .Method("ToggleVibrate", &PopupSetting::ToggleVibrate)
        .Method("CopyEmailToClipBoard", &PopupSetting::CopyEmailToClipBoard)
        .Method("SendEmail", &PopupSetting::SendEmail);
}
REGISTER_TYPE(PopupSetting);
} // namespace Tovan::Kz::UI
