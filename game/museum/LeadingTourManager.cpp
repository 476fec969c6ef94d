#include "game/museum/LeadingTourManager.h"

#include "game/core/TimeManager.h"
#include "game/digging/IRegionManager.h"
#include "game/museum/IDisplayItems.h"
#include "game/offers/IAdsManager.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void LeadingTourManager::Init(IApp& app) {
    SavableManager::Init(app);
    actionService = app.Get<IActionService>();
    displayItems = app.Get<IDisplayItems>();
    regionManager = app.Get<IRegionManager>();
    actionService->Subscribe<NewSecondAction>(this, &LeadingTourManager::OnNewSecond);
    actionService->Subscribe<PlacePieceAction>(this, &LeadingTourManager::CheckEnableTours);
    Load();
}
void LeadingTourManager::StartUp() {
    SavableManager::StartUp();
    CheckEnableTours();
}
void LeadingTourManager::Cleanup() {
    actionService->Unsubscribe<NewSecondAction>(this, &LeadingTourManager::OnNewSecond);
    actionService->Unsubscribe<PlacePieceAction>(this, &LeadingTourManager::CheckEnableTours);
    SavableManager::Cleanup();
}
void LeadingTourManager::LoadPersistentData(PersistentData& data) {
    using PerRegion = decltype(visitorTourNumber);
    battery.Load(*config, data, "BatteryCharged");
    visitorTourNumber = data.Get<PerRegion>("VisitorTourNumber2");
    NextTimeSpawnTourVisitor = data.Get<PerRegion>("NextTimeSpawnTourVisitor2");
    for (auto& [name, region] : Names(Region{})) {
        visitorTourNumber[region] = std::clamp(visitorTourNumber[region], 0, config->LargestGroup());
        NextTimeSpawnTourVisitor[region] = std::clamp(NextTimeSpawnTourVisitor[region], 0, config->LongestWait());
    }
}
void LeadingTourManager::SavePersistentData(PersistentData& data) {
    battery.Save(data, "BatteryCharged");
    data.Set("VisitorTourNumber2", visitorTourNumber);
    data.Set("NextTimeSpawnTourVisitor2", NextTimeSpawnTourVisitor);
}
void LeadingTourManager::CheckEnableTours() {
    for (auto& [name, region] : Names(Region{}))
        if (auto* config = regionManager->GetRegionConfig(region))
            if (displayItems->GetConfig(config->tourExhibit) && displayItems->IsCompleted(config->tourExhibit))
                isSpawnTourVisitor[region] = true;
}

// ---- every second ----
void LeadingTourManager::OnNewSecond() {
    for (Region region : regionManager->OpenedRegions())
        if (isSpawnTourVisitor[region] && visitorTourNumber[region] == 0) GatherGroup(region);
    battery.OnNewSecond();
    Save();
}
void LeadingTourManager::GatherGroup(Region region) {
    int& seconds = NextTimeSpawnTourVisitor[region];
    if (++seconds < config->VisitorTime()) return;
    seconds = 0;
    int number = visitorTourNumber[region] = config->Visitor1Way();
    actionService->Dispatch<TourVisitorAction>(number, region);
}
void LeadingTourManager::TourComplete(Region region) {
    battery.Use();
    visitorTourNumber[region] = 0;
    actionService->Dispatch<LeadTourCompleteAction>();
}
void LeadingTourManager::WatchAdsCharge(bool skipGem, function<void()> callback) {
    battery.WatchAds(Ads::RewardType::charge_lead_tour, skipGem, std::move(callback));
}
void LeadingTourManager::Describe(TypeBuilder<LeadingTourManager>& type) {
    type.Base<SavableManager>().Base<ILeadingTourManager>().Field("config", &LeadingTourManager::config);
}
REGISTER_TYPE(LeadingTourManager);
} // namespace Tovan::Kz
