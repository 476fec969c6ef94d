#pragma once
#include "app/ActionService.h"

namespace Engine {
class Text;
}
namespace Tovan::Kz {
// The sign that tells what a ticket costs.
class TicketPriceBoard : public KzMono {
public:
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<TicketPriceBoard>& type);

private:
    void UpdatePrice();
    Ref<Engine::Text> text;
};
} // namespace Tovan::Kz
