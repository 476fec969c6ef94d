#pragma once
#include "foundation/Secured.h"

// Clock times and countdowns. "Ticks" are 100 ns; here they count from 1970-01-01, a date from 0001-01-01.
namespace Tovan::Helper {
struct TimeUtils {
    using DateTime = int64_t; // ticks of a wall clock since 0001-01-01, as the engine has them
    static constexpr DateTime Epoch = 621'355'968'000'000'000;

    static int64_t CurrentTicks(), CurrentTicksUtc();
    static double CurrentSeconds(), CurrentSecondsUtc(); // on the local wall clock, and in UTC
    static double TicksToSeconds(int64_t ticks);
    static int64_t SecondsToTicks(double seconds); // held within what fits
    static DateTime TicksToDateTime(int64_t ticks), SecondsToDateTime(double seconds);
    static int64_t DateTimeToTicks(DateTime date);
    static double Timestamp(DateTime date);
    static double TimespanSeconds(int64_t ticks, int64_t lastTicks);
    static double TimespanHours(int64_t ticks, int64_t lastTicks);
    static double TimespanDays(int64_t ticks, int64_t lastTicks);
    static double DayOffset(DateTime date), HourOffset(DateTime date), MinuteOffset(DateTime date);
    static SecuredDouble TillMidnightTime();

    static string FormatTimeSpan(double seconds);      // 05:07, 01:05:07, 1d 01:05:07
    static string FormatFullSimple(double seconds);    // 00:05:07, 1d 01:05:07
    static string FormatFullFromEpoch(double seconds); // since 0001-01-01: 15:30:00 24/12/2026
};
} // namespace Tovan::Helper
namespace Tovan {
using Helper::TimeUtils;
}
