#include "monetisation/Mediation.h"

#include "foundation/EventDispatcher.h"

namespace Tovan::Ads {
void Mediation::Initialize(bool) {
    initialized = true;
    EventDispatcher::Instance().Dispatch(EventType::MediationInitialized);
}
} // namespace Tovan::Ads
