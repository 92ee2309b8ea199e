/*
 * Queues driver chests or opens them directly, then checks their order, what they hold and what
 * stays in the queue. The queue lives in two preference texts that run in parallel, one with the
 * chests and one with a mark for the scripted ones, and the tests write and read both. Things
 * belong to the player as soon as a chest opens, while the claim button comes later and starts the
 * second opening of a double chest. The chance of a double comes from a handler that the fixture
 * adds for the card effect.
 */
#include <map>

#include "GameTest.h"
#include "core/data/items/BaseInventoryItem.h"
#include "core/data/levels/DungeonRewardData.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/Screens.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Screens.h"
#include "platform/storage/Preferences.h"

namespace Hub = Managers::EventManager;

namespace InventorySystem {
namespace {

using InventoryHub = InventoryEventManager;
using Items = std::vector<const BaseInventoryItem*>;

// Stands outside the fixture because CardValue is a plain function and can't capture one. The
// constructor sets it back to -1, so a chance from one test does not reach the next.
float doubleChance = -1;
float CardValue(CardUpgradeType card) { return card == CardUpgradeType::DoubleChest ? doubleChance : -1; }

struct DriverChestTest : GameTest {
    DriverChestTest() {
        PlayToTheRoad();
        Hub::GetCardEffectValue.Add(CardValue);
        doubleChance = -1;
    }
    // Without this mark the first chest opened is the lesson's, with two fixed things in place of
    // drawn ones.
    static void SkipFirstChest() { Preferences::Set("IsInventoryChestOpenedForTutorial", 1); }
    // A chest is written as type:drop, and the script at the same place is 1 for a scripted chest
    // or 0. A scripted PREMIUM chest from the shop is 8:1 with a 1.
    static void Queue(const std::string& chests, const std::string& scripts) {
        Preferences::Set("InventoryChestQueue", chests);
        Preferences::Set("InventoryManipulationQueue", scripts);
    }
    // Joins both texts with a space, so one comparison covers them and an empty queue reads as a
    // single space.
    static std::string Queue() {
        return std::string(Preferences::GetText("InventoryChestQueue"))
            .append(" ")
            .append(Preferences::GetText("InventoryManipulationQueue"));
    }
    static int Owned() { return static_cast<int>(InventoryHub::GetPlayerInventory().size()); }
    static bool IsOpen() { return World::FindObject("DriverChestOpen"); }
    static constexpr const char* claim = "DriverChestOpen/Panel/Claim";
};

TEST_F(DriverChestTest, TheBestChestsComeFirst) {
    Queue("2:9", "0");
    // RARE goes behind the waiting 2:9 and PREMIUM in front of it, and their marks go to the same
    // places: 1,0,0.
    InventoryHub::AddChestToQueue(ChestType::RARE, ChestDropType::Shop, false);
    InventoryHub::AddChestToQueue(ChestType::PREMIUM, ChestDropType::Shop, true);
    EXPECT_EQ(Queue(), "8:1,2:9,1:1 1,0,0");
    EXPECT_EQ(InventoryHub::GetHighestTierInQueue(), ChestType::PREMIUM);
    EXPECT_FALSE(InventoryHub::IsTierHigher(ChestType::PREMIUM, ChestType::EPIC));

    Queue("3:1,x,1:9", "0,1");  // the damaged one goes with its mark
    // The x and the mark 1 beside it are dropped, and 1:9, which has no mark, counts as 0. The new
    // chest comes before its equal 1:9 but stays behind the better 3:1.
    InventoryHub::AddChestToQueueFirst(ChestType::RARE, ChestDropType::Idle, true);
    EXPECT_EQ(Queue(), "3:1,1:11,1:9 0,1,0");
}

TEST_F(DriverChestTest, TheFirstChestHoldsWhatTheLessonNeeds) {
    // The type asked for has no say here: a LEGEND chest still gives exactly Outfit12 and Shoes16.
    InventoryHub::AddChestToQueue(ChestType::LEGEND, ChestDropType::DriverReward, false);
    EXPECT_TRUE(Taps::Press("Idle/Panel/DriverChests"));
    EXPECT_EQ(InventoryHub::GetAvailableInstances(*ItemKind::Named("Outfit12")).size(), 1u);
    EXPECT_EQ(InventoryHub::GetAvailableInstances(*ItemKind::Named("Shoes16")).size(), 1u);
    EXPECT_EQ(Owned(), 2);
    EXPECT_EQ(Queue(), " ");
    Play(0.8);
    EXPECT_FALSE(World::FindObject(claim));
    Play(0.4);
    EXPECT_TRUE(Taps::Press(claim));
    Play(2);
    EXPECT_FALSE(IsOpen());
}

TEST_F(DriverChestTest, ADoubleChestOpensTwiceAndNotThrice) {
    SkipFirstChest();
    Queue("1:9,0:9", "1,0");
    doubleChance = 100;
    InventoryHub::ActivateChestQueue();
    EXPECT_EQ(Owned(), 3);
    // The chest stays queued after its first opening, because the second one is still owed. The
    // claim pays that, which makes 3 + 3 things, and then the entry and its mark go together.
    EXPECT_EQ(Queue(), "1:9,0:9 1,0");
    Play(2);
    EXPECT_TRUE(Taps::Press(claim));
    Play(2);
    EXPECT_TRUE(World::FindObject("DriverChestOpen/Panel/DoubleState"));
    EXPECT_EQ(Owned(), 6);
    EXPECT_EQ(Queue(), "0:9 0");
}

TEST_F(DriverChestTest, ADoubleChestFromTheShopComesBeforeBetterOnesThatWait) {
    SkipFirstChest();
    Queue("2:9", "0");
    doubleChance = 100;
    // OpenChest goes past the queue. The claim must open this same chest again and not the 2:9
    // that waits, which is why the queue is unchanged at the end.
    InventoryHub::OpenChest(ChestType::COMMON, ChestDropType::Shop, false);
    Play(2);
    EXPECT_TRUE(Taps::Press(claim));
    Play(2);
    EXPECT_EQ(Queue(), "2:9 0");
}

TEST_F(DriverChestTest, ADoubleChestThatWasLeftWaitsItsTurn) {
    SkipFirstChest();
    const auto openAndLeave = [this](float chance) {
        doubleChance = chance;
        InventoryHub::ActivateChestQueue();
        Play(0.5);
        EXPECT_TRUE(Taps::Press("DriverChestOpen/Panel/Close"));
    };
    Queue("0:9", "0");
    openAndLeave(100);
    // The LEGEND chest goes ahead of the one that was left, so the next opening uses it up and 0:9
    // remains. The third opening is the second for 0:9, and even a chance of 100 does not double
    // it again.
    InventoryHub::AddChestToQueue(ChestType::LEGEND, ChestDropType::Idle, false);
    openAndLeave(-1);
    EXPECT_EQ(Queue(), "0:9 0");
    openAndLeave(100);  // for the second time
    EXPECT_EQ(Queue(), " ");

    Queue("0:9", "0");
    openAndLeave(100);
    doubleChance = -1;
    // Opening everything also uses up the second turn of the chest that was left. A new 0:9 is
    // then a chest of its own and may double, so it is still queued after one opening.
    InventoryHub::ActivateAllChestOpen(false);
    Queue("0:9", "0");  // another one like it
    openAndLeave(100);
    EXPECT_EQ(Queue(), "0:9 0");
}

TEST_F(DriverChestTest, AHundredOpenAtOnce) {
    SkipFirstChest();
    for (int i = 0; i < 150; i++)
        InventoryHub::AddChestToQueue(ChestType::COMMON, ChestDropType::Idle, i >= 100);
    InventoryHub::ActivateAllChestOpen(false);
    EXPECT_EQ(Owned(), 200);
    EXPECT_EQ(InventoryHub::GetQueuedChestCount(), 50);
    EXPECT_EQ(Preferences::GetText("InventoryManipulationQueue").find('0'), std::string::npos);
    Play(1);
    EXPECT_TRUE(Taps::Press(claim));  // while cards still come

    // The 50 chests open twice, 100 things each time, which takes 200 to 400. They stay counted in
    // the queue until the claim.
    doubleChance = 100;
    InventoryHub::ActivateAllChestOpen(false);
    EXPECT_EQ(InventoryHub::GetQueuedChestCount(), 50);
    Play(1);
    EXPECT_TRUE(Taps::Press(claim));
    Play(3);
    EXPECT_EQ(InventoryHub::GetQueuedChestCount(), 0);
    EXPECT_EQ(Owned(), 400);
}

TEST_F(DriverChestTest, AScriptedChestBeginsWithItsTiers) {
    SkipFirstChest();
    // Static because the handler has no captures and can't reach a local variable.
    static Items items;
    InventoryHub::OnChestOpened.Add([](const Items& opened, ChestType, bool, bool) { items = opened; });
    InventoryHub::OpenChest(ChestType::LEGEND, ChestDropType::Shop, true);
    ASSERT_EQ(items.size(), 4u);
    EXPECT_EQ(items[0]->Tier, ItemTierType::LEGEND);
    EXPECT_EQ(items[1]->Tier, ItemTierType::EPIC);
}

TEST_F(DriverChestTest, TheChancesAreThoseThatAreTold) {
    SkipFirstChest();
    static std::map<ItemTierType, int> drawn;
    InventoryHub::OnChestOpened.Add([](const Items& opened, ChestType, bool, bool) {
        for (const BaseInventoryItem* item : opened) drawn[item->Tier]++;
    });
    // The division by 10 gives a percentage because 250 chests with four things each make 1000.
    // Another number of chests needs another divisor. The tolerance of 4 points leaves room for
    // chance.
    for (int i = 0; i < 250; i++) InventoryHub::OpenChest(ChestType::AMERICAN, ChestDropType::Shop, false);
    for (const auto& [tier, count] : drawn)
        EXPECT_NEAR(count / 10.0, InventoryHub::GetDropRateByTier(ChestType::AMERICAN, tier), 4)
            << NameOf(tier);
}

/// What can't be drawn is left out, and nothing hangs.
TEST_F(DriverChestTest, AChestWithoutThingsToDrawEnds) {
    SkipFirstChest();
    // Offers something for the shoes tab alone. The chest must still come to its four things, so a
    // draw that finds nothing can't use up a place.
    InventoryHub::GetRandomItemByTier.Add([](ItemType tab, ItemTierType, ChestType) {
        return tab == ItemType::ShoesTab ? InventoryHub::GetBaseItemFromEnum(*ItemKind::Named("Shoes1"))
                                         : nullptr;
    });
    InventoryHub::AddChestToQueue(ChestType::EPIC, ChestDropType::Idle, false);
    InventoryHub::ActivateChestQueue();
    EXPECT_EQ(InventoryHub::GetItemsByTab(ItemType::ShoesTab).size(), 4u);

    const LogCapture log;
    // Added later, this handler's answer replaces the earlier one, and now nothing can be drawn at
    // all.
    InventoryHub::GetRandomItemByTier.Add(
        [](ItemType, ItemTierType, ChestType) -> const BaseInventoryItem* { return nullptr; });
    InventoryHub::AddChestToQueue(ChestType::EPIC, ChestDropType::Idle, false);
    InventoryHub::AddChestToQueue(static_cast<ChestType>(77), ChestDropType::Idle, false);
    InventoryHub::ActivateChestQueue();
    // One call for each of the two chests. The empty one and the one of unknown type 77 must both
    // leave the queue, or they would block those behind them.
    InventoryHub::ActivateChestQueue();
    EXPECT_EQ(Owned(), 4);
    EXPECT_EQ(Queue(), " ");
}

TEST_F(DriverChestTest, TheDungeonGivesAccessoriesOfItsTiers) {
    // Three things, with EPIC covering the whole range from 0 to 100, so that no draw can give
    // another tier.
    const Scriptables::DungeonRewardData reward{3, {{ItemTierType::EPIC, {0, 100}}}};
    const Items items = Hub::OpenDungeonChest(reward);
    ASSERT_EQ(items.size(), 3u);
    for (const BaseInventoryItem* item : items) {
        EXPECT_EQ(item->TabType(), ItemType::AccessoriesTab);
        EXPECT_EQ(item->Tier, ItemTierType::EPIC);
    }
    EXPECT_EQ(InventoryHub::GetItemsByTab(ItemType::AccessoriesTab).size(), 3u);
}

}  // namespace
}  // namespace InventorySystem
