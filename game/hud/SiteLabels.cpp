#include "game/hud/SiteLabels.h"

#include "foundation/Secured.h"
#include "game/core/GetStats.h"
#include "game/core/UpgradeAction.h"
#include "game/digging/DigActions.h"
#include "game/digging/IDiggingSite.h"
#include "game/digging/IRegionManager.h"
#include "game/digging/SiteView.h"
#include "game/museum/MuseumActions.h"
#include "ui/widgets/Controls.h"

namespace Tovan::Kz::UI {
string TicketView::TicketValue() const {
    return "$" + SecuredDouble(double(Stats()->TicketValue())).ToString();
}
void TicketView::ToggleByPrice() {
    object->Get<Tovan::UI::SoftCanvasViewToggler>()->Toggle(Stats()->TicketValue() > 0);
}
void TicketView::Setup(DummyData data) {
    CanvasViewBase::Setup(data);
    Hear<PlacePieceAction>(&TicketView::PlacePiece);
    Hear<UpgradeAction>(&TicketView::UpdatePrice);
    ToggleByPrice();
}
void TicketView::PlacePiece() {
    UpdatePrice();
    ToggleByPrice();
}
void TicketView::Describe(TypeBuilder<TicketView>& type) {
    type.Base<CanvasViewBase>().Property("TicketValue", &TicketView::TicketValue);
}
REGISTER_TYPE(TicketView);

void ProgressBar::Setup(DummyData data) {
    CanvasViewBase::Setup(data);
    ds = Get<IRegionManager>()->GetDS();
    Hear<DigAction>(&ProgressBar::OnDig);
    OnDig();
}
void ProgressBar::OnDig() {
    if (ds) progress->fill = ds->CompleteRatioTutorial();
}
void ProgressBar::Describe(TypeBuilder<ProgressBar>& type) {
    type.Base<CanvasViewBase>().Field("progress", &ProgressBar::progress);
}
REGISTER_TYPE(ProgressBar);

int TextDS::PieceLeft() const {
    return SiteView::Instance ? SiteView::Instance->PiecesRemain : 0;
}
void TextDS::Setup(DummyData data) {
    CanvasViewBase::Setup(data);
    Hear<CollectedMineAction, BuildSiteCompleteAction>(&TextDS::OnPiecesChanged);
}
void TextDS::Describe(TypeBuilder<TextDS>& type) {
    type.Base<CanvasViewBase>().Property("PieceLeft", &TextDS::PieceLeft);
}
REGISTER_TYPE(TextDS);
} // namespace Tovan::Kz::UI
