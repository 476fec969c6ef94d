#pragma once
#include "app/KzMono.h"
#include "engine/drawing/Solid.h"
#include "game/digging/SiteTypes.h"

namespace Tovan::Kz {
struct IDiggingSite;

// Draws one stratum, tile by tile: whole blocks, sunken ones with cracks, and holes where the next one shows.
class Strata : public KzMono {
public:
    void Generate(int y, Ref<Engine::Material> material);
    void UpdateStrata();
    void SetMaterial(Ref<Engine::Material> material);
    static void Describe(Engine::TypeBuilder<Strata>& type) { type.Base<KzMono>(); }

private:
    Engine::Routine Repaint();
    struct DrawnTile {
        float health = 0; // 0: not seen
        Engine::Solid solid;
        void Show(const Engine::Material& ground, Tile tile, float newHealth);
    };
    bool IsSeen(const IDiggingSite& site, Tile tile) const;
    int height = 0; // the stratum's own number
    Ref<Engine::Material> ground;
    vector<DrawnTile> tiles;
};
} // namespace Tovan::Kz
