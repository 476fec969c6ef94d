#pragma once
#include "ui/popups/SettingsPopup.h"

namespace Tovan::UI {
// Which game this is, for players who write to support.
class GameInfoPopup : public Popup<GeneralPopupData> {
public:
    int Year() const;
    string Mode() const { return "Live"; }
    string Version() const, TimePlayed() const;
    void ShowMediationPopup() {} // the ads bring no panel of their own
    static void Describe(TypeBuilder<GameInfoPopup>& type);
};

// Asks for a rating.
class ReviewPopup : public Popup<GeneralPopupData> {
public:
    void Rate();
    static void Describe(TypeBuilder<ReviewPopup>& type);
};
} // namespace Tovan::UI
