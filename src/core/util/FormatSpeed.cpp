#include "core/util/FormatSpeed.h"

#include "platform/text/NumberFormat.h"

static constexpr float milesPerKilometre = 0.621371f;

std::string Utilities::ConvertToMPH(float speed) { return ToLocalText(speed * milesPerKilometre, "0.0"); }
std::string Utilities::ConvertToMPHRounded(float speed) {
    return ToLocalText(speed * milesPerKilometre, "0");
}
std::string Utilities::FormatCarSpeed(float speed, bool isTopSpeed, bool inMiles) {
    if (!inMiles) return ToLocalText(speed, "0.##") + " km/h";
    return (isTopSpeed ? ConvertToMPHRounded(speed) : ConvertToMPH(speed)) + " mph";
}
