#include "game/hud/SiteLabels.h"

#include "engine/types/Format.h"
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
    _actionService->Subscribe<PlacePieceAction>(this, &TicketView::PlacePiece);
    _actionService->Subscribe<UpgradeAction>(this, &TicketView::UpdatePrice);
    ToggleByPrice();
}
void TicketView::PlacePiece() {
    UpdatePrice();
    ToggleByPrice();
}
void TicketView::Cleanup() {
    CanvasViewBase::Cleanup();
    _actionService->Unsubscribe<PlacePieceAction>(this, &TicketView::PlacePiece);
    _actionService->Unsubscribe<UpgradeAction>(this, &TicketView::UpdatePrice);
}
void TicketView::Describe(TypeBuilder<TicketView>& type) {
    type.Base<CanvasViewBase>().Property("TicketValue", &TicketView::TicketValue);
}
REGISTER_TYPE(TicketView);

void ProgressBar::Setup(DummyData data) {
    CanvasViewBase::Setup(data);
    ds = Get<IRegionManager>()->GetDS();
    _actionService->Subscribe<DigAction>(this, &ProgressBar::OnDig);
    OnDig();
}
void ProgressBar::OnDig() {
    if (ds) progress->fill = ds->CompleteRatioTutorial();
}
void ProgressBar::Cleanup() {
    CanvasViewBase::Cleanup();
    _actionService->Unsubscribe<DigAction>(this, &ProgressBar::OnDig);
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
    _actionService->Subscribe<CollectedMineAction>(this, &TextDS::OnPiecesChanged);
    _actionService->Subscribe<BuildSiteCompleteAction>(this, &TextDS::OnPiecesChanged);
}
void TextDS::Cleanup() {
    CanvasViewBase::Cleanup();
    _actionService->Unsubscribe<CollectedMineAction>(this, &TextDS::OnPiecesChanged);
    _actionService->Unsubscribe<BuildSiteCompleteAction>(this, &TextDS::OnPiecesChanged);
}
void TextDS::Describe(TypeBuilder<TextDS>& type) {
    type.Base<CanvasViewBase>().Property("PieceLeft", &TextDS::PieceLeft);
}
REGISTER_TYPE(TextDS);
} // namespace Tovan::Kz::UI
