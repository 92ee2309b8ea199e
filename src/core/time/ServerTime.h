#pragma once
#include <string>

#include "platform/tasks/Task.h"
#include "platform/time/DateTime.h"

/// The time from which the game's clocks count: that of the time service, which no player can turn back, or
/// the device's own while the service gives none.
struct ServerTime {
    DateTime now;
    bool isFromServer = false;
    /// Why it is the device's time, for the log. Empty when the installation has no time service.
    std::string problem;
};

/// Asks the service once. The setting "service" has its address: { "address": "https://..." }
Task<ServerTime> FetchServerTime();
