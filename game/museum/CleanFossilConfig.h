#pragma once
#include "game/museum/Battery.h"
#include "game/museum/DisplayItem.h"

namespace Tovan::Kz {
class CleanFossilConfig : public Engine::Asset, public IBatteryConfig {
public:
    int Reward() const { return reward; }
    const vector<DisplayItem>& Dirtables() const { return dirtables; }
    bool Dirtable(DisplayItem type) const;
    int BatteryMaxCharge() const override { return batteryMaxCharge; }
    int MaxDirtyFossil() const { return maxDirtyFossil; } // in one gallery
    int64_t DirtyTime() const;                            // seconds until the next one, drawn anew at each question
    int64_t ChargeSecond() const override;
    static void Describe(Engine::TypeBuilder<CleanFossilConfig>& type);

private:
    int reward = 8;
    vector<DisplayItem> dirtables;
    int batteryMaxCharge = 2, maxDirtyFossil = 3;
};
} // namespace Tovan::Kz
