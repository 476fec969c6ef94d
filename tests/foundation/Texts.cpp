#include "engine/types/Format.h"
#include "engine/types/Letters.h"
#include "foundation/Extensions.h"
#include "foundation/Secured.h"
#include "foundation/StringUtils.h"
#include "foundation/TimeUtils.h"
#include "tests/support/TestWorld.h"

#include <gtest/gtest.h>

using namespace Tovan;
using Engine::Format, Engine::ToText, Engine::Value;

namespace {
struct TextTest : testing::Test {
    TestWorld test;
};
} // namespace
enum class Weather { Sun, Rain }; // no class has it as a field
constexpr std::pair<string_view, Weather> weatherNames[] = {{"Sun", Weather::Sun}, {"Rain", Weather::Rain}};
constexpr auto& Names(Weather) {
    return weatherNames;
}

TEST_F(TextTest, ValuesFollowTheirPattern) {
    struct Case {
        Value value;
        const char *pattern, *text;
    };
    const Case cases[] = {
        {1.25, "0.#", "1.3"},
        {1.24, "0.#", "1.2"},
        {-1.25, "0.#", "-1.3"},
        {-0.04, "0.#", "0"},
        {999.96, "0.#", "1000"},
        {0.96, "0.#", "1"},
        {0.004, "0.0", "0.0"},
        {2.675, "0.00", "2.68"}, // as it is written, not as it lies in memory
        {0.15f, "0.#", "0.2"},
        {7, "00", "07"},
        {-7, "00", "-07"},
        {1234567.8, "#,0", "1,234,568"},
        {std::int64_t(9007199254740993), "#,0", "9,007,199,254,740,993"},
        {0, "#,0", "0"},
        {12.5, "0.##k", "12.5k"},
        {0.5, ".##", ".5"},
        {3, "f2", "3.00"},
        {1e15, "0", "1000000000000000"},
        {0.1f, "R", "0.1"},
        {1 / 3., "R", "0.3333333333333333"},
        {5., "", "5"},
        {0.0001, "", "0.0001"},
        {0.00001, "", "1E-05"},
        {123456789012345., "", "123456789012345"},
        {1.5e20, "", "1.5E+20"},
        {INFINITY, "0.#", "∞"},
        {true, "", "True"},
        {Value(), "0", ""},
        {"{0}", "", "{0}"},
        {SecuredDouble(1234), "0.#", "1.2k"},
        {SecuredInt(1234), "#,0", "1,234"},
        {Weather::Rain, "", "Rain"},
    };
    for (auto& [value, pattern, text] : cases) EXPECT_EQ(ToText(value, pattern), text) << pattern;

    EXPECT_EQ(Format("{1:0.0} of {0} {{x}}", 3, 2.5), "2.5 of 3 {x}");
    for (const char* wrong : {"{1}", "{-1}", "{x}", "a } b", "a { b", "{}"})
        EXPECT_THROW(Format(wrong, 1), std::invalid_argument) << wrong;
    EXPECT_EQ(Engine::ParseNumber<double>("-1.5E3"), -1500);
    for (const char* wrong : {"", " 1", "1x", "1,5", "99999999999"})
        EXPECT_FALSE(Engine::ParseNumber<int>(wrong)) << wrong;
}

TEST_F(TextTest, LettersAreNotBytes) {
    EXPECT_EQ(Engine::LetterCount("größe"), 5);
    EXPECT_EQ(Engine::FirstLetters("größe", 3), "grö");
    EXPECT_EQ(Engine::LastLetters("größe", 2), "ße");
    EXPECT_EQ(Engine::LastLetters("größe", 9), "größe");
    EXPECT_EQ(Engine::ToUpper("élan, мир, ёж 1×÷"), "ÉLAN, МИР, ЁЖ 1×÷");
    EXPECT_EQ(Engine::ToLower("ÉLAN, МИР, ЁЖ"), "élan, мир, ёж");
    EXPECT_TRUE(Engine::ContainsIgnoringCase("Crème BRÛLÉE", "brûlée"));
    std::vector<std::string> names{"bee", "1st", "Ant", "_x", "ant2", "ant"};
    std::stable_sort(names.begin(), names.end(), [](auto& a, auto& b) { return Engine::CompareTexts(a, b) < 0; });
    EXPECT_EQ(names, (std::vector<std::string>{"_x", "1st", "Ant", "ant", "ant2", "bee"}));
}

