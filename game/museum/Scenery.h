#pragma once
#include "app/KzMono.h"
#include "engine/types/Math.h"

namespace Tovan::Kz {
struct TouchDownAction;
using Engine::Vec3;

// Slides open for the player, and for the group that follows him.
class AutomaticDoor : public KzMono {
public:
    void OnEnable() override { isOpen = false; }
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<AutomaticDoor>& type);

private:
    bool IsSomebodyNear() const;
    bool isOpen = false;
};

// Brings the visitors that a video has paid for.
class Bus : public KzMono {
public:
    void StartRunning();
    void Stop(); // it has come to a halt
    void SetStopAction(function<void()> action) { stopAction = std::move(action); }
    static void Describe(Engine::TypeBuilder<Bus>& type);

private:
    function<void()> stopAction;
};

// A prop that jumps when it is tapped.
class ClickJump : public KzMono {
public:
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<ClickJump>& type);

private:
    void OnTouch(const TouchDownAction& action);
    void Jump();
    float jumpHeight = 1, jumpTime = 1, skyDelay = 0;
    bool isJumping = false;
};

// The parked helicopter starts its rotors and hovers while the player is near.
class Helicopter : public KzMono {
public:
    void OnEnable() override;
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<Helicopter>& type);

private:
    bool IsPlayerNear() const;
    Ref<Engine::Transform> center, w1, w2;
    float distance = 9, a = 1, max = 1000, flyHeightCenter = 1.5f, acelFly = 0.1f;
    Vec3 groundPos{0};
    float v = 0, vfly = 0; // degrees a second; metres a frame
};
} // namespace Tovan::Kz
