#include "game/digging/SiteTypes.h"

#include <cmath>

#include "engine/drawing/Drawing.h"
#include "engine/objects/Time.h"

namespace Tovan::Kz {
using Engine::TypeBuilder;

void DSIdentifier::Describe(TypeBuilder<DSIdentifier>& type) {
    type.Field("Region", &DSIdentifier::Region).Field("Index", &DSIdentifier::Index);
}
void Tile::Describe(TypeBuilder<Tile>& type) {
    type.Field("x", &Tile::x).Field("y", &Tile::y).Field("z", &Tile::z);
}
bool ReadData(const Engine::Node& node, Tile& tile) {
    Vec3 place;
    if (node.items.size() != 3 || !ReadData(node, place)) return false;
    tile = {int(place.x), int(place.y), int(place.z)};
    return true;
}

Tile MapUtils::GetCurrentTile(Vec3 p) {
    auto floor = [](float v) { return int(std::floor(v / MapConstance::TILE_SIZE)); };
    return {floor(p.x), floor(-p.y), floor(p.z)};
}
Vec3 MapUtils::GetWorldTilePos(Tile tile) {
    constexpr float middle = MapConstance::TILE_P_OFFSET;
    return {middle + float(tile.x), -float(tile.y), middle + float(tile.z)};
}
float MapUtils::GetDistanceSquareToTileIgnoreY(Vec3 position, Tile tile) {
    return Engine::GroundDistance(position, GetWorldTilePos(tile));
}

int DiggingSiteConfig::DiamondNumber() const {
    return Engine::Random::Range(minDiamond, maxDiamond + 1);
}
bool DiggingSiteConfig::Contains(Tile tile) const {
    return tile.x >= 0 && tile.x < width && tile.y >= 0 && tile.y < height && tile.z >= 0 && tile.z < length;
}
void DiggingSiteConfig::Describe(TypeBuilder<DiggingSiteConfig>& type) {
    type.Field("completeReward", &DiggingSiteConfig::completeReward)
        .Field("width", &DiggingSiteConfig::width)
        .Field("length", &DiggingSiteConfig::length)
        .Field("height", &DiggingSiteConfig::height)
        .Field("strataStartHealth", &DiggingSiteConfig::strataStartHealth)
        .Field("healthIncreasing", &DiggingSiteConfig::healthIncreasing)
        .Field("strataMaterial", &DiggingSiteConfig::strataMaterial)
        .Field("strataMaterial2", &DiggingSiteConfig::strataMaterial2)
        .Field("groundMaterial", &DiggingSiteConfig::groundMaterial)
        .Field("sideMaterials", &DiggingSiteConfig::sideMaterials)
        .Field("price", &DiggingSiteConfig::price)
        .Field("box", &DiggingSiteConfig::box)
        .Field("pieceNumber", &DiggingSiteConfig::pieceNumber)
        .Field("minDiamond", &DiggingSiteConfig::minDiamond)
        .Field("maxDiamond", &DiggingSiteConfig::maxDiamond)
        .Field("goldPerHealth", &DiggingSiteConfig::goldPerHealth);
}
void DiggableItem::Describe(TypeBuilder<DiggableItem>& type) {
    type.Field("_position", &DiggableItem::Position)
        .Field("_isRotate", &DiggableItem::IsRotate)
        .Field("Type", &DiggableItem::Type)
        .Field("Index", &DiggableItem::Index);
}
} // namespace Tovan::Kz
