#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "core/vocabulary/LiveEvents.h"
#include "platform/time/DateTime.h"

/// The live event that runs now. It lasts whole days, UTC.
struct ActiveEventInstance {
    EventTypes EventType{};
    EventCategory Category{};
    std::string UniqueKey;  // under which its own data is saved
    DateTime StartDateUtc, EndDateUtc;
    std::optional<DateTime> PlayerStartedDateUtc;  // when he first met it

    /// With its key: "TokyoStreets_2026-01-02".
    static ActiveEventInstance Of(EventTypes type, EventCategory category, DateTime start, int days);
    /// What a key says; none when it is no event's.
    static std::optional<std::pair<EventTypes, DateTime>> ParseUniqueKey(std::string_view key);

    bool IsActive() const;  // spare
    bool HasCompleted() const;
    TimeSpan GetRemainingTime() const;
    TimeSpan GetPlayerElapsedTime() const;
    /// From 0 to 1.
    float GetEventProgress() const;  // spare
    /// The same from when the player met it: simulated rivals begin with him.
    float GetRelativeEventProgress() const;
};
