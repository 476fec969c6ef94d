#pragma once
#include "engine/assets/Assets.h"
#include "foundation/TimeUtils.h"

// A date and a duration as designers pick them, in ticks of 100 ns.
namespace Tovan {
struct DateTimePicker {
    int64_t ticks = 0; // since 1970
    int64_t Ticks() const { return ticks; }
    double Seconds() const { return TimeUtils::TicksToSeconds(ticks); }
    TimeUtils::DateTime DateTime() const { return TimeUtils::TicksToDateTime(ticks); }
    static void Describe(Engine::TypeBuilder<DateTimePicker>& type) { type.Field("ticks", &DateTimePicker::ticks); }
};
struct TimeSpanPicker {
    int64_t ticks = 0;
    TimeSpanPicker() = default;
    TimeSpanPicker(double seconds) : ticks(TimeUtils::SecondsToTicks(seconds)) {}
    int64_t Ticks() const { return ticks; }
    double Seconds() const { return TimeUtils::TicksToSeconds(ticks); }
    static void Describe(Engine::TypeBuilder<TimeSpanPicker>& type) { type.Field("ticks", &TimeSpanPicker::ticks); }
};
} // namespace Tovan

namespace Tovan::EditorSupport {
struct ResourcesUtils { // nothing is created while the game runs
    template <class T> static Engine::Ref<T> LoadOrCreate(string_view resourceDir, string_view assetName) {
        return Engine::Assets::Load<T>(string(resourceDir) + "/" + string(assetName));
    }
};
} // namespace Tovan::EditorSupport
