#include "game/core/GlobalVar.h"

#include "app/Settings.h"
#include "game/core/TimeManager.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/HudLayers.h"
#include "game/museum/MuseumActions.h"

namespace Tovan::Kz {
void ShowMainScreenUnless(bool hidden) {
    auto* screen = UI::CanvasUI::Instance;
    if (auto* main = screen ? screen->_MainCanvas() : nullptr) main->object->SetActive(!hidden); // none between scenes
}
FirstPersonSwitch& FirstPersonSwitch::operator=(bool value) {
    on = value;
    screenHidden = on ? GlobalVar::HideMainScreen.Keep() : nullptr;
    if (BaseApp::Instance) BaseApp::Instance->IApp::Get<IActionService>()->Dispatch<ChangeViewAction>();
    return *this;
}
void GlobalVar::UseLocalTime(bool on) { // the clock goes on from where it is
    DeltaLocalTime = on ? TimeManager::ServerSecond() - TimeManager::DeviceSecond() : 0;
    isUseLocalTime = on;
}
Common::PlayerPrefsValue<bool> KeyPlayerPrefs::CanShowRate{KeyCanShowRatePopup, &Settings::PrefsGetBool,
                                                           &Settings::PrefsSetBool, false};
} // namespace Tovan::Kz
