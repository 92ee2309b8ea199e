#pragma once
#include <string>

#include "core/vocabulary/LiveEvents.h"

/// The live event that runs now.
struct ActiveEventInstance {
    EventTypes EventType{};
    EventCategory Category{};
    std::string UniqueKey;  // under which its own data is saved
};
