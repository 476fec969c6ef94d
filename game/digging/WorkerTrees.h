#pragma once
#include "game/digging/BehaviorTree.h"
#include "game/digging/Worker.h"

namespace Tovan::Kz {
// How workers dig: claim a tile, walk there, swing until it is gone, claim the next one.
class BT_Worker : public BehaviorTree::Tree {
public:
    static void Describe(Engine::TypeBuilder<BT_Worker>& type);

protected:
    std::unique_ptr<BehaviorTree::Node> SetupTree() override;

private:
    Ref<Engine::Animator> animator;
    Ref<Worker> worker;
};

// Workers that an ad hires for a while: they wait beside the pit, or out of sight while no ad is to be had.
class AdWorkerTree : public BehaviorTree::Tree {
public:
    void OnStart() override;
    static void Describe(Engine::TypeBuilder<AdWorkerTree>& type);

protected:
    Ref<Engine::Animator> animator;
    std::unique_ptr<BehaviorTree::Node> ComeAndGo() const; // to the pit when the video was seen, and away again
    Ref<WorkerClimbLader> worker;
    Vec3 InitPos{0}, InitRot{0}, HidingPos{0};

private:
    void TakePlace(); // once the camp lies round the pit
};
class BT_WorkerAds : public AdWorkerTree { // with a roller
public:
    static void Describe(Engine::TypeBuilder<BT_WorkerAds>& type) { type.Base<AdWorkerTree>(); }

protected:
    std::unique_ptr<BehaviorTree::Node> SetupTree() override;
};
class BT_WorkerAdsDig : public AdWorkerTree { // with a pickaxe
public:
    static void Describe(Engine::TypeBuilder<BT_WorkerAdsDig>& type) { type.Base<AdWorkerTree>(); }

protected:
    std::unique_ptr<BehaviorTree::Node> SetupTree() override;
};
class WorkerWithRoller : public KzMono {
public:
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<WorkerWithRoller>& type);

private:
    void Roll();
    Ref<Engine::SceneObject> damPoint, roller;
    Ref<WorkerClimbLader> workerMovement;
    float nextDigTime = 0;
};

// The helper whom the player has invited digs alike, with the strength of its own equipment.
class BT_InvitedPlayer : public BehaviorTree::Tree {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    static void Describe(Engine::TypeBuilder<BT_InvitedPlayer>& type);

protected:
    std::unique_ptr<BehaviorTree::Node> SetupTree() override;

private:
    Ref<Engine::Animator> animator;
    Ref<WorkerClimbLader> worker;
    Ref<Engine::NavAgent> agent;
};
} // namespace Tovan::Kz
