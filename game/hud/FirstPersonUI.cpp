#include "game/hud/FirstPersonUI.h"

#include <cmath>

#include "app/Listen.h"
#include "engine/input/Input.h"
#include "engine/motion/Navigation.h"
#include "engine/ui/Canvas.h"
#include "foundation/Logger.h"
#include "game/core/GetStats.h"
#include "game/core/GlobalVar.h"
#include "game/core/Player.h"
#include "game/digging/PlayerMovement.h"
#include "game/museum/GalleryCameras.h"
#include "game/museum/MuseumActions.h"

namespace Tovan::Kz::UI {
using Engine::Input, Engine::Vec3;

void FirstPersonUI::OnEnable() {
    canvas = object->GetAbove<Engine::Canvas>();
    if (!canvas) return Logger::Error<FirstPersonUI>(this, "The Joystick is not placed inside a canvas");
    Listen(this, true, &FirstPersonUI::ShowView);
    ShowView({});
    SetInput(Vec2(0));
    Input::onDown.Add(this, &FirstPersonUI::FingerDown);
    Input::onMove.Add(this, &FirstPersonUI::FingerUpdate);
    Input::onUp.Add(this, &FirstPersonUI::FingerUp);
}
void FirstPersonUI::OnDisable() {
    Listen(this, false, &FirstPersonUI::ShowView);
    Input::onDown.Remove(this, &FirstPersonUI::FingerDown);
    Input::onMove.Remove(this, &FirstPersonUI::FingerUpdate);
    Input::onUp.Remove(this, &FirstPersonUI::FingerUp);
}
void FirstPersonUI::ShowView(const ChangeViewAction&) {
    view->SetActive(GlobalVar::EnableFirstPerson);
}
void FirstPersonUI::TurnOffFirstPersonView() {
    if (auto* camera = Engine::FindFirst<CameraFirstPerson>()) camera->TurnOff();
}
bool FirstPersonUI::HandleEscape() {
    bool isOn = GlobalVar::EnableFirstPerson;
    if (isOn) TurnOffFirstPersonView();
    return isOn;
}

// ---- the stick ----
void FirstPersonUI::SetInput(Vec2 value) {
    float length = glm::length(value);
    input = length > 1 ? value / length : value;
    handleJoystick->SetAnchored(background->Size() * 0.5f * input);
}
Vec2 FirstPersonUI::StickPosition() const {
    return canvas->Outermost()->camera->WorldToScreen(background->Position());
}
void FirstPersonUI::FingerDown(const Engine::Finger& finger) {
    if (!GlobalVar::EnableFirstPerson || tracked != nobody || finger.startedOverUi) return; // a popup may lie over it
    float reach = glm::length(background->Size() / 5.f) * canvas->ScaleFactor();
    if (glm::distance(finger.position, StickPosition()) <= reach) tracked = finger.id;
}
void FirstPersonUI::FingerUpdate(const Engine::Finger& finger) {
    if (!GlobalVar::EnableFirstPerson || finger.id != tracked) return;
    SetInput((finger.position - StickPosition()) / (background->Size() * 0.5f * canvas->ScaleFactor()));
    Walk();
}
void FirstPersonUI::FingerUp(const Engine::Finger& finger) {
    if (finger.id != tracked) return;
    tracked = nobody;
    SetInput(Vec2(0));
}
void FirstPersonUI::Walk() const {
    auto* player = Player::Figure();
    auto* agent = player ? player->object->Get<Engine::NavAgent>() : nullptr;
    if (!agent || input == Vec2(0)) return;
    float heading = glm::radians(player->transform->Euler().y) + std::atan2(input.x, input.y);
    agent->Move(Vec3(std::sin(heading), 0, std::cos(heading)) * Stats()->PlayerSpeed() * Engine::Time::Delta());
}
void FirstPersonUI::Describe(Engine::TypeBuilder<FirstPersonUI>& type) {
    type.Base<KzMono>()
        .Base<IEscapeResponder>()
        .Field("view", &FirstPersonUI::view)
        .Field("background", &FirstPersonUI::background)
        .Field("handleJoystick", &FirstPersonUI::handleJoystick)
        .Method("TurnOffFirstPersonView", &FirstPersonUI::TurnOffFirstPersonView);
}
REGISTER_TYPE(FirstPersonUI);
} // namespace Tovan::Kz::UI
