#pragma once
#include "app/KzMono.h"
#include "engine/drawing/Solid.h"

namespace Tovan::Kz {
string_view StratumColor(int stratum); // light, strong, dark; deeper ones repeat the last two

// One block of ground, a metre wide, below the middle of its upper side. It sinks with its health and shows cracks.
void AddTile(Engine::Solid& solid, const Engine::Material& ground, Engine::Vec3 top, float health, int seed);
} // namespace Tovan::Kz
