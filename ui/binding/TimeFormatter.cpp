#include "ui/binding/TimeFormatter.h"

#include "engine/objects/Time.h"
#include "engine/types/Format.h"
#include "foundation/Logger.h"
#include "foundation/TimeUtils.h"

namespace Tovan {
using Unit = TimeFormatter::ComponentUnit;
static constexpr std::int64_t ticksOfUnit[] = {86400 * ticksPerSecond, 3600 * ticksPerSecond, 60 * ticksPerSecond,
                                               ticksPerSecond};

string TimeFormatter::UnitText(Unit unit, double value) const {
    static constexpr const char* texts[][3] = {
        {"d", "day", "days"}, {"h", "hour", "hours"}, {"m", "min", "mins"}, {"s", "sec", "secs"}};
    return texts[int(unit)][format == Mode::CompactUnit ? 0 : value > 1 ? 2 : 1];
}
string TimeFormatter::Format(double seconds) const {
    std::int64_t ticks = TimeUtils::SecondsToTicks(seconds);
    const Part* parts[] = {&day, &hour, &minute, &second};
    Outputs outputs;
    for (int i = 0; i < 4; ++i) {
        double value = total ? double(ticks) / double(ticksOfUnit[i])
                             : double((i ? ticks % ticksOfUnit[i - 1] : ticks) / ticksOfUnit[i]);
        if (!parts[i]->visible || (value == 0 && parts[i]->nonZero)) continue;
        outputs.push_back({Unit(i), Engine::Format(parts[i]->format, value, UnitText(Unit(i), value))});
    }
    if (policy) outputs = policy->Apply(*this, double(ticks) / double(ticksPerSecond), std::move(outputs));
    string text;
    for (auto& part : outputs) {
        text += part.output;
        if (&part != &outputs.back() && part.unit != Unit::Day) text += separator; // the day's own format parts it
    }
    return text;
}
void TimeFormatter::OnCreate() {
    target.Setup(this);
    if (!target.Target() && target.MemberName().empty())
        Logger::Error<TimeFormatter>(this, "{0}: no \"target\" says where the time is shown", object->name);
}
void TimeFormatter::SetRemaining(double seconds) {
    target.SetValue(converter.Convert(Format(seconds)));
}

void TimeFormatter::Part::Describe(TypeBuilder<Part>& type) {
    type.Field("visible", &Part::visible).Field("nonZero", &Part::nonZero).Field("format", &Part::format);
}
void TimeFormatter::Describe(TypeBuilder<TimeFormatter>& type) {
    type.Base<Component>()
        .Field("format", &TimeFormatter::format)
        .Field("separator", &TimeFormatter::separator)
        .Field("total", &TimeFormatter::total)
        .Field("converter", &TimeFormatter::converter)
        .Field("target", &TimeFormatter::target)
        .Field("policy", &TimeFormatter::policy)
        .Field("day", &TimeFormatter::day)
        .Field("hour", &TimeFormatter::hour)
        .Field("minute", &TimeFormatter::minute)
        .Field("second", &TimeFormatter::second)
        .Method("Remaining", &TimeFormatter::SetRemaining)
        .Method("RemainingFloat", &TimeFormatter::SetRemainingFloat)
        .Method("RemainingSecured", &TimeFormatter::SetRemainingSecured);
}
REGISTER_TYPE(TimeFormatter);
} // namespace Tovan

namespace Tovan::UI::Common {
TimeFormatter::Outputs EventDurationTimeFormatterPolicy::Apply(const TimeFormatter&, double seconds,
                                                               TimeFormatter::Outputs all) {
    TimeFormatter::Outputs shown;
    for (auto& part : all) {
        bool days = seconds >= 86400, hours = seconds >= 3600;
        bool wanted = days    ? part.unit == Unit::Day
                      : hours ? part.unit == Unit::Hour || part.unit == Unit::Minute
                              : part.unit == Unit::Minute || part.unit == Unit::Second;
        if (wanted) shown.push_back(std::move(part));
    }
    return shown;
}
REGISTER_TYPE(EventDurationTimeFormatterPolicy);

TimeFormatter::Outputs LessThanSecondTimeFormatterPolicy::Apply(const TimeFormatter& formatter, double seconds,
                                                                TimeFormatter::Outputs all) {
    auto found = std::find_if(all.begin(), all.end(), [](auto& part) { return part.unit == Unit::Second; });
    if (seconds >= 1 || found == all.end()) return all;
    bool showsUnit = formatter.format != TimeFormatter::Mode::Number;
    string unit = showsUnit ? formatter.UnitText(Unit::Second, seconds) : string();
    return {{Unit::Second, Format(secondFormat, seconds, unit)}};
}
void LessThanSecondTimeFormatterPolicy::Describe(TypeBuilder<LessThanSecondTimeFormatterPolicy>& type) {
    type.Base<Component>().Field("secondFormat", &LessThanSecondTimeFormatterPolicy::secondFormat);
}
REGISTER_TYPE(LessThanSecondTimeFormatterPolicy);
} // namespace Tovan::UI::Common
