#pragma once
#include <string>

#include "platform/time/TimeSpan.h"

namespace Utilities {

/// The two largest units: "1d 5m". Empty when no second is left.
std::string FormatTime(TimeSpan time);
/// As a clock shows it: "01:15", "01:02:05", without whole days.
std::string FormatTimeLong(TimeSpan time);

}  // namespace Utilities
