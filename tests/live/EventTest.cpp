/*
 * Plays the live events through a calendar that the tests move at will. Most of them come back on
 * some day of March 2026, which restarts the game on the same saved data, then tap through the
 * popup or edit the event's saved record, and compare gold, records and the current event. The
 * record is stored under the key of the event that is current, so the helpers that load or change
 * it depend on the date set before. The last test lets many short runs share one save, each ended
 * from outside at an arbitrary moment, and compares what was earned with what was paid.
 */
#include <algorithm>
#include <cstdlib>
#include <fstream>

#include "GameTest.h"
#include "LiveEvent.h"
#include "Lives.h"
#include "TestService.h"
#include "Tuning.h"
#include "core/data/events/CurrentEvent.h"
#include "core/data/events/WeekendEvent.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/data/looks/CountryFlagSO.h"
#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/interfaces/IPlayerUpgradeData.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/time/Orrick.h"
#include "core/vocabulary/ItemKinds.h"
#include "core/vocabulary/Progress.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "live/ChallengeEvent.h"
#include "live/EventRecords.h"
#include "live/Leaderboard.h"
#include "live/LeaderboardItemView.h"
#include "live/weekend/WeekendItem.h"
#include "live/weekend/WeekendProgress.h"
#include "platform/injection/Container.h"
#include "platform/random/Random.h"
#include "platform/storage/Files.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Format.h"
#include "platform/ui/CanvasGroup.h"
#include "quests/daily/DailyMissionDataSo.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;
using OrrickSDK::Orrick;

namespace {

struct EventTest : GameTest {
    /// Of March 2026, which begins on a Sunday.
    void ComeBackOn(int day, int hour = 12) {
        // The date is set before the restart so that the new run starts with it. What was saved
        // stays, so a second call with the same day shows whether something is paid or begun
        // twice.
        date = DateTime(2026, 3, day, hour);
        Restart();
        PlayToTheRoad();
        Play(2);
    }
    void Open() {
        Hub::ChangeScreen(ScreenType::EventPopup);
        Play(1);
    }
    /// Answers whether the player is in the weekend's country now.
    bool Enter() {
        Open();
        // The button sits in the footer of a weekend, so one must be current. The answer is false
        // when the tap leads to the choice of difficulty instead of into the country.
        EXPECT_TRUE(Taps::Press("EventPopup/Panel/Column/Footer/WeekendFooter(Clone)/Enter"));
        Play(5);
        return Hub::WeekendEventLoaded;
    }
    /// The Saturday on which the country has its turn: a day of March, or one more than it has.
    static int TurnOf(EventTypes country, int after = 0) {
        const DateTime march(2026, 3, 1);
        // `after` counts days from 1 March: with 10 the search starts on 11 March, and a Saturday
        // 6 days after the first is answered as 7. Passing the result of one call as `after`
        // starts on the day behind that Saturday and so finds the next turn.
        return static_cast<int>((NextWeekendOf(country, march.AddDays(after)) - march).TotalDays()) + 1;
    }
    static const Events::CurrentEvent& Now() { return *Container::Root().Find<Events::CurrentEvent>(); }
    static EventTypes Kind() { return Now().GetCurrentEventType(); }
    static std::string Key() { return Now().event->UniqueKey; }
    static WeekendEventSerializedData Weekend() {
        return SaveSystem::Load<WeekendEventSerializedData>(Key());
    }

    /// One of the cars of the country.
    static const LevelData& Level(int number) {
        // Cars are numbered from 1 and the list from 0. The list is that of the current event, so
        // the same number means another car in another country.
        return *Get<Interfaces::ILevelDatabaseProvider>().GetLevelDataListByEventType(Kind()).at(number - 1);
    }

