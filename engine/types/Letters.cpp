#include "engine/types/Letters.h"

#include <algorithm>
#include <cctype>

namespace Engine {
static bool BeginsLetter(char byte) {
    return (byte & 0xC0) != 0x80;
}
int LetterCount(std::string_view text) {
    return int(std::count_if(text.begin(), text.end(), BeginsLetter));
}
std::string_view FirstLetters(std::string_view text, int count) {
    for (std::size_t i = 0; i < text.size(); ++i)
        if (BeginsLetter(text[i]) && count-- <= 0) return text.substr(0, i);
    return text;
}
std::string_view LastLetters(std::string_view text, int count) {
    return text.substr(FirstLetters(text, LetterCount(text) - count).size());
}

// Letters of two bytes whose small form lies a fixed way behind the large one.
struct LetterRange {
    int first, last, way;
};
static constexpr LetterRange letterRanges[] = {{0xC0, 0xD6, 32},   {0xD8, 0xDE, 32},   {0x391, 0x3A1, 32},
                                               {0x3A3, 0x3AB, 32}, {0x400, 0x40F, 80}, {0x410, 0x42F, 32}};
static std::string Recased(std::string_view text, bool up) {
    std::string result(text);
    for (std::size_t i = 0; i < result.size(); ++i) {
        auto byte = std::uint8_t(result[i]);
        if (byte < 0x80) {
            bool changes = up ? byte >= 'a' && byte <= 'z' : byte >= 'A' && byte <= 'Z';
            if (changes) result[i] = char(byte ^ 0x20);
        } else if ((byte & 0xE0) == 0xC0 && i + 1 < result.size()) {
            int code = (byte & 0x1F) << 6 | (result[i + 1] & 0x3F);
            for (auto [first, last, way] : letterRanges) {
                int large = up ? code - way : code;
                if (large < first || large > last) continue;
                code = up ? large : large + way;
                break;
            }
            result[i] = char(0xC0 | code >> 6);
            result[++i] = char(0x80 | (code & 0x3F));
        }
    }
    return result;
}
std::string ToLower(std::string_view text) {
    return Recased(text, false);
}
std::string ToUpper(std::string_view text) {
    return Recased(text, true);
}
bool ContainsIgnoringCase(std::string_view text, std::string_view part) {
    return ToLower(text).find(ToLower(part)) != std::string::npos;
}

static int ListRank(char byte) {
    auto code = std::uint8_t(byte);
    int kind = code >= 0x80 || std::isalpha(code) ? 2 : std::isdigit(code) ? 1 : 0;
    return kind << 8 | code;
}
int CompareTexts(std::string_view a, std::string_view b) {
    std::string left = ToLower(a), right = ToLower(b);
    auto before = [](char x, char y) { return ListRank(x) < ListRank(y); };
    if (std::lexicographical_compare(left.begin(), left.end(), right.begin(), right.end(), before)) return -1;
    return left == right ? 0 : 1;
}
} // namespace Engine
