#include <algorithm>

#include "GameTest.h"
#include "core/data/events/CurrentEvent.h"
#include "core/data/events/WeekendEvent.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/time/Orrick.h"
#include "core/vocabulary/ItemKinds.h"
#include "core/vocabulary/Screens.h"
#include "live/EventRecords.h"
#include "platform/injection/Container.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;
using OrrickSDK::Orrick;

namespace {

struct EventTest : GameTest {
    /// Of March 2026, which begins on a Sunday.
    void ComeBackOn(int day, int hour = 12) {
        date = DateTime(2026, 3, day, hour);
        Restart();
        PlayToTheRoad();
        Play(2);
    }
    void Open() {
        Hub::ChangeScreen(ScreenType::EventPopup);
        Play(1);
    }
    static const Events::CurrentEvent& Now() { return *Container::Root().Find<Events::CurrentEvent>(); }
    static EventTypes Kind() { return Now().GetCurrentEventType(); }
    static std::string Key() { return Now().event->UniqueKey; }
    static WeekendEventSerializedData Weekend() {
        return SaveSystem::Load<WeekendEventSerializedData>(Key());
    }

    template <class T>
    static GenericParameter<T>& Parameter(std::string_view name) {
        return *Container::Root().Find<GenericParameter<T>>(name);
    }
    /// A challenge is done, and its reward not yet paid. Answers how many diamonds that is.
    static double Complete(size_t place) {
        WeekendEventSerializedData data = Weekend();
        WeekendEventData& challenge = data.WeekendEventPool.SelectedRecords.at(place);
        EXPECT_EQ(challenge.RewardType, RewardType::Gold);
        challenge.IsCompleted = true;
        SaveSystem::Save(Key(), data);
        return challenge.RewardAmount;
    }
};

TEST_F(EventTest, EachDayHasItsEventAndYesterdaysIsGone) {
    std::string before;
    for (int day = 2; day < 31; day++) {
        ComeBackOn(day);
        const int weekday = (day - 2) % 7;
        if (weekday < 4) {
            constexpr EventTypes kinds[] = {EventTypes::BlackMarket, EventTypes::Challenge,
                                            EventTypes::Milestone, EventTypes::Milestone};
            EXPECT_EQ(Kind(), kinds[weekday]) << day;
        } else {
            ASSERT_TRUE(WeekendEvent::Find(Kind())) << day;
            EXPECT_GE(Weekend().GetTotalChallengeCount(), 12);
        }
        const bool goesOn = weekday == 3 || weekday > 4;
        EXPECT_EQ(Key() == before, goesOn) << day;
        if (!goesOn && !before.empty()) EXPECT_FALSE(SaveSystem::Has(before)) << day;
        before = Key();
    }
}

TEST_F(EventTest, TheLongRacePaysOnceAndThenTheWeekendBegins) {
    ComeBackOn(4);
    Open();
    Hub::ChangeScreen(ScreenType::Idle);
    Play(1);
    auto& metres = Parameter<double>("RaceEventDistanceTravelled");
    metres.SetValue(9e6);
    Taps::Drag({540, 1000}, {540, 1010}, 60);
    const double driven = metres.Value();
    ComeBackOn(6);
    EXPECT_GE(Parameter<double>("RaceEventDistanceTravelled").Value(), driven);
    EXPECT_EQ(Now().GetCurrentEventState(), EventStateType::Complete);
    Open();
    const double gold = Hub::GetHardCurrency();
    EXPECT_TRUE(Taps::Press("EventPopup/Panel/Column/Footer/RaceFooter(Clone)"));
    const double reward = Hub::GetHardCurrency() - gold;
    EXPECT_GT(reward, 0);
    Play(2);
    EXPECT_TRUE(WeekendEvent::Find(Kind()));
    ComeBackOn(6);
    EXPECT_EQ(Hub::GetHardCurrency(), gold + reward);
    EXPECT_TRUE(WeekendEvent::Find(Kind()));
}

TEST_F(EventTest, TheMerchantHasEachThingOnceAndTakesTheExactPrice) {
    ComeBackOn(2);
    Parameter<double>("MerchantCurrency").SetValue(3);
    Open();
    const double gold = Hub::GetHardCurrency();
    const std::string first = "EventPopup/Panel/Column/Content/Merchant(Clone)/MerchantItem(Clone)/Buy";
    EXPECT_TRUE(Taps::Press(first));
    Play(1);
    EXPECT_EQ(Parameter<double>("MerchantCurrency").Value(), 0);
    EXPECT_EQ(Hub::GetHardCurrency(), gold + 15);
    Parameter<double>("MerchantCurrency").SetValue(3);
    ComeBackOn(2, 13);
    Open();
    EXPECT_EQ(SaveSystem::Load<Events::Model::BlackMarketSerializableData>(Key()).eventData.size(), 1U);
    EXPECT_FALSE(World::FindObject(first));
}

TEST_F(EventTest, TheMerchantSellsTheDriverTheThingThatHeShows) {
    ComeBackOn(2);
    const auto stock = SaveSystem::Load<Events::Model::BlackMarketSerializableData>(Key());
    ASSERT_EQ(stock.blackMarketDriverItemData.size(), 1U);
    const Events::Model::BlackMarketDriverItemData& item = stock.blackMarketDriverItemData[0];
    Parameter<double>("MerchantCurrency").SetValue(10);
    Open();
    const auto rows = Find("EventPopup/Panel/Column/Content/Merchant(Clone)").Children();
    EXPECT_TRUE(Taps::Press(*rows[item.itemId]->Find("Buy")));
    using InventorySystem::InventoryEventManager;
    EXPECT_EQ(InventoryEventManager::GetAvailableInstances({item.itemType, item.item}).size(), 1U);
    EXPECT_EQ(Parameter<double>("MerchantCurrency").Value(), 0);
}

TEST_F(EventTest, AWeekendIsThereUntilItsEndAndOwesNothingAfterwards) {
    ComeBackOn(6);
    Open();
    EXPECT_TRUE(Taps::Press("EventPopup/Panel/Column/Footer/WeekendFooter(Clone)/Enter"));
    Play(5);
    EXPECT_TRUE(Hub::WeekendEventLoaded);
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);

