/*
 * Plays the game up to the road and checks which cars the collection book opens, which races it
 * counts as won, and that cars and areas have rewards. The tests move the book along through
 * parameters, hub events and direct calls, then read the result from the book itself or from a
 * parameter such as colCatName. Two of them restart the game in between to see that the state
 * comes back from the save.
 */
#include "GameTest.h"
#include "collection/CollectionBookFunnel.h"
#include "collection/CollectionBookRewardMapping.h"
#include "core/hub/events/Races.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/save/SaveSystem.h"
#include "platform/injection/Container.h"

using namespace CollectionBook;
namespace Hub = Managers::EventManager;

namespace {

struct CollectionBookTest : GameTest {
    CollectionBookTest() { PlayToTheRoad(); }
    static CollectionBookFunnel& Book() { return *Container::Root().Find<CollectionBookFunnel>(); }
    static std::string Category() {
        return Container::Root().Find<GenericParameter<std::string>>("colCatName")->Value();
    }
    /// All races of the cars from `first` to `last`.
    static void Win(CollectionEntryPoint place, int first, int last) {
        // Both ends count, so Win(place, 8, 8) wins the races of the eighth car alone.
        for (int car = first; car <= last; car++)
            for (const RaceRivalData& race : Book().GetDataForEntryPoint(place).GetRivalsForLevel(car))
                Book().MarkRaceCompleted(place, car, race.RaceFunnelId);
    }
};

TEST_F(CollectionBookTest, CarsEnterTheBookOnceTheyAreBehindThePlayer) {
    using enum CollectionEntryPoint;
    EXPECT_TRUE(Book().GetUnlockedLevels(MainFunnel).empty());

    // The handler below has no captures, because + turns it into a plain function pointer; so the
    // counter has to be static, and is set back by hand.
    static int announced;
    announced = 0;
    Hub::NewCollectionBookCarUnlocked.Add(+[] {
        announced++;
        // The event is raised before the unlock can be seen: inside the handler the car still
        // counts as locked.
        EXPECT_FALSE(Book().IsLevelUnlocked(EventTokyoStreets, 1));
    });
    // The second unlock of the same car must stay silent, so one announcement is expected from two
    // calls.
    for (int again = 0; again < 2; again++) Hub::UnlockCollectionLevel(EventTokyoStreets, 1);
    EXPECT_EQ(announced, 1);
    EXPECT_TRUE(Book().IsLevelUnlocked(EventTokyoStreets, 1));
    EXPECT_FALSE(Book().IsLevelUnlocked(EventGermanAutobahn, 1));

    // With level 4 reached, cars 1 to 3 are behind the player and the fourth is not yet.
    Container::Root().Find<GenericParameter<int>>("ReachedMaxLevelID")->SetValue(4);
    EXPECT_EQ(Book().GetUnlockedLevels(MainFunnel), (std::vector{1, 2, 3}));
    // The customer garage opens the whole main funnel, although the reached level is still 4.
    Container::Root().Find<Interfaces::ICustomerGarageDataProvider>()->UnlockCustomerGarage();
    EXPECT_EQ(Book().GetUnlockedLevels(MainFunnel).size(), 24u);

    // Each car of the dungeon takes sixteen levels, the first one more.
    auto& dungeonLevel = *Container::Root().Find<GenericParameter<int>>("CurrentDungeonLevelID");
    // The count rises at 18, 34 and 50: the first car fills levels 1 to 17, the second 18 to 33.
    for (const auto& [level, cars] : {std::pair(17, 0u), {18, 1u}, {33, 1u}, {34, 2u}, {49, 2u}, {50, 3u}}) {
        dungeonLevel.SetValue(level);
        EXPECT_EQ(Book().GetUnlockedLevels(Dungeon).size(), cars) << level;
    }

    Restart();
    EXPECT_TRUE(Book().IsLevelUnlocked(EventTokyoStreets, 1));
}

TEST_F(CollectionBookTest, AGarageIsCompleteWithItsLastRace) {
    using enum CollectionEntryPoint;
    // Seven cars leave the first garage one short, so no category may be reported yet.
    Win(MainFunnel, 1, 7);
    Win(Dungeon, 1, 2);
    EXPECT_TRUE(Book().IsRaceCompleted(Dungeon, 2, 1));
    EXPECT_FALSE(Book().IsRaceCompleted(EventTokyoStreets, 2, 1));
    EXPECT_EQ(Category(), "");
    Win(MainFunnel, 8, 8);
    EXPECT_EQ(Category(), "garage1");
    // Eight cars of the main funnel and two of the dungeon are won by now, and 10 * 2 = 20.
    EXPECT_EQ(Get<GenericParameter<int>>("colRaceCount").Value(), 20);  // two for each car
    Win(Dungeon, 3, 3);
    EXPECT_EQ(Category(), "restoRush");
    Win(MainFunnel, 9, 24);
    EXPECT_EQ(Category(), "garage3");

    Restart();
    EXPECT_TRUE(Book().IsRaceCompleted(MainFunnel, 24, 2));
    // Deleting the key empties the running book at once, without a restart.
    Managers::SaveSystem::Delete(CollectionBookFunnel::SaveKey);
    EXPECT_FALSE(Book().IsRaceCompleted(MainFunnel, 24, 2));
}

TEST_F(CollectionBookTest, EachCarAndEachAreaHasAReward) {
    const auto& rewards = *Container::Root().Find<CollectionBookRewardMapping>();
    for (int place = 0; place < static_cast<int>(CollectionEntryPoint::None); place++) {
        const auto entryPoint = static_cast<CollectionEntryPoint>(place);
        for (const auto& [car, races] : Book().GetDataForEntryPoint(entryPoint).RivalsByLevelId())
            EXPECT_TRUE(rewards.GetRewardForCarComplete(entryPoint, car)) << place << " " << car;
        // An entry point without an area makes value() throw, which fails the test as well.
        const auto area = rewards.GetCategoryAreaForEntryPoint(entryPoint, 1);
        EXPECT_EQ(rewards.GetRewardsForArea(area.value()).size(), 1u) << place;
    }
    EXPECT_EQ(rewards.GetRewardsForArea(RewardAreaType::FullCollectionComplete).size(), 3u);
}

}  // namespace
