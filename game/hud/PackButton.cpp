#include "game/hud/PackButton.h"

#include "engine/types/Format.h"
#include "game/core/IUpgradableAttributes.h"
#include "game/core/UpgradeAction.h"
#include "game/hud/CanvasUI.h"
#include "game/museum/IDisplayItems.h"
#include "game/museum/MuseumActions.h"
#include "game/offers/IAdsManager.h"
#include "ui/popups/Tooltip.h"

namespace Tovan::Kz::UI {
void PackButton::DoSetup() {
    CanvasViewBase::DoSetup();
    displayItemCount = ItemCount();
    Hear<PlacePieceAction>(&PackButton::OnPiecePlaced);
    Hear<UpgradeAction>(&PackButton::OnUpgrade);
}
int PackButton::ItemCount() const {
    return Get<IDisplayItems>()->PiecesHoldNumber(); // also those of other museums: they take up room, too
}
int PackButton::Capacity() const {
    return int(Get<IUpgradableAttributes>()->GetValue(UpgradableAttribute::BAG));
}
void PackButton::OnPiecePlaced() {
    displayItemCount = ItemCount();
    TriggerChanged(Progress);
}
void PackButton::ShowDetailsTooltip(Ref<Engine::SceneObject> location) {
    auto* tooltip = CanvasUI::Instance->_Tooltip();
    auto* place = location ? dynamic_cast<Engine::RectTransform*>(location->transform) : nullptr;
    if (!tooltip || !place) return;
    auto corners = place->WorldCorners();
    tooltip->Show(Engine::Format("Items obtained: {0}", displayItemCount), (corners[0] + corners[3]) * 0.5f, 2);
}
void PackButton::OnDoAnim() {
    ++displayItemCount;
    TriggerChanged(Progress);
    if (anim.IsPlaying()) return anim.Restart();
    Engine::Transform& bag = *pack->transform;
    anim = Engine::Punch(
        *pack, [&bag] { return bag.LocalScale(); }, [&bag](Engine::Vec3 size) { bag.SetLocalScale(size); },
        Engine::Vec3(0.2f), 0.5f, 5, 1);
    anim.OnComplete([this] { actionService->Dispatch<InterstitialAction>(); });
}
void PackButton::Describe(TypeBuilder<PackButton>& type) {
    type.Base<CanvasViewBase>()
        .Field("collectPosition", &PackButton::collectPosition)
        .Field("pack", &PackButton::pack)
        .Property("DisplayItemCount", &PackButton::DisplayItemCount)
        .Property("ItemCount", &PackButton::ItemCount)
        .Property("Capacity", &PackButton::Capacity)
        .Method("ShowDetailsTooltip", &PackButton::ShowDetailsTooltip);
}
REGISTER_TYPE(PackButton);
} // namespace Tovan::Kz::UI
