#pragma once
#include "app/KzMono.h"
#include "engine/drawing/Solid.h"

namespace Tovan::Kz {
// A find, taken apart: every piece around its own middle.
struct ExhibitPiece {
    Engine::Vec3 middle{0}, size{0}; // in the whole, which stands in the middle of the floor
    std::shared_ptr<const Engine::Solid> solid;
};
struct ExhibitParts {
    vector<ExhibitPiece> pieces;                // in the order of their names
    std::shared_ptr<const Engine::Solid> stand; // rods that carry the whole; none: it stands by itself
    Engine::Vec3 size{0};
};
ExhibitParts FindExhibit(const string& model, const vector<string>& pieces);
// Some of the pieces as one solid, each in its place.
std::shared_ptr<const Engine::Solid> JoinPieces(const ExhibitParts& exhibit, const vector<bool>& chosen);

// How a piece lies in its block of tiles: scaled and turned to fit, half sunk, with crumbs of clay around it. The
// origin is the middle of the block's floor.
struct BuriedFind {
    Engine::Mat4 place{1}; // of the piece
    std::shared_ptr<const Engine::Solid> crumbs;
};
BuriedFind Bury(const ExhibitPiece& piece, Engine::Vec3 block, int seed);
} // namespace Tovan::Kz
