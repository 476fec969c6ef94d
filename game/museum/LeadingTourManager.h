#pragma once
#include "game/core/SavableManager.h"
#include "game/museum/ILeadingTourManager.h"

namespace Tovan::Kz {
struct IDisplayItems;
struct IRegionManager;
struct IUpgradableAttributes;

// Decides when a group gathers in a museum, and how many tours the player's megaphone can still lead.
class LeadingTourManager : public SavableManager, public ILeadingTourManager {
public:
    string Key() const override { return "LeadingTourManager"; }
    void Init(IApp& app) override;
    void StartUp() override;
    void Cleanup() override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override;

    int BatteryCharged() const override { return _batteryCharged; }
    int64_t RemainTimeChanged() const override { return ChargeSecond() - ChargeTimeCounter; }
    int64_t ChargeSecond() const override;
    const LeadingTourConfig* Config() const override { return _config.Get(); }
    const Engine::OrderedMap<Region, int>& VisitorTourNumber() const override { return _visitorTourNumber; }
    void TourComplete(Region region) override;
    void WatchAdsCharge(bool skipGem, function<void()> callback) override;
    static void Describe(Engine::TypeBuilder<LeadingTourManager>& type);

private:
    void OnNewSecond();
    void CheckEnableTours();
    void GatherGroup(Region region);
    void Charge();

    Ref<LeadingTourConfig> _config;
    int _batteryCharged = 0;
    int64_t ChargeTimeCounter = 0; // seconds toward the next tour
    Engine::OrderedMap<Region, int> _visitorTourNumber, NextTimeSpawnTourVisitor;
    Engine::OrderedMap<Region, bool> isSpawnTourVisitor; // the museum has what a tour wants to see

    IActionService* _actionService = nullptr;
    IDisplayItems* _displayItems = nullptr;
    IRegionManager* _regionManager = nullptr;
    IUpgradableAttributes* _upgrades = nullptr;
};
} // namespace Tovan::Kz
