#include "game/museum/LeadingTourManager.h"

#include "game/core/IUpgradableAttributes.h"
#include "game/core/TimeManager.h"
#include "game/digging/IRegionManager.h"
#include "game/museum/IDisplayItems.h"
#include "game/offers/IAdsManager.h"

using Engine::Random, Engine::TypeBuilder;

namespace Tovan::Kz {
void LeadingTourManager::Init(IApp& app) {
    SavableManager::Init(app);
    _actionService = app.Get<IActionService>();
    _displayItems = app.Get<IDisplayItems>();
    _regionManager = app.Get<IRegionManager>();
    _upgrades = app.Get<IUpgradableAttributes>();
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
    int full = _config->BatteryMaxCharge();
    _batteryCharged = std::clamp(data.Get("BatteryCharged", full), 0, full);
    ChargeTimeCounter = std::clamp(data.Get("ChargeTimeCounter", int64_t(0)), int64_t(0), _config->ChargeSecond());
    _visitorTourNumber = data.Get<PerRegion>("VisitorTourNumber2");
    NextTimeSpawnTourVisitor = data.Get<PerRegion>("NextTimeSpawnTourVisitor2");
    for (auto& [name, region] : Names(Region{})) {
        _visitorTourNumber[region] = std::clamp(_visitorTourNumber[region], 0, _config->LargestGroup());
        NextTimeSpawnTourVisitor[region] = std::clamp(NextTimeSpawnTourVisitor[region], 0, _config->LongestWait());
    }
}
void LeadingTourManager::SavePersistentData(PersistentData& data) {
    data.Set("BatteryCharged", _batteryCharged);
    data.Set("ChargeTimeCounter", ChargeTimeCounter);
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
    Charge();
    Save();
}
void LeadingTourManager::GatherGroup(Region region) {
    int& seconds = NextTimeSpawnTourVisitor[region];
    if (++seconds < _config->VisitorTime()) return;
    seconds = 0;
    int number = _visitorTourNumber[region] = _config->Visitor1Way();
    _actionService->Dispatch<TourVisitorAction>(number, region);
}
void LeadingTourManager::Charge() {
    if (_batteryCharged >= _config->BatteryMaxCharge() || ++ChargeTimeCounter < ChargeSecond()) return;
    ChargeTimeCounter = 0;
    ++_batteryCharged;
}
int64_t LeadingTourManager::ChargeSecond() const {
    float saved = _upgrades->GetValue(UpgradableAttribute::REDUCE_CHARGING_TIME);
    return int64_t((1 - saved) * float(_config->ChargeSecond()));
}

void LeadingTourManager::TourComplete(Region region) {
    --_batteryCharged;
    _visitorTourNumber[region] = 0;
    _actionService->Dispatch<LeadTourCompleteAction>();
}
void LeadingTourManager::WatchAdsCharge(bool skipGem, function<void()> callback) {
    auto refill = [this, callback = std::move(callback)] {
        ChargeTimeCounter = 0;
        _batteryCharged = _config->BatteryMaxCharge();
        if (callback) callback();
        Save();
    };
    Get<IAdsManager>()->ShowRewardedVideo(Ads::RewardType::charge_lead_tour, refill, {}, skipGem);
}
void LeadingTourManager::Describe(TypeBuilder<LeadingTourManager>& type) {
    type.Base<SavableManager>().Base<ILeadingTourManager>().Field("config", &LeadingTourManager::_config);
}
REGISTER_TYPE(LeadingTourManager);
} // namespace Tovan::Kz
