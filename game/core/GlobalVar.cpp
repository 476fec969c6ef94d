#include "game/core/GlobalVar.h"

#include "app/Settings.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/HudLayers.h"
#include "game/museum/MuseumActions.h"

namespace Tovan::Kz {
FirstPersonSwitch& FirstPersonSwitch::operator=(bool value) {
    on = value;
    if (auto* screen = UI::CanvasUI::Instance) screen->_MainCanvas()->object->SetActive(!on);
    if (BaseApp::Instance) BaseApp::Instance->IApp::Get<IActionService>()->Dispatch<ChangeViewAction>();
    return *this;
}
Common::PlayerPrefsValue<bool> KeyPlayerPrefs::CanShowRate{KeyCanShowRatePopup, &Settings::PrefsGetBool,
                                                           &Settings::PrefsSetBool, false};
} // namespace Tovan::Kz
