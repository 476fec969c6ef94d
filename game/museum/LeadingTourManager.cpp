#include "game/museum/LeadingTourManager.h"

#include "game/core/TimeManager.h"
#include "game/digging/IRegionManager.h"
#include "game/museum/IDisplayItems.h"
#include "game/offers/IAdsManager.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void LeadingTourManager::Init(IApp& app) {
    SavableManager::Init(app);
    _actionService = app.Get<IActionService>();
    _displayItems = app.Get<IDisplayItems>();
    _regionManager = app.Get<IRegionManager>();
    _actionService->Subscribe<NewSecondAction>(this, &LeadingTourManager::OnNewSecond);
    _actionService->Subscribe<PlacePieceAction>(this, &LeadingTourManager::CheckEnableTours);
    Load();
}
void LeadingTourManager::StartUp() {
    SavableManager::StartUp();
    CheckEnableTours();
}
void LeadingTourManager::Cleanup() {
    _actionService->Unsubscribe<NewSecondAction>(this, &LeadingTourManager::OnNewSecond);
    _actionService->Unsubscribe<PlacePieceAction>(this, &LeadingTourManager::CheckEnableTours);
    SavableManager::Cleanup();
}
void LeadingTourManager::LoadPersistentData(PersistentData& data) {
    using PerRegion = decltype(_visitorTourNumber);
    battery.Load(*_config, data, "BatteryCharged");
    _visitorTourNumber = data.Get<PerRegion>("VisitorTourNumber2");
    NextTimeSpawnTourVisitor = data.Get<PerRegion>("NextTimeSpawnTourVisitor2");
    for (auto& [name, region] : Names(Region{})) {
        _visitorTourNumber[region] = std::clamp(_visitorTourNumber[region], 0, _config->LargestGroup());
        NextTimeSpawnTourVisitor[region] = std::clamp(NextTimeSpawnTourVisitor[region], 0, _config->LongestWait());
    }
}
void LeadingTourManager::SavePersistentData(PersistentData& data) {
    battery.Save(data, "BatteryCharged");
    data.Set("VisitorTourNumber2", _visitorTourNumber);
    data.Set("NextTimeSpawnTourVisitor2", NextTimeSpawnTourVisitor);
}
void LeadingTourManager::CheckEnableTours() {
    for (auto& [name, region] : Names(Region{}))
        if (auto* config = _regionManager->GetRegionConfig(region))
            if (_displayItems->GetConfig(config->tourExhibit) && _displayItems->IsCompleted(config->tourExhibit))
                isSpawnTourVisitor[region] = true;
}

// ---- every second ----
void LeadingTourManager::OnNewSecond() {
    for (Region region : _regionManager->OpenedRegions())
        if (isSpawnTourVisitor[region] && _visitorTourNumber[region] == 0) GatherGroup(region);
    battery.OnNewSecond();
    Save();
}
void LeadingTourManager::GatherGroup(Region region) {
    int& seconds = NextTimeSpawnTourVisitor[region];
    if (++seconds < _config->VisitorTime()) return;
    seconds = 0;
    int number = _visitorTourNumber[region] = _config->Visitor1Way();
    _actionService->Dispatch<TourVisitorAction>(number, region);
}
void LeadingTourManager::TourComplete(Region region) {
    battery.Use();
    _visitorTourNumber[region] = 0;
    _actionService->Dispatch<LeadTourCompleteAction>();
}
void LeadingTourManager::WatchAdsCharge(bool skipGem, function<void()> callback) {
    battery.WatchAds(Ads::RewardType::charge_lead_tour, skipGem, std::move(callback));
}
void LeadingTourManager::Describe(TypeBuilder<LeadingTourManager>& type) {
    type.Base<SavableManager>().Base<ILeadingTourManager>().Field("config", &LeadingTourManager::_config);
}
REGISTER_TYPE(LeadingTourManager);
} // namespace Tovan::Kz
