/*
 * Works out from a weekly calendar and a date which event runs and on which day it began. Reading
 * the configuration sorts and checks its rows; the manager then takes the first row that covers
 * today. For weekend rows the week of the year picks the country from the list of weekend events.
 * `FindEvent` goes the other way and rebuilds an event from its key.
 */
#include "live/schedule/EventScheduleManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/data/events/WeekendEvent.h"
#include "core/data/rewards/RewardKind.h"
#include "core/time/Orrick.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/DataReader.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/log/Log.h"

namespace Events {

REGISTER(WeeklyEventConfiguration)

INSTALLER(EventScheduleInstaller) {
    BindAsset<WeeklyEventConfiguration>(container, "live/WeeklyEvents");
    container.Bind<EventScheduleManager>().New<EventScheduleManager>();
}

namespace {
constexpr int week = 7;

// Moves the start of the week to Monday, as `StartDay` has it: 1 becomes 0, and 0, Sunday, becomes
// 6.
int DayOf(DateTime time) { return (static_cast<int>(time.DayOfWeek()) + week - 1) % week; }
/// Days since the event has begun, if it had; 0 to 6.
int DaysSince(const WeeklyEventSchedule& row, int today) {
    // Adding a week keeps the difference from going negative: begun on Friday (4), asked on Monday
    // (0), gives (0 - 4 + 7) % 7 = 3.
    return (today - static_cast<int>(row.StartDay) + week) % week;
}
}  // namespace

void WeeklyEventConfiguration::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    // The order decides when rows overlap, as the first match wins: the earlier weekday goes
    // first, and rows of the same day keep their order from the file.
    std::ranges::stable_sort(weeklySchedules, {}, &WeeklyEventSchedule::StartDay);
    for (const WeeklyEventSchedule& row : weeklySchedules)
        if (row.DurationInDays < 1 || row.DurationInDays >= week)
            reader.errors.push_back(Key() + ": an event lasts 1 to 6 days");
    // Not where weekends are read: they bring kinds of rewards themselves.
    for (const WeekendEvent* weekend : WeekendEvent::All())
        for (const WeekendEventData& challenge : weekend->challenges)
            if (!RewardKind::CanBeWon(challenge.RewardType))
                reader.errors.push_back(fmt::format("{}: {} can't be won, as \"{}\" wants", weekend->Key(),
                                                    NameOf(challenge.RewardType), challenge.Description));
}

EventTypes EventScheduleManager::GetCurrentWeekendEvent(DateTime now) {
    const auto& events = WeekendEvent::All();
    if (events.empty()) return EventTypes::None;
    // With four events, week 1 gives index 0 and week 6 gives 5 % 4 = 1. Adding or moving an event
    // shifts the countries of other weeks too.
    return events[static_cast<size_t>(now.WeekOfYear() - 1) % events.size()]->event;
}

DateTime EventScheduleManager::StartOfWeek(DateTime time) { return time.StartOfDay().AddDays(-DayOf(time)); }

// Rounds up: day 7 gives 13 / 7 = 1, day 8 gives 14 / 7 = 2.
int EventScheduleManager::GetWeekOfMonth(DateTime time) { return (time.Day() + week - 1) / week; }

// The 4th of January is in week 1 by the ISO rule, so its Monday starts the count. In 2020 that is
// the 30th of December 2019.
DateTime EventScheduleManager::FirstDateOfWeekISO8601(int year, int weekOfYear) {
    return StartOfWeek(DateTime(year, 1, 4)).AddDays((weekOfYear - 1) * week);
}

void EventScheduleManager::PrintFullEventSchedule(int year) {
    // A year with only 52 weeks gets the first week of the next one as its last line.
    for (int number = 1; number <= 53; number++) {
        const DateTime monday = FirstDateOfWeekISO8601(year, number);
        Log::Info("Week {} ({}) => Event: {}", number, monday.Format("yyyy-MM-dd"),
                  NameOf(GetCurrentWeekendEvent(monday)));
    }
}

ActiveEventInstance EventScheduleManager::GetCurrentEventInstance() const {
    const DateTime now = OrrickSDK::Orrick::GetTime();
    const int today = DayOf(now);
    for (const WeeklyEventSchedule& row : configuration->weeklySchedules) {
        const int since = DaysSince(row, today);
        // An event of 3 days from Friday on covers the distances 0, 1 and 2, so Monday with 3 is
        // out.
        if (since >= row.DurationInDays || row.DurationInDays >= week) continue;
        const bool isWeekend = row.EventCategory == EventCategory::Weekend;
        // The start is counted back to the first day, so every day of a run gives the same start.
        return ActiveEventInstance::Of(isWeekend ? GetCurrentWeekendEvent(now) : row.EventType,
                                       row.EventCategory, now.StartOfDay().AddDays(-since),
                                       row.DurationInDays);
    }
    Log::Error("[EventScheduleManager] No active event found.");
    return {.UniqueKey = {}, .StartDateUtc = now, .EndDateUtc = now, .PlayerStartedDateUtc = {}};
}

std::optional<ActiveEventInstance> EventScheduleManager::FindEvent(const std::string& uniqueKey) const {
    const auto parts = ActiveEventInstance::ParseUniqueKey(uniqueKey);
    if (!parts) return {};
    const auto [type, start] = *parts;
    const bool isWeekend = WeekendEvent::Find(type);
    const std::vector<WeeklyEventSchedule>& rows = configuration->weeklySchedules;
    // Weekends are matched by category, because the type in their row isn't the country that runs.
    const auto row = std::ranges::find_if(rows, [&](const WeeklyEventSchedule& each) {
        return isWeekend ? each.EventCategory == EventCategory::Weekend : each.EventType == type;
    });
    const bool isKnown = row != rows.end();  // the calendar may have changed since
    return ActiveEventInstance::Of(type, isKnown ? row->EventCategory : EventCategory::None, start,
                                   isKnown ? row->DurationInDays : 2);
}

}  // namespace Events
