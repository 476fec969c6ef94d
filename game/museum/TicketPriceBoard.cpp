#include "game/museum/TicketPriceBoard.h"

#include "engine/types/Format.h"
#include "engine/ui/Graphics.h"
#include "game/core/GetStats.h"
#include "game/core/UpgradeAction.h"
#include "game/museum/MuseumActions.h"

namespace Tovan::Kz {
void TicketPriceBoard::OnEnable() {
    UpdatePrice();
    auto* actions = Get<IActionService>();
    actions->Subscribe<PlacePieceAction>(this, &TicketPriceBoard::UpdatePrice);
    actions->Subscribe<UpgradeAction>(this, &TicketPriceBoard::UpdatePrice);
    actions->Subscribe<SkillUpAction>(this, &TicketPriceBoard::UpdatePrice);
}
void TicketPriceBoard::OnDisable() {
    auto* actions = Get<IActionService>();
    if (!actions) return;
    actions->Unsubscribe<PlacePieceAction>(this, &TicketPriceBoard::UpdatePrice);
    actions->Unsubscribe<UpgradeAction>(this, &TicketPriceBoard::UpdatePrice);
    actions->Unsubscribe<SkillUpAction>(this, &TicketPriceBoard::UpdatePrice);
}
void TicketPriceBoard::UpdatePrice() {
    text->text = Engine::Format("${0:0.#}", Stats()->TicketValue());
}
void TicketPriceBoard::Describe(Engine::TypeBuilder<TicketPriceBoard>& type) {
    type.Base<KzMono>().Field("text", &TicketPriceBoard::text);
}
REGISTER_TYPE(TicketPriceBoard);
} // namespace Tovan::Kz
