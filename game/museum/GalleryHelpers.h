#pragma once
#include "engine/motion/Tween.h"
#include "game/digging/BehaviorTree.h"

namespace Engine {
class Animator;
struct AudioClip;
class Image;
class NavAgent;
struct Particles;
class Text;
} // namespace Engine
namespace Tovan::Kz {
class DisplayItemSlot;
class DroppedMoney;
struct NewSecondAction;
struct PickTipAction;
struct StartCleanFossilAction;

// The robot that goes from one dirty fossil to the next.
class NpcCleaner : public BehaviorTree::Tree {
public:
    const vector<Ref<DisplayItemSlot>>& Slots() const { return slots; }
    Engine::NavAgent& Agent() const { return *agent; }
    void ShowCleaning(bool on);
    void Clean(DisplayItemSlot& slot); // for one frame
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<NpcCleaner>& type);

protected:
    std::unique_ptr<BehaviorTree::Node> SetupTree() override;

private:
    void OnStartClean(const StartCleanFossilAction&);
    void TurnTo(Engine::Vec3 fossil);
    void RaiseDust(DisplayItemSlot& slot);
    void Finish(DisplayItemSlot& slot);
    Ref<Engine::Transform> forearm;
    Ref<Engine::AudioClip> startUpSound;
    Ref<Engine::Particles> sleepParticle, wind;
    float CleanTime = 5, CurrentCleanTime = 0; // seconds a fossil
    Ref<Engine::NavAgent> agent;
    Ref<Engine::Animator> animator;
    vector<Ref<DisplayItemSlot>> slots;
};

// Flies over the hall and picks up the gold on its floor.
class DroneGallery : public KzMono {
public:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<DroneGallery>& type);

private:
    void Run();
    void Take();
    void OnPickTip(const PickTipAction& action);
    Ref<Engine::SceneObject> lazer;
    Engine::Vec3 lazerRest{0};
    float nextCheck = 2;
    Engine::TweenHandle flight;
    Ref<DroppedMoney> target;
};

// Shows in the hall how far the cleaning machine is charged.
class FakeBtnCleanMachine : public KzMono {
public:
    struct Battery {
        Ref<Engine::SceneObject> gameObject;
        Ref<Engine::Image> charge;
        Ref<Engine::Text> textTime;
        static void Describe(Engine::TypeBuilder<Battery>& type);
    };
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<FakeBtnCleanMachine>& type);

private:
    void Show(const NewSecondAction&);
    vector<Battery> batteries;
};
} // namespace Tovan::Kz
