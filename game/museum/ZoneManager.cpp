#include "game/museum/ZoneManager.h"

#include "game/core/GetStats.h"
#include "game/core/ICurrencyService.h"
#include "game/museum/IDisplayItems.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void ZoneManager::Init(IApp& app) {
    SavableManager::Init(app);
    actionService = app.Get<IActionService>();
    displayItems = app.Get<IDisplayItems>();
    currencyService = app.Get<ICurrencyService>();
    config->ReportWrongPrices();
    Load();
}
void ZoneManager::LoadPersistentData(PersistentData& data) {
    openedZones = data.Get<decltype(openedZones)>("openedZones");
    payingZone = data.Get<decltype(payingZone)>("payingZone");
}
void ZoneManager::SavePersistentData(PersistentData& data) {
    data.Set("openedZones", openedZones);
    data.Set("payingZone", payingZone);
}
bool ZoneManager::HasOpened(ZoneIdentifier id) const {
    return std::find(openedZones.begin(), openedZones.end(), id) != openedZones.end();
}
// All required exhibits are on display; one of them may still lack some pieces.
bool ZoneManager::IsAvaiabled(ZoneIdentifier id) const {
    int unfinished = 0;
    float leastComplete = 1;
    for (DisplayItem item : config->GetSlotRequire(id)) {
        if (!displayItems->GetConfig(item) || !displayItems->HasSlotOpenned(item)) return false;
        if (displayItems->IsCompleted(item)) continue;
        ++unfinished;
        leastComplete = displayItems->PercentComplete(item);
    }
    return unfinished == 0 || (unfinished == 1 && leastComplete >= config->GetLastSlotRequire(id));
}
// A negative value opens what is free.
void ZoneManager::PayUnlock(ZoneIdentifier id, SecuredDouble value) {
    if (HasOpened(id)) return;
    auto cost = double(config->GetCost(id));
    double paid = GetSlotPaid(id), amount = 0;
    Currency gold = Stats()->RegionGoldType();
    if (value >= 0) {
        amount = std::min({double(value), cost - paid, double(currencyService->Get(gold))});
        bool isPaid = cost > 0 && paid >= cost; // a new version may have lowered the price to that
        if (amount == 0 && !isPaid) return;
    }
    if (!currencyService->Sub(gold, amount)) return;
    payingZone[id] = paid + amount;
    bool opens = paid + amount >= cost;
    if (opens) openedZones.push_back(id);
    Save();
    actionService->Dispatch<PayZoneAction>(id, SecuredDouble(paid), SecuredDouble(paid + amount));
    if (opens) actionService->Dispatch<OpenZoneAction>(id);
}
void ZoneManager::Describe(TypeBuilder<ZoneManager>& type) {
    type.Base<SavableManager>().Base<IZoneManager>().Field("config", &ZoneManager::config);
}
REGISTER_TYPE(ZoneManager);
} // namespace Tovan::Kz
