#include "game/digging/GroundMarkers.h"

#include "app/Listen.h"
#include "engine/motion/Casts.h"
#include "game/digging/DigActions.h"

namespace Tovan::Kz {
using Engine::Vec3;

void GroundMarker::Listen(bool on) {
    ListenTo<DigAction, BuildSiteCompleteAction>(this, on, &GroundMarker::Cast);
}
void GroundMarker::OnEnable() {
    Listen(true);
}
void GroundMarker::OnDisable() {
    Listen(false);
}
void GroundMarker::DropToGround(Vec3& point) const {
    Engine::RayHit hit;
    if (CastRay({{point.x, hiest, point.z}, {0, -1, 0}}, hit)) point.y = hiest - hit.distance;
}
void GroundMarker::Describe(Engine::TypeBuilder<GroundMarker>& type) {
    type.Base<KzMono>().Field("hiest", &GroundMarker::hiest);
}
REGISTER_TYPE(GroundMarker);

void AutoCastPoint::Cast() {
    Vec3 place = transform->Position();
    DropToGround(place);
    transform->SetPosition(place);
}
void AutoCastPoint::Describe(Engine::TypeBuilder<AutoCastPoint>& type) {
    type.Base<GroundMarker>();
}
REGISTER_TYPE(AutoCastPoint);
} // namespace Tovan::Kz
