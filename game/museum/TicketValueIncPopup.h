#pragma once
#include "app/KzMono.h"

namespace Engine {
class Text;
}
namespace Tovan::Kz {
// Bubbles above an exhibit that count up by how much its new pieces have raised the price of a ticket.
class TicketValueIncPopup : public KzMono {
public:
    void Show(int pieceNumber, int pieceValue, int bonus); // the bonus is that of the complete exhibit, or 0
    void OnCreate() override;
    static void Describe(Engine::TypeBuilder<TicketValueIncPopup>& type);

private:
    Ref<Engine::Transform> bubble, bubbleBonus;
    Ref<Engine::Text> textTicketInc, textTicketBonus, textBonus, textBonus2;
    int64_t showInc = 0;
    Engine::Vec3 bubbleScale{1}, bubbleBonusScale{1};
};
} // namespace Tovan::Kz
