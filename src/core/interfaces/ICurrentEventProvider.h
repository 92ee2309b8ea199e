#pragma once

struct ActiveEventInstance;
enum class EventTypes;

namespace Events::Interface {

/// The live event as other parts of the game see it.
class ICurrentEventProvider {
public:
    virtual ~ICurrentEventProvider() = default;

    virtual const ActiveEventInstance* GetCurrentEventInstance() const = 0;
    /// `None` until the events are ready.
    virtual EventTypes GetCurrentEventType() const = 0;
};

}  // namespace Events::Interface
