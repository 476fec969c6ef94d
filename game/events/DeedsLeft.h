#pragma once
#include "game/events/Tasks.h"

namespace Tovan::Kz {
// How often the player can still do what such a task asks for, in all museums together. What never ends counts as more
// than any task asks.
int64_t DeedsLeft(TaskEnum kind);
} // namespace Tovan::Kz
