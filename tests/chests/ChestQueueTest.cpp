/*
 * Checks the chest queue against its saved text, and the rule for which driver chests follow a
 * script. The queue is read back from lists of numbers in the preferences, so a damaged list must
 * still yield the chests that can be read. Scripts are used up by asking, and that outlasts a
 * restart.
 */
#include "chests/ChestTest.h"
#include "core/hub/events/Chests.h"
#include "platform/storage/Preferences.h"

TEST_F(ChestTest, TheQueueKeepsItsOrderAndWhatIsDamagedInItIsLeftOut) {
    using enum ChestType;
    // One flag for several chests is enough: the others are saved as 0. Types 0 and 99 are
    // dropped.
    Queue().AddChests({RARE, LEGENDARY, COMMON, LEGENDARY, ChestType(0), ChestType(99)}, ChestDropType::shop,
                      {true});
    EXPECT_EQ(Preferences::GetText("ChestQueueStr"), "2,4,1,4");
    EXPECT_EQ(Preferences::GetText("ChestManipulationStr"), "1,0,0,0");
    EXPECT_EQ(Queue().TotalChestCount(), 4);
    Queue().RemoveHighestTierChest();
    EXPECT_EQ(Queue().GetNextChests(), (std::vector{RARE, COMMON, LEGENDARY}));
    EXPECT_EQ(Queue().GetNextChestsHigherToLowerTier(), (std::vector{LEGENDARY, RARE, COMMON}));
    EXPECT_EQ(Queue().GetNextManipulations(), (std::vector{true, false, false}));
    // Entries that are no number, empty or too large are skipped, which leaves 3 and 2.
    Preferences::Set("ChestQueueStr", "x,3,,9999999999999,2");
    EXPECT_EQ(Queue().GetNextChests(), (std::vector{EPIC, RARE}));
    for (int i = 0; i < 3; i++) Queue().RemoveChest();
    EXPECT_EQ(Queue().GetChestCount(), 0);
    EXPECT_EQ(Queue().GetHighestTierInQueue(), COMMON);
}

TEST_F(ChestTest, OnlyTheFirstDriverChestOfAKindFollowsItsScript) {
    using Type = InventorySystem::ChestType;
    using From = InventorySystem::ChestDropType;
    // The order of the rows matters, since asking uses the script up: RARE from the shop is
    // scripted once and not again.
    const struct {
        Type chest;
        From from;
        bool isScripted;
    } queries[] = {{Type::RARE, From::Shop, true},           {Type::RARE, From::Shop, false},
                   {Type::RARE, From::None, false},          {Type::EPIC, From::GermanEvent, true},
                   {Type::EPIC, From::DubaiEvent, true},     {Type::AMERICAN, From::AmericanEvent, true},
                   {Type::GERMAN, From::GermanEvent, false},  // the regions count as one
                   {Type::LEGEND, From::DubaiEvent, true},   {Type::LEGEND, From::JapanEvent, false},
                   {Type::LEGEND, From::Shop, true}};
    for (const auto& each : queries)
        EXPECT_EQ(Hub::GetDriverChestManipulationStatus(each.chest, each.from), each.isScripted)
            << NameOf(each.chest) << " from " << NameOf(each.from);
    Restart();
    PlayToTheRoad();
    EXPECT_FALSE(Hub::GetDriverChestManipulationStatus(Type::JAPAN, From::JapanEvent));
    // EPIC was asked for from events above, not from the shop, so its script there is still
    // unused.
    EXPECT_TRUE(Hub::GetDriverChestManipulationStatus(Type::EPIC, From::Shop));
}
