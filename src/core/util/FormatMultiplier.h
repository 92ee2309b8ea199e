#pragma once
#include <string>

namespace Utilities {

/// "x2" or "x1.5", as the player writes numbers.
std::string FormatMultiplier(float value);

}  // namespace Utilities
