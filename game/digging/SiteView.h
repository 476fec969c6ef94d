#pragma once
#include "app/KzMono.h"
#include "engine/motion/Casts.h"
#include "game/digging/IRegionManager.h"

namespace Engine {
struct Material;
struct NavSurface;
} // namespace Engine
namespace Tovan::Kz {
class SiteView;
// A chest in the ground. It is opened for a video.
struct ITreasure {
    virtual ~ITreasure() = default;
    virtual void Init(Tile tile, SiteView& site) = 0;
};
struct DigAction;
class BurriedPiece2;
class PlayerMovement;
class Strata;
class WorkerTent;

// The visible site: its strata, what lies buried in them, and what happened while the player was away.
class SiteView : public KzMono, public Engine::ISinkingGround {
public:
    static inline Ref<SiteView> Instance;
    int PiecesRemain = 0;

    IDiggingSite& Site() const { return *ds; }
    void GenerateView();
    void DestroyRemainingTiles(double damage); // digs the rest away by itself, as far as the damage goes
    void CreateNewTreasure();
    bool HeightAt(Vec3 place, float& height) const override; // of the uppermost tile that is left there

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
    Tile FindNewTreasurePosition() const;
    bool CheckTreasureValid(Tile tile) const;
    void PlaceTreasure();

    Ref<WorkerTent> workerMgr;
    Ref<Engine::SceneObject> strataTemplate, strataParent;
    Ref<Engine::NavSurface> stableNavMesh;
    Ref<PlayerMovement> mainChar;
    IDiggingSite* ds = nullptr;
    std::map<int, Ref<Strata>> stratas;
    vector<int> updatedY; // strata that were hit in this frame
    double remainDamage = 0;
};
} // namespace Tovan::Kz
