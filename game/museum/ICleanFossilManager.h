#pragma once
#include "engine/types/OrderedMap.h"
#include "game/museum/CleanFossilConfig.h"
#include "game/museum/MuseumActions.h"

namespace Tovan::Kz {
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
