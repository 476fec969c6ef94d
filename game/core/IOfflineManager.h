#pragma once
#include "app/BaseApp.h"
#include "game/core/OfflineConfig.h"

namespace Tovan::Kz {
struct IOfflineManager : virtual IManager {
    virtual const OfflineConfig* Config() const = 0;
    virtual int64_t LastOfflineTime() const = 0; // server second from which the absence counts
    virtual bool OfflineRewardReceived() const = 0;
};
} // namespace Tovan::Kz
