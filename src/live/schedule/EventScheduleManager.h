#pragma once
#include <vector>

#include "core/data/ActiveEventInstance.h"
#include "platform/assets/Asset.h"
#include "platform/injection/Container.h"

namespace Events {

ENUM(CustomDayOfWeek, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday, Sunday)

/// Which event runs on which days of each week.
struct WeeklyEventSchedule {
    CustomDayOfWeek StartDay{};
    int DurationInDays = 1;
    EventTypes EventType{};  // of weekends, the week decides
    ::EventCategory EventCategory{};
    FIELDS(StartDay, DurationInDays, EventType, EventCategory)
};

class WeeklyEventConfiguration : public Asset {
public:
    std::vector<WeeklyEventSchedule> weeklySchedules;
    FIELDS(weeklySchedules)

private:
    void Read(const Json& content, DataReader& reader) override;
};

/// Knows which event runs today. Weekends go through all countries, one each week of the year.
class EventScheduleManager : public Injectable {
public:
    /// Of kind `None`, with an error, when there is none.
    ActiveEventInstance GetCurrentEventInstance() const;
    static EventTypes GetCurrentWeekendEvent(DateTime now);
    /// Its Monday.
    static DateTime StartOfWeek(DateTime time);
    /// The Monday of a week of the year, from 1 on. The first has the 4th of January.
    static DateTime FirstDateOfWeekISO8601(int year, int weekOfYear);
    /// From 1 on, each of seven days.
    static int GetWeekOfMonth(DateTime time);  // spare
    /// Logs for developers which weekend event each week of a year has.
    static void PrintFullEventSchedule(int year);
    /// The event with this key; none when there can't be one.
    std::optional<ActiveEventInstance> FindEvent(const std::string& uniqueKey) const;

private:
    Inject<WeeklyEventConfiguration> configuration{this};
};

}  // namespace Events
