/*
 * Checks the functions that turn values into text for the player, along with small helpers for
 * ranges, angles, names, reward types and colour marks. Most tests run a table of inputs and
 * expected texts through one function. Some depend on state shared by the process, namely the
 * current culture, the default ease of tweens and the flag for a loaded weekend event, so the
 * order of steps within those tests matters.
 */
#include <gtest/gtest.h>

#include <limits>

#include "core/data/events/WeekendEvent.h"
#include "core/data/rewards/RewardKind.h"
#include "core/data/tables/ColourMarks.h"
#include "core/hub/events/LiveEvents.h"
#include "core/util/CurrencyFormatter.h"
#include "core/util/EnumFormatter.h"
#include "core/util/FormatMultiplier.h"
#include "core/util/FormatSpeed.h"
#include "core/util/FormatTime.h"
#include "core/util/TweenTextExtensions.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Presentation.h"
#include "platform/app/Frame.h"
#include "platform/math/Angles.h"
#include "platform/math/Normalize.h"
#include "platform/objects/SceneObject.h"
#include "platform/text/Format.h"
#include "platform/text/Letters.h"

using namespace Utilities;

TEST(CurrencyFormatter, Amounts) {
    constexpr double infinity = std::numeric_limits<double>::infinity();
    // From 1000 up, amounts keep three significant digits; below that, fractions are cut off, so
    // 999.99 gives 999. The suffix is chosen before rounding, which is why 999,999 becomes 1000K
    // and not 1M. Negative amounts are never shortened. From 1e18 the suffix is a pair of letters
    // that moves on with each factor of 1000: 1e93 is 25 steps after aa and gives az, and 1e96
    // gives ba.
    const std::pair<double, const char*> cases[] = {
        {0, "0"},
        {0.99, "0"},
        {999.99, "999"},
        {1000, "1K"},
        {1005, "1.01K"},
        {1234, "1.23K"},
        {9999, "10K"},
        {12'345, "12.3K"},
        {123'456, "123K"},
        {999'999, "1000K"},
        {1e6, "1M"},
        {1.5e9, "1.5B"},
        {1e12, "1T"},
        {1e15, "1Q"},
        {1e18, "1aa"},
        {2.5e18, "2.5aa"},
        {1e21, "1ab"},
        {1e93, "1az"},
        {1e96, "1ba"},
        {std::numeric_limits<double>::max(), "180ds"},
        {-0.5, "0"},
        {-1234.5, "-1234"},
        {-5e6, "-5000000"},
        {-5e12, "-5000000000000"},
        {infinity, "Infinity"},
        {-infinity, "-Infinity"},
        {std::numeric_limits<double>::quiet_NaN(), "NaN"},
    };
    // German writes a decimal comma, so the points expected above show that amounts ignore the
    // current culture.
    Culture::Current() = Culture::Named("de-DE");
    for (const auto& [value, text] : cases) EXPECT_EQ(CurrencyFormatter::Format(value), text);
    // Walks through each suffix at its exact threshold. A value placed one step too low would read
    // 1000 with the smaller suffix, and the digit after the 1 would give it away.
    for (int power = 3; power <= 306; power += 3) {
        const std::string text = CurrencyFormatter::Format(std::stod("1e" + std::to_string(power)));
        EXPECT_TRUE(text.starts_with('1') && !isdigit(text[1])) << power << ": " << text;
    }
}

TEST(EnumFormatter, Labels) {
    // An enum name is split at its capitals, whereas FormatString below only raises the case and
    // keeps the underscore.
    EXPECT_EQ(EnumFormatter::FormatEnum(Enums::LevelMode::CustomerGarage), "CUSTOMER GARAGE");
    EXPECT_EQ(EnumFormatter::FormatString("Garage_D"), "GARAGE_D");
    EXPECT_EQ(EnumFormatter::FormatString(""), "");
}

TEST(Formats, Times) {
    // The short form shows up to two units and leaves out those that are zero, so a day and five
    // minutes is "1d 5m". The long form drops whole days, so the same span is "00:05:00", and it
    // shows hours once the span reaches an hour.
    const struct {
        double seconds;
        const char *shortText, *longText;
    } cases[] = {
        {-5, "", "00:00"},
        {0, "", "00:00"},
        {0.5, "", "00:00"},
        {75, "1m 15s", "01:15"},
        {3600, "1h", "01:00:00"},
        {3725, "1h 2m", "01:02:05"},
        {86'400 + 5 * 60, "1d 5m", "00:05:00"},
        {25 * 3600, "1d 1h", "01:00:00"},
    };
    for (const auto& [seconds, shortText, longText] : cases) {
        EXPECT_EQ(FormatTime(TimeSpan::FromSeconds(seconds)), shortText);
        EXPECT_EQ(FormatTimeLong(TimeSpan::FromSeconds(seconds)), longText);
    }
}

TEST(Formats, Numbers) {
    // 1.04 loses its decimals, but 2.97 rounds up to 3 and keeps the zero, so a whole result alone
    // isn't enough to drop it.
    const std::pair<float, const char*> multipliers[] = {
        {2, "x2"}, {1.5f, "x1.5"}, {1.04f, "x1"}, {1.06f, "x1.1"}, {2.97f, "x3.0"}};
    for (const auto& [value, text] : multipliers) EXPECT_EQ(FormatMultiplier(value), text);
    EXPECT_EQ(ConvertToMPH(125), "77.7");
    EXPECT_EQ(ConvertToMPHRounded(125), "78");
    EXPECT_EQ(FormatCarSpeed(130, true, true), "81 mph");
    // Both speeds are rounded before they are subtracted: 130 km/h is 80.8 mph and 129.3 is 80.3,
    // so 81 - 80 gives 1, where the bare difference of 0.4 would show 0.
    EXPECT_EQ(FormatCarSpeed(130, true, true, 129.3f), "1 mph");  // after "80 mph"
    // Set only now, as the checks above expect a decimal point.
    Culture::Current() = Culture::Named("de-DE");
    EXPECT_EQ(ConvertToMPH(125), "77,7");
    EXPECT_EQ(FormatMultiplier(1.5f), "x1,5");

    // 75 lies halfway between 50 and 100 and so lands halfway between 1 and 3. The 20 below lies
    // under the range and is held at its lower end.
    EXPECT_EQ(Normalize(75.0f, 50, 100, 1, 3), 2);
    EXPECT_EQ(Normalize(20.0, 50, 100, 1, 3), 1);
    EXPECT_EQ(Normalize(100.0, 50, 100, 1, 3), 3);
    // Brings an angle into the half circle on either side of zero by a full turn: 190 - 360 is
    // -170. Exactly 180 stays positive.
    EXPECT_EQ(EulerAngleClamp(190), -170);
    EXPECT_EQ(EulerAngleClamp(-190), 170);
    EXPECT_EQ(EulerAngleClamp(180), 180);
}

TEST(Formats, CamelCase) {
    // Spaces and hyphens part the words, a letter after a digit becomes a capital, and text made
    // only of separators gives an empty name.
    const std::pair<const char*, const char*> cases[] = {
        {"rival race-win", "rivalRaceWin"}, {"  Hard ", "hard"}, {"VIP 3d cars", "vip3DCars"}, {" - ", ""}};
    for (const auto& [text, name] : cases) EXPECT_EQ(Text::ToCamelCase(text), name);
}

TEST(RewardKind, AnswersByType) {
    using enum InventorySystem::ItemTierType;
    const struct {
        RewardType type;
        const char *name, *quantity;
        // COMMON is also the answer for types that are no chest or no item, so most rows can leave
        // the tiers out.
        InventorySystem::ItemTierType chestTier = COMMON, itemTier = COMMON;
        bool isChest = false, isItem = false;
    } cases[] = {
        {RewardType::Gold, "Gold", "1500"},
        {RewardType::Money, "Cash", "1.5K"},
        {RewardType::X5Timer, "X5Timer", "1500 mins"},
        {RewardType::ChestRare, "Rare Chest", "RARE", RARE, COMMON, true},
        {RewardType::ChestMythic, "Mythic Chest", "OPEN X1500", MYTHIC, COMMON, true},
        {RewardType::DriverChestLegendary, "Driver Chest", "LEGENDARY", LEGEND, COMMON, true},
        {RewardType::DriverMythicDubai, "Driver Chest", "OPEN X1500", MYTHIC, COMMON, true},
        {RewardType::DriverPremiumChest, "Premium Bag", "PREMIUM", LEGEND, COMMON, true},
        {RewardType::CommonItem, "CommonItem", "1500", COMMON, COMMON, false, true},
        {RewardType::LegendaryItem, "LegendaryItem", "1500", COMMON, LEGEND, false, true},
        {RewardType::PremiumMembership, "PremiumMembership", "1500"},
    };
    for (const auto& reward : cases) {
        const std::string name = RewardKind::GetRewardTypeName(reward.type);
        EXPECT_EQ(name, reward.name);
        // The same amount of 1500 reads differently by type: in full for gold, shortened for
        // money, as minutes for a timer, and for chests either as a tier or as a number to open.
        EXPECT_EQ(RewardKind::GetShopQuantityString(reward.type, 1500), reward.quantity) << name;
        EXPECT_EQ(RewardKind::GetChestTierType(reward.type), reward.chestTier) << name;
        EXPECT_EQ(RewardKind::GetItemTierType(reward.type), reward.itemTier) << name;
        EXPECT_EQ(RewardKind::IsChestProduct(reward.type), reward.isChest) << name;
        EXPECT_EQ(RewardKind::IsDriverItemType(reward.type), reward.isItem) << name;
    }
    // Goes through each name in the enum, so a reward type added without its description fails
    // here by name.
    for (const auto& [name, value] : EnumNamesOf(RewardType()).members)
        EXPECT_EQ(int(RewardKind::Of(RewardType(value)).type), value) << "No REWARD_KINDS describes " << name;
    EXPECT_EQ(GetChestName(ChestType::MYTHICAL, false), "mythical");
    EXPECT_EQ(GetChestName(ChestType()), "Unknown");
}

TEST(WeekendEvent, HasItsPlaceWhileLoaded) {
    EXPECT_EQ(WeekendEvent::GetWeekendEventEnvironmentType(EventTypes::TokyoStreets),
              EnvironmentType::Default);
    // Before this flag is set, even the Tokyo event answers with the default place. Challenge
    // keeps the default place afterwards too.
    Managers::EventManager::WeekendEventLoaded = true;
    EXPECT_EQ(WeekendEvent::GetWeekendEventEnvironmentType(EventTypes::TokyoStreets), EnvironmentType::Tokyo);
    EXPECT_EQ(WeekendEvent::GetWeekendEventEnvironmentType(EventTypes::Challenge), EnvironmentType::Default);
}

TEST(TweenTextExtensions, CountsInALabel) {
    Label& label = SceneObject::New("Label").AddComponent<Label>();
    // With a linear ease the count follows the time directly: a quarter of a second out of one
    // gives 750 of 3000.
    Tween::defaultEase = Ease::Linear;
    TweenTextExtensions::DoTextDoubleCurrency(label, 0, 3000, 1, "$ ");
    Frame::Run(0.25);
    EXPECT_EQ(label.Text(), "$ 750");
    Frame::Run(0.25);
    EXPECT_EQ(label.Text(), "$ 1.5K");
    Frame::RunFor(0.5, 0.25);
    EXPECT_EQ(label.Text(), "$ 3K");
    // Complete jumps to the final value at once, so no frame has to run before the label is read.
    TweenTextExtensions::DoTextFloat(label, 1, 2, 0.1f, "F1", "x").Complete();
    EXPECT_EQ(label.Text(), "x2.0");
    TweenTextExtensions::DoTextInt(label, 1, 2, 0.1f, [](int value) {
        return std::string(value, '*');
    }).Complete();
    EXPECT_EQ(label.Text(), "**");
}

TEST(ColourMarks, BeginAndEndTheColoursOfATablesText) {
    const ColourMarks::Colours colours = {{"Red", {1, 0, 0}}, {"Black", {0, 0, 0}}};
    // An opening mark becomes a tag in the named colour and a closing mark becomes a black one,
    // rather than an end tag.
    EXPECT_EQ(ColourMarks::Colourise("Win <3> races", "Red", colours),
              "Win <color=#FF0000FF>3<color=#000000FF> races");
    // A second opening mark inside an open one is removed without a new tag, and nothing is added
    // when the closing mark is missing.
    EXPECT_EQ(ColourMarks::Colourise("<a, <b", "Red", colours), "<color=#FF0000FF>a, b");
}
