/*
 * Makes an event of the given type the current one, marks it as loaded and then has the weekend
 * built.
 */
#pragma once
#include "core/data/events/CurrentEvent.h"
#include "core/hub/events/LiveEvents.h"
#include "platform/injection/Container.h"

/// Whatever day it is.
inline void BeginWeekend(EventTypes type) {
    // Static, since CurrentEvent keeps its address after the return; a second call changes the
    // same instance.
    static ActiveEventInstance event;
    event.EventType = type;
    Container::Root().Find<Events::CurrentEvent>()->event = &event;
    Managers::EventManager::WeekendEventLoaded = true;
    Managers::EventManager::BuildWeekendEvent();
}