    template <class T>
    static GenericParameter<T>& Parameter(std::string_view name) {
        return *Container::Root().Find<GenericParameter<T>>(name);
    }
    /// A challenge is done, and its reward not yet paid. Answers how much gold that is.
    static double Complete(size_t place) {
        // The saved record is changed behind the back of the running game, which has to notice it
        // by itself. The amount answered is the bare one of the record, without what a pass adds.
        WeekendEventSerializedData data = Weekend();
        WeekendEventData& challenge = data.WeekendEventPool.SelectedRecords.at(place);
        EXPECT_EQ(challenge.RewardType, RewardType::Gold);
        challenge.IsCompleted = true;
        SaveSystem::Save(Key(), data);
        return challenge.RewardAmount;
    }
};

TEST_F(EventTest, WhoHasAllBoostCardsIsAskedForOtherThings) {
    PlayToTheRoad();
    auto& features = Get<Interfaces::IFeatureDataProvider>();
    features.FeatureUnlocked(FeatureType::CardUpgrade);
    // The seed makes the draws repeatable. The generator is shared by reference, so each count
    // goes on in the sequence where the last one stopped.
    Random random{1};
    const auto timesAskedFor = [&](ProgressType type) {
        const DailyMission::DailyMissionDataSo::Player player{features, nullptr, random};
        int times = 0;
        for (int day = 0; day < 100; day++) {
            const auto pool = Events::ChallengeEventPool::Draw(features, random);
            const auto missions = Get<DailyMission::DailyMissionDataSo>().GetInitialDailyMissionPool(player);
            // A comparison counts as 1 or 0, so this adds up the matches of both sources. More
            // than 100 in 100 days means that the type was asked for more than once a day on
            // average.
            for (const auto& challenge : pool.SelectedRecords) times += challenge.ChallengeType == type;
            for (const auto& mission : missions.SelectedRecords) times += mission.ChallengeType == type;
        }
        return times;
    };
    EXPECT_GT(timesAskedFor(ProgressType::CardUnlocked), 100);
    // Once there is no card left to unlock, such a task could not be done, so it must vanish from
    // both pools. The same is then shown for bolts, which have no use when every skill is at its
    // highest level.
    Hub::UnlockCards(5000);
    EXPECT_EQ(timesAskedFor(ProgressType::CardUnlocked), 0);

    EXPECT_GT(timesAskedFor(ProgressType::SpendBolt), 0);
    for (PlayerUpgrade& skill : Get<Interfaces::IPlayerUpgradeData>().GetUpgrades())
        skill.Level = skill.MaxLevel;
    EXPECT_EQ(timesAskedFor(ProgressType::SpendBolt), 0);
}

/// How often icons have come to their counter.
int landed = 0;
void CountLanded() {
    // The handler cannot capture, hence the counter outside. Each call subscribes again, so a test
    // calls this once.
    landed = 0;
    Hub::CurrencyFlyCompleted.Add(+[](RewardType) { landed++; });
}

TEST_F(EventTest, EachDayHasItsEventAndOldOnesAreForgotten) {
    std::string before;
    for (int day = 2; day < 31; day++) {
        ComeBackOn(day);
        // 2 March is a Monday, so 0 stands for Monday and 6 for Sunday; the 12th gives 10 % 7 = 3,
        // a Thursday.
        const int weekday = (day - 2) % 7;
        if (weekday < 4) {
            constexpr EventTypes kinds[] = {EventTypes::BlackMarket, EventTypes::Challenge,
                                            EventTypes::Milestone, EventTypes::Milestone};
            EXPECT_EQ(Kind(), kinds[weekday]) << day;
        } else {
            ASSERT_TRUE(WeekendEvent::Find(Kind())) << day;
            EXPECT_GE(Weekend().GetTotalChallengeCount(), 12);
        }
        // Thursday goes on with the race of Wednesday, and Saturday and Sunday with the weekend
        // that began on Friday. On the other days the key must be a new one.
        const bool goesOn = weekday == 3 || weekday > 4;
        EXPECT_EQ(Key() == before, goesOn) << day;
        before = Key();
    }
    // By the 30th the player has met 17 events: four in each of four weeks, and the market of that
    // Monday. Eight of the past ones are still set aside, and the oldest market has lost its
    // record.
    EXPECT_FALSE(SaveSystem::Has("BlackMarket_2026-03-02"));
    EXPECT_EQ(
        SaveSystem::Load<Events::Model::EventsSetAside>(Events::Model::EventsSetAside::key).events.size(),
        8U);
}

TEST_F(EventTest, TheLongRacePaysOnceAndThenTheWeekendBegins) {
    ComeBackOn(4);
    Open();
    Hub::ChangeScreen(ScreenType::Idle);
    Play(1);
    auto& metres = Parameter<double>("RaceEventDistanceTravelled");
    metres.SetValue(9e6);
    Taps::Drag({540, 1000}, {540, 1010}, 60);
    // Read after the drag, so that it includes whatever the race itself added to the metres set
    // above.
    const double driven = metres.Value();
    ComeBackOn(6);
    EXPECT_GE(Parameter<double>("RaceEventDistanceTravelled").Value(), driven);
    // It is Friday, but the race of Wednesday has not been paid. It keeps its place, complete,
    // until its footer is tapped, and the weekend takes over after that.
    EXPECT_EQ(Now().GetCurrentEventState(), EventStateType::Complete);
    Open();
    const double gold = Hub::GetHardCurrency();
    CountLanded();
    EXPECT_TRUE(Taps::Press("EventPopup/Panel/Column/Footer/RaceFooter(Clone)"));
    const double reward = Hub::GetHardCurrency() - gold;
    EXPECT_GT(reward, 0);
    Play(4);
    EXPECT_EQ(landed, 2);  // gold and bolts, on the road
    EXPECT_TRUE(WeekendEvent::Find(Kind()));
    // Coming back on the same day must neither pay again nor bring the race back in place of the
    // weekend.
    ComeBackOn(6);
    EXPECT_EQ(Hub::GetHardCurrency(), gold + reward);
    EXPECT_TRUE(WeekendEvent::Find(Kind()));
}

TEST_F(EventTest, AnEventThatShowsItsEndWaitsUntilThePlayerHasSeenIt) {
    ComeBackOn(2, 23);
    auto& market = Get<Events::Model::EventConfigurationSettings>().events[EventTypes::BlackMarket];
    // The footer for the complete state is what makes this an event that shows its end. Without
    // something to show, the next event would take over at midnight.
    market[EventStateType::Complete].footerUIAssetKey = Assets::Load<Template>("live/popup/EndFooter");
    // From 23:00 on Monday to 1:00 on Tuesday: the market is over by the clock, yet it stays
    // current until the tap.
    Orrick::AddHour(2);
    Play(2);
    EXPECT_EQ(Kind(), EventTypes::BlackMarket);
    EXPECT_EQ(Now().GetCurrentEventState(), EventStateType::Complete);
    Open();
    EXPECT_TRUE(Taps::Press("EventPopup/Panel/Column/Footer/EndFooter(Clone)"));
    Play(1);
    EXPECT_EQ(Kind(), EventTypes::Challenge);
}

TEST_F(EventTest, TheMerchantHasEachThingOnceAndTakesTheExactPrice) {
    ComeBackOn(2);
    EXPECT_EQ(Parameter<std::string>("eventName").Value(), "blackMarketEvent");  // as analytics tell it
    // Exactly the price of the first thing, so the purse is empty afterwards.
    Parameter<double>("MerchantCurrency").SetValue(3);
    Open();
    const double gold = Hub::GetHardCurrency();
    const std::string first =
        "EventPopup/Panel/Column/Content/Merchant(Clone)/Content/MerchantItem(Clone)/Buy";
    CountLanded();
    EXPECT_TRUE(Taps::Press(first));
    Play(1);
    EXPECT_EQ(Parameter<double>("MerchantCurrency").Value(), 0);
    EXPECT_EQ(Hub::GetHardCurrency(), gold + 15);
    Parameter<double>("MerchantCurrency").SetValue(16);
    auto& chests = Get<ChestSystem::IChestManager>();
    const int before = chests.TotalChestCount();
    Open();
    const auto rows = Find("EventPopup/Panel/Column/Content/Merchant(Clone)/Content").Children();
    // The fourth row is the one that holds a chest; the order of the rows is the order of the
    // stock.
    EXPECT_TRUE(Taps::Press(*rows[3]->Find("Buy")));
    EXPECT_EQ(chests.TotalChestCount(), before + 1);
    Play(3);
    EXPECT_EQ(landed, 2);
    EXPECT_EQ(TextOf("EventPopup/Panel/Chests"), "1");
    // Enough for the first thing once more, so its missing button cannot be put down to an empty
    // purse.
    Parameter<double>("MerchantCurrency").SetValue(3);
    ComeBackOn(2, 13);
    Open();
    EXPECT_EQ(SaveSystem::Load<Events::Model::BlackMarketSerializableData>(Key()).eventData.size(), 2U);
    EXPECT_FALSE(World::FindObject(first));
}

TEST_F(EventTest, TheMerchantSellsTheDriverTheThingThatHeShows) {
    ComeBackOn(2);
    const auto stock = SaveSystem::Load<Events::Model::BlackMarketSerializableData>(Key());
    // An assertion that stops the test, because the first element is used right after it.
    ASSERT_EQ(stock.blackMarketDriverItemData.size(), 1U);
    const Events::Model::BlackMarketDriverItemData& item = stock.blackMarketDriverItemData[0];
    Parameter<double>("MerchantCurrency").SetValue(10);
    Open();
    const auto rows = Find("EventPopup/Panel/Column/Content/Merchant(Clone)/Content").Children();
    // The id of the thing is also its row in the list. What arrives must be one instance of
    // exactly the type and item in the saved stock.
    EXPECT_TRUE(Taps::Press(*rows[item.itemId]->Find("Buy")));
    using InventorySystem::InventoryEventManager;
    EXPECT_EQ(InventoryEventManager::GetAvailableInstances({item.itemType, item.item}).size(), 1U);
    EXPECT_EQ(Parameter<double>("MerchantCurrency").Value(), 0);
}

TEST_F(EventTest, AWeekendIsThereUntilItsEndAndOwesNothingAfterwards) {
    // The Saturday is found once, before any date is set, and the days around it are counted from
    // it: one less is the Friday on which the weekend begins, two more the Monday after its end.
    const int saturday = TurnOf(EventTypes::GermanAutobahn);
    ComeBackOn(saturday - 1);
    Open();
    EXPECT_TRUE(Taps::Press("EventPopup/Panel/Column/Footer/WeekendFooter(Clone)/Enter"));
    Play(5);
    EXPECT_TRUE(Hub::WeekendEventLoaded);
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);

