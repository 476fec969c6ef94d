#include "game/core/TouchService.h"

#include "engine/drawing/Drawing.h"
#include "engine/motion/Casts.h"

using namespace Engine;

namespace Tovan::Kz {
static bool IsOutsideUi(const Finger& finger) {
    return !finger.startedOverUi && !finger.isOverUi;
}
void TouchService::Init(IApp& app) {
    actionService = app.Get<IActionService>();
    Input::onTap.Add(this, &TouchService::FingerTap);
    Input::onDown.Add(this, &TouchService::FirstTouch);
}
void TouchService::Cleanup() {
    Input::onTap.Remove(this, &TouchService::FingerTap);
    Input::onDown.Remove(this, &TouchService::FirstTouch);
}
void TouchService::OnEnable() {
    Input::onDown.Add(this, &TouchService::FingerDown);
    Input::onMove.Add(this, &TouchService::FingerUpdate);
    Input::onUp.Add(this, &TouchService::FingerUp);
}
void TouchService::OnDisable() {
    Input::onDown.Remove(this, &TouchService::FingerDown);
    Input::onMove.Remove(this, &TouchService::FingerUpdate);
    Input::onUp.Remove(this, &TouchService::FingerUp);
}

void TouchService::FirstTouch(const Finger& finger) {
    if (IsOutsideUi(finger)) firstTap = true;
}
void TouchService::FingerTap(const Finger& finger) {
    Camera* camera = Camera::Main();
    RayHit hit;
    if (!IsOutsideUi(finger) || !camera || !CastRay(camera->ScreenRay(finger.position), hit)) return;
    if (auto* tapable = hit.object->Get<ITapable>()) tapable->OnTap();
}
void TouchService::FingerDown(const Finger& finger) {
    if (currentFinger || !IsOutsideUi(finger)) return;
    currentFinger = finger.id; // also before anybody can be told
    if (actionService) actionService->Dispatch<TouchDownAction>(finger.position);
}
void TouchService::FingerUpdate(const Finger& finger) {
    if (currentFinger == finger.id && actionService)
        actionService->Dispatch<TouchUpdateAction>(finger.delta, finger.position);
}
void TouchService::FingerUp(const Finger& finger) {
    if (currentFinger != finger.id) return;
    currentFinger.reset();
    if (actionService) actionService->Dispatch<TouchUpAction>(finger.position);
}
void TouchService::Describe(TypeBuilder<TouchService>& type) {
    type.Base<Component>().Base<ITouchService>();
}
REGISTER_TYPE(TouchService);
} // namespace Tovan::Kz
