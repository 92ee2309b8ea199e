/*
 * Enum members are pinned to the numbers they have in saved data. Each check casts one member to
 * int and compares it with a literal, so a renumbering shows up as a failed test instead of as
 * changed progress.
 */
#include <gtest/gtest.h>

#include "core/vocabulary/Buttons.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Cars.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Customization.h"
#include "core/vocabulary/Driving.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Perks.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Progress.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Rewards.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "core/vocabulary/Upgrades.h"

namespace {

// A member that is put in the middle renumbers all after it, and with them what players have saved.
TEST(Vocabulary, SavedNumbersStay) {
    // A check also guards the implicitly numbered members before it: one more of them would turn
    // 41 into 42. Members added after the checked one go unnoticed.
    EXPECT_EQ(int(RewardType::TopSpeedUpgrade), 41);
    EXPECT_EQ(int(ScreenType::CollectionBookInfoScreen), 82);
    EXPECT_EQ(int(TutorialType::CollectionBookButton), 50);
    EXPECT_EQ(int(FeatureType::CollectionBook), 21);
    EXPECT_EQ(int(ProgressType::HighestCardLevel), 51);
    EXPECT_EQ(int(CarType::DC_003), 42);
    EXPECT_EQ(int(CustomizationType::TireSponsor), 29);
    EXPECT_EQ(int(ChestType::MYTHICAL), 5);
    EXPECT_EQ(int(ChestDropType::dailyMission), 18);
    // These enums share names with the global ones above but not their numbers: a daily mission
    // drop is 18 there and 14 here, so a number saved from one must not be read as the other.
    EXPECT_EQ(int(InventorySystem::ChestType::PREMIUM), 8);
    EXPECT_EQ(int(InventorySystem::ChestDropType::DailyMission), 14);
    EXPECT_EQ(int(InventorySystem::StaticAttributeType::BulkMoney), 10);
    EXPECT_EQ(int(CardUpgradeType::OverallIncome), 12);
    EXPECT_EQ(int(PerkSystem::PerkType::NitroGlide), 35);
    EXPECT_EQ(int(PerkSystem::EffectType::PerfectShift), 37);
    EXPECT_EQ(int(CollectionBook::RewardAreaType::FullCollectionComplete), 9);
    EXPECT_EQ(int(SoundType::InventoryEquipItem), 20);
    EXPECT_EQ(int(ButtonTypeForAnalytics::specialEventsRivalRaceButton), 136);
}

}  // namespace
