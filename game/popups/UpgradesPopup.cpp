#include "game/popups/UpgradesPopup.h"

namespace Tovan::Kz::UI {
Tovan::UI::ListData UpgradesPopup::Upgrades() const {
    return Tovan::UI::MakeListData(isResearchTab ? researchItems : upgradeItems);
}
void UpgradesPopup::Setup(bool isResearch) {
    PopupBase::Setup(isResearch);
    FillList(isResearch);
}
void UpgradesPopup::FillList(bool isResearch) {
    isResearchTab = isResearch;
    canvasListView->Cleanup();
    canvasListView->Setup(Upgrades());
    TriggerChanged(-1);
}
void UpgradesPopup::ShowTab(bool isResearch) {
    if (isResearch == isResearchTab) return;
    scrollRect->SetNormalized({0, 1});
    FillList(isResearch);
}
void UpgradesPopup::Describe(TypeBuilder<UpgradesPopup>& type) {
    type.Base<PopupBase>()
        .Field("canvasListView", &UpgradesPopup::canvasListView)
        .Field("scrollRect", &UpgradesPopup::scrollRect)
        .Field("upgradeItems", &UpgradesPopup::upgradeItems)
        .Field("researchItems", &UpgradesPopup::researchItems)
        .Property("IsShowResearch", &UpgradesPopup::IsShowResearch)
        .Property("Upgrades", &UpgradesPopup::Upgrades)
        .Method("ShowUpgrade", &UpgradesPopup::ShowUpgrade)
        .Method("ShowResearch", &UpgradesPopup::ShowResearch);
}
REGISTER_TYPE(UpgradesPopup);
} // namespace Tovan::Kz::UI
