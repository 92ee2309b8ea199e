#pragma once
#include "core/data/ActiveEventInstance.h"
#include "core/interfaces/ICurrentEventProvider.h"

namespace StandIns {

struct Events : ::Events::Interface::ICurrentEventProvider {
    const ActiveEventInstance* event = nullptr;  // a test can give one
    const ActiveEventInstance* GetCurrentEventInstance() const override { return event; }
    EventTypes GetCurrentEventType() const override { return event ? event->EventType : EventTypes::None; }
};

}  // namespace StandIns
