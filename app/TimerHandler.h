#pragma once
#include <optional>

#include "app/TimeController.h"

namespace Tovan {
// Periods that follow each other, on the wall clock here or on the trusted clock of the servers.
class TimerHandler {
public:
    // A check point up to 1 is none: the handler begins its first period itself, as soon as its clock is right.
    TimerHandler(bool serverTime, bool timeAlign, double duration, double checkpoint = 0);
    ~TimerHandler() { TearDown(); }
    TimerHandler(const TimerHandler&) = delete;

    const bool ServerTime, TimeAlign; // aligned: periods begin with a day, an hour or a minute
    std::optional<double> CheckPoint; // when the current period began, in seconds
    double Duration;                  // above 0
    TimeController& Clock = TimeController::Instance();
    Engine::Event<TimerHandler&> CheckPointSynced; // begun by the servers' clock

    double CurrentSeconds() const;
    bool Synced() const { return !ServerTime || Clock.Synced(); }
    double Remaining() const { return CheckPoint.value_or(0) + Duration - CurrentSeconds(); }
    void AutoCheckPoint();
    void UpdateServerCheckPoint();
    void UpdateCheckPoint(bool now); // now, or where the last whole period ended
    void TearDown();

private:
    double AlignedNow() const;
    void OnClockChanged();
};
} // namespace Tovan
