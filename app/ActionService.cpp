#include "app/ActionService.h"

namespace Tovan::Kz {
std::unique_ptr<IActionService::AnyChannel>& ActionService::Slot(std::type_index action) {
    return _channels[action];
}
} // namespace Tovan::Kz
