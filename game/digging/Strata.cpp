#include "game/digging/Strata.h"

#include "engine/drawing/models/Tiles.h"
#include "game/digging/IRegionManager.h"

namespace Tovan::Kz {
void Strata::Generate(int y, Ref<Engine::Material> material) {
    height = y;
    ground = material;
    object->Add<Engine::SolidRenderer>();
    UpdateStrata();
}
void Strata::SetMaterial(Ref<Engine::Material> material) {
    if (ground == material) return;
    ground = material;
    UpdateStrata();
}
// A block under another one, with blocks on all sides, is never seen.
bool Strata::IsSeen(const IDiggingSite& site, Tile tile) const {
    auto isOpen = [&site](Tile beside) { return site.Config()->Contains(beside) && site.GetTileHealth(beside) <= 0; };
    auto [x, y, z] = tile;
    return y == site.ClearedStrata() + 1 || isOpen({x, y - 1, z}) || isOpen({x - 1, y, z}) || isOpen({x + 1, y, z}) ||
           isOpen({x, y, z - 1}) || isOpen({x, y, z + 1});
}
void Strata::UpdateStrata() {
    const IDiggingSite& site = *Get<IRegionManager>()->GetDS();
    auto solid = std::make_shared<Engine::Solid>();
    for (int x = 0; x < site.Config()->width; ++x)
        for (int z = 0; z < site.Config()->length; ++z) {
            Tile tile{x, height, z};
            float health = site.GetTileHealthRatio(tile);
            if (health <= 0 || !IsSeen(site, tile)) continue;
            Engine::AddTile(*solid, *ground, {float(x) + 0.5f, 0, float(z) + 0.5f}, health, (x * 31 + height) * 31 + z);
        }
    auto* renderer = object->Get<Engine::SolidRenderer>();
    renderer->solid = std::move(solid);
    renderer->Changed();
}
REGISTER_TYPE(Strata);
} // namespace Tovan::Kz