    const double gold = Hub::GetHardCurrency();
    const double first = Complete(0);
    Open();
    const auto& reward =
        Find("EventPopup/Panel/Column/Content").GetComponentInChildren<Events::UI::WeekendItem>()->freeReward;
    // The popup already shows the challenge as done, but the gold is not added until the player
    // has left it.
    EXPECT_EQ(reward.checkmarkCanvasGroup->Alpha(), 1);
    EXPECT_EQ(Hub::GetHardCurrency(), gold);
    Hub::ChangeScreen(ScreenType::Idle);
    Play(2);  // paid, and still on its way
    EXPECT_EQ(Hub::GetHardCurrency(), gold + first);
    ComeBackOn(saturday + 1, 23);
    Play(5);
    EXPECT_EQ(Hub::GetHardCurrency(), gold + first);
    EXPECT_EQ(Parameter<std::string>("eventName").Value(), "germanEvent");  // as analytics tell it

    SaveSystem::Save(Key(), [] {
        WeekendEventSerializedData data = Weekend();
        // The pass also pays for challenges completed before it was bought. With a reward of 10,
        // the player had 10 and now has 70 in all, so what was paid before is not paid again.
        data.IsPassActive = true;
        return data;
    }());
    Play(5);
    EXPECT_EQ(Hub::GetHardCurrency(), gold + first * 7);

