#pragma once
#include "game/hud/PopupBase.h"

namespace Tovan::Kz::UI {
// Sounds, music and vibration, the version, and the way to the developers.
class PopupSetting : public PopupBase<DummyData> {
public:
    bool SfxEnabled() const;
    bool MusicEnabled() const;
    bool VibrateEnabled() const;
    string Version() const;
    void ToggleSfx();
    void ToggleMusic();
    void ToggleVibrate();
    void CopyEmailToClipBoard();
    void SendEmail();
    static void Describe(TypeBuilder<PopupSetting>& type);
};
} // namespace Tovan::Kz::UI
