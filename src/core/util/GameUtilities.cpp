#include "core/util/GameUtilities.h"

#include <cmath>

#include "platform/partners/Settings.h"
#include "platform/text/Letters.h"
#include "platform/text/NumberFormat.h"

using Utilities::GameUtilities;

namespace {
constexpr float milesPerKilometre = 0.621371f;

struct WebsiteSettings {
    std::string address;
    FIELDS(address)
};
std::string WebPage(std::string_view path) {
    return Settings::Get<WebsiteSettings>("website").address.append("/").append(path);
}
}  // namespace

std::string GameUtilities::PrivacyURL() { return WebPage("privacy-policy"); }
std::string GameUtilities::TermsURL() { return WebPage("terms"); }

float GameUtilities::EulerAngleClamp(float angle) {
    if (angle > 180) return angle - 360;
    if (angle < -180) return angle + 360;
    return angle;
}

std::string GameUtilities::ConvertToMPH(float speed) { return ToLocalText(speed * milesPerKilometre, "0.0"); }
std::string GameUtilities::ConvertToMPHRounded(float speed) {
    return ToLocalText(speed * milesPerKilometre, "0");
}

std::string GameUtilities::FormatMultiplier(float value) {
    const bool isWhole = std::fmod(value, 1.0f) < 0.05f;
    return "x" + ToLocalText(value, isWhole ? "F0" : "F1");
}

std::string GameUtilities::FormatTime(TimeSpan time) {
    if (time <= TimeSpan()) return {};
    const std::pair<int, char> units[] = {
        {time.Days(), 'd'}, {time.Hours(), 'h'}, {time.Minutes(), 'm'}, {time.Seconds(), 's'}};
    std::string text;
    int shown = 0;
    for (const auto& [count, unit] : units) {
        if (count == 0 || shown == 2) continue;
        if (shown++ > 0) text += ' ';
        text += std::to_string(count) + unit;
    }
    return text;
}

std::string GameUtilities::FormatTimeLong(TimeSpan time) {
    if (time <= TimeSpan()) return "00:00";
    return time.Format(time.ticks < TimeSpan::hour ? "mm:ss" : "hh:mm:ss");
}

std::string GameUtilities::ToCamelCase(std::string_view input) {
    std::string name;
    bool startsWord = true;
    for (const char sign : Text::ToLower(input)) {
        const bool isLetter = sign >= 'a' && sign <= 'z';
        const bool isDigit = sign >= '0' && sign <= '9';
        if (isLetter || isDigit) name += isLetter && startsWord ? sign - 'a' + 'A' : sign;
        startsWord = !isLetter && (startsWord || !isDigit);
    }
    if (!name.empty()) name.replace(0, 1, Text::ToLower(name.substr(0, 1)));
    return name;
}
