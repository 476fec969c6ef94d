#pragma once
#include "game/museum/Battery.h"
#include "game/museum/ILeadingTourManager.h"

namespace Tovan::Kz {
struct IDisplayItems;
struct IRegionManager;

// Decides when a group gathers in a museum, and how many tours the player's megaphone can still lead.
class LeadingTourManager : public SavableManager, public ILeadingTourManager {
public:
    string Key() const override { return "LeadingTourManager"; }
    void Init(IApp& app) override;
    void StartUp() override;
    void Cleanup() override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override;

    int BatteryCharged() const override { return battery.Charged(); }
    int64_t RemainTimeChanged() const override { return battery.RemainTime(); }
    int64_t ChargeSecond() const override { return battery.ChargeSecond(); }
    const LeadingTourConfig* Config() const override { return config.Get(); }
    const Engine::OrderedMap<Region, int>& VisitorTourNumber() const override { return visitorTourNumber; }
    void TourComplete(Region region) override;
    void WatchAdsCharge(bool skipGem, function<void()> callback) override;
    static void Describe(Engine::TypeBuilder<LeadingTourManager>& type);

private:
    void OnNewSecond();
    void CheckEnableTours();
    void GatherGroup(Region region);

    Ref<LeadingTourConfig> config;
    Battery battery{*this};
    Engine::OrderedMap<Region, int> visitorTourNumber, NextTimeSpawnTourVisitor;
    Engine::OrderedMap<Region, bool> isSpawnTourVisitor; // the museum has what a tour wants to see

    IActionService* actionService = nullptr;
    IDisplayItems* displayItems = nullptr;
    IRegionManager* regionManager = nullptr;
};
} // namespace Tovan::Kz
