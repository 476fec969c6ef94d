#pragma once
#include "app/ActionService.h"

namespace Tovan::Kz {
// An event for analytics: its name, and the format that the name was made from.
struct EventsAction : IAction {
    string Name, Type;
};
} // namespace Tovan::Kz
