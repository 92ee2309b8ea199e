#pragma once
#include <string>

#include "platform/time/TimeSpan.h"

namespace StopwatchLib {

/// A named countdown.
struct IStopwatch {
    virtual ~IStopwatch() = default;
    virtual const std::string& GetId() const = 0;
    /// Negative once it has passed.
    virtual TimeSpan RemainingTime() const = 0;
    virtual bool IsExpired() const = 0;
};

}  // namespace StopwatchLib
