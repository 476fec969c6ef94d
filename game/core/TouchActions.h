#pragma once
#include "app/ActionService.h"
#include "engine/types/Math.h"

namespace Tovan::Kz {
// One finger at a time that went down outside the UI. Pixels from the lower left.
struct TouchDownAction : IAction {
    Engine::Vec2 TouchPosition{0};
};
struct TouchUpdateAction : IAction {
    Engine::Vec2 Delta{0}, TouchPosition{0};
};
struct TouchUpAction : IAction { // popups send it, too, to end a drag
    Engine::Vec2 TouchPosition{0};
};
} // namespace Tovan::Kz