TEST_F(TextTest, AmountsAreShort) {
    struct Case {
        std::int64_t amount;
        int decimals;
        const char *first, *second, *third;
    };
    const Case cases[] = {{999, 0, "999", "999", "999"},
                          {1'500, 0, "1,500", "1.5k", "1.5k"},
                          {12'340, 0, "12.34k", "12.34k", "12k"},
                          {150'000, 6, "150,000", "150,000", "150,000"},
                          {1'234'567, 0, "1234.6k", "1.235M", "1.2M"},
                          {5'000'000, 0, "5000k", "5M", "5M"},
                          {123'456'789, 0, "123.5M", "123.5M", "123M"},
                          {9'999'999'999, 0, "10B", "10B", "10B"},
                          {-150'000, 0, "-150,000", "-150,000", "-150,000"}};
    for (auto& [amount, decimals, first, second, third] : cases) {
        EXPECT_EQ(::StringUtils::GoldFormat(amount, decimals), first);
        EXPECT_EQ(::StringUtils::GoldFormat2(amount, decimals), second);
        EXPECT_EQ(::StringUtils::GoldFormat3(amount, decimals), third);
    }
    using Helper::StringUtils;
    EXPECT_EQ(StringUtils::ShortFormat(1234), "1.23K");
    EXPECT_EQ(StringUtils::ShortFormat(-1.5e6), "-1.5M");
    EXPECT_EQ(StringUtils::ShortFormat(1e15), "1a");
    EXPECT_EQ(StringUtils::ShortFormat("1050"), "1.05K");
    EXPECT_EQ(StringUtils::ShortFormat("-1999999"), "-1.99M");
    EXPECT_EQ(StringUtils::ShortFormat("1" + std::string(96, '0'), 2, "{0} {1}"), "1 ab");
}

TEST_F(TextTest, Names) {
    using Helper::StringUtils;
    EXPECT_EQ(::StringUtils::LimitLength("Größenwahn", 8), "Größe...");
    EXPECT_EQ(::StringUtils::LimitLength("Gold", 4), "Gold");
    EXPECT_EQ(::StringUtils::ToCamelCase("gOLD"), "Gold");
    EXPECT_EQ(::StringUtils::ToSnakeCase("PlayerLevelX"), "player_level_x");
    EXPECT_EQ(::StringUtils::ToSnakeCase("A"), "A");
    for (auto [number, text] :
         {std::pair(0, "0"), {1, "1st"}, {2, "2nd"}, {11, "11th"}, {13, "13th"}, {23, "23rd"}, {112, "112th"}})
        EXPECT_EQ(StringUtils::ToOrdinals(number), text);
    EXPECT_EQ(StringUtils::ToRoman(1994), "MCMXCIV");
    EXPECT_THROW(StringUtils::ToRoman(4000), std::out_of_range);
    EXPECT_EQ(StringUtils::LevenshteinDistance("kitten", "sitting"), 3);
    EXPECT_EQ(StringUtils::LevenshteinDistance("", "größe"), 5);
    EXPECT_EQ(StringUtils::FastHash("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
}

TEST_F(TextTest, Times) {
    struct Case {
        double seconds;
        const char *span, *full, *text, *big;
    };
    const Case cases[] = {{65, "01:05", "00:01:05", "0h 01m 05s", "0h 01m 05s"},
                          {3725.9, "01:02:05", "01:02:05", "1h 02m 05s", "1h 02m 05s"},
                          {90061, "1d 01:01:01", "1d 01:01:01", "1d 1h 01m 01s", "1d 1h"},
                          {-5, "00:-05", "00:00:-05", "0h 00m 00s", "0h 00m 00s"}};
    for (auto& [seconds, span, full, text, big] : cases) {
        EXPECT_EQ(TimeUtils::FormatTimeSpan(seconds), span);
        EXPECT_EQ(TimeUtils::FormatFullSimple(seconds), full);
        EXPECT_EQ(::StringUtils::ToTextTime(seconds, " "), text);
        EXPECT_EQ(::StringUtils::ToTextTimeBig(seconds, " "), big);
    }
    EXPECT_EQ(::StringUtils::ToTextTimeMini(3725), "62:05");
    double moment = 63'839'663'990; // 2024-01-01 less ten seconds
    EXPECT_EQ(TimeUtils::FormatFullFromEpoch(moment), "23:59:50 31/12/2023");
    auto date = TimeUtils::SecondsToTicks(moment);
    EXPECT_EQ(TimeUtils::DayOffset(date), 86390);
    EXPECT_EQ(TimeUtils::MinuteOffset(date), 50);
    test.clock.start = date;
    EXPECT_EQ(TimeUtils::TillMidnightTime(), 10);
}

TEST_F(TextTest, VectorsReadBackExactly) {
    Engine::Vec3 v(0.1f, -1e-20f, 12345.678f);
    EXPECT_EQ(Extensions::ToVector3(Extensions::ToSerializeString(v)), v);
    EXPECT_EQ(Extensions::ToSerializeString(Engine::Vec2(1, 0.5f)), "1|0.5");
    EXPECT_EQ(Extensions::ToVector3("1|2"), Engine::Vec3(0));
    EXPECT_EQ(Extensions::ToVector3("1|x|3|4"), Engine::Vec3(1, 0, 3));
}
