#include "game/popups/EquipmentItemView.h"

#include "app/Listen.h"
#include "engine/types/Format.h"
#include "game/equipment/IClothesManager.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/PopupCanvas.h"

namespace Tovan::Kz::UI {
constexpr int ownedButNotSeen = 1;

void EquipmentItemView::DoSetup() {
    CanvasViewBase::DoSetup();
    _config = Get<IClothesManager>()->Config()->GetClothConfig(Data().Type);
    ListenTo<UpgradeClothAction, WatchNewClothAction>(this, true, &EquipmentItemView::Refresh);
}
void EquipmentItemView::DoCleanup() {
    ListenTo<UpgradeClothAction, WatchNewClothAction>(this, false, &EquipmentItemView::Refresh);
}
bool EquipmentItemView::IsWearing() const {
    return Get<IClothesManager>()->IsWearing(Data());
}
int EquipmentItemView::Rarity() const {
    return int(_config->Rarity());
}
Ref<Sprite> EquipmentItemView::DisplayImage() const {
    return _config->DisplayImage();
}
string EquipmentItemView::Level() const {
    return IsBlueprint() ? "" : Engine::Format("Lv.{0}", Data().Level);
}
bool EquipmentItemView::New() const {
    return Data().Id > -1 && Get<IClothesManager>()->GetClothStatus(Data().Type) == ownedButNotSeen;
}
void EquipmentItemView::ShowEquipmentItemViewPopup() {
    TopPopupCanvas& popups = *CanvasUI::Instance->_TopPopupCanvas();
    IsBlueprint() ? popups.ShowCraftEquipmentPopup(Data()) : popups.ShowEquipmentInfoPopup(Data());
    Get<IClothesManager>()->WatchNewCloth(Data().Type);
}
void EquipmentItemView::Describe(TypeBuilder<EquipmentItemView>& type) {
    type.Base<CanvasViewBase>()
        .Property("IsWearing", &EquipmentItemView::IsWearing)
        .Property("Rarity", &EquipmentItemView::Rarity)
        .Property("DisplayImage", &EquipmentItemView::DisplayImage)
        .Property("Level", &EquipmentItemView::Level)
        .Property("IsBlueprint", &EquipmentItemView::IsBlueprint)
        .Property("New", &EquipmentItemView::New)
        .Method("ShowEquipmentItemViewPopup", &EquipmentItemView::ShowEquipmentItemViewPopup);
}
REGISTER_TYPE(EquipmentItemView);
} // namespace Tovan::Kz::UI
