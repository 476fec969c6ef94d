#pragma once
#include "app/KzMono.h"
#include "game/digging/IRegionManager.h"

namespace Engine {
class Button;
}
namespace Tovan::Kz {
// Flies to another region, once it is open.
class ButtonRegion : public KzMono {
public:
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<ButtonRegion>& type);

private:
    void Fly();
    Region region = Region::FirstDino;
    Ref<Engine::SceneObject> iconLock;
    Ref<Engine::Button> button;
};
} // namespace Tovan::Kz
