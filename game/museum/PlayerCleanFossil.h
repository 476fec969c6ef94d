#pragma once
#include "app/KzMono.h"

namespace Engine {
struct AudioClip;
struct Particles;
} // namespace Engine
namespace Tovan::Kz {
struct CleanAction;
struct CleanFossilCompleteAction;
struct StartCleanFossilAction;

// The player's figure rides a machine while it cleans a fossil.
class PlayerCleanFossil : public KzMono {
public:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<PlayerCleanFossil>& type);

private:
    void Listen(bool on);
    void ShowCleaning(bool on);
    void OnStart(const StartCleanFossilAction& action);
    void OnClean(const CleanAction& action);
    void OnComplete(const CleanFossilCompleteAction& action);
    Ref<Engine::SceneObject> movingFigure, cleaningFigure;
    Ref<Engine::Particles> machineParticles;
    Ref<Engine::Transform> forearm;
    Ref<Engine::AudioClip> startSound, cleanSound;
    float soundPause = 0;
};
} // namespace Tovan::Kz
