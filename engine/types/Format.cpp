#include "engine/types/Format.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/objects/Time.h"

namespace Engine {
namespace {
// A number as a reader sees it: 0.digits times 10 to the power of point.
struct Decimal {
    bool isNegative = false;
    string digits;
    int point = 0;

    explicit Decimal(std::int64_t number) : isNegative(number < 0), digits(std::to_string(number)) {
        digits.erase(0, isNegative);
        point = int(digits.size());
    }
    Decimal(double number, int significantDigits) : isNegative(number < 0) {
        char text[40];
        char* end = std::to_chars(text, text + sizeof text, std::abs(number), std::chars_format::scientific,
                                  significantDigits - 1)
                        .ptr;
        char* mark = std::find(text, end, 'e');
        digits.assign(text, mark);
        digits.erase(1, 1); // the point
        std::from_chars(mark + (mark[1] == '+' ? 2 : 1), end, point);
        ++point;
    }
    char At(int place) const { // of the digit before (0, 1 ...) or behind (-1, -2 ...) the point
        int i = point - 1 - place;
        return i >= 0 && i < int(digits.size()) ? digits[std::size_t(i)] : '0';
    }
    bool IsZero() const { return digits.find_first_not_of('0') == string::npos; }
    void RoundTo(int decimals) { // half away from zero
        int kept = point + decimals;
        if (kept >= int(digits.size())) return;
        bool up = kept >= 0 && digits[std::size_t(kept)] >= '5';
        digits.resize(std::size_t(std::max(kept, 0)));
        if (!up) return;
        auto last = digits.find_last_not_of('9');
        if (last == string::npos) { // 99 becomes 100
            digits.assign(digits.size() + 1, '0');
            digits[0] = '1';
            ++point;
        } else {
            ++digits[last];
            std::fill(digits.begin() + std::ptrdiff_t(last) + 1, digits.end(), '0');
        }
    }
};

// "0.##k": letters, the least and most digits, letters.
struct NumberPattern {
    string_view before, after;
    int leastWhole = 0, leastDecimals = 0, mostDecimals = 0;
    bool hasGroups = false, hasPlaces = false;

