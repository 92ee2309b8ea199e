/*
 * Runs chests through the whole game: they enter the queue, the screen or the opener draws from
 * them, and the parts they give are unlocked in the catalogue. The tests compare saved text, queue
 * length and unlocked parts, once across a restart to show that rewards are stored on opening and
 * not on claiming. The fixture first plays to the road, so that the services work on a running
 * game.
 */
#include "GameTest.h"
#include "chests/ChestOpener.h"
#include "chests/ChestTables.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/IChestManager.h"
#include "core/vocabulary/Cars.h"
#include "core/vocabulary/Screens.h"
#include "garage/catalogue/CarCustomizationSO.h"
#include "platform/injection/Container.h"
#include "platform/storage/Preferences.h"

using Hub = Managers::EventManager;
using namespace ChestSystem;

namespace {

template <class T>
T& Get() {
    // The result of Find is used without a check, so T has to be registered in the root container.
    return *Container::Root().Find<T>();
}
CarCustomizationSO& Catalogue() {
    auto& cars = Get<Interfaces::ICarModificationProvider>();
    return *cars.GetSelectedCarCustomization(CarType::L001);
}
size_t Unlocked() {
    size_t count = 0;
    for (CustomizationType type : Catalogue().GetAllCustomizationTypes())
        count += Catalogue().GetUnlockedItemsByType(type).size();
    return count;
}

struct ChestTest : GameTest {
    ChestTest() {
        PlayToTheRoad();
        Play(0.1);
    }
};

}  // namespace

TEST_F(ChestTest, TheQueueKeepsItsOrderAndWhatIsDamagedInItIsLeftOut) {
    auto& queue = Get<IChestManager>();
    using enum ChestType;
    queue.AddChests({RARE, LEGENDARY, COMMON, LEGENDARY, ChestType(0), ChestType(99)}, ChestDropType::shop,
                    {true});
    EXPECT_EQ(Preferences::GetText("ChestQueueStr"), "2,4,1,4");
    EXPECT_EQ(Preferences::GetText("ChestManipulationStr"), "1,0,0,0");
    // Takes out the first LEGENDARY and leaves the one at the end: 2,4,1,4 becomes 2,1,4.
    queue.RemoveHighestTierChest();
    EXPECT_EQ(queue.GetNextChests(), (std::vector{RARE, COMMON, LEGENDARY}));
    EXPECT_EQ(queue.GetNextManipulations(), (std::vector{true, false, false}));
    Preferences::Set("ChestQueueStr", "x,3,,9999999999999,2");
    EXPECT_EQ(queue.GetNextChests(), (std::vector{EPIC, RARE}));
    queue.RemoveChest();
    queue.RemoveChest();
    // The damaged text held two readable chests, so this third removal meets an empty queue.
    queue.RemoveChest();
    EXPECT_EQ(queue.GetChestCount(), 0);
    EXPECT_EQ(queue.GetHighestTierInQueue(), COMMON);
}

TEST_F(ChestTest, WhatAChestGivesIsKeptThoughTheGameIsKilledBeforeItIsCollected) {
    const size_t before = Unlocked();
    Get<IChestManager>().AddChest(ChestType::LEGENDARY, ChestDropType::idle, false);
    Hub::ChangeScreen(ScreenType::Chest);
    // One frame at 60 frames a second is enough to empty the queue and unlock the parts, before
    // any claim.
    Play(1.0 / 60);
    EXPECT_EQ(Get<IChestManager>().GetChestCount(), 0);
    const size_t after = Unlocked();
    EXPECT_GT(after, before);
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Unlocked(), after);
    EXPECT_EQ(Get<IChestManager>().GetChestCount(), 0);
}

TEST_F(ChestTest, TheFreeChestOpensOnceAndLeadsBackToTheRoad) {
    Hub::ChangeScreen(ScreenType::ChestOfferPopup);
    Play(0.5);
    EXPECT_TRUE(Taps::Press("ChestOfferPopup/Panel/Offers/Free/Claim"));
    // A second tap on the same offer must not add a second chest.
    Taps::Press("ChestOfferPopup/Panel/Offers/Free/Claim");
    EXPECT_EQ(Get<IChestManager>().TotalChestCount(), 1);
    Play(4);
    EXPECT_EQ(Find("Chest/Panel/Cards").Children().size(), 3u);
    EXPECT_TRUE(Taps::Press("Chest/Panel/Claim"));
    Play(1);
    EXPECT_FALSE(World::FindObject("Chest"));
    EXPECT_TRUE(Hub::FirstChestOpened());
}

TEST_F(ChestTest, EveryDrawEndsAlsoWhenNothingIsNew) {
    auto& opener = Get<ChestOpener>();
    bool isExtra = false;
    // Forty openings of each chest, half of them scripted, use up what is new. Even then an
    // opening must give at least three cards.
    for (const ChestBase& chest : Get<ChestCollectionSO>().customizationsChests)
        for (int i = 0; i < 40; i++) EXPECT_GE(opener.GetRewards(chest, i % 2, isExtra).size(), 3u);
    EXPECT_TRUE(
        opener
            .GetRewards(*Get<ChestCollectionSO>().GetChest(ChestContentType::Customization, ChestType::EPIC),
                        false, isExtra)[0]
            .isDuplicate);
    // Nobody has an item of this tier.
    const ChestBase odd{.rewardCount = 5, .rewardDatas = {{static_cast<CustomizationTierType>(9), 0, 100}}};
    // Scripted and with 5 cards due, the draw must still come back empty instead of searching on.
    EXPECT_TRUE(opener.GetRewards(odd, true, isExtra).empty());
}
