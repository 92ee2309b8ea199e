/*
 * Turns km/h into speed texts, where a change is the difference of two rounded figures.
 */
#include "core/util/FormatSpeed.h"

#include "core/util/ShownNumber.h"

static constexpr float milesPerKilometre = 0.621371f;

std::string Utilities::ConvertToMPH(float speed) { return ToLocalText(speed * milesPerKilometre, "0.0"); }
std::string Utilities::ConvertToMPHRounded(float speed) {
    return ToLocalText(speed * milesPerKilometre, "0");
}
std::string Utilities::FormatCarSpeed(float speed, bool isTopSpeed, bool inMiles, float before) {
    const float unit = inMiles ? milesPerKilometre : 1;
    const char* pattern = !inMiles ? "0.##" : isTopSpeed ? "0" : "0.0";
    // As top speeds in miles, 100 and 99 km/h both read 62, so the change is 0, not the rounded
    // 0.6.
    const double change = ShownNumber(speed * unit, pattern) - ShownNumber(before * unit, pattern);
    return ToLocalText(change, pattern) + (inMiles ? " mph" : " km/h");
}
