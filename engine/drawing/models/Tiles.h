#pragma once
#include "engine/drawing/models/BuiltModel.h"

namespace Engine {
string_view StratumColor(int stratum); // light, strong, dark; deeper ones repeat the last two

// One block of ground, a metre wide, below the middle of its upper side. It sinks with its health and shows cracks.
void AddTile(Solid& solid, const Material& ground, Vec3 top, float health, int seed);

// A find as it lies in its block of tiles: scaled and turned to fit, half sunk, with crumbs of clay around it. The
// origin is the middle of the block's floor.
struct BuriedFind {
    Mat4 place{1}; // of the piece
    std::shared_ptr<const Solid> crumbs;
};
BuriedFind Bury(const ExhibitPiece& piece, Vec3 block, int seed);
} // namespace Engine
