#pragma once
#include "engine/types/OrderedMap.h"
#include "game/museum/MuseumActions.h"

namespace Tovan::Kz {
class CleanFossilConfig : public Engine::Asset {
public:
    int Reward() const { return reward; }
    const vector<DisplayItem>& Dirtables() const { return dirtables; }
    bool Dirtable(DisplayItem type) const;
    int BatteryMaxCharge() const { return batteryMaxCharge; }
    int MaxDirtyFossil() const { return maxDirtyFossil; } // in one gallery
    int64_t DirtyTime() const;                            // seconds until the next one, drawn anew at each question
    int64_t ChargeSecond() const;
    static void Describe(Engine::TypeBuilder<CleanFossilConfig>& type);

private:
    int reward = 8;
    vector<DisplayItem> dirtables;
    int batteryMaxCharge = 2, maxDirtyFossil = 3;
};
struct ICleanFossilManager : virtual IManager {
    virtual const CleanFossilConfig* Config() const = 0;
    virtual const Engine::OrderedMap<Region, int64_t>& CountDirty() const = 0;
    virtual int BatteryCharged() const = 0;
    virtual int64_t RemainTimeChanged() const = 0;
    virtual int64_t ChargeSecond() const = 0;
    virtual DisplayItem ItemInClean() const = 0; // NONE: none
    virtual void SetItemInClean(DisplayItem type) = 0;
    virtual void StartCleanItem(DisplayItem type, DisplayItemSlot* slot) = 0;
    virtual void CleanComplete(DisplayItem type, DisplayItemSlot* slot) = 0;
    virtual bool IsDirty(DisplayItem type) const = 0;
    virtual void WatchAdsCharge(bool skipGem, function<void()> callback) = 0;
    virtual void DirtyImmediately(DisplayItem type) = 0;
    virtual void SetDirty(DisplayItem type, bool value) = 0;
};
} // namespace Tovan::Kz
