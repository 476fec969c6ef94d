#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// The game's compact texts.
struct StringUtils {
    // Amounts below 10 to the power of `decimals` are written out: 9,999.
    static std::string GoldFormat(std::int64_t n, int decimals = 0);  // 5000k, 12.34k
    static std::string GoldFormat2(std::int64_t n, int decimals = 0); // 5M, 12.34k
    static std::string GoldFormat3(std::int64_t n, int decimals = 0); // 5M, 12k

    static std::string LimitLength(std::string_view source, int maxLength);        // the last three are "..."
    static std::string ToCamelCase(std::string_view text);                         // "Gold"
    static std::string ToSnakeCase(std::string_view text);                         // "player_level"
    static std::string ToTextTime(double time, std::string_view connect = " ");    // 1d 1h 01m 01s, 0h 01m 05s
    static std::string ToTextTimeBig(double time, std::string_view connect = " "); // 1d 1h, 1h 02m 05s
    static std::string ToTextTimeMini(double time);                                // 62:05
};

namespace Tovan::Helper {
struct StringUtils {
    static std::string ToOrdinals(int i);   // 21st
    static std::string ToRoman(int number); // 0 to 3999
    static int LevenshteinDistance(std::string_view source, std::string_view target);
    static std::string FastHash(std::string_view text); // SHA-256, hexadecimal
    static std::string _HashSHA256(std::string_view text) { return FastHash(text); }
    static std::string ShortFormat(double d, int maxDecimal = 2, std::string_view format = "{0}{1}"); // 1.23K
    // Of a whole number of any length, in decimal digits; decimals are cut off, not rounded.
    static std::string ShortFormat(std::string_view big, int maxDecimal = 2, std::string_view format = "{0}{1}");
};
} // namespace Tovan::Helper
