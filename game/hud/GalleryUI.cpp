#include "game/hud/GalleryUI.h"

#include "engine/types/Format.h"
#include "game/core/GetStats.h"
#include "game/core/UpgradeAction.h"
#include "game/museum/MuseumActions.h"

namespace Tovan::Kz::UI {
string GalleryUI::_displayValue() const {
    return Format("Ticket Price: {0}", Stats()->TicketValue());
}
void GalleryUI::Setup(DummyData data) {
    CanvasUI::Setup(data);
    if (!actionService) return;
    actionService->Subscribe<PlacePieceAction>(this, &GalleryUI::OnPriceChanged);
    actionService->Subscribe<UpgradeAction>(this, &GalleryUI::OnPriceChanged);
}
void GalleryUI::Cleanup() {
    CanvasUI::Cleanup();
    if (!actionService) return;
    actionService->Unsubscribe<PlacePieceAction>(this, &GalleryUI::OnPriceChanged);
    actionService->Unsubscribe<UpgradeAction>(this, &GalleryUI::OnPriceChanged);
}
void GalleryUI::Describe(TypeBuilder<GalleryUI>& type) {
    type.Base<CanvasUI>().Property("_displayValue", &GalleryUI::_displayValue);
}
REGISTER_TYPE(GalleryUI);
} // namespace Tovan::Kz::UI
