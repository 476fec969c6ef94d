#pragma once
#include "engine/types/OrderedMap.h"
#include "game/museum/LeadingTourConfig.h"
#include "game/museum/MuseumActions.h"

namespace Tovan::Kz {
struct ILeadingTourManager : virtual IManager {
    virtual int BatteryCharged() const = 0;        // tours that can be led
    virtual int64_t RemainTimeChanged() const = 0; // seconds until one more
    virtual int64_t ChargeSecond() const = 0;
    virtual const LeadingTourConfig* Config() const = 0;
    virtual const Engine::OrderedMap<Region, int>& VisitorTourNumber() const = 0; // groups that wait; 0: none
    virtual void TourComplete(Region region) = 0;
    virtual void WatchAdsCharge(bool skipGem, function<void()> callback) = 0;
};
} // namespace Tovan::Kz
