#pragma once
#include <optional>

#include "game/museum/Exhibits.h"

namespace Engine {
class SceneObject;
}
namespace Tovan::Kz {
class DisplayItemConfig;

std::optional<ExhibitPiece> FindPiece(const DisplayItemConfig& item, int piece);
// Shows one piece of an exhibit on an object: in its natural size around the object's place, or as it lies in a block
// of tiles, half sunk, with crumbs of clay around it.
void ShowPiece(Engine::SceneObject& object, const DisplayItemConfig& item, int piece);
void BuryPiece(Engine::SceneObject& object, const DisplayItemConfig& item, int piece, Engine::Vec3 block);
} // namespace Tovan::Kz
