#pragma once
#include "app/KzMono.h"
#include "engine/drawing/Drawing.h"
#include "engine/motion/Navigation.h"
#include "game/digging/IRegionManager.h"

namespace Tovan::Kz {
struct DigAction;
class BurriedPiece2;
class PlayerMovement;
class Strata;
class WorkerTent;

// The visible site: its strata, what lies buried in them, and what happened while the player was away.
class SiteView : public KzMono {
public:
    static inline Ref<SiteView> Instance;
    int PiecesRemain = 0;

    void GenerateView();
    void DestroyRemainingTiles(double damage); // digs the rest away by itself, as far as the damage goes
    void CreateNewTreasure();

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;
    static void Describe(Engine::TypeBuilder<SiteView>& type);

private:
    void OnDig(const DigAction& action);
    void SettleAbsence();
    void BuryDiamonds();
    void GenerateTreasure();
    void GenerateStrata();
    Engine::Routine Finish();
    Engine::Routine ResolveDestroyRemainingTiles();
    bool DigNextRemainingTile();
    void UpdateStrata(int y, bool isClear);
    Ref<Engine::Material> GetStrataMaterial(int y) const;
    Ref<Engine::Material> SideMaterial(int y) const;
    Tile FindNewTreasurePosition() const;
    bool CheckTreasureValid(Tile tile) const;
    void PlaceTreasure();

    Ref<WorkerTent> workerMgr;
    Ref<Engine::SceneObject> strataTemplate, strataParent;
    Ref<Engine::NavSurface> stableNavMesh;
    Ref<PlayerMovement> mainChar;
    IDiggingSite* _ds = nullptr;
    std::map<int, Ref<Strata>> stratas;
    vector<int> updatedY; // strata that were hit in this frame
    vector<Tile> listRemainTiles;
    double remainDamage = 0;
};

// Draws one stratum: whole tiles, sunken ones with cracks, and holes where the next one shows.
class Strata : public KzMono {
public:
    void Generate(int y, Ref<Engine::Material> top, Ref<Engine::Material> side);
    void UpdateStrata();
    void SetMaterial(Ref<Engine::Material> material);
    void OnDestroy() override;
    static void Describe(Engine::TypeBuilder<Strata>& type);

private:
    int height = 0; // the stratum's own number
    Ref<Engine::MeshRenderer> meshRenderer, sideX, sideZ, sideZ2;
    std::unique_ptr<Engine::Mesh> mesh;
};

// Buries the site's pieces: a copy of the template for each.
class BuriedPieces : public KzMono {
public:
    void OnCreate() override;
    static void Describe(Engine::TypeBuilder<BuriedPieces>& type);

private:
    Ref<Engine::SceneObject> template_;
};
} // namespace Tovan::Kz
