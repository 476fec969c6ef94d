#include "game/museum/TicketPriceBoard.h"

#include "app/Listen.h"
#include "engine/ui/Graphics.h"
#include "foundation/Secured.h"
#include "game/core/GetStats.h"
#include "game/core/UpgradeAction.h"
#include "game/museum/MuseumActions.h"

namespace Tovan::Kz {
void TicketPriceBoard::OnEnable() {
    UpdatePrice();
    ListenTo<PlacePieceAction, UpgradeAction, SkillUpAction>(this, true, &TicketPriceBoard::UpdatePrice);
}
void TicketPriceBoard::OnDisable() {
    ListenTo<PlacePieceAction, UpgradeAction, SkillUpAction>(this, false, &TicketPriceBoard::UpdatePrice);
}
void TicketPriceBoard::UpdatePrice() {
    text->text = "$" + SecuredDouble(double(Stats()->TicketValue())).ToString();
}
void TicketPriceBoard::Describe(Engine::TypeBuilder<TicketPriceBoard>& type) {
    type.Base<KzMono>().Field("text", &TicketPriceBoard::text);
}
REGISTER_TYPE(TicketPriceBoard);
} // namespace Tovan::Kz
