#pragma once
#include "game/digging/BehaviorTree.h"
#include "game/digging/PlayerMovement.h"
#include "game/digging/SiteTypes.h"

namespace Engine {
struct Material;
struct Particles;
class SolidRenderer;
} // namespace Engine
namespace Tovan::Kz {
// The player's figure digs by itself: whenever it stands still within reach of a tile, it swings at it.
class BT_PlayerDigging : public BehaviorTree::Tree {
public:
    static constexpr float BaseDiggingTime = 1.05f; // from the start of a swing to its hit
    static constexpr float BaseRestTime = 0.2f;     // and on to its end
    static void Describe(Engine::TypeBuilder<BT_PlayerDigging>& type);

protected:
    std::unique_ptr<BehaviorTree::Node> SetupTree() override;

private:
    Ref<Engine::NavAgent> agent;
    Ref<Engine::Animator> animator;
    Ref<PlayerSleep> playerSleep;
    Ref<PlayerMovement> playerMovement;
    bool digTopOnly = true; // else it reaches three strata deep, and passes surplus damage down
};

// Dances once the site is complete. Workers do, too.
class TaskDance : public BehaviorTree::Node {
public:
    TaskDance(Ref<Engine::Animator> animator, IDiggingSite& site) : animator(animator), site(site) {}
    BehaviorTree::NodeState Evaluate() override;

private:
    Ref<Engine::Animator> animator;
    IDiggingSite& site;
};

// The golden shovel: shines while the power boost runs.
class AutoChangeSholve : public KzMono {
public:
    void OnEnable() override;
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<AutoChangeSholve>& type);

private:
    void Show(bool gold);
    Ref<Engine::SceneObject> sholve;
    Ref<Engine::Material> sholveGold;
    Ref<Engine::Particles> particle;
    float nextCheck = 0;
    bool lastIsGold = true;
};

// The other digger, which a game-wide switch selects: a roller that flattens what it passes over.
class PlayerWithRoller : public KzMono {
public:
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<PlayerWithRoller>& type);

private:
    void Roll(const Engine::SceneObject& point);
    void Strike(IDiggingSite& site, Tile tile, Vec3 point, float power);
    Ref<Engine::SceneObject> damPoint, damPointAds1, damPointAds2, roller, rollerBuff1, rollerBuff2, rollerModel;
    Ref<PlayerMovement> playerMovement;
    float baseDigTime = 0.05f, nextDigTime = 0, rollSpeed = 0;
};

// Show the figure with the shovel or the one with the roller.
class PlayerABTest : public KzMono {
public:
    void OnCreate() override;
    static void Describe(Engine::TypeBuilder<PlayerABTest>& type);

private:
    Ref<Engine::SceneObject> playerDig, playerRoll;
    Ref<PlayerMovement> playerMovement;
};
} // namespace Tovan::Kz
