#pragma once
#include <optional>

#include "engine/input/Input.h"
#include "game/core/ITouchService.h"

namespace Tovan::Kz {
// Follows one finger that went down outside the UI, and taps on things in the world.
class TouchService : public Engine::Component, public ITouchService {
public:
    bool FirstTap() const override { return firstTap; }
    void SetFirstTap(bool value) override { firstTap = value; }
    void Init(IApp& app) override;
    void StartUp() override {}
    void Cleanup() override;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<TouchService>& type);

private:
    using Finger = Engine::Finger;
    void FirstTouch(const Finger& finger);
    void FingerTap(const Finger& finger);
    void FingerDown(const Finger& finger);
    void FingerUpdate(const Finger& finger);
    void FingerUp(const Finger& finger);
    IActionService* actionService = nullptr;
    bool firstTap = false;
    std::optional<int> currentFinger;
};
} // namespace Tovan::Kz
