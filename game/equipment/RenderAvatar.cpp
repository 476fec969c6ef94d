#include "game/equipment/RenderAvatar.h"

#include "engine/drawing/Drawing.h"
#include "engine/drawing/Pictures.h"
#include "engine/drawing/Window.h"
#include "foundation/ObjectExtensions.h"
#include "game/equipment/ClothesControllers.h"

namespace Tovan::Kz {
void RenderAvatar::SetCloth(const Cloth& head, const Cloth& body, const Cloth& tool) {
    std::erase_if(sitters, [this](auto& sitter) { return sitter.picture == cam->target; });
    sitters.push_back({cam->target, head, body, tool});
    Portray(sitters.back());
}
void RenderAvatar::Portray(const Sitter& sitter) {
    cam->target = sitter.picture;
    clothCtrl->SetCloth(sitter.head, sitter.body, sitter.tool);
    cam->Shoot(); // the next one may sit here in the same frame
}
void RenderAvatar::OnCreate() {
    cam->SetEnabled(false); // it draws when somebody is dressed, not in every frame
}
// Pictures get lost with their window, and where there is none yet nothing is drawn.
void RenderAvatar::OnLateUpdate() {
    auto* window = Engine::Window::now;
    auto isMissing = [window](auto& sitter) { return !window->Holds(*sitter.picture); };
    if (!window || std::none_of(sitters.begin(), sitters.end(), isMissing)) return;
    auto target = cam->target;
    for (const Sitter& sitter : sitters) Portray(sitter); // the last one stays seated
    cam->target = target;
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
