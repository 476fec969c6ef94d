#include "foundation/TimeUtils.h"

#include "engine/objects/Time.h"
#include "engine/types/Format.h"

namespace Tovan::Helper {
using Engine::Format, Engine::ticksPerSecond, Engine::Time;
static constexpr int64_t ticksPerDay = 86400 * ticksPerSecond;

int64_t TimeUtils::CurrentTicks() {
    return Time::LocalTicks() - Epoch;
}
int64_t TimeUtils::CurrentTicksUtc() {
    return Time::UtcTicks() - Epoch;
}
double TimeUtils::CurrentSeconds() {
    return TicksToSeconds(CurrentTicks());
}
double TimeUtils::CurrentSecondsUtc() {
    return TicksToSeconds(CurrentTicksUtc());
}
double TimeUtils::TicksToSeconds(int64_t ticks) {
    return double(ticks) / ticksPerSecond;
}
int64_t TimeUtils::SecondsToTicks(double seconds) {
    return SecuredDouble(seconds * ticksPerSecond).AsLong();
}
TimeUtils::DateTime TimeUtils::TicksToDateTime(int64_t ticks) {
    return Epoch + ticks;
}
TimeUtils::DateTime TimeUtils::SecondsToDateTime(double seconds) {
    return TicksToDateTime(SecondsToTicks(seconds));
}
int64_t TimeUtils::DateTimeToTicks(DateTime date) {
    return date - Epoch;
}
double TimeUtils::Timestamp(DateTime date) {
    return TicksToSeconds(DateTimeToTicks(date));
}
double TimeUtils::TimespanSeconds(int64_t ticks, int64_t lastTicks) {
    return TicksToSeconds(ticks - lastTicks);
}
double TimeUtils::TimespanHours(int64_t ticks, int64_t lastTicks) {
    return TimespanSeconds(ticks, lastTicks) / 3600;
}
double TimeUtils::TimespanDays(int64_t ticks, int64_t lastTicks) {
    return TimespanSeconds(ticks, lastTicks) / 86400;
}
double TimeUtils::DayOffset(DateTime date) {
    return TicksToSeconds(date % ticksPerDay);
}
double TimeUtils::HourOffset(DateTime date) {
    return std::fmod(DayOffset(date), 3600);
}
double TimeUtils::MinuteOffset(DateTime date) {
    return std::fmod(DayOffset(date), 60);
}
SecuredDouble TimeUtils::TillMidnightTime() {
    return 86400 - DayOffset(Time::LocalTicks());
}

// Each part of a negative span has a sign of its own.
static string Countdown(int64_t ticks, bool showsHours) {
    int64_t seconds = ticks / ticksPerSecond, days = seconds / 86400, hours = seconds / 3600 % 24;
    string rest = Format("{0:00}:{1:00}", seconds / 60 % 60, seconds % 60);
    if (days < 1 && hours < 1 && !showsHours) return rest;
    return (days < 1 ? "" : Format("{0}d ", days)) + Format("{0:00}:", hours) + rest;
}
string TimeUtils::FormatTimeSpan(double seconds) {
    return Countdown(SecondsToTicks(seconds), false);
}
string TimeUtils::FormatFullSimple(double seconds) {
    return Countdown(SecondsToTicks(std::round(seconds * 1000) / 1000), true);
}
string TimeUtils::FormatFullFromEpoch(double seconds) {
    return Engine::FormatDate(SecondsToTicks(seconds), "HH:mm:ss dd/MM/yyyy");
}
} // namespace Tovan::Helper
