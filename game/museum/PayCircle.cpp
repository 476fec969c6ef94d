#include "game/museum/PayCircle.h"

#include "engine/motion/Tween.h"
#include "engine/types/Format.h"
#include "engine/ui/Graphics.h"
#include "foundation/Secured.h"
#include "game/digging/PlayerMovement.h"

namespace Tovan::Kz {
void PayCircle::Use(Ref<Engine::Transform> theLock, Ref<Engine::Image> theFill, Ref<Engine::Text> theRest) {
    lock = theLock;
    fill = theFill;
    rest = theRest;
    lockScale = lock->LocalScale();
}
void PayCircle::ShowPaid(double cost, double paid, std::initializer_list<float> blinks) {
    fillAmount = float(paid / cost);
    if (cost > paid) {
        rest->text = Engine::Format("<sprite=0> {0:0.#}", SecuredDouble(cost - paid));
        return;
    }
    rest->text = "Done";
    rest->color.a = 0;
    Engine::TweenSequence steps(*rest);
    float alpha = 0;
    for (float seconds : blinks) steps.Append(Engine::FadeTo(*rest, alpha = 1 - alpha, seconds));
}
// The clock goes on while the player is away: he pays as soon as he stands still.
bool PayCircle::Step(const PlayerMovement& player, bool isInside, float timeCheck) {
    fill->fill = glm::mix(fill->fill, fillAmount, 0.1f);
    nextTimeCheck -= Engine::Time::Delta();
    Engine::Vec3 goal = isInside ? lockScale * 1.1f : lockScale;
    lock->SetLocalScale(glm::mix(lock->LocalScale(), goal, isInside ? 0.3f : 0.2f));
    if (!isInside || nextTimeCheck > 0 || player.IsMoving()) return false;
    nextTimeCheck = timeCheck;
    return true;
}
} // namespace Tovan::Kz
