#pragma once
#include "game/core/SavableManager.h"
#include "game/museum/IZoneManager.h"

namespace Tovan::Kz {
struct ICurrencyService;
struct IDisplayItems;

class ZoneManager : public SavableManager, public IZoneManager {
public:
    string Key() const override { return "ZoneManager"; }
    void Init(IApp& app) override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override;

    const ZoneConfig* Config() const override { return config.Get(); }
    bool HasOpened(ZoneIdentifier id) const override;
    bool IsAvaiabled(ZoneIdentifier id) const override;
    void PayUnlock(ZoneIdentifier id, SecuredDouble value) override;
    SecuredDouble GetSlotPaid(ZoneIdentifier id) const override { return payingZone.value(id, 0); }
    static void Describe(Engine::TypeBuilder<ZoneManager>& type);

private:
    Ref<ZoneConfig> config;
    vector<ZoneIdentifier> openedZones;
    Engine::OrderedMap<ZoneIdentifier, SecuredDouble> payingZone;
    IActionService* actionService = nullptr;
    IDisplayItems* displayItems = nullptr;
    ICurrencyService* currencyService = nullptr;
};
} // namespace Tovan::Kz
