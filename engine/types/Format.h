#pragma once
#include <optional>

#include "engine/types/TypeRecord.h"

namespace Engine {
// Texts with places for values, as designers write them: {0}, {0:pattern}, {{ and }}. The same on every thread and
// whatever the locale: "." before decimals, "," between groups. A missing argument or a lone brace is an exception:
// whoever takes a designer's format catches it and shows the raw text.
string Format(string_view format, span<const Value> arguments);
template <class... Arguments> string Format(string_view format, const Arguments&... arguments) {
    std::array<Value, sizeof...(Arguments)> values{Value(arguments)...};
    return Format(format, span<const Value>(values));
}

// One value alone. Patterns of numbers: 0, 00, 0.0, 0.#, #,0 with letters around them, rounded half away from zero as
// a reader would; F and f2 are 0.00; R, like no pattern, is the shortest text that reads back. Types with a
// ToString(pattern) write themselves.
string ToText(const Value& value, string_view pattern = {});
string FormatDate(std::int64_t ticks, string_view pattern); // HH:mm:ss dd/MM/yyyy

// The whole text as an int, int64, float or double; none when it is no number, or none that fits.
template <class Number> std::optional<Number> ParseNumber(string_view text);
} // namespace Engine