    explicit NumberPattern(string_view text) {
        auto first = text.find_first_of("0#"), last = text.find_last_of("0#");
        hasPlaces = first != text.npos;
        before = text;
        if (!hasPlaces) return;
        if (first > 0 && text[first - 1] == '.') --first;
        before = text.substr(0, first);
        after = text.substr(last + 1);
        bool isBehindPoint = false;
        for (char c : text.substr(first, last + 1 - first)) {
            if (c == '.')
                isBehindPoint = true;
            else if (c == ',')
                hasGroups = true;
            else if (isBehindPoint) {
                ++mostDecimals;
                if (c == '0') leastDecimals = mostDecimals;
            } else if (c == '0' || leastWhole > 0)
                ++leastWhole;
        }
    }
    string Write(Decimal number) const {
        if (!hasPlaces) return string(before);
        number.RoundTo(mostDecimals);
        string text = number.isNegative && !number.IsZero() ? "-" : "";
        text += before;
        for (int place = std::max(number.IsZero() ? 0 : number.point, leastWhole) - 1; place >= 0; --place) {
            text += number.At(place);
            if (hasGroups && place > 0 && place % 3 == 0) text += ',';
        }
        string decimals;
        for (int place = 1; place <= mostDecimals; ++place) decimals += number.At(-place);
        while (int(decimals.size()) > leastDecimals && decimals.back() == '0') decimals.pop_back();
        if (!decimals.empty()) text += "." + decimals;
        return text.append(after);
    }
};

bool IsPlain(string_view pattern) {
    return pattern.empty() || pattern == "R";
}
template <class Real> string ShortestText(Real number) {
    if (std::isnan(number)) return "NaN";
    if (std::isinf(number)) return number > 0 ? "∞" : "-∞";
    if (number == 0) return "0";
    char text[400];
    auto write = [&](std::chars_format form) { return std::to_chars(text, text + sizeof text, number, form).ptr; };
    string exact(text, write(std::chars_format::scientific));
    auto mark = exact.find('e');
    int power = std::atoi(exact.c_str() + mark + 1);
    if (power >= -4 && power < 15) return {text, write(std::chars_format::fixed)};
    exact[mark] = 'E';
    return exact;
}
template <class Real> string RealText(Real number, string_view pattern) {
    if (IsPlain(pattern) || !std::isfinite(number)) return ShortestText(number);
    return NumberPattern(pattern).Write({double(number), std::numeric_limits<Real>::digits10 + (sizeof(Real) == 4)});
}
string WholeText(std::int64_t number, string_view pattern) {
    return IsPlain(pattern) ? std::to_string(number) : NumberPattern(pattern).Write(Decimal(number));
}
string EnumText(const TypeRecord& type, const Value& value) {
    std::int64_t number = type.toNumber(type.inside(value));
    for (auto& [name, known] : type.enumNames)
        if (known == number) return string(name);
    return std::to_string(number);
}
template <class V> string VectorText(const V& v, string_view pattern) {
    string text = "(" + ToText(v[0], pattern);
    for (int i = 1; i < V::length(); ++i) text += ", " + ToText(v[i], pattern);
    return text + ")";
}
template <class... Whole> std::optional<std::int64_t> AnyWhole(const Value& value) {
    std::optional<std::int64_t> number;
    ((value.If<Whole>() && (number = std::int64_t(*value.If<Whole>()))), ...);
    return number;
}
} // namespace

string ToText(const Value& value, string_view pattern) {
    if (value.IsNone()) return {};
    if (auto* text = value.If<string>()) return *text;
    if (auto* flag = value.If<bool>()) return *flag ? "True" : "False";
    if (auto* letter = value.If<char>()) return string(1, *letter);
    if (pattern == "F" || pattern == "f2" || pattern == "F2") pattern = "0.00";
    if (auto* number = value.If<float>()) return RealText(*number, pattern);
    if (auto* number = value.If<double>()) return RealText(*number, pattern);
    if (auto number = AnyWhole<int, std::int64_t, std::uint32_t, std::uint64_t, std::int16_t, std::uint16_t,
                               std::int8_t, std::uint8_t, long long, unsigned long long>(value))
        return WholeText(*number, pattern);
    if (auto* vector = value.If<Vec2>()) return VectorText(*vector, pattern);
    if (auto* vector = value.If<Vec3>()) return VectorText(*vector, pattern);
    if (auto* vector = value.If<Vec4>()) return VectorText(*vector, pattern);
    if (auto* reference = value.If<Ref<Object>>()) return *reference ? (*reference)->ToText() : string();
    const TypeRecord* type = value.Type();
    if (type && type->toText) return type->toText(value, pattern);
    if (type && type->shape == TypeRecord::Enum) return EnumText(*type, value);
    return type ? type->fullName : string();
}

string Format(string_view format, span<const Value> arguments) {
    auto fail = [format](const char* what) { throw std::invalid_argument(what + (" in \"" + string(format) + "\"")); };
    string text;
    for (std::size_t i = 0; i < format.size(); ++i) {
        char c = format[i];
        if (c != '{' && c != '}') {
            text += c;
        } else if (format.substr(i + 1, 1) == format.substr(i, 1)) { // doubled: a brace of the text
            text += c;
            ++i;
        } else {
            auto end = format.find('}', i);
            if (c == '}' || end == format.npos) fail("a lone brace");
            string_view place = format.substr(i + 1, end - i - 1);
            auto colon = std::min(place.find(':'), place.size());
            auto index = ParseNumber<int>(place.substr(0, colon));
            if (!index || *index < 0 || *index >= int(arguments.size())) fail("no value for a place");
            text += ToText(arguments[std::size_t(*index)], place.substr(std::min(colon + 1, place.size())));
            i = end;
        }
    }
    return text;
}

string FormatDate(std::int64_t ticks, string_view pattern) {
    std::tm date = Time::Calendar(ticks);
    const std::pair<string_view, int> fields[] = {{"yyyy", date.tm_year + 1900}, {"MM", date.tm_mon + 1},
                                                  {"dd", date.tm_mday},          {"HH", date.tm_hour},
                                                  {"mm", date.tm_min},           {"ss", date.tm_sec}};
    string text;
    while (!pattern.empty()) {
        auto field = std::find_if(std::begin(fields), std::end(fields),
                                  [pattern](auto& known) { return pattern.starts_with(known.first); });
        bool isField = field != std::end(fields);
        text += isField ? WholeText(field->second, string(field->first.size(), '0')) : string(1, pattern[0]);
        pattern.remove_prefix(isField ? field->first.size() : 1);
    }
    return text;
}

template <class Number> std::optional<Number> ParseNumber(string_view text) {
    Number number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (text.empty() || error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}
template std::optional<int> ParseNumber(string_view);
template std::optional<std::int64_t> ParseNumber(string_view);
template std::optional<float> ParseNumber(string_view);
template std::optional<double> ParseNumber(string_view);
} // namespace Engine
