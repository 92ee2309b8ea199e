#pragma once
#include "platform/time/TimeSpan.h"

struct ActiveEventInstance;
enum class EventStateType;
enum class EventTypes;

namespace Events::Interface {

/// The live event as other parts of the game see it. The hub tells of its turns: `EventInitialized`,
/// `EventCompleted`, `UtcMidnightReached`.
class ICurrentEventProvider {
public:
    virtual ~ICurrentEventProvider() = default;

    /// Whether there is an event. Without one all else is none, empty and zero.
    virtual bool Initialized() const = 0;
    virtual const ActiveEventInstance* GetCurrentEventInstance() const = 0;
    virtual EventTypes GetCurrentEventType() const = 0;
    virtual EventStateType GetCurrentEventState() const = 0;
    virtual TimeSpan GetEventRemainingTime() const = 0;
    /// Since the player first met it.
    virtual TimeSpan GetPlayerElapsedTime() const = 0;
};

}  // namespace Events::Interface
