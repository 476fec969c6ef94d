#pragma once
#include "game/digging/PlayerMovement.h"
#include "game/digging/SiteTypes.h"

namespace Tovan::Kz {
struct IWorkerManager;
struct UpgradeAction;
class Lader;
class WorkerTent;

// Digs beside the player. It claims a tile, so that not everybody strikes the same one.
class Worker : public KzMono {
public:
    Ref<Engine::Animator> animator;
    vector<Tile> listOccupyTiles;

    void Init(WorkerTent& tent);
    virtual void Move(Vec3 way); // on the ground; the height follows the tiles
    void UpdateY();
    const vector<Tile>& DefinedOccupyTiles(); // claims the nearest free tile of the stratum being dug
    Tile GetNearestTileWithY(int y) const;
    void RemoveOccupyTile(Tile tile) { std::erase(listOccupyTiles, tile); }
    void ClearOccupyTiles() { listOccupyTiles.clear(); }
    Tile DefinedRollingTile() const; // (-1, 0, 0): none

    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<Worker>& type);

protected:
    IDiggingSite& Site() const;
    bool HasOwnFigure() const; // one that can move within him

private:
    float Ground(Vec3 place) const;
    void StandAside() const;
    Ref<WorkerTent> tent;
    Vec3 lastPos{0};
    DampedTurn turn;
};

// One that comes down the ladder by itself, and climbs out again when its time is over.
class WorkerClimbLader : public Worker {
public:
    enum class MoveMode { RUN, CLIMB, MOVE_ON_DIG };
    MoveMode mode = MoveMode::RUN;

    Kz::Lader* Lader();
    void ChangeMode(MoveMode to);
    void Move(Vec3 way) override;
    void MoveGround(Vec3 way); // on the surface
    bool CheckDistance();
    void PlaceInPit(Vec3 ground); // on the floor of the pit
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<WorkerClimbLader>& type);

private:
    void CheckLadder();
    void LeaveLadder();
    bool MayClimbUp() const;
    Ref<Kz::Lader> lader;
    bool climbDirectionUp = false, canClimbUp = true;
    float timeCheck = 0;
    DampedTurn groundTurn;
};

// Holds the hired workers of a site, and the book of who digs where.
class WorkerTent : public KzMono {
public:
    int TileOccupiedNumber(Tile tile) const;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<WorkerTent>& type);

private:
    void Listen(bool on);
    void OnSiteBuilt();
    void OnUpgrade(const UpgradeAction& action);
    void OnTimeout();
    Engine::Routine Hire(bool withDust);
    Ref<Worker> workerTemplate;
    Ref<Engine::SceneObject> createSite;
    vector<Ref<Worker>> workersAds, workersBought;
};

class WorkerABTest : public KzMono { // shows the worker with a pickaxe or the one with a roller
public:
    void OnCreate() override;
    static void Describe(Engine::TypeBuilder<WorkerABTest>& type);

private:
    Ref<Engine::SceneObject> workerDig, workerRoll;
};
} // namespace Tovan::Kz
