#include "game/equipment/PirateOutfit.h"

#include "engine/drawing/Particles.h"
#include "engine/motion/Animator.h"
#include "foundation/Logger.h"
#include "game/digging/PlayerMovement.h"
#include "game/equipment/ClothesControllers.h"

namespace Tovan::Kz {
using Engine::Vec3;

void PirateHat::OnEnable() {
    auto* wearer = object->GetAbove<PlayerClothesController>();
    if (!wearer) return;
    player = wearer->transform;
    lastPosition = player->Position() + Vec3(0, dy, 0);
    lastRotation = player->Rotation();
}
void PirateHat::OnUpdate() {
    if (!player || !bird) return;
    lastPosition = Engine::Lerp(lastPosition, player->Position() + Vec3(0.2f, dy, 0), 0.1f);
    lastRotation = glm::slerp(lastRotation, player->Rotation(), 0.1f);
    bird->SetPosition(lastPosition);
    bird->SetRotation(lastRotation);
}
void PirateHat::OnDisable() {
    if (player && bird) Engine::Destroy(bird->object); // it flies beside the hat
}
void PirateHat::Describe(Engine::TypeBuilder<PirateHat>& type) {
    type.Base<KzMono>().Field("bird", &PirateHat::bird).Field("dy", &PirateHat::dy);
}
REGISTER_TYPE(PirateHat);

void PirateSuit::DropGold() {
    Logger::Log<PirateSuit>("drop gold");
    particle->Play();
}
void PirateSuit::OnEnable() {
    player = object->GetAbove<PlayerMovement>();
}
void PirateSuit::OnUpdate() {
    if (player) chest->SetBool("moving", player->IsMoving2());
}
void PirateSuit::Describe(Engine::TypeBuilder<PirateSuit>& type) {
    type.Base<KzMono>()
        .Field("chest", &PirateSuit::chest)
        .Field("particle", &PirateSuit::particle)
        .Method("DropGold", &PirateSuit::DropGold);
}
REGISTER_TYPE(PirateSuit);
} // namespace Tovan::Kz
