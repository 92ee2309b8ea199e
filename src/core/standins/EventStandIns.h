/*
 * Answers everything about the current event from one pointer: without an event there is no type
 * and no time, and with one its own values are passed on.
 */
#pragma once
#include "core/data/ActiveEventInstance.h"
#include "core/interfaces/ICurrentEventProvider.h"

namespace StandIns {

/// No event runs, unless a test gives one.
struct Events : ::Events::Interface::ICurrentEventProvider {
    // Not owned, so the event must outlive its use here. Each call reads it afresh, and a change
    // shows at once.
    const ActiveEventInstance* event = nullptr;

    // False as long as no event is set.
    bool Initialized() const override { return event; }
    const ActiveEventInstance* GetCurrentEventInstance() const override { return event; }
    EventTypes GetCurrentEventType() const override { return event ? event->EventType : EventTypes::None; }
    EventStateType GetCurrentEventState() const override {
        return event ? EventStateType::InProgress : EventStateType::Disable;
    }
    TimeSpan GetEventRemainingTime() const override { return event ? event->GetRemainingTime() : TimeSpan(); }
    TimeSpan GetPlayerElapsedTime() const override {
        return event ? event->GetPlayerElapsedTime() : TimeSpan();
    }
    // The asset names stay empty even while an event is set.
    std::string GetHeaderAssetByState() const override { return {}; }
    std::string GetContentAssetByState() const override { return {}; }
    std::string GetFooterAssetByState() const override { return {}; }
    std::string GetIdleIconAssetByState() const override { return {}; }
};

}  // namespace StandIns
