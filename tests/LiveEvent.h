#pragma once
#include "core/data/ActiveEventInstance.h"
#include "core/data/events/CurrentEvent.h"
#include "core/hub/events/LiveEvents.h"
#include "core/vocabulary/LiveEvents.h"
#include "live/schedule/EventScheduleManager.h"
#include "platform/injection/Container.h"

/// Lets this live event run from now on; none ends it. It belongs to the test.
inline void RunEvent(const ActiveEventInstance* event) {
    Container::Root().Find<Events::CurrentEvent>()->event = event;
}

/// Brings the player to a weekend's country. It takes some seconds, as the way home does.
inline void EnterWeekend() {
    static const ActiveEventInstance tokyo{.EventType = EventTypes::TokyoStreets};
    RunEvent(&tokyo);
    Managers::EventManager::WeekendEventLoaded = true;
    Managers::EventManager::BuildWeekendEvent();
}
inline void LeaveWeekend() {
    Managers::EventManager::WeekendEventLoaded = false;
    Managers::EventManager::ExitWeekendEvent();
}

/// The first Saturday after this day on which the country has its turn.
inline DateTime NextWeekendOf(EventTypes country, DateTime day) {
    while (day.DayOfWeek() != DayOfWeek::Saturday ||
           Events::EventScheduleManager::GetCurrentWeekendEvent(day) != country)
        day = day.AddDays(1);
    return day;
}
