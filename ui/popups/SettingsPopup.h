#pragma once
#include "ui/popups/PopupLife.h"
#include "ui/widgets/LayoutWidgets.h"

namespace Tovan::UI {
struct GeneralPopupData {
    static void Describe(TypeBuilder<GeneralPopupData>&) {}
};

class SettingsPopup : public Popup<GeneralPopupData> {
public:
    bool IsChina() const { return false; }
    bool IsIOS() const { return false; }
    bool SfxEnabled() const;
    bool MusicEnabled() const;
    bool VibrateEnabled() const;
    bool NotificationEnabled() const;
    float MusicVolume() const;
    float SfxVolume() const;
    string Version() const;
    const string& UserID() const { return userID; }
    void SetUserID(const string& id) { userID = id; }

    void Setup(GeneralPopupData data) override;
    void ToggleSfx();
    void ToggleMusic();
    void ToggleVibrate();
    void OpenFacebook();
    void OpenInstagram();
    void OpenTwitter();
    void ShowMediationDebugger();
    void CopyUserID();
    void OpenSupport() {}
    void ShowGameInfoPopup() {}
    static void Describe(TypeBuilder<SettingsPopup>& type);

private:
    Ref<RectTransform> userText;
    Ref<LayoutRebuildHelper> layoutRebuildHelper;
    string userID;
};
} // namespace Tovan::UI