    // Completed while the pass is active and followed at once by a restart on Monday, so it is
    // paid on the return after the end, with the share of the pass. The second return must add
    // nothing.
    const double second = Complete(2);
    ComeBackOn(saturday + 2);  // before it could be shown
    EXPECT_EQ(Hub::GetHardCurrency(), gold + (first + second) * 7);
    ComeBackOn(saturday + 2);
    EXPECT_EQ(Hub::GetHardCurrency(), gold + (first + second) * 7);
}

TEST_F(EventTest, NoRivalOfAWeekendFinishesFasterThanHeDrivesOrLaterThanNow) {
    ComeBackOn(TurnOf(EventTypes::GermanAutobahn) + 1, 23);  // an hour before the end
    const Events::Leaderboard leaderboard(Get<Random>(), Get<Events::BotNamesContainer>(),
                                          CountryFlagSO::Instance());
    // A copy, so that moving the player's start does not touch the event that the game is running.
    ActiveEventInstance event = *Now().event;
    const struct {
        double hours;  // since the player met it
        double best;
    } cases[] = {{59, 20}, {2, 80.0 / 60}};
    // At 23:00 on Sunday, 59 hours reach back to noon on Friday. There a rival needs at least 20
    // hours; for a player who came 2 hours ago the limit is 80 minutes. The margin of 0.01 hours
    // is 36 seconds.
    for (const auto& [hours, best] : cases) {
        event.PlayerStartedDateUtc = Orrick::GetTime().AddSeconds(-hours * 3600);
        int finished = 0;
        for (int weekend = 0; weekend < 100; weekend++) {
            Events::Leaderboard::Data board;
            leaderboard.Update(board, event, Events::Leaderboard::OfWeekend(), 0, 12);
            for (const auto& rival : board.entries) {
                if (!rival.IsComplete()) continue;
                finished++;
                EXPECT_GT(rival.CompleteTimeSpan().TotalHours(), best - 0.01);
                EXPECT_LT(rival.CompleteTimeSpan().TotalHours(), hours + 0.01);
            }
        }
        // Without enough finished rivals the two checks above would pass for having nothing to
        // look at.
        EXPECT_GT(finished, 20) << hours;
    }
}

TEST_F(EventTest, MidnightBringsThePlayerHomeFromAWeekendWhateverHeDoes) {
    constexpr void (*deeds[])() = {[] { Hub::ChangeScreen(ScreenType::EventPopup); },
                                   [] { Hub::StartGame(); }, [] { Hub::StartIdleWithNewCar(); }};
    ComeBackOn(8, 23);
    // Static, since the handler has no captures. It is cleared in every round, so that a message
    // from the round before cannot satisfy the check.
    static std::string told;
    Hub::ShowLockedButtonInfo.Add(+[](const std::string& words) { told = words; });
    for (void (*deed)() : deeds) {
        told.clear();
        Open();
        EXPECT_TRUE(Taps::Press("EventPopup/Panel/Column/Footer/WeekendFooter(Clone)/Enter"));
        Play(5);
        ASSERT_TRUE(Hub::WeekendEventLoaded);
        // From 23:00 on Sunday to 23:00 on Monday, while the player is still in the country. The
        // deed comes next, without a frame in between, so it is the first thing to meet the new
        // date.
        Orrick::AddDay(1);
        deed();
        Play(8);
        EXPECT_FALSE(Hub::WeekendEventLoaded);
        EXPECT_EQ(told, "WEEKEND OVER: BACK HOME");
        EXPECT_EQ(Kind(), EventTypes::BlackMarket);
        EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
        EXPECT_EQ(Container::Root().Find<GenericParameter<std::string>>("gamePlace")->Value(), "idle");
        Orrick::AddDay(1);
        Play(2);
        EXPECT_EQ(Kind(), EventTypes::Challenge);
        // One day, one more and these five make a week: the next deed finds a Sunday at 23:00
        // again.
        Orrick::AddDay(5);
        Play(2);
    }
}

