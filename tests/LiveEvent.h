#pragma once
#include "core/standins/EventStandIns.h"
#include "platform/injection/Container.h"

/// Lets this live event run from now on; none ends it. It belongs to the test.
inline void RunEvent(const ActiveEventInstance* event) {
    auto& events = *Container::Root().Find<Events::Interface::ICurrentEventProvider>();
    dynamic_cast<StandIns::Events&>(events).event = event;
}
