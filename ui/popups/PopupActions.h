#pragma once
#include "app/ActionService.h"

namespace Tovan::UI {
struct IPopup;
}
namespace Tovan::Kz {
struct PopupShownAction : IAction {
    Tovan::UI::IPopup* Popup = nullptr;
};
} // namespace Tovan::Kz