/// The phone ends it while the camera still turns to the last part. An earlier version lost the count so.
TEST_F(EventTest, ACompleteCarCountsHoweverTheGameEnds) {
    const auto isCompleteNoted = [](int car) {
        // Answers false as well when the weekend has no such challenge for the car.
        for (const WeekendEventData& challenge : Weekend().WeekendEventPool.SelectedRecords)
            if (challenge.ChallengeType == ProgressType::CarCompleted && challenge.LevelId == car)
                return challenge.IsCompleted;
        return false;
    };
    Get<Interfaces::IFeatureDataProvider>().FeatureUnlocked(FeatureType::Events);
    ComeBackOn(TurnOf(EventTypes::GermanAutobahn));
    EXPECT_TRUE(Enter());
    CompleteTuning();
    TuningItem& last = Get<Interfaces::ICarModificationProvider>()
                           .GetSelectedCarTuningItems(Level(1))
                           ->TuningItemList.back();
    // Everything is tuned but this one part, so applying it completes the car.
    last.IsCompleted = false;
    Hub::ApplyTuning(&last);
    EXPECT_TRUE(Hub::ApplyingTuning);
    Play(1.0 / 60);
    // What the preferences hold one frame after the tap is put back after the orderly end, which
    // may write more. The next start therefore finds just what a game cut off at that moment would
    // have left.
    const std::string left = *Files::Read(folder + "/preferences");
    End();
    Files::Write(folder + "/preferences", left);
    ComeBackOn(TurnOf(EventTypes::GermanAutobahn));
    EXPECT_TRUE(isCompleteNoted(1));

    // The second car is completed by the helper without the event taking note. Entering the
    // country has to make up for it.
    CompleteTuning(&Level(2));
    EXPECT_FALSE(isCompleteNoted(2));
    EXPECT_TRUE(Enter());
    EXPECT_TRUE(isCompleteNoted(2));
}

TEST_F(EventTest, AdsCardsAndRacesForMoneyCountWithAnyCarOfAWeekend) {
    Get<Interfaces::IFeatureDataProvider>().FeatureUnlocked(FeatureType::Events);
    ComeBackOn(7);
    EXPECT_TRUE(Enter());
    WeekendEventSerializedData data = Weekend();
    data.WeekendEventPool.SelectedRecords.clear();
    // Every challenge names car 2 and asks for 1, so a single signal must complete it whichever
    // car is being driven. The signals below are raised in the same order as these types.
    for (const ProgressType type : {ProgressType::WatchAd, ProgressType::CardUnlocked, ProgressType::RaceWin})
        data.WeekendEventPool.SelectedRecords.push_back(
            {.LevelId = 2, .ChallengeType = type, .ChallengeTargetValue = 1});
    SaveSystem::Save(Key(), data);
    for (const Event<>* done :
         {&Hub::RewardedWatched, &Hub::TotalUnlockedCardCountChanged, &Hub::MoneyRaceCompleted})
        (*done)();
    Play(0.1);
    for (const WeekendEventData& challenge : Weekend().WeekendEventPool.SelectedRecords)
        EXPECT_TRUE(challenge.IsCompleted) << NameOf(challenge.ChallengeType);
}

TEST_F(EventTest, APassBelongsToItsCountryHoweverLateItIsPaid) {
    ComeBackOn(7);
    const RewardType pass = WeekendEvent::Find(Kind())->passReward;
    const EventTypes country = Kind();
    // On this Tuesday the weekend is over, so the pass has no record to go into and must be kept
    // for the country's next turn. The Saturdays in between belong to others and must stay without
    // it.
    ComeBackOn(10);
    RewardKind::Of(pass).give({.rewardType = pass, .quantity = 1});
    const int next = TurnOf(country, 10);
    for (int saturday = 14; saturday <= next; saturday += 7) {
        ComeBackOn(saturday);
        EXPECT_EQ(Weekend().IsPassActive, Kind() == country);
    }
    EXPECT_EQ(Kind(), country);
}

TEST_F(EventTest, ARoundIsChosenForOneCountryAndOneWeekend) {
    // Answers the factor between what is paid and the bare amount in the record: 1 for an ordinary
    // round, 2 for a hard one.
    const auto rewardOfFirst = [] {
        const auto& settings = *Container::Root().Find<Events::Model::EventConfigurationSettings>();
        const WeekendEventSerializedData data = Weekend();
        const WeekendEventData& first = data.WeekendEventPool.SelectedRecords.front();
        return settings.GetReward(first, Kind()) / first.RewardAmount;
    };
    ComeBackOn(7);
    EXPECT_TRUE(Enter());
    // Brings the progress of each challenge to its target, for the car that the challenge counts
    // with, so that the whole weekend is complete.
    for (const WeekendEventData& challenge : Weekend().WeekendEventPool.SelectedRecords)
        QuestSystem::QuestEventManager::ResetProgress(ProgressUseType::Event, challenge.ChallengeType,
                                                      challenge.ChallengeTargetValue, true,
                                                      Events::UI::CarOf(challenge));
    Play(0.1);
    EXPECT_EQ(Now().GetCurrentEventState(), EventStateType::Complete);
    ComeBackOn(7, 18);
    EXPECT_TRUE(Enter());  // there is nothing left to choose for
    // Asked while the country is still current, because the kind changes with the date.
    const int next = TurnOf(Kind(), 10);
    ComeBackOn(next);
    auto& carID = Parameter<int>("carID");
    carID.SetValue(5);
    // On its second turn the country asks for a difficulty first. Closing that screen decides
    // nothing, so the next attempt asks again.
    EXPECT_FALSE(Enter());
    EXPECT_EQ(carID.Value(), 5) << "services are told of the car at home";
    EXPECT_TRUE(Taps::Press("EventWeekendDifficulty/Panel/Close"));
    EXPECT_FALSE(Enter());
    EXPECT_TRUE(Taps::Press("EventWeekendDifficulty/Panel/Hard"));
    Play(5);
    EXPECT_TRUE(Hub::WeekendEventLoaded);
    EXPECT_EQ(rewardOfFirst(), 2);
    ComeBackOn(next + 7);
    // A week later the choice for the other weekend has no effect: the factor is 1 and the way in
    // is free.
    EXPECT_EQ(rewardOfFirst(), 1);
    EXPECT_TRUE(Enter());
}

