#include "foundation/StringUtils.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>
#include <span>

#include "engine/types/Format.h"
#include "engine/types/Letters.h"
#include "platform/Crypto.h"

using Engine::Format, Engine::FirstLetters, Engine::LetterCount;
using std::string, std::string_view, std::int64_t;

// ---- amounts ----
struct GoldStep {
    int64_t from;
    double divisor;
    const char* pattern;
};
static string CompactGold(int64_t n, int decimals, std::span<const GoldStep> steps) {
    bool isSmall = n < 0 || (decimals > 0 && double(n) < std::pow(10, decimals));
    auto step = std::find_if(steps.begin(), steps.end(), [n](const GoldStep& known) { return n >= known.from; });
    if (isSmall || step == steps.end()) return Engine::ToText(n, "#,0");
    return Engine::ToText(double(n) / step->divisor, step->pattern);
}
string StringUtils::GoldFormat(int64_t n, int decimals) {
    static constexpr GoldStep steps[] = {{1'000'000'000, 1e9, "0.##B"},
                                         {100'000'000, 1e6, "0.#M"},
                                         {10'000'000, 1e6, "0.##M"},
                                         {100'000, 1e3, "0.#k"},
                                         {10'000, 1e3, "0.##k"}};
    return CompactGold(n, decimals, steps);
}
string StringUtils::GoldFormat2(int64_t n, int decimals) {
    static constexpr GoldStep steps[] = {{1'000'000'000, 1e9, "0.##B"}, {100'000'000, 1e6, "0.#M"},
                                         {10'000'000, 1e6, "0.##M"},    {1'000'000, 1e6, "0.###M"},
                                         {100'000, 1e3, "0.#k"},        {10'000, 1e3, "0.##k"},
                                         {1'000, 1e3, "0.###k"}};
    return CompactGold(n, decimals, steps);
}
string StringUtils::GoldFormat3(int64_t n, int decimals) {
    static constexpr GoldStep steps[] = {{10'000'000'000, 1e9, "0B"}, {1'000'000'000, 1e9, "0.#B"},
                                         {10'000'000, 1e6, "0M"},     {1'000'000, 1e6, "0.#M"},
                                         {10'000, 1e3, "0k"},         {1'000, 1e3, "0.#k"}};
    return CompactGold(n, decimals, steps);
}

// ---- names ----
string StringUtils::LimitLength(string_view source, int maxLength) {
    if (LetterCount(source) <= maxLength) return string(source);
    if (maxLength < 3) throw std::out_of_range("no room for \"...\"");
    return string(FirstLetters(source, maxLength - 3)) + "...";
}
string StringUtils::ToCamelCase(string_view text) {
    string_view first = LetterCount(text) < 2 ? string_view() : FirstLetters(text, 1);
    return Engine::ToUpper(first) + Engine::ToLower(text.substr(first.size()));
}
string StringUtils::ToSnakeCase(string_view text) {
    if (LetterCount(text) < 2) return string(text);
    string result = Engine::ToLower(FirstLetters(text, 1));
    for (text.remove_prefix(result.size()); !text.empty();) {
        string_view letter = FirstLetters(text, 1);
        string small = Engine::ToLower(letter);
        result += (small == letter ? "" : "_") + small;
        text.remove_prefix(letter.size());
    }
    return result;
}

// ---- countdowns ----
struct TimeParts {
    int64_t days, hours, minutes, seconds;
    explicit TimeParts(double time) {
        auto whole = int64_t(std::clamp(std::floor(time), 0., 1e15)); // nothing is left of a time that is over
        days = whole / 86400, hours = whole / 3600 % 24, minutes = whole / 60 % 60, seconds = whole % 60;
    }
};
string StringUtils::ToTextTime(double time, string_view connect) {
    TimeParts parts(time);
    string days = parts.days > 0 ? Format("{0}d{1}", parts.days, connect) : "";
    return days + Format("{0}h{3}{1:00}m{3}{2:00}s", parts.hours, parts.minutes, parts.seconds, connect);
}
string StringUtils::ToTextTimeBig(double time, string_view connect) {
    TimeParts parts(time);
    return parts.days > 0 ? Format("{0}d{2}{1}h", parts.days, parts.hours, connect) : ToTextTime(time, connect);
}
string StringUtils::ToTextTimeMini(double time) {
    TimeParts parts(time);
    return Format("{0:00}:{1:00}", (parts.days * 24 + parts.hours) * 60 + parts.minutes, parts.seconds);
}

namespace Tovan::Helper {
string StringUtils::ToOrdinals(int i) {
    static constexpr const char* endings[] = {"th", "st", "nd", "rd"};
    if (i <= 0) return std::to_string(i);
    bool isTeen = i % 100 / 10 == 1;
    return std::to_string(i) + endings[isTeen || i % 10 > 3 ? 0 : i % 10];
}
string StringUtils::ToRoman(int number) {
    if (number < 0 || number > 3999) throw std::out_of_range("insert value betwheen 1 and 3999");
    static constexpr std::pair<int, const char*> numerals[] = {
        {1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"}, {90, "XC"}, {50, "L"},
        {40, "XL"},  {10, "X"},   {9, "IX"},  {5, "V"},    {4, "IV"},  {1, "I"}};
    string text;
    for (auto [value, numeral] : numerals)
        for (; number >= value; number -= value) text += numeral;
    return text;
}

static std::u32string LettersOf(string_view text) {
    std::u32string letters;
    for (; !text.empty(); text.remove_prefix(FirstLetters(text, 1).size())) {
        char32_t letter = 0;
        for (char byte : FirstLetters(text, 1)) letter = letter << 8 | std::uint8_t(byte);
        letters += letter;
    }
    return letters;
}
int StringUtils::LevenshteinDistance(string_view source, string_view target) {
    std::u32string from = LettersOf(source), to = LettersOf(target);
    std::vector<int> row(to.size() + 1); // distances of what was read of `from` to each beginning of `to`
    std::iota(row.begin(), row.end(), 0);
    for (std::size_t i = 0; i < from.size(); ++i) {
        int diagonal = std::exchange(row[0], int(i) + 1);
        for (std::size_t j = 0; j < to.size(); ++j) {
            int replaced = diagonal + (from[i] != to[j]);
            diagonal = row[j + 1];
            row[j + 1] = std::min({replaced, diagonal + 1, row[j] + 1});
        }
    }
    return row.back();
}

string StringUtils::FastHash(string_view text) {
    return Platform::ToHex(Platform::Sha256(Platform::AsBytes(text)));
}

// Nothing, K, M, B, T, a to z, aa, ab ...
static string ThousandsSuffix(int thousands) {
    if (thousands < 5)
        return string(string_view("KMBT").substr(std::size_t(std::max(thousands - 1, 0)), thousands > 0));
    string suffix;
    for (int rest = thousands - 5; rest >= 0; rest = rest / 26 - 1) suffix.insert(0, 1, char('a' + rest % 26));
    return suffix;
}
string StringUtils::ShortFormat(double d, int maxDecimal, string_view format) {
    if (!std::isfinite(d)) return Engine::ToText(d);
    double size = std::abs(d), scale = std::pow(10, maxDecimal);
    int thousands = 0;
    for (; size >= 1000; size /= 1000) ++thousands;
    return Format(format, std::copysign(std::nearbyint(size * scale) / scale, d), ThousandsSuffix(thousands));
}
string StringUtils::ShortFormat(string_view big, int maxDecimal, string_view format) {
    string_view sign = big.substr(0, big.starts_with('-'));
    big.remove_prefix(sign.size());
    big.remove_prefix(std::min(big.find_first_not_of('0'), big.size()));
    if (big.empty()) return Format(format, "0", "");
    std::size_t thousands = (big.size() - 1) / 3, whole = big.size() - thousands * 3;
    string number = string(sign) + string(big.substr(0, whole));
    string_view decimals = big.substr(whole, std::size_t(std::max(maxDecimal, 0)));
    decimals = decimals.substr(0, decimals.find_last_not_of('0') + 1);
    if (!decimals.empty()) number += "." + string(decimals);
    return Format(format, number, ThousandsSuffix(int(thousands)));
}
} // namespace Tovan::Helper
