#pragma once
#include "app/KzMono.h"

namespace Engine {
class Animator;
struct Particles;
} // namespace Engine
namespace Tovan::Kz {
class PlayerMovement;

// The hat's parrot flies after whoever wears it.
class PirateHat : public KzMono {
public:
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<PirateHat>& type);

private:
    Ref<Engine::Transform> bird, player; // no player: it stays on the hat of a portrait or a helper
    float dy = 2.2f;
    Engine::Vec3 lastPosition{0};
    Engine::Quat lastRotation{1, 0, 0, 0};
};

// The chest on the suit's back rattles while its wearer walks.
class PirateSuit : public KzMono {
public:
    void DropGold();
    void OnEnable() override;
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<PirateSuit>& type);

private:
    Ref<Engine::Animator> chest;
    Ref<Engine::Particles> particle;
    Ref<PlayerMovement> player;
};
} // namespace Tovan::Kz
