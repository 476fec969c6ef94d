#pragma once
#include "app/KzMono.h"
#include "engine/ui/RectTransform.h"
#include "foundation/SmallComponents.h"

namespace Engine {
class Canvas;
struct Finger;
} // namespace Engine
namespace Tovan::Kz {
struct ChangeViewAction;
}
namespace Tovan::Kz::UI {
using Engine::Vec2;

// The stick that walks the player through the gallery while he sees it with his own eyes.
class FirstPersonUI : public KzMono, public IEscapeResponder {
public:
    void TurnOffFirstPersonView();
    bool HandleEscape() override;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<FirstPersonUI>& type);

private:
    void ShowView(const ChangeViewAction&);
    void SetInput(Vec2 value);
    Vec2 StickPosition() const; // pixels
    void FingerDown(const Engine::Finger& finger);
    void FingerUpdate(const Engine::Finger& finger);
    void FingerUp(const Engine::Finger& finger);
    void Walk() const;
    static constexpr int nobody = -2;
    Ref<Engine::SceneObject> view;
    Ref<Engine::RectTransform> handleJoystick, background;
    Ref<Engine::Canvas> canvas;
    int tracked = nobody;
    Vec2 input{0}; // up to a length of 1
};
} // namespace Tovan::Kz::UI
