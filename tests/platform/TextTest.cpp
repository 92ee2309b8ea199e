/*
 * Checks number and date formatting, parsing, rounding, letter case and Base64 against literal
 * inputs and expected results. The functions are called directly; the one state that is set is the
 * current culture, which local formatting follows and plain formatting ignores. Parsing and
 * decoding yield an empty result for wrong input, so failures are checked as values.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "platform/math/Rounding.h"
#include "platform/text/Base64.h"
#include "platform/text/Format.h"
#include "platform/text/Letters.h"
#include "platform/text/Parse.h"
#include "platform/time/DateTime.h"

using namespace std::string_literals;

TEST(NumberFormat, Patterns) {
    struct Case {
        AnyNumber number;
        const char* pattern;
        const char* text;
    };
    // Halves go away from zero, so 2.5 gives 3 and -2.5 gives -3, and a rounded zero loses its
    // minus. F rounds the stored binary value: 1.005 lies just below its decimal text and becomes
    // 1.00. The pattern 0.00 rounds the decimal digits and gives 1.01.
    const Case cases[] = {
        {0.5, "F0", "1"},
        {2.5, "F0", "3"},
        {-2.5, "F0", "-3"},
        {-0.4, "F0", "0"},
        {2.4999999999999996, "F0", "2"},
        {0.125, "F2", "0.13"},
        {1.005, "F2", "1.00"},
        {1.005, "0.00", "1.01"},
        {0.1f, "F3", "0.100"},
        {2.675f, "0.00", "2.68"},
        {9.995, "0.##", "10"},
        {1e21, "F1", "1000000000000000000000.0"},
        {1234.5, "F", "1234.50"},
        {1234567.5, "N0", "1,234,568"},
        {-123456, "N0", "-123,456"},
        {1234, "N1", "1,234.0"},
        {7, "D2", "07"},
        {-7, "D2", "-07"},
        {123, "D2", "123"},
        {std::numeric_limits<int64_t>::min(), "D2", "-9223372036854775808"},
        {0, "0.##", "0"},
        {0, "#.##", ""},
        {0.5, "#.##", ".5"},
        {1.5, "0.##", "1.5"},
        {1.25, "0.0", "1.3"},
        {12, "0.", "12"},
        {0.04, "0.#", "0"},
        {5, "00", "05"},
        {0, "#,##0", "0"},
        {1234567, "#,##0", "1,234,567"},
        {999.5f, "#,##0", "1,000"},
        {0.12345, "0.00%", "12.35%"},
        {0.125, "P1", "12.5%"},
        {-3.25, "0.0 km", "-3.3 km"},
        {100, "0.0", "100.0"},
        {0.000001, "0.##", "0"},
    };
    for (const Case& expected : cases) {
        EXPECT_EQ(ToText(expected.number, expected.pattern), expected.text) << expected.pattern;
    }
}

TEST(NumberFormat, ShortestTextReadsBackAsTheSameNumber) {
    const std::pair<AnyNumber, const char*> cases[] = {
        {1.0f, "1"},
        {0.1f, "0.1"},
        {-0.0, "0"},
        {400, "400"},
        {16777216.0f, "16777216"},
        {1e14, "100000000000000"},
        {1.5e15, "1.5E+15"},
        {0.00001, "0.00001"},
        {1e-7, "1E-07"},
        {1e100, "1E+100"},
        {NAN, "NaN"},
        {-INFINITY, "-Infinity"},
    };
    for (const auto& [number, text] : cases) EXPECT_EQ(ToText(number), text);
    for (float value : {0.1f, 1 / 3.0f, 1.17549435e-38f, 3.4028235e38f, 123456789.0f}) {
        EXPECT_EQ(Parse<float>(ToText(value)), value);
        // Widening keeps the value but needs more digits: 0.1f as a double is not the double 0.1.
        EXPECT_EQ(Parse<double>(ToText(static_cast<double>(value))), value);
    }
    EXPECT_EQ(ToJsonText(1.0f), "1.0");
    EXPECT_EQ(ToJsonText(0.1f), "0.1");
    EXPECT_EQ(ToJsonText(1e20), "1E+20");
    // JSON has no NaN or infinity, so NaN is written as zero and infinity as the largest float
    // with its sign.
    EXPECT_EQ(ToJsonText(NAN), "0.0");
    EXPECT_EQ(ToJsonText(-INFINITY), "-3.4028235E+38");
}

TEST(NumberFormat, OnlyLocalTextFollowsThePlayersCulture) {
    Culture::Current() = Culture::Named("de-AT");
    EXPECT_EQ(ToLocalText(1234.5, "N1"), "1.234,5");
    EXPECT_EQ(Text::FormatLocal("{0:F1} {1}", 2.5, 0.5), "2,5 0,5");
    EXPECT_EQ(ToText(1234.5, "N1"), "1,234.5");
    EXPECT_EQ(Text::Format("{0:F1}", 2.5), "2.5");
    EXPECT_EQ(ToText(1234.5, "N1", Culture::Named("fr-FR")), "1\u00a0234,5");
    EXPECT_EQ(ToText(1234.5, "N1", Culture::Named("xx")), "1,234.5");
}

TEST(Format, FillsPlaces) {
    const std::string name = "Ada";
    EXPECT_EQ(Text::Format("{0:D2}:{1:D2}", 3, 7), "03:07");
    EXPECT_EQ(Text::Format("{1}/{0} {2} {{{3}}}", 1, 2.5f, true, name), "2.5/1 True {Ada}");
    EXPECT_EQ(Text::Format("{0}_{1:yyyy-MM-dd}", "Weekend", DateTime(2024, 3, 5)), "Weekend_2024-03-05");
    EXPECT_EQ(Text::Format("{0}|{0:m\\:ss}", TimeSpan::FromSeconds(61)), "00:01:01|1:01");
    // Width counts characters and not bytes: é takes two bytes in UTF-8 and still gets three
    // spaces.
    EXPECT_EQ(Text::Format("[{0,4}][{0,-4}][{1,4:F1}]", "é", 2.25), "[   é][é   ][ 2.3]");
    EXPECT_EQ(Text::Format("{0} {1} {x} {", 5), "5 {1} {x} {");
}

TEST(Parse, Numbers) {
    EXPECT_EQ(Parse<int>(" +42 "), 42);
    EXPECT_EQ(Parse<int>("-2147483648"), std::numeric_limits<int>::min());
    for (const char* text : {"", " ", "2147483648", "1.0", "1,000", "4x", "+-4", "- 4"})
        EXPECT_FALSE(Parse<int>(text)) << text;
    // This is 2^53 + 1, which a double cannot hold, so the parser must not go through one.
    EXPECT_EQ(Parse<int64_t>("9007199254740993"), 9007199254740993);

    // The comma is a group separator before the point and is dropped, so the digits 05 give 5.
    // After the point, as in 1.2,3, it is refused.
    EXPECT_EQ(Parse<float>("0,5"), 5);
    EXPECT_EQ(Parse<double>("-1,234.5"), -1234.5);
    EXPECT_EQ(Parse<double>("1E+20"), 1e20);
    for (const char* text : {"", "1e999", "nan", "inf", "1.2.3", "1.2,3", "0x10", "5 %"})
        EXPECT_FALSE(Parse<double>(text)) << text;

    EXPECT_EQ(Parse<bool>("True"), true);
    EXPECT_EQ(Parse<bool>("false"), false);
    EXPECT_FALSE(Parse<bool>("1"));
}

TEST(Rounding, ClampsAndKeepsNotANumberOut) {
    // Halves go to the even neighbour here, unlike in the text patterns; values out of range stop
    // at the limits of the type.
    EXPECT_EQ(RoundToInt(2.5), 2);
    EXPECT_EQ(RoundToInt(3.5), 4);
    EXPECT_EQ(FloorToInt(-0.5), -1);
    EXPECT_EQ(ToInt(-1.9), -1);
    EXPECT_EQ(ToInt(1e20), std::numeric_limits<int>::max());
    EXPECT_EQ(FloorToInt(-INFINITY), std::numeric_limits<int>::min());
    EXPECT_EQ(RoundToInt(NAN), 0);
    EXPECT_EQ(ToLong(1e19), std::numeric_limits<int64_t>::max());
}

TEST(Letters, CapitalsFollowTheCulture) {
    const Culture turkish = Culture::Named("tr-TR");
    EXPECT_EQ(Text::ToUpper("Rare item é"), "RARE ITEM é");
    EXPECT_EQ(Text::ToUpper("ısı item", turkish), "ISI İTEM");
    EXPECT_EQ(Text::ToLower("ISI İTEM", turkish), "ısı item");
}

TEST(Base64, EncodesAnyBytes) {
    // The suffix s keeps the zero byte inside the last string; a plain literal turned into a
    // std::string would stop there.
    const std::pair<std::string, const char*> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob\xff\x00!"s, "Zm9vYv8AIQ=="}};
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(Base64::Encode(bytes), text);
        EXPECT_EQ(Base64::Decode(text), bytes);
    }
    for (const char* wrong : {"Zg=", "Z?==", "=Zg="}) EXPECT_EQ(Base64::Decode(wrong), std::nullopt) << wrong;
}