TEST_F(EventTest, RanksOfAWeekendHaveAScreenOfTheirOwn) {
    ComeBackOn(7);
    Open();
    EXPECT_TRUE(Taps::Press("EventPopup/Panel/Column/Header/WeekendHeader(Clone)/Picture/Open"));
    Play(1);
    const auto rows =
        Find("EventWeekendLeaderboard").GetComponentsInChildren<Events::UI::LeaderboardItemView>();
    // The player stands in the list once, among rivals with names of their own.
    EXPECT_EQ(std::ranges::count_if(rows, [](auto* row) { return row->playerNameText->Text() == "YOU"; }), 1);
    EXPECT_TRUE(Taps::Press("EventWeekendLeaderboard/Panel/Close"));
    EXPECT_TRUE(Hub::IsScreenActive(ScreenType::EventPopup));
}

TEST_F(EventTest, AWeekendHasOnePassAndASecondPaymentWaitsForTheNextWeekendThere) {
    ComeBackOn(7);
    const EventTypes country = Kind();
    Play(8);  // until the store has answered
    const auto buy = [this] {
        Hub::ChangeScreen(ScreenType::EventBuyPass);
        Play(1);
        EXPECT_TRUE(Taps::Press("EventBuyPass/Panel/Buy"));
        Play(4);
    };
    buy();
    EXPECT_TRUE(Weekend().IsPassActive);
    // The button can still be tapped, but with the pass active it must not buy: no pass may be
    // waiting afterwards.
    buy();
    EXPECT_EQ(TextOf("EventBuyPass/Panel/Buy/Price"), "ACTIVE");
    EXPECT_TRUE(Taps::Press("EventBuyPass/Panel/Close"));
    EXPECT_FALSE(Hub::IsScreenActive(ScreenType::EventBuyPass));
    EXPECT_FALSE(SaveSystem::Has(Events::Model::WaitingPasses::key));
    const RewardType pass = WeekendEvent::Find(country)->passReward;
    // A payment that arrives from elsewhere cannot be refused. As this weekend already has its
    // pass, the new one has to wait for the country's next turn and must not go to the weekend of
    // the 14th.
    RewardKind::Of(pass).give({.rewardType = pass, .quantity = 1});  // paid on another phone, say
    for (const int day : {14, TurnOf(country, 10)}) {
        ComeBackOn(day);
        EXPECT_EQ(Weekend().IsPassActive, Kind() == country) << day;
    }
    EXPECT_EQ(Kind(), country);
}

TEST_F(EventTest, AtItsEndAnEventPaysOnceWhatNobodyHasFetched) {
    ComeBackOn(3);
    QuestSystem::QuestEventManager::ResetProgress(ProgressUseType::Event, ProgressType::WatchAd, 4, true, -1);
    ComeBackOn(4);
    // Read after the challenge of Tuesday has been paid on the return, so the 75 below come from
    // the weekend alone.
    const double gold = Hub::GetHardCurrency();
    EXPECT_GT(gold, 0);
    ComeBackOn(7);
    SaveSystem::Save(Key(), [] {
        WeekendEventSerializedData data = Weekend();
        for (int race = 1; race < 10; race++) data.CompleteRivalFunnel(race);
        return data;
    }());
    // The first return on Monday pays for the nine races; the second on that day and the one on
    // Tuesday must add nothing.
    for (const int day : {9, 9, 10}) {
        ComeBackOn(day);
        EXPECT_EQ(Hub::GetHardCurrency(), gold + 75) << day;  // for the whole ladder
    }
}

