#include "game/popups/EquipmentItemView.h"

#include "app/Listen.h"
#include "engine/types/Format.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/PopupCanvas.h"

namespace Tovan::Kz::UI {
string EquipmentTile::Level() const {
    return IsBlueprint() ? "" : Engine::Format("Lv.{0}", Get<IClothesManager>()->AsItIsNow(Data()).Level);
}
void EquipmentTile::Describe(TypeBuilder<EquipmentTile>& type) {
    type.Base<CanvasViewBase>()
        .Property("Rarity", &EquipmentTile::Rarity)
        .Property("DisplayImage", &EquipmentTile::DisplayImage)
        .Property("Level", &EquipmentTile::Level)
        .Property("IsBlueprint", &EquipmentTile::IsBlueprint);
}

void EquipmentItemView::DoSetup() {
    CanvasViewBase::DoSetup();
    Follow(true);
}
void EquipmentItemView::Follow(bool on) {
    ListenTo<UpgradeClothAction, WatchNewClothAction>(this, on, &EquipmentItemView::Refresh);
}
bool EquipmentItemView::New() const {
    return Data().Id > -1 && Get<IClothesManager>()->IsNew(Data().Type);
}
void EquipmentItemView::ShowEquipmentItemViewPopup() {
    auto* clothes = Get<IClothesManager>();
    TopPopupCanvas& popups = *CanvasUI::Instance->_TopPopupCanvas();
    bool canBeBuilt = IsBlueprint() && clothes->GetCloth(Data().Id); // boxes show copies
    canBeBuilt ? popups.ShowCraftEquipmentPopup(Data()) : popups.ShowEquipmentInfoPopup(Data());
    clothes->WatchNewCloth(Data().Type);
}
void EquipmentItemView::Describe(TypeBuilder<EquipmentItemView>& type) {
    type.Base<EquipmentTile>()
        .Property("IsWearing", &EquipmentItemView::IsWearing)
        .Property("New", &EquipmentItemView::New)
        .Method("ShowEquipmentItemViewPopup", &EquipmentItemView::ShowEquipmentItemViewPopup);
}
REGISTER_TYPE(EquipmentItemView);
} // namespace Tovan::Kz::UI
