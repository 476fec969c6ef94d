#pragma once
#include "app/KzMono.h"
#include "foundation/Secured.h"

namespace Engine {
struct AudioClip;
}
namespace Tovan::Kz {
// Gold on the gallery's floor: a tip, or the reward for a clean fossil. Whoever walks over it picks it up.
class DroppedMoney : public KzMono {
public:
    SecuredLong Value() const { return value; } // 0 while it waits in its pool
    bool IsTips() const { return isTips; }
    Engine::Vec3 Place() const { return place; } // on the floor, also while it still flies there
    void SetValue(SecuredLong value, bool isTip);
    void SetPlace(Engine::Vec3 floor) { place = floor; }
    void PickUp();
    SecuredLong Remove();                                // back into its pool; what it was worth
    Engine::Vec3 FullScale() const { return fullScale; } // it grows to this after it has been dropped
    void OnCreate() override { fullScale = transform->LocalScale(); }
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<DroppedMoney>& type);

private:
    SecuredLong value;
    bool isTips = false;
    Ref<Engine::AudioClip> collectSound;
    Engine::Vec3 place{0}, fullScale{1};
};
} // namespace Tovan::Kz
