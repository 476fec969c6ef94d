#include "game/museum/CleanFossilManager.h"

#include "app/Listen.h"
#include "foundation/RandomPicks.h"
#include "game/core/EventsAction.h"
#include "game/core/GlobalVar.h"
#include "game/core/TimeManager.h"
#include "game/museum/IDisplayItems.h"
#include "game/offers/IAdsManager.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
// ---- life ----
void CleanFossilManager::Init(IApp& app) {
    SavableManager::Init(app);
    actionService = app.Get<IActionService>();
    displayItems = app.Get<IDisplayItems>();
    Load();
    Listen(true);
}
void CleanFossilManager::Listen(bool on) {
    Kz::Listen(this, on, &CleanFossilManager::OnNewSecond, &CleanFossilManager::OnPlacePiece);
}
void CleanFossilManager::StartUp() {
    for (DisplayItem type : config->Dirtables())
        if (auto* item = displayItems->GetConfig(type)) DirtyFossils2[item->GalleryBelong()][type];
    for (auto& [region, fossils] : DirtyFossils2) {
        Fossils kept;
        for (auto& [type, isDirty] : fossils)
            if (CanGetDirty(type)) kept[type] = isDirty;
        fossils = kept;
    }
    SavableManager::StartUp();
}
void CleanFossilManager::Cleanup() {
    Listen(false);
    SavableManager::Cleanup();
}
void CleanFossilManager::LoadPersistentData(PersistentData& data) {
    battery.Load(*config, data, "PinCharged");
    countDirty = data.Get<decltype(countDirty)>("CountDirty");
    DirtyFossils2 = data.Get<decltype(DirtyFossils2)>("DirtyFossils2");
    for (auto& [name, region] : Names(Region{}))
        if (!countDirty.contains(region)) countDirty[region] = config->DirtyTime();
}
void CleanFossilManager::SavePersistentData(PersistentData& data) {
    battery.Save(data, "PinCharged");
    data.Set("CountDirty", countDirty);
    data.Set("DirtyFossils2", DirtyFossils2);
}

// ---- dirt ----
bool CleanFossilManager::CanGetDirty(DisplayItem type) const {
    return config->Dirtable(type) && displayItems->GetConfig(type) && displayItems->IsCompleted(type);
}
void CleanFossilManager::OnPlacePiece(const PlacePieceAction& action) {
    if (CanGetDirty(action.Type)) DirtyFossils2[displayItems->GetConfig(action.Type)->GalleryBelong()][action.Type];
}
void CleanFossilManager::OnNewSecond(const NewSecondAction&) {
    if (!hadStarted) return;
    for (auto& [region, seconds] : countDirty)
        if (auto fossils = DirtyFossils2.find(region); fossils != DirtyFossils2.end())
            CountDown(region, fossils->second);
    battery.OnNewSecond();
    if (ticksToSave-- >= 0) return;
    ticksToSave = 30;
    Save();
}
void CleanFossilManager::CountDown(Region region, Fossils& fossils) {
    vector<DisplayItem> clean;
    int dirty = 0;
    for (auto& [type, isDirty] : fossils)
        if (isDirty)
            ++dirty;
        else if (type != displayItems->ItemChangingPose())
            clean.push_back(type);
    if (dirty >= config->MaxDirtyFossil() || clean.empty() || --countDirty[region] >= 0) return;
    DisplayItem type = GetRandom(clean);
    fossils[type] = true;
    countDirty[region] = config->DirtyTime();
    actionService->Dispatch<FossilDirtAction>(type);
}
bool CleanFossilManager::IsDirty(DisplayItem type) const {
    for (auto& [region, fossils] : DirtyFossils2)
        if (auto found = fossils.find(type); found != fossils.end()) return found->second;
    return false;
}
void CleanFossilManager::SetDirty(DisplayItem type, bool value) {
    for (auto& [region, fossils] : DirtyFossils2)
        if (fossils.contains(type)) fossils[type] = value;
}
void CleanFossilManager::DirtyImmediately(DisplayItem type) {
    if (config->Dirtable(type)) SetDirty(type, true);
}

// ---- cleaning ----
void CleanFossilManager::WatchAdsCharge(bool skipGem, function<void()> callback) {
    battery.WatchAds(Ads::RewardType::charge_clean_machine, skipGem, std::move(callback));
}
void CleanFossilManager::Report(const char* event, DisplayItem type) {
    ReportEvent(*actionService, event, displayItems->GetIndex(type));
}
void CleanFossilManager::SetItemInClean(DisplayItem type) {
    itemInClean = type;
    if (type == DisplayItem::NONE) screenHidden = nullptr;
}
void CleanFossilManager::StartCleanItem(DisplayItem type, DisplayItemSlot* slot) {
    screenHidden = GlobalVar::HideMainScreen.Keep();
    actionService->Dispatch<StartCleanFossilAction>(type, slot);
    Report(Events::CleanNStarted, type);
    itemInClean = type;
}
void CleanFossilManager::CleanComplete(DisplayItem type, DisplayItemSlot* slot) {
    bool byPlayer = itemInClean == type; // the robot doesn't disturb him
    if (byPlayer) screenHidden = nullptr;
    if (auto* item = displayItems->GetConfig(type)) countDirty[item->GalleryBelong()] += 60;
    SetDirty(type, false);
    actionService->Dispatch<CleanFossilCompleteAction>(type, slot, config->Reward());
    Report(Events::CleanNCompleted, type);
    if (byPlayer) itemInClean = DisplayItem::NONE;
    battery.Use();
    Save();
}
void CleanFossilManager::Describe(TypeBuilder<CleanFossilManager>& type) {
    type.Base<SavableManager>().Base<ICleanFossilManager>().Field("config", &CleanFossilManager::config);
}
REGISTER_TYPE(CleanFossilManager);
} // namespace Tovan::Kz
