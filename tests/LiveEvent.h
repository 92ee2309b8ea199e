#pragma once
#include "core/data/events/CurrentEvent.h"
#include "platform/injection/Container.h"

/// Lets this live event run from now on; none ends it. It belongs to the test.
inline void RunEvent(const ActiveEventInstance* event) {
    Container::Root().Find<Events::CurrentEvent>()->event = event;
}
