#pragma once
#include "core/data/ActiveEventInstance.h"
#include "core/data/events/CurrentEvent.h"
#include "core/hub/events/LiveEvents.h"
#include "core/vocabulary/LiveEvents.h"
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