    const double gold = Hub::GetHardCurrency();
    const double first = Complete(0);
    Play(2);  // paid, and still on its way
    EXPECT_EQ(Hub::GetHardCurrency(), gold + first);
    ComeBackOn(8, 23);
    Play(5);
    EXPECT_EQ(Hub::GetHardCurrency(), gold + first);

    SaveSystem::Save(Key(), [] {
        WeekendEventSerializedData data = Weekend();
        data.IsPassActive = true;
        return data;
    }());
    Play(5);
    EXPECT_EQ(Hub::GetHardCurrency(), gold + first * 7);

    const double second = Complete(2);
    ComeBackOn(9);  // before it could be shown
    EXPECT_EQ(Hub::GetHardCurrency(), gold + (first + second) * 7);
    ComeBackOn(9);
    EXPECT_EQ(Hub::GetHardCurrency(), gold + (first + second) * 7);
}

TEST_F(EventTest, MidnightBringsThePlayerHomeFromAWeekend) {
    ComeBackOn(8, 23);
    Open();
    EXPECT_TRUE(Taps::Press("EventPopup/Panel/Column/Footer/WeekendFooter(Clone)/Enter"));
    Play(5);
    ASSERT_TRUE(Hub::WeekendEventLoaded);
    Open();
    Orrick::AddDay(1);
    Play(6);
    EXPECT_FALSE(Hub::WeekendEventLoaded);
    EXPECT_EQ(Kind(), EventTypes::BlackMarket);
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
    Orrick::AddDay(1);
    Play(2);
    EXPECT_EQ(Kind(), EventTypes::Challenge);
}

TEST_F(EventTest, APassBelongsToItsCountryHoweverLateItIsPaid) {
    ComeBackOn(7);
    const RewardType pass = WeekendEvent::Find(Kind())->passReward;
    const EventTypes country = Kind();
    ComeBackOn(10);
    RewardKind::Of(pass).give({.rewardType = pass, .quantity = 1});
    for (int weekend = 0; weekend < 4; weekend++) {
        ComeBackOn(14 + weekend * 7);
        EXPECT_EQ(Weekend().IsPassActive, Kind() == country);
    }
}

}  // namespace
