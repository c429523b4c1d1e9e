/*
 * Holds text conversion to exact results: values, format strings, number styles of countries,
 * parsing, letter case, enum names and dates. Most tests are tables of input and wanted text,
 * compared in a loop, so a new case is usually one more row. Writing and parsing are checked
 * against each other where both exist, as with dates. The last test sets the time zone and the
 * clock for the whole process, and tests run after it see both.
 */
#include "runtime/core/Text.h"

#include <gtest/gtest.h>

#include "runtime/core/DateTime.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"

// BREEZE repeats the number of LIGHT and GALE_ ends in an underscore, because the naming rules in
// EnumTest depend on both.
enum class Wind { CALM = 0, LIGHT = 1, FRESH = 2, STRONG = 4, GALE_ = -1, BREEZE = 1 };
DESCRIBE_ENUM(Wind, CALM, LIGHT, FRESH, STRONG, GALE_, BREEZE)
enum class Flag : uint8_t { WHITE = 0, ROGER = 200 };
DESCRIBE_ENUM(Flag, WHITE, ROGER)

namespace {

TEST(TextTest, ValuesHaveOneForm) {
    EXPECT_EQ(ToText(true), "True");
    EXPECT_EQ(ToText(0.1f), "0.1");
    EXPECT_EQ(ToText(0.00001f), "1E-05");
    // Floats keep seven significant digits, so 12345678 is rounded to 1.234568E+07.
    EXPECT_EQ(ToText(12345678.f), "1.234568E+07");
    // The sum is 0.30000000000000004 as a double, so the last digits must be dropped.
    EXPECT_EQ(ToText(0.1 + 0.2), "0.3");
    EXPECT_EQ(ToText(-HUGE_VAL), "-Infinity");
    EXPECT_EQ(ToText(Vec3{1, 2.5f, -3}), "(1.00, 2.50, -3.00)");
    EXPECT_EQ(ToText(Wind::FRESH), "FRESH");
}

TEST(TextTest, FormatsFillTheirPlaceholders) {
    // Halves round away from zero: -1234.25 gives -1,234.3 and 7.5 gives 08. 0.285f is stored
    // slightly below 0.285 and still gives 0.29, so rounding starts from the decimal digits. -0.4
    // loses its sign with its digits. INT64_MAX would end in 808 if it went through a double. A
    // placeholder that cannot be filled stays as written, and of two opening braces the first
    // stays as text.
    const std::vector<std::pair<std::string, std::string>> cases = {
        {Format("{0} of {1}", 3, "ships"), "3 of ships"},
        {Format("{0:N0}", 1234567), "1,234,567"},
        {Format("{0:n1}", -1234.25), "-1,234.3"},
        {Format("{0:0.00}", 0.285f), "0.29"},
        {Format("{0:00}:{1:00}", 5, 7.5), "05:08"},
        {Format("{0:0}", -0.4), "0"},
        {Format("{0:N0}", INT64_MAX), "9,223,372,036,854,775,807"},
        {Format("{1} {0", 1), "{1} {0"},
        {Format("{x} {{0}", 1), "{x} {1"},
        {Format("{0:potato}", 1), "{0:potato}"},
        {Format("{0:0.##} {1:0.##} {2:0.0#}", 1.5, 2, 3.0), "1.5 2 3.0"},
        {Format("{0:D2}:{1:D2} {2:D}", 7, 123, -4), "07:123 -4"},
        {FormatWith({",", ".", "−"}, "{0:N1}", std::vector<FormatArgument>{-1234.5}), "−1.234,5"},
    };
    for (const auto& [actual, wanted] : cases) EXPECT_EQ(actual, wanted);
}

TEST(TextTest, CountriesWriteNumbersTheirWay) {
    // Hindi groups the last three digits and then pairs. Swedish has its own minus sign where
    // Czech keeps the hyphen, and Arabic puts a direction mark in front. A language without a
    // country is accepted too.
    const std::pair<const char*, const char*> cases[] = {
        {"en-US", "-1,234,567.5"},           {"de-DE", "-1.234.567,5"},        {"hi-IN", "-12,34,567.5"},
        {"sv-SE", "−1\u00A0234\u00A0567,5"}, {"cs", "-1\u00A0234\u00A0567,5"}, {"ar", "\u200E-1,234,567.5"},
    };
    for (const auto& [culture, text] : cases)
        EXPECT_EQ(Format(NumberFormat::OfCulture(culture).value(), "{0:N1}", -1234567.5), text) << culture;
    for (const char* unknown : {"", "xx-YY", "EN_UK"}) EXPECT_FALSE(NumberFormat::OfCulture(unknown)) << unknown;
}

TEST(TextTest, ParsingTakesAllOrNothing) {
    EXPECT_EQ(TryParse<int32_t>(" -12 "), -12);
    EXPECT_EQ(TryParse<int32_t>("+12"), 12);
    EXPECT_EQ(TryParse<bool>("tRUE"), true);
    EXPECT_EQ(TryParse<float>("1E-05"), 0.00001f);
    // 2147483648 is one more than an int32_t holds and must be refused, not wrapped.
    for (const char* bad : {"", "1,000", "12a", "2147483648", "1.5", "+-1"})
        EXPECT_EQ(TryParse<int32_t>(bad), std::nullopt) << bad;
    // Six digits leave the fourth component at 1.
    EXPECT_EQ(TryParse<Colour>("#ff0000"), (Colour{1, 0, 0, 1}));
    EXPECT_EQ(TryParse<Colour>("#ff00"), std::nullopt);
}

TEST(TextTest, LettersOfAllLanguagesChangeTheirCase) {
    // One letter can become two, so the result may be longer than the input.
    EXPECT_EQ(Upper("straße é я"), "STRASSE É Я");
    // Greek capitals lose their accent, and the Turkish i keeps its dot only when the language is
    // given.
    EXPECT_EQ(Upper("Κόμης", "el-GR") + Upper(" mucit", "tr-TR") + Upper(" mucit"), "ΚΟΜΗΣ MUCİT MUCIT");
    EXPECT_EQ(Lower("ÉCOLE"), "école");
    EXPECT_TRUE(SameIgnoringCase("ÉCOLE", "école"));
    EXPECT_FALSE(SameIgnoringCase("a", "ab"));
}

TEST(EnumTest, OfBytesAreNamedUpToTheGreatest) {
    // 200 read as a signed byte would be -56 and match no entry.
    Flag flag = Flag::ROGER;
    const Type& type = TypeOf<Flag>();
    EXPECT_EQ(EnumName(type.Entries(), EnumNumber({&type, &flag})), "ROGER");
}

TEST(EnumTest, NamesAndValues) {
    // Of two names for one number the first declared wins, and Values lists that number once.
    EXPECT_EQ(Enum<Wind>::Name(Wind::BREEZE), "LIGHT");
    EXPECT_EQ(Enum<Wind>::Name(Wind(9)), "9");
    EXPECT_EQ(Enum<Wind>::Name(Wind::GALE_), "GALE");
    // 2 and 4 join to 6, a value without a name of its own.
    EXPECT_EQ(Enum<Wind>::Parse("FRESH, STRONG"), Wind(6));
    EXPECT_EQ(Enum<Wind>::Parse("4"), Wind::STRONG);
    EXPECT_EQ(Enum<Wind>::Parse("fresh"), std::nullopt);
    EXPECT_EQ(Enum<Wind>::Parse("fresh", true), Wind::FRESH);
    EXPECT_EQ(Enum<Wind>::Values(), (std::vector{Wind::CALM, Wind::LIGHT, Wind::FRESH, Wind::STRONG, Wind::GALE_}));
}

TEST(DateTimeTest, PatternsGoBothWays) {
    const DateTime time(2026, 12, 22, 7, 5, 9);
    const std::vector<std::pair<std::string, std::string>> cases = {
        {"MM/dd/yyyy HH:mm:ss", "12/22/2026 07:05:09"},
        {"ddd, dd MMM yyyy HH:mm:ss 'GMT'", "Tue, 22 Dec 2026 07:05:09 GMT"},
    };
    for (const auto& [pattern, text] : cases) {
        EXPECT_EQ(ToText(time, pattern), text);
        EXPECT_EQ(ParseDateTime(text, pattern), time);
        // Text left over after the pattern makes the whole parse fail.
        EXPECT_EQ(ParseDateTime(text + "x", pattern), std::nullopt);
    }
    EXPECT_EQ(ParseDateTime("12/22/2026", "MM/dd/yyyy"), time.Date());
    // A day that the month lacks, a single digit where two are wanted, and an hour past the day's
    // end are all refused.
    for (const char* bad : {"02/30/2026 00:00:00", "1/2/2026 00:00:00", "12/22/2026 25:00:00", ""})
        EXPECT_EQ(ParseDateTime(bad), std::nullopt) << bad;
}

TEST(DateTimeTest, SpansShowTheirPartsOnly) {
    // 75 minutes are 1:15:00, and the hour is dropped because the pattern does not ask for it.
    EXPECT_EQ(ToText(TimeSpan::FromMinutes(75), "mm\\:ss"), "15:00");
    EXPECT_EQ(ToText(TimeSpan::FromSeconds(65), "m\\:ss"), "1:05");
}

TEST(DateTimeTest, ReckoningStopsAtBothEnds) {
    setenv("TZ", "America/New_York", 1);
    // New York lies behind UTC, so the earliest time would slip before year 1 if it were not held
    // there.
    EXPECT_EQ(DateTime().ToLocal().Year(), 1);
    EXPECT_EQ(DateTime() - TimeSpan::FromDays(1), DateTime());
    EXPECT_EQ((DateTime(9999, 12, 31) + TimeSpan::FromDays(5)).Year(), 9999);
    const DateTime summer(2026, 7, 1, 12);
    // Summer time puts New York four hours behind UTC, so 12 becomes 8.
    EXPECT_EQ(summer.ToLocal(), DateTime(2026, 7, 1, 8));
    EXPECT_EQ(summer.ToLocal().ToUtc(), summer);
    EXPECT_EQ(DateTime(2024, 12, 31).DayOfYear(), 366);
    EXPECT_EQ(DateTime(2026, 12, 20).DayOfWeek(), 0);
    EXPECT_EQ(DateTime::FromUnixSeconds(0), DateTime(1970, 1, 1));
    Clock::Set(summer);
    EXPECT_EQ(DateTime::UtcNow(), summer);
}

}  // namespace