/// While no time service answers, the device's date may be any, and nothing is over for good.
TEST_F(EventTest, AWrongDateInBetweenTakesNothingAndGivesNothingTwice) {
    // Nothing answers at this address, so the game has only the date of the device to go by.
    std::ofstream(folder + "/settings.json") << R"({"service": {"address": "http://127.0.0.1:1"}})";
    LogCapture offline;  // the log tells of it
    // Copied into a string, so that the text from before the restarts is still there to compare
    // with.
    const auto progress = [] { return std::string(Preferences::GetText("QuestEventProgressData")); };
    // A market, a challenge, a race and four weekends, so each category has something to lose.
    for (const int day : {2, 3, 4, 7, 14, 21, 28}) {
        ComeBackOn(day);
        SCOPED_TRACE(Key());
        const double gold = Hub::GetHardCurrency();
        if (Now().event->Category == EventCategory::Weekend) {
            SaveSystem::Save(Key(), [] {
                WeekendEventSerializedData data = Weekend();
                data.IsPassActive = true;
                return data;
            }());
            EXPECT_TRUE(Enter());
            Hub::AddSoftCurrency(1e6);
            Complete(0);
            Play(8);
            EXPECT_GT(Hub::GetHardCurrency(), gold);
        }
        if (Kind() == EventTypes::BlackMarket) {
            auto stock = SaveSystem::Load<Events::Model::BlackMarketSerializableData>(Key());
            stock.eventData.push_back({.itemId = 1, .completed = true});
            SaveSystem::Save(Key(), stock);
        }
        // Half of one ad: progress that is begun but not complete, which a wrong date could wipe
        // out or count twice.
        QuestSystem::QuestEventManager::ResetProgress(ProgressUseType::Event, ProgressType::WatchAd, 0.5,
                                                      false, -1);
        auto& metres = Parameter<double>("RaceEventDistanceTravelled");
        if (Kind() == EventTypes::Milestone) metres.SetValue(5000);
        Play(2);
        // From here on the state is held as it should be found again: record, progress, metres,
        // car, start and gold.
        const std::string key = Key(), record(Preferences::GetText(key)), counts = progress();
        const double driven = metres.Value();
        const int car = Parameter<int>("CurrentEventCarId").Value();
        const auto start = Now().event->PlayerStartedDateUtc;
        const double paid = Hub::GetHardCurrency();
        // Long before, more than a year after, and four weeks later on the same weekday, where the
        // event may be of the same kind but must have another key. The list is built before the
        // loop changes the date, so the 28 days count from the right day.
        for (const DateTime wrong : {DateTime(2026, 1, 1), DateTime(2027, 5, 15), date.AddDays(28)}) {
            date = wrong;
            Restart();
            PlayToTheRoad();
            Play(2);
            EXPECT_NE(Key(), key);
        }
        ComeBackOn(day, 13);
        EXPECT_EQ(Key(), key);
        EXPECT_EQ(Preferences::GetText(key), record);
        EXPECT_EQ(progress(), counts);
        EXPECT_EQ(Parameter<int>("CurrentEventCarId").Value(), car);
        // At least as many, since the race may have added metres in the meantime.
        EXPECT_GE(Parameter<double>("RaceEventDistanceTravelled").Value(), driven);
        EXPECT_EQ(Now().event->PlayerStartedDateUtc, start);
        EXPECT_EQ(Hub::GetHardCurrency(), paid);
        if (Now().event->Category != EventCategory::Weekend) continue;
        EXPECT_TRUE(Enter());
        // The million was given inside the country, so it has to be looked for there.
        EXPECT_GE(Hub::GetSoftCurrency(), 1e6);
    }
    // With a date that is certain, what is over goes.
    const std::string last = Key();
    EXPECT_TRUE(SaveSystem::Has("BlackMarket_2026-03-02"));
    TestService time;
    // The service says 30 March while the device says the 7th. The service must win: the market of
    // that Monday is current, and the records of the last weekend and of the first market are
    // gone.
    time.On("GET /general/time",
            {{.body = Text::Format(R"({"timestamp":{0}})", DateTime(2026, 3, 30).ToUnixMilliseconds())}});
    std::ofstream(folder + "/settings.json")
        << Text::Format(R"({ "service": { "address": "{0}" } })", time.url);
    ComeBackOn(7);  // by the device
    EXPECT_EQ(Kind(), EventTypes::BlackMarket);
    for (const std::string& key : {last, std::string("BlackMarket_2026-03-02")})
        EXPECT_FALSE(SaveSystem::Has(key));
}

TEST_F(EventTest, EachWeekendHasCarsOfItsOwnAlsoWhenAWrongDateBringsItTooEarly) {
    std::ofstream(folder + "/settings.json") << R"({"service": {"address": "http://127.0.0.1:1"}})";
    LogCapture offline;
    constexpr EventTypes country = EventTypes::TokyoStreets;
    const int running = TurnOf(country), next = TurnOf(country, running);
    const struct {
        // How often the same weekend was entered in an earlier row. The order jumps between the
        // weekends to show that each keeps a state of its own.
        int day, visitsBefore;
    } visits[] = {{running, 0}, {next, 0}, {running, 1}, {running, 2}, {next, 1}, {TurnOf(country, next), 0}};
    for (const auto& [day, before] : visits) {
        ComeBackOn(day);
        SCOPED_TRACE(Key());
        EXPECT_TRUE(Enter());
        const auto& cars = Get<Interfaces::ICarModificationProvider>();
        auto& speed = Parameter<int>("TopSpeedUpgradeLevel");
        // Every visit leaves 1000 of money, one level of speed and one tuned part. The fourth row,
        // the third visit to the first weekend, thus finds 2000, level 3 and two parts, while a
        // weekend entered for the first time starts from nothing.
        EXPECT_NEAR(Hub::GetSoftCurrency(), before * 1000, 5);
        EXPECT_EQ(speed.Value(), 1 + before);
        EXPECT_EQ(cars.GetTuningCounts().second, before);
        if (before == 0) EXPECT_FALSE(World::FindObject("Idle/Panel/GarageButton/Dot"));  // nothing is new
        speed.Add(1);
        Hub::AddSoftCurrency(1000);
        Hub::ApplyTuning(cars.GetFirstAvailableTuningItem(Level(1)));
    }
}

