#pragma once
#include "platform/events/Event.h"
#include "platform/tasks/Task.h"

/// The social network in which the game is advertised.
class ISocial {
public:
    virtual ~ISocial() = default;
    /// Ends when it has started or failed to.
    virtual Task<> Start() = 0;
    virtual bool IsStarted() const = 0;
    virtual void TrackActivation() = 0;
    /// It covers the game (false), or shows it again.
    Event<bool> OnGameShown;
};
