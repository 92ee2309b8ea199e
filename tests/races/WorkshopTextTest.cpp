/*
 * Checks the workshop's text and number helpers against tables of inputs and expected results,
 * without starting a game. The order matters in one place: the culture is switched to German
 * halfway, and what follows runs under it.
 */
#include <gtest/gtest.h>

#include "platform/random/Random.h"
#include "platform/text/Culture.h"
#include "races/workshop/text/CalcUtils.h"
#include "races/workshop/text/GameUtil.h"

TEST(Workshop, WritesMoneyTimesAndPlaces) {
    using namespace RaceMechanics::Scripts::Extensions;
    // Digits are cut and not rounded, so 999'999 stays "999.99K" instead of becoming 1000K. Past
    // the named suffixes come letter pairs, one for each factor of 1000: 1e51 is "aa", and 26
    // steps later 1e129 is "ba".
    const std::pair<double, const char*> amounts[] = {
        {-5, "-5"},      {0, "0"},       {0.42, "0.4"},        {999, "999"},   {1000, "1K"},
        {1150, "1.15K"}, {1500, "1.5K"}, {999'999, "999.99K"}, {1e6, "1M"},    {1'234'567, "1.23M"},
        {1e48, "1Qid"},  {1e51, "1aa"},  {2.5e54, "2.5ab"},    {1e129, "1ba"},
    };
    for (const auto& [value, text] : amounts) EXPECT_EQ(CalcUtils::FormatNumberMoney(value), text);
    Culture::Current() = Culture::Named("de-DE");
    EXPECT_EQ(CalcUtils::FormatNumberMoney(1500), "1,5K");

    // The clock doesn't turn hours into days: 93'784 seconds are 26 hours, 3 minutes and 4
    // seconds. The other form gives at most two units; zero hours vanish but leave the space
    // behind "2d", while zero seconds are written.
    const std::tuple<double, const char*, const char*> times[] = {{4, "00:00:04", "4sec"},
                                                                  {300, "00:05:00", "5m 0sec"},
                                                                  {93'784, "26:03:04", "1d 2h"},
                                                                  {2 * 86'400, "48:00:00", "2d "}};
    for (const auto& [seconds, clock, units] : times) {
        EXPECT_EQ(CalcUtils::GetTime(TimeSpan::FromSeconds(seconds)), clock);
        EXPECT_EQ(CalcUtils::FormatTime(TimeSpan::FromSeconds(seconds)), units);
    }
    // 11, 12, 13 and 112 take "th" in spite of their last digit, and 0 has no ending.
    const std::pair<int, const char*> places[] = {{0, "0"},     {1, "1st"},    {2, "2nd"},   {3, "3rd"},
                                                  {4, "4th"},   {11, "11th"},  {12, "12th"}, {13, "13th"},
                                                  {21, "21st"}, {112, "112th"}};
    for (const auto& [place, text] : places) EXPECT_EQ(ExtensionMethods::GetOrdinal(place), text);
    // 350 is the same angle as -10 and lies within the limits, so it comes back unchanged. 300 is
    // -60, is held at -30 and comes back as 330.
    EXPECT_EQ(ExtensionMethods::ClampAngle(350, -30, 30), 350);
    EXPECT_EQ(ExtensionMethods::ClampAngle(300, -30, 30), 330);
    EXPECT_EQ(GameUtil::DigitCurrency(1500), "1,5K");
    Random random(1);
    EXPECT_EQ(GameUtil::GetRandomValue({{1, 2, 0}, {7, 7, 1}}, random), 7);
    EXPECT_EQ(GameUtil::GetRandomValue({{1, 2, -1}}, random), -1);
    const std::pair<uint32_t, int> layers[] = {{0, 0}, {1, -1}, {0b1101, 2}};
    for (const auto& [mask, layer] : layers) EXPECT_EQ(ExtensionMethods::ToSingleLayer(mask), layer);
}
