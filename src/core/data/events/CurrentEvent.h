#pragma once
#include "core/data/ActiveEventInstance.h"
#include "core/interfaces/ICurrentEventProvider.h"

namespace Events {

/// The live event that runs, or none. The calendar sets it; tests and developers may set another.
struct CurrentEvent final : Interface::ICurrentEventProvider {
    const ActiveEventInstance* event = nullptr;
    EventStateType state = EventStateType::InProgress;

    bool Initialized() const override { return event; }
    const ActiveEventInstance* GetCurrentEventInstance() const override { return event; }
    EventTypes GetCurrentEventType() const override { return event ? event->EventType : EventTypes::None; }
    EventStateType GetCurrentEventState() const override { return event ? state : EventStateType::Disable; }
    TimeSpan GetEventRemainingTime() const override { return event ? event->GetRemainingTime() : TimeSpan(); }
    TimeSpan GetPlayerElapsedTime() const override {
        return event ? event->GetPlayerElapsedTime() : TimeSpan();
    }
};

}  // namespace Events
