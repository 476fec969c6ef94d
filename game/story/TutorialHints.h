#pragma once
#include "engine/motion/Tween.h"
#include "game/hud/CanvasViewBase.h"

namespace Engine {
struct CanvasGroup;
struct Finger;
} // namespace Engine
namespace Tovan::Kz {
struct ChangeViewAction;
struct CleanFossilCompleteAction;
struct StartCleanFossilAction;
} // namespace Tovan::Kz
namespace Tovan::Kz::UI {
// A hand that shows how a fossil is rubbed clean, until the player does it.
class TutorialClean : public KzMono {
public:
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<TutorialClean>& type);

private:
    void Listen(bool on);
    void OnStart(const StartCleanFossilAction&);
    void OnComplete(const CleanFossilCompleteAction& action);
    void End();
    Ref<Engine::CanvasGroup> self;
    Ref<Engine::SceneObject> hand;
    Engine::TweenHandle fade;
    bool isAsked = false; // the player hasn't rubbed yet
};

// "Drag to walk", until the first touch or a look with the player's own eyes.
class TutorialMove : public CanvasViewBase<DummyData> {
public:
    void Setup(DummyData data) override;
    void Cleanup() override;
    static void Describe(TypeBuilder<TutorialMove>& type) { type.Base<CanvasViewBase>(); }

private:
    void OnFingerDown(const Engine::Finger& finger);
    void OnChangeView(const ChangeViewAction&);
    void End();
};
} // namespace Tovan::Kz::UI
