/*
 * Checks which event runs on which day, and the records kept about events. The first test plays a
 * real game and moves its clock through one week, a day at a time, comparing the schedule's answer
 * with a table. The others need no game: they call a static function with given dates or fill data
 * objects by hand. Within a test the steps build on each other, so an added completion changes
 * what the later lines expect.
 */
#include <set>

#include "GameTest.h"
#include "core/data/events/WeekendEvent.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/time/Orrick.h"
#include "live/EventRecords.h"
#include "live/schedule/EventScheduleManager.h"
#include "platform/injection/Container.h"

using namespace Events::Model;
using OrrickSDK::Orrick;

TEST_F(GameTest, EveryDayHasItsEvent) {
    PlayToTheRoad();
    Play(5);
    auto& schedule = *Container::Root().Find<Events::EventScheduleManager>();
    // To the first Monday after today, noon.
    while (Orrick::GetTime().DayOfWeek() != DayOfWeek::Monday) Orrick::AddDay(1);
    const DateTime monday = Orrick::GetTime().StartOfDay();
    // One row a day from Monday to Sunday; `starts` is counted in days from that Monday, `days` is
    // the length. An event of several days repeats its row: on Thursday, the fourth row, the event
    // is still the one that began on Wednesday. None stands for the weekend's country, whichever
    // it is.
    const struct {
        EventTypes type;
        int starts, days;
    } week[] = {{EventTypes::BlackMarket, 0, 1}, {EventTypes::Challenge, 1, 1}, {EventTypes::Milestone, 2, 2},
                {EventTypes::Milestone, 2, 2},   {EventTypes::None, 4, 3},      {EventTypes::None, 4, 3},
                {EventTypes::None, 4, 3}};
    for (const auto& [type, starts, days] : week) {
        const ActiveEventInstance event = schedule.GetCurrentEventInstance();
        // The country changes with the date, so it is asked of the schedule itself. This loop
        // shows that a weekend runs; the next test looks at which one.
        EXPECT_EQ(event.EventType,
                  type == EventTypes::None
                      ? Events::EventScheduleManager::GetCurrentWeekendEvent(Orrick::GetTime())
                      : type);
        EXPECT_EQ(event.StartDateUtc, monday.AddDays(starts));
        // The end is the first midnight after the event: the weekend starts at 4, lasts 3 and ends
        // at 7, the next Monday.
        EXPECT_EQ(event.EndDateUtc, monday.AddDays(starts + days));
        EXPECT_TRUE(event.IsActive());
        // The key alone must give back type and start, for it is what a record is stored under.
        EXPECT_EQ(ActiveEventInstance::ParseUniqueKey(event.UniqueKey),
                  std::pair(event.EventType, event.StartDateUtc));
        // Last in the loop, so that the first row is checked on the Monday itself.
        Orrick::AddDay(1);
    }
}

TEST(EventRecords, WeekendsGoThroughAllCountriesByTheWeekOfTheYear) {
    const auto countryAt = &Events::EventScheduleManager::GetCurrentWeekendEvent;
    const DateTime firstOfYear(2026, 1, 1);
    std::set<EventTypes> seen;
    // As many weeks as there are countries, and `second` is false for a country already seen. So
    // each must come once before one comes again.
    for (size_t week = 0; week < WeekendEvent::All().size(); week++)
        EXPECT_TRUE(seen.insert(countryAt(firstOfYear.AddDays(7.0 * static_cast<double>(week)))).second);
    // 29 December 2025 is the Monday of the week that holds 1 January 2026.
    EXPECT_EQ(countryAt({2025, 12, 29}), countryAt(firstOfYear));  // week 1 of the next year
    // 1 January 2027 is a Friday and still in week 53, so week 1 starts on Monday the 4th.
    EXPECT_EQ(countryAt({2027, 1, 4}), countryAt(firstOfYear));    // and after week 53 it begins anew
    // A month and day without their zeros, an unknown type, a part too many, nothing at all, and a
    // bare separator. Each must give an empty result, not an exception.
    for (const char* wrong : {"Milestone_2026-3-6", "Mars_2026-03-06", "Challenge_X_2026-03-06", "", "_"})
        EXPECT_FALSE(ActiveEventInstance::ParseUniqueKey(wrong)) << wrong;
}

TEST(EventRecords, DifficultiesRiseInOneCountryOrInAll) {
    EventDifficultiesData data;
    data.dictionary[EventTypes::DubaiDeserts];
    data.dictionary[EventTypes::TokyoStreets];
    EXPECT_EQ(data.GetNextUncompletedDifficulty(EventTypes::TokyoStreets), EventDifficulty::Normal);
    data.OnEventCompleted(EventTypes::TokyoStreets);
    EXPECT_EQ(data.GetNextUncompletedDifficulty(EventTypes::TokyoStreets), EventDifficulty::Hard);
    EXPECT_EQ(data.GetNextUncompletedDifficulty(EventTypes::DubaiDeserts), EventDifficulty::Normal);
    // From here a win in one country counts in all: Dubai goes on to Hard, though it was won in
    // Tokyo.
    data.globalDifficultySystem = true;
    EXPECT_EQ(data.GetNextUncompletedDifficulty(EventTypes::DubaiDeserts), EventDifficulty::Hard);
    // The chosen difficulty is one field for all countries, and `register_` tells where it was
    // chosen. Dubai has no such mark, so it falls back to Normal.
    data.selectedEventDifficulty = EventDifficulty::Impossible;
    data.dictionary[EventTypes::TokyoStreets].register_ = true;
    EXPECT_EQ(data.GetSelected(EventTypes::DubaiDeserts), EventDifficulty::Normal);  // chosen elsewhere
    data.OnEventCompleted(EventTypes::TokyoStreets);
    EXPECT_TRUE(data.IsDifficultyCompleted(EventTypes::DubaiDeserts, EventDifficulty::Impossible));
}

TEST(EventRecords, AWeekendKnowsWhatIsWonAndWhatItOwes) {
    WeekendEventSerializedData weekend;
    EXPECT_FALSE(weekend.AllChallengeCompleted());  // it has none as yet
    EXPECT_EQ(weekend.GetLastCompletedRivalFunnelId(), 0);
    // Step 2 is reported twice but counts once, hence a count of 2 below and not 3.
    for (const int step : {1, 2, 2}) weekend.CompleteRivalFunnel(step);
    EXPECT_EQ(weekend.GetRivalFunnelCompletedCount(), 2);
    EXPECT_EQ(weekend.GetLastCompletedRivalFunnelId(), 2);
    EXPECT_FALSE(weekend.IsRivalFunnelCompleted(3));

    // One won with its free reward taken, one won and unclaimed, one still open. Without the pass
    // just the second owes something; the pass makes it two, and the open one still adds nothing.
    weekend.WeekendEventPool.SelectedRecords = {
        {.IsCompleted = true, .FreeRewardClaimed = true}, {.IsCompleted = true}, {}};
    EXPECT_EQ(weekend.GetAvailableRewards().size(), 1u);
    weekend.IsPassActive = true;
    EXPECT_EQ(weekend.GetAvailableRewards().size(), 2u);
    EXPECT_EQ(weekend.CompletedChallengeCount(), 2);
    weekend.WeekendEventPool.SelectedRecords.back().MarkAsCompleted();
    EXPECT_TRUE(weekend.AllChallengeCompleted());
}
