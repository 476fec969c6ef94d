#pragma once
#include "engine/ui/Widgets.h"
#include "game/core/UpgradableAttribute.h"
#include "game/hud/PopupBase.h"
#include "ui/views/CanvasListView.h"

namespace Tovan::Kz::UI {
// Where money goes into upgrades; its data says whether it opens at the research.
class UpgradesPopup : public PopupBase<bool> {
public:
    bool IsShowResearch() const { return isResearchTab; }
    Tovan::UI::ListData Upgrades() const;
    void ShowUpgrade() { ShowTab(false); }
    void ShowResearch() { ShowTab(true); }
    void Setup(bool isResearch) override;
    static void Describe(TypeBuilder<UpgradesPopup>& type);

private:
    void ShowTab(bool isResearch);
    void FillList(bool isResearch);
    Ref<Tovan::UI::CanvasListView> canvasListView;
    Ref<ScrollView> scrollRect;
    vector<UpgradableAttribute> upgradeItems, researchItems;
    bool isResearchTab = false;
};
} // namespace Tovan::Kz::UI
