#pragma once
#include "foundation/SharedSwitch.h"
#include "game/museum/Battery.h"
#include "game/museum/ICleanFossilManager.h"

namespace Tovan::Kz {
struct IDisplayItems;
struct NewSecondAction;

// Lets complete fossils get dirty, one after the other in each gallery, and counts how many the machine can still
// clean.
class CleanFossilManager : public SavableManager, public ICleanFossilManager {
public:
    string Key() const override { return "CleanFossilManager"; }
    void Init(IApp& app) override;
    void StartUp() override;
    void Cleanup() override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override;

    const CleanFossilConfig* Config() const override { return config.Get(); }
    const Engine::OrderedMap<Region, int64_t>& CountDirty() const override { return countDirty; }
    int BatteryCharged() const override { return battery.Charged(); }
    int64_t RemainTimeChanged() const override { return battery.RemainTime(); }
    int64_t ChargeSecond() const override { return battery.ChargeSecond(); }
    DisplayItem ItemInClean() const override { return itemInClean; }
    void SetItemInClean(DisplayItem type) override;
    void StartCleanItem(DisplayItem type, DisplayItemSlot* slot) override;
    void CleanComplete(DisplayItem type, DisplayItemSlot* slot) override;
    bool IsDirty(DisplayItem type) const override;
    void WatchAdsCharge(bool skipGem, function<void()> callback) override;
    void DirtyImmediately(DisplayItem type) override;
    void SetDirty(DisplayItem type, bool value) override;
    static void Describe(Engine::TypeBuilder<CleanFossilManager>& type);

private:
    using Fossils = Engine::OrderedMap<DisplayItem, bool>; // all that can get dirty, and whether they are

    void Listen(bool on);
    void OnPlacePiece(const PlacePieceAction& action);
    void OnNewSecond(const NewSecondAction&);
    void CountDown(Region region, Fossils& fossils);
    bool CanGetDirty(DisplayItem type) const;
    void Report(const char* event, DisplayItem type);

    Ref<CleanFossilConfig> config;
    Engine::OrderedMap<Region, int64_t> countDirty; // seconds until the next one
    Engine::OrderedMap<Region, Fossils> DirtyFossils2;
    Battery battery{*this};
    DisplayItem itemInClean = DisplayItem::NONE;
    Hold screenHidden; // while the player cleans
    int ticksToSave = 29;

    IActionService* actionService = nullptr;
    IDisplayItems* displayItems = nullptr;
};
} // namespace Tovan::Kz
