#pragma once
#include "game/museum/Battery.h"

namespace Tovan::Kz {
class LeadingTourConfig : public Engine::Asset, public IBatteryConfig {
public:
    int64_t VisitorTime() const; // seconds until the next group, drawn anew at each question
    int Visitor1Way() const;     // its size, too
    int LongestWait() const { return int(visitorTimeMax); }
    int LargestGroup() const { return maxTourVisitor1Wave; }
    int BatteryMaxCharge() const override { return batteryMaxCharge; }
    int64_t ChargeSecond() const override { return chargeSecond; }
    static void Describe(Engine::TypeBuilder<LeadingTourConfig>& type);

private:
    int64_t visitorTimeMin = 60, visitorTimeMax = 90;
    int batteryMaxCharge = 3;
    int64_t chargeSecond = 60;
    int minTourVisitor1Wave = 0, maxTourVisitor1Wave = 0;
};
} // namespace Tovan::Kz
