#include "game/core/OfflineManager.h"

#include <cmath>

#include "game/core/GetStats.h"
#include "game/core/ICurrencyService.h"
#include "game/core/TimeManager.h"
#include "game/digging/IInviteManager.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/PopupCanvas.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void OfflineManager::Init(IApp& app) {
    SavableManager::Init(app);
    actions = app.Get<IActionService>();
    actions->Subscribe<ServerTimeSyncAction>(this, &OfflineManager::CheckOffline);
    actions->Subscribe<NewSecondAction>(this, &OfflineManager::OnNewSecond);
    Load();
}
void OfflineManager::StartUp() {
    SavableManager::StartUp();
    if (TimeManager::IsServerTimeSync()) CheckOffline();
}
void OfflineManager::Cleanup() {
    actions->Unsubscribe<ServerTimeSyncAction>(this, &OfflineManager::CheckOffline);
    actions->Unsubscribe<NewSecondAction>(this, &OfflineManager::OnNewSecond);
    Save();
    SavableManager::Cleanup();
}
void OfflineManager::LoadPersistentData(PersistentData& data) {
    lastOfflineTime = data.Get("LastOfflineTime", unknown);
}
void OfflineManager::SavePersistentData(PersistentData& data) {
    if (TimeManager::IsServerTimeSync()) data.Set("LastOfflineTime", TimeManager::ServerSecond());
}
void OfflineManager::OnPause(bool paused) {
    if (!hadInit) return;
    Engine::Log(Engine::LogLevel::Info, paused ? "Pause True" : "Pause False");
    if (!paused) return TimeManager::IsServerTimeSync() ? CheckOffline() : void();
    if (TimeManager::IsServerTimeSync()) lastOfflineTime = TimeManager::ServerSecond();
    Save();
    SaveDataSerializer->Save();
}

void OfflineManager::CheckOffline() {
    if (lastOfflineTime == unknown) lastOfflineTime = TimeManager::ServerSecond(); // a new player was never away
    Get<IInviteManager>()->CheckReceiveOfflineReward(lastOfflineTime);
    int64_t now = TimeManager::ServerSecond(), second = now - std::exchange(lastOfflineTime, now); // paid once
    if (double(second) > config->minTime) Pay(second);
    lastOfflineTime = TimeManager::ServerSecond(); // settled, also for whoever stops the game right now
    Save();
}
void OfflineManager::Pay(int64_t second) {
    int64_t ticketValue = Stats()->GetTicketValue(Currency::GOLD);
    if (ticketValue <= 0) return;
    double earned = std::min(double(second), config->maxTime) * double(ticketValue) * double(config->rewardRate);
    int before = SecuredDouble(std::floor(float(earned))).AsInt();
    auto reward = int64_t(double(Get<ICurrencyService>()->Add(Currency::GOLD, before))); // with all that raises it
    auto canTell = [] { return UI::CanvasUI::CanTell("PopupOfflineReward"); };
    WaitUntil(canTell,
              [reward, second] { UI::CanvasUI::Instance->_PopupCanvas()->ShowOfflineRewardPopup(reward, second); });
}
void OfflineManager::Describe(TypeBuilder<OfflineManager>& type) {
    type.Base<SavableManager>().Base<IOfflineManager>().Field("config", &OfflineManager::config);
}
REGISTER_TYPE(OfflineManager);
} // namespace Tovan::Kz
