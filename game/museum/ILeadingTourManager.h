#pragma once
#include "engine/types/OrderedMap.h"
#include "game/museum/MuseumActions.h"

namespace Tovan::Kz {
class LeadingTourConfig : public Engine::Asset {
public:
    int64_t VisitorTime() const; // seconds until the next group, drawn anew at each question
    int Visitor1Way() const;     // its size, too
    int BatteryMaxCharge() const { return batteryMaxCharge; }
    int64_t ChargeSecond() const { return chargeSecond; }
    static void Describe(Engine::TypeBuilder<LeadingTourConfig>& type);

private:
    int64_t visitorTimeMin = 60, visitorTimeMax = 90;
    int batteryMaxCharge = 3;
    int64_t chargeSecond = 60;
    int _minTourVisitor1Wave = 0, _maxTourVisitor1Wave = 0;
};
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
