#include "monetisation/SleepingAnalytics.h"

#include "foundation/Executor.h"
#include "foundation/Logger.h"
#include "platform/Preferences.h"
#include "platform/Services.h"

namespace Tovan::Analytics {
static constexpr const char* firstPurchaseKey = "__adjust_did_send_pu_event__";

void AdjustAnalytics::Initialize(Started onComplete) {
    Logger::Error<AdjustAnalytics>("Adjust is not enabled");
    onComplete(*this);
}
bool AdjustAnalytics::DidSendFirstPurchaseEvent() {
    return Platform::Services::now->preferences->Has(firstPurchaseKey);
}
void AdjustAnalytics::SetDidSendFirstPurchaseEvent(bool) {
    Platform::Services::now->preferences->SetInt(firstPurchaseKey, 1);
    Platform::Services::now->preferences->Flush();
}
void SingularAnalytics::Initialize(Started onComplete) {
    Executor::Instance()->Delay(0, [this, onComplete = std::move(onComplete)] {
        if (onComplete) onComplete(*this);
    });
}
} // namespace Tovan::Analytics
