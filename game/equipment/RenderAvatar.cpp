#include "game/equipment/RenderAvatar.h"

#include "engine/drawing/Drawing.h"
#include "engine/drawing/Pictures.h"
#include "foundation/ObjectExtensions.h"
#include "game/equipment/ClothesControllers.h"

namespace Tovan::Kz {
void RenderAvatar::SetCloth(const Cloth& head, const Cloth& body, const Cloth& tool) {
    clothCtrl->SetCloth(head, body, tool);
    cam->Shoot(); // the next one may sit here in the same frame
}
void RenderAvatar::OnCreate() {
    cam->SetEnabled(false); // it draws when somebody is dressed, not in every frame
}
Ref<Engine::RenderTexture> RenderAvatar::GetRenderTexture() const {
    return cam->target;
}
void RenderAvatar::SetAvatarIndex(int index) {
    cam->target = RTs.at(std::size_t(index));
}
void RenderAvatar::SetAvatarBig() {
    cam->target = RTBig;
}
void RenderAvatar::SetAvatarSmall() {
    cam->target = RTSmall;
}
void RenderAvatar::Describe(Engine::TypeBuilder<RenderAvatar>& type) {
    type.Base<KzMono>()
        .Field("cam", &RenderAvatar::cam)
        .Field("clothCtrl", &RenderAvatar::clothCtrl)
        .Field("RTs", &RenderAvatar::RTs)
        .Field("RTBig", &RenderAvatar::RTBig)
        .Field("RTSmall", &RenderAvatar::RTSmall);
}
REGISTER_TYPE(RenderAvatar);

namespace UI {
void RenderAvatarEquipment::DoSetup() {
    CanvasViewBase<DummyData>::DoSetup();
    Helper::ObjectExtensions::SetLayer(*clothCtrl->object, Engine::LayerNamed("Avatar"));
}
void RenderAvatarEquipment::Describe(TypeBuilder<RenderAvatarEquipment>& type) {
    type.Base<CanvasViewBase<DummyData>>().Field("clothCtrl", &RenderAvatarEquipment::clothCtrl);
}
REGISTER_TYPE(RenderAvatarEquipment);
} // namespace UI
} // namespace Tovan::Kz
