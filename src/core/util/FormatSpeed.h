#pragma once
#include <string>

// Speeds with numbers as the player writes them.
namespace Utilities {

/// From km/h: "77.7", and "78" rounded.
std::string ConvertToMPH(float speed);         // spare
std::string ConvertToMPHRounded(float speed);  // spare
/// What a car can do: "129.9 km/h". In miles, top speeds are whole: "81 mph".
/// Or by how much that is more than what was shown before.
std::string FormatCarSpeed(float speed, bool isTopSpeed, bool inMiles, float before = 0);

}  // namespace Utilities
