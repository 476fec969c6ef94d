#include "game/core/TimeManager.h"

#include "app/TimeController.h"
#include "foundation/TimeUtils.h"
#include "game/core/GlobalVar.h"

using Engine::Time, Engine::TypeBuilder;
using Tovan::TimeService::TimeController;

namespace Tovan::Kz {
static int64_t DeviceSecond() { // what the device's wall clock shows, since 0001-01-01
    return int64_t(TimeUtils::CurrentSeconds()) + TimeManager::DeltaToRealTime;
}
int64_t TimeManager::ServerSecond() {
    if (GlobalVar::IsUseLocalTime()) return DeviceSecond() + GlobalVar::DeltaLocalTime;
    return int64_t(LastRetriveServerTime + Time::Real() - RealTimeAtLastRetriveServerTime);
}
bool TimeManager::IsServerTimeSync() {
    return GlobalVar::IsUseLocalTime() || TimeController::Instance().Synced();
}
void GlobalVar::UseLocalTime(bool on) { // the clock goes on from where it is
    DeltaLocalTime = on ? TimeManager::ServerSecond() - DeviceSecond() : 0;
    _isUseLocalTime = on;
}

void TimeManager::Init(IApp& app) {
    actions = app.Get<IActionService>();
    TimeController::Instance().Changed.Add(this, &TimeManager::OnReceiveServerTime);
}
void TimeManager::TakeOver(const TimeController& time) {
    RealTimeAtLastRetriveServerTime = Time::Real();
    LastRetriveServerTime = time.SyncedServerSeconds();
}
void TimeManager::OnReceiveServerTime() {
    const TimeController& time = TimeController::Instance();
    if (!time.Synced()) return;
    TakeOver(time);
    app()->ShowLoading(false);
    actions->Dispatch<ServerTimeSyncAction>();
}
void TimeManager::OnUpdate() { // at most one second a frame: those of a long frame follow
    next1Sec -= Time::Delta();
    if (next1Sec >= 0) return;
    next1Sec += ONE_SEC;
    if (actions) actions->Dispatch<NewSecondAction>();
    if (--nextFetch > 0) return;
    nextFetch = CYCLE_FETCH_SERVER_TIME;
    if (!IsServerTimeSync()) TimeController::Instance().Synchronize();
}
void TimeManager::Describe(TypeBuilder<TimeManager>& type) {
    type.Base<KzMono>().Base<ITimeManager>();
}
REGISTER_TYPE(TimeManager);
} // namespace Tovan::Kz
