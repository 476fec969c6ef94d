#pragma once
#include "engine/drawing/Solid.h"

namespace Engine {
string_view StratumColor(int stratum); // light, strong, dark; deeper ones repeat the last two

// One block of ground, a metre wide, below the middle of its upper side. It sinks with its health and shows cracks.
void AddTile(Solid& solid, const Material& ground, Vec3 top, float health, int seed);
} // namespace Engine
