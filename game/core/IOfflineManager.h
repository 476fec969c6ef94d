#pragma once
#include "app/BaseApp.h"

namespace Tovan::Kz {
struct OfflineConfig : Engine::Asset {
    double minTime = 0, maxTime = 0; // seconds: shorter absences earn nothing, longer ones no more
    float rewardRate = 0;            // gold a second for each unit of display value
    float watchAdsRate = 0;
    static void Describe(Engine::TypeBuilder<OfflineConfig>& type);
};
struct IOfflineManager : virtual IManager {
    virtual const OfflineConfig* Config() const = 0;
    virtual int64_t LastOfflineTime() const = 0; // server second from which the absence counts
    virtual bool OfflineRewardReceived() const = 0;
};
} // namespace Tovan::Kz
