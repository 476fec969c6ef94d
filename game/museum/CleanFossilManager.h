#pragma once
#include "game/museum/ICleanFossilManager.h"

namespace Tovan::Kz {
// A museum in which nothing gets dirty.
class CleanFossilManager : public KzMono, public ICleanFossilManager {
public:
    void Init(IApp&) override {}
    void StartUp() override {}
    void Cleanup() override {}
    const CleanFossilConfig* Config() const override { return _config.Get(); }
    const Engine::OrderedMap<Region, int64_t>& CountDirty() const override { return countDirty; }
    int BatteryCharged() const override { return _config->BatteryMaxCharge(); }
    int64_t RemainTimeChanged() const override { return ChargeSecond(); }
    int64_t ChargeSecond() const override { return _config->ChargeSecond(); }
    DisplayItem ItemInClean() const override { return itemInClean; }
    void SetItemInClean(DisplayItem type) override { itemInClean = type; }
    void StartCleanItem(DisplayItem, DisplayItemSlot*) override {}
    void CleanComplete(DisplayItem, DisplayItemSlot*) override {}
    bool IsDirty(DisplayItem) const override { return false; }
    void WatchAdsCharge(bool, function<void()>) override {}
    void DirtyImmediately(DisplayItem) override {}
    void SetDirty(DisplayItem, bool) override {}
    static void Describe(Engine::TypeBuilder<CleanFossilManager>& type);

private:
    Ref<CleanFossilConfig> _config;
    Engine::OrderedMap<Region, int64_t> countDirty;
    DisplayItem itemInClean = DisplayItem::NONE;
};
} // namespace Tovan::Kz