TEST_F(EventTest, ALongRaceThatAWrongDateEndedGoesOnButPaysOnce) {
    std::ofstream(folder + "/settings.json") << R"({"service": {"address": "http://127.0.0.1:1"}})";
    LogCapture offline;
    ComeBackOn(4);
    Open();
    for (const int day : {12, 5, 6}) {  // too early, in the race, and after it
        ComeBackOn(day);
        const double gold = Hub::GetHardCurrency();
        Open();
        // The tap's answer is not checked, as there need not be a footer to tap on each of these
        // days. Gold may rise on the 12th alone, when the race of the 4th counts as over; back on
        // the 5th that race runs again, but without a second payment.
        Taps::Press("EventPopup/Panel/Column/Footer/RaceFooter(Clone)");
        EXPECT_EQ(Hub::GetHardCurrency() > gold, day == 12) << day;
        EXPECT_EQ(Kind() == EventTypes::Milestone, day != 6) << day;
    }
}

// Shared between a run and the test that starts it, hence atomic. A run reports here how far it
// has come and what it found on its start.
struct Seen {
    std::atomic<bool> canDie;
    std::atomic<int> earned, paid;
};
// Kept among the game's own preferences, so the sum of what was earned passes from run to run
// together with the save.
constexpr const char* earnedKey = "GoldEarnedInTheTest";

/// Three quarters of a day after the last life. While an event of the weekend runs, a challenge is done; the
/// game may end before, while and after it is paid.
void PlayThroughTheEvents(const std::string& folder, unsigned number, Seen& seen) {
    // Number 0 starts on Friday at midnight and number 3 on Sunday at 6:00, both within the
    // weekend; number 4 falls on Monday at midnight, when it is over.
    const DateTime date = DateTime(2026, 3, 6) + TimeSpan::FromHours(18.0 * number);
    Program game(Options{.seed = number, .date = date, .data = folder});
    while (!Hub::GameStarted) game.Play(1.0 / 60);
    game.Play(2);
    // Both are read before this run earns anything, so they speak of the runs before it. By now, 2
    // s after the start, any debt of theirs must have been paid, or the two sums differ.
    seen.earned = Preferences::GetInt(earnedKey);
    seen.paid = static_cast<int>(Hub::GetHardCurrency());
    const auto& now = *Container::Root().Find<Events::CurrentEvent>();
    if (now.event && now.event->Category == EventCategory::Weekend) {
        auto data = SaveSystem::Load<WeekendEventSerializedData>(now.event->UniqueKey);
        for (WeekendEventData& challenge : data.WeekendEventPool.SelectedRecords) {
            // One unfinished challenge that pays in gold is completed per run; other rewards would
            // not show in the sum of gold.
            if (challenge.IsCompleted || challenge.RewardType != RewardType::Gold) continue;
            challenge.IsCompleted = true;
            // The sum and the completed record are written with no frame between them, and before
            // the run declares that it may be ended. Otherwise one could be kept without the
            // other.
            Preferences::Set(earnedKey, seen.earned + static_cast<int>(challenge.RewardAmount));
            SaveSystem::Save(now.event->UniqueKey, data);
            break;
        }
    }
    game.Play(0.9);
    seen.canDie = true;
    // There is no way out of this loop: the run goes on until it is ended from outside. The pause
    // of a millisecond keeps it from taking a whole processor.
    for (;;) {
        game.Play(1.0 / 60);
        usleep(1000);
    }
}

/// `LIVES=40` goes on for a month.
TEST(KilledEvents, EveryChallengeIsPaidOnce) {
    const char* wanted = std::getenv("LIVES");
    Lives<Seen> player;
    // Five runs unless the variable says otherwise; a text that is not a number counts as 0.
    const int lives = wanted ? std::atoi(wanted) : 5;
    for (int life = 0; life < lives; life++) ASSERT_TRUE(player.Live(&PlayThroughTheEvents, 150));
    // Makes sure that something was earned at all, as two zeros would be equal too. What the last
    // run completes itself is not in either sum.
    EXPECT_GT(player.seen->earned, 0);
    EXPECT_EQ(player.seen->paid, player.seen->earned);
}

}  // namespace
