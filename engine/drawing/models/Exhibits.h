#pragma once
#include "engine/drawing/Solid.h"

namespace Engine {
// A find, taken apart: every piece around its own middle.
struct ExhibitPiece {
    Vec3 middle{0}, size{0}; // in the whole, which stands in the middle of the floor
    std::shared_ptr<const Solid> solid;
};
struct ExhibitParts {
    vector<ExhibitPiece> pieces;        // in the order of their names
    std::shared_ptr<const Solid> stand; // rods that carry the whole; none: it stands by itself
    Vec3 size{0};
};
ExhibitParts FindExhibit(const string& model, const vector<string>& pieces);
// Some of the pieces as one solid, each in its place.
std::shared_ptr<const Solid> JoinPieces(const ExhibitParts& exhibit, const vector<bool>& chosen);

// How a piece lies in its block of tiles: scaled and turned to fit, half sunk, with crumbs of clay around it. The
// origin is the middle of the block's floor.
struct BuriedFind {
    Mat4 place{1}; // of the piece
    std::shared_ptr<const Solid> crumbs;
};
BuriedFind Bury(const ExhibitPiece& piece, Vec3 block, int seed);
} // namespace Engine
