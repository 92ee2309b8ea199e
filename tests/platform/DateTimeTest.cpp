/*
 * Tests the calendar arithmetic, parsing and formatting of dates and time spans against known
 * values, mostly by comparing their ISO 8601 text. The cases gather at the edges: leap days, times
 * before 1970, the ends of the calendar, and changes of year and time zone.
 */
#include "platform/time/DateTime.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>

TEST(DateTime, CalendarAndUnixTimeAgree) {
    const DateTime time(2024, 2, 29, 23, 59, 58);
    EXPECT_EQ(time.ToUnixMilliseconds(), 1709251198000);
    EXPECT_EQ(DateTime::FromUnixMilliseconds(1709251198000), time);
    EXPECT_EQ(ToText(time.AddSeconds(2)), "2024-03-01T00:00:00Z");
    // 29 February is day 60 of the year, so going back 60 days lands on the last day of the year
    // before.
    EXPECT_EQ(ToText(time.StartOfDay().AddDays(-60)), "2023-12-31T00:00:00Z");
    EXPECT_EQ(DateTime(1970, 1, 1).Ticks(), 621355968000000000);
    // Times before 1970 must round down: cutting -1 ms towards zero would land on the wrong
    // second.
    EXPECT_EQ(ToText(DateTime::FromUnixMilliseconds(-1)), "1969-12-31T23:59:59.999Z");
    EXPECT_EQ(ToText(DateTime()), "0001-01-01T00:00:00Z");
}

TEST(DateTime, SumsStopAtTheEndsOfTheCalendar) {
    // Sums beyond either end stop there instead of overflowing, and NAN adds nothing.
    EXPECT_EQ(DateTime(2024, 1, 1).AddDays(-1e9), DateTime());
    EXPECT_EQ(ToText(DateTime(2024, 1, 1).AddDays(1e300)), "9999-12-31T23:59:59.9999999Z");
    EXPECT_EQ(DateTime(2024, 1, 1).AddSeconds(NAN), DateTime(2024, 1, 1));
    EXPECT_EQ(DateTime::FromUnixMilliseconds(INT64_MIN), DateTime());
}

TEST(DateTime, WeeksFollowIso8601) {
    struct Case {
        DateTime date;
        DayOfWeek day;
        int week;
    };
    // A week belongs to the year of its Thursday. For 30 December 2024 that is 2 January 2025,
    // hence week 1; for 3 January 2021 it is 31 December 2020, hence week 53.
    for (const Case& expected :
         {Case{{2024, 12, 30}, DayOfWeek::Monday, 1}, Case{{2021, 1, 3}, DayOfWeek::Sunday, 53},
          Case{{2021, 1, 4}, DayOfWeek::Monday, 1}, Case{{2020, 12, 31}, DayOfWeek::Thursday, 53},
          Case{{2023, 1, 1}, DayOfWeek::Sunday, 52}, Case{{2026, 7, 4}, DayOfWeek::Saturday, 27}}) {
        EXPECT_EQ(expected.date.DayOfWeek(), expected.day) << ToText(expected.date);
        EXPECT_EQ(expected.date.WeekOfYear(), expected.week) << ToText(expected.date);
    }
}

TEST(DateTime, ReadsIso8601) {
    // Digits past the seventh are cut, not rounded. An offset is subtracted to reach UTC, so
    // 01:08:09+02:00 falls on the evening before.
    const std::pair<const char*, const char*> readable[] = {
        {"2024-03-05", "2024-03-05T00:00:00Z"},
        {"2024-03-05 07:08", "2024-03-05T07:08:00Z"},
        {"2024-03-05T07:08:09.7500000Z", "2024-03-05T07:08:09.75Z"},
        {"2024-03-05T07:08:09.123456789", "2024-03-05T07:08:09.1234567Z"},
        {"2024-03-05T01:08:09+02:00", "2024-03-04T23:08:09Z"},
        {"2024-03-05T07:08:09-0530", "2024-03-05T12:38:09Z"},
    };
    for (auto [text, expected] : readable) {
        const std::optional<DateTime> time = DateTime::Parse(text);
        ASSERT_TRUE(time) << text;
        EXPECT_EQ(ToText(*time), expected);
    }
    for (const char* text :
         {"", "2024", "2024-02-30", "2024-13-01", "2024-00-01", "0000-01-01", "2024-03-05T",
          "2024-03-05T24:00", "2024-03-05T07:08:", "2024-03-05T07:08:09.", "2024-03-05T07:08Zx",
          "2024-03-05T07:08+2", "2024-03-05Z", "24-03-05", "05/03/2024", "2024-03-05T07:08+02:"}) {
        EXPECT_FALSE(DateTime::Parse(text)) << text;
    }
}

TEST(DateTime, Patterns) {
    const DateTime time = DateTime(2024, 3, 5, 19, 8, 9).AddSeconds(0.75);
    EXPECT_EQ(time.Format("yyyy-MM-dd,HH:mm:ss"), "2024-03-05,19:08:09");
    // Two quoted pieces side by side simply join, so 'o''clock' gives oclock without an
    // apostrophe.
    EXPECT_EQ(time.Format("d/M/yy h:mm 'o''clock'"), "5/3/24 7:08 oclock");
    EXPECT_EQ(time.Format("yyyy'-'MM'-'dd'T'HH':'mm':'ss.ff"), "2024-03-05T19:08:09.75");
    EXPECT_EQ(time.Format("O"), "2024-03-05T19:08:09.7500000Z");
}

TEST(DateTime, LocalTimeFollowsTheDevicesZone) {
    // In this notation the sign is reversed: -1 means one hour ahead of UTC, and two in summer.
    // Both times therefore cross midnight, the winter one into a new year.
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    const DateTime summer(2024, 7, 1, 22, 30), winter(2024, 12, 31, 23, 30);
    EXPECT_EQ(ToText(summer.ToLocal()), "2024-07-02T00:30:00Z");
    EXPECT_EQ(summer.ToLocal().FromLocal(), summer);
    EXPECT_EQ(ToText(winter.ToLocal()), "2025-01-01T00:30:00Z");
    EXPECT_EQ(winter.ToLocal().FromLocal(), winter);
    // The new zone has to take effect on the next call, so the offset can't be kept from before.
    setenv("TZ", "UTC0", 1);
    EXPECT_EQ(summer.ToLocal(), summer);
}

TEST(TimeSpan, PartsTotalsAndTexts) {
    const TimeSpan span = DateTime(2024, 3, 6, 2, 3, 4) - DateTime(2024, 3, 5);
    EXPECT_EQ(span.Days(), 1);
    EXPECT_EQ(span.Hours(), 2);
    EXPECT_EQ(span.Minutes(), 3);
    EXPECT_EQ(span.Seconds(), 4);
    // 86400 + 7200 + 180 + 4 = 93784.
    EXPECT_DOUBLE_EQ(span.TotalSeconds(), 93784);
    EXPECT_EQ(span.Format("d'd 'hh\\:mm\\:ss"), "1d 02:03:04");
    EXPECT_EQ(ToText(span), "1.02:03:04");
    EXPECT_EQ(ToText(TimeSpan::FromSeconds(-61.5)), "-00:01:01.5");
}
