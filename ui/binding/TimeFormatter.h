#pragma once
#include "engine/types/EnumNames.h"
#include "foundation/Secured.h"
#include "ui/binding/DataConverter.h"
#include "ui/binding/Members.h"

namespace Tovan {
struct ITimeFormatterPolicy;

// Writes a number of seconds as days, hours, minutes and seconds.
class TimeFormatter : public Component {
public:
    enum class Mode { Number, CompactUnit, VerboseUnit };
    enum class ComponentUnit { None = -1, Day, Hour, Minute, Second };
    struct Part { // of the text: argument 0 of its format is the number, 1 the unit
        bool visible = true, nonZero = false;
        string format = "{0:00}";
        static void Describe(TypeBuilder<Part>& type);
    };
    struct ComponentOutput {
        ComponentUnit unit;
        string output;
    };
    using Outputs = vector<ComponentOutput>;
    Mode format = Mode::Number;
    string separator = ":";
    bool total = false; // each part shows the whole time in its own unit
    DataConverter converter;
    MemberSelector target;
    Ref<ITimeFormatterPolicy> policy;
    Part day, hour, minute, second;

    string Format(double seconds) const;
    string UnitText(ComponentUnit unit, double value) const;
    void SetRemaining(double seconds);
    void SetRemainingFloat(float seconds) { SetRemaining(seconds); }
    void SetRemainingSecured(SecuredDouble seconds) { SetRemaining(seconds); }

    void OnCreate() override;
    static void Describe(TypeBuilder<TimeFormatter>& type);
};
constexpr auto& Names(TimeFormatter::Mode) {
    return Engine::namesBetween<TimeFormatter::Mode::Number, TimeFormatter::Mode::VerboseUnit>;
}

struct ITimeFormatterPolicy { // chooses the parts to show
    virtual ~ITimeFormatterPolicy() = default;
    virtual TimeFormatter::Outputs Apply(const TimeFormatter& formatter, double seconds,
                                         TimeFormatter::Outputs all) = 0;
};
} // namespace Tovan

namespace Tovan::UI::Common {
class EventDurationTimeFormatterPolicy : public Component, public ITimeFormatterPolicy { // the two largest parts
public:
    TimeFormatter::Outputs Apply(const TimeFormatter& formatter, double seconds, TimeFormatter::Outputs all) override;
    static void Describe(TypeBuilder<EventDurationTimeFormatterPolicy>& type) { type.Base<Component>(); }
};
class LessThanSecondTimeFormatterPolicy : public Component, public ITimeFormatterPolicy { // fractions below a second
public:
    string secondFormat = "{0:00}{1}";
    TimeFormatter::Outputs Apply(const TimeFormatter& formatter, double seconds, TimeFormatter::Outputs all) override;
    static void Describe(TypeBuilder<LessThanSecondTimeFormatterPolicy>& type);
};
} // namespace Tovan::UI::Common
