#include "app/TimerHandler.h"

#include "foundation/Logger.h"
#include "foundation/TimeUtils.h"

namespace Tovan {
TimerHandler::TimerHandler(bool serverTime, bool timeAlign, double duration, double checkpoint)
    : ServerTime(serverTime), TimeAlign(timeAlign), Duration(duration) {
    if (checkpoint > 1)
        CheckPoint = checkpoint;
    else
        AutoCheckPoint();
}
double TimerHandler::CurrentSeconds() const {
    return ServerTime ? Clock.CurrentServerSeconds() : TimeUtils::CurrentSeconds();
}
double TimerHandler::AlignedNow() const {
    if (!TimeAlign) return CurrentSeconds();
    auto offset = Duration > 82800  ? TimeUtils::DayOffset
                  : Duration > 3600 ? TimeUtils::HourOffset
                                    : TimeUtils::MinuteOffset;
    return CurrentSeconds() - offset(Engine::Time::LocalTicks());
}
void TimerHandler::AutoCheckPoint() {
    if (!ServerTime)
        CheckPoint = AlignedNow();
    else if (Clock.Synced())
        UpdateServerCheckPoint();
    else {
        Logger::Log<TimerHandler>("Server Time not Synced. Wait for it...");
        Clock.Changed.Add(this, &TimerHandler::OnClockChanged);
        Clock.OptionalSynchronize();
    }
}
void TimerHandler::OnClockChanged() {
    if (!Clock.Synced()) return;
    TearDown();
    if (CheckPoint.value_or(0) < 1) UpdateServerCheckPoint();
}
void TimerHandler::UpdateServerCheckPoint() {
    CheckPoint = AlignedNow();
    Logger::Log<TimerHandler>("Server Time Synced. CheckPoint {0} ({1})", *CheckPoint,
                              Engine::FormatDate(Clock.GetLocalTime(*CheckPoint), "HH:mm:ss dd/MM/yyyy"));
    CheckPointSynced(*this);
}
void TimerHandler::UpdateCheckPoint(bool now) {
    if (!Synced()) Logger::Error<TimerHandler>("Update CheckPoint when !Sync");
    if (now) {
        CheckPoint = AlignedNow();
        return;
    }
    double current = CurrentSeconds(), start = CheckPoint.value_or(current);
    CheckPoint = start + (std::max(std::ceil((current - start) / Duration), 0.) - 1) * Duration;
}
void TimerHandler::TearDown() {
    Clock.Changed.Remove(this, &TimerHandler::OnClockChanged);
}
} // namespace Tovan
