#include "races/workshop/text/GameUtil.h"

#include <algorithm>
#include <cmath>

#include "platform/random/Random.h"
#include "platform/text/NumberFormat.h"

namespace RaceMechanics::Scripts::Extensions {

std::string ExtensionMethods::GetOrdinal(int number) {
    const std::string text = ToText(number);
    if (number < 1) return text;
    const int tens = number % 100 / 10, ones = number % 10;
    if (tens == 1 || ones == 0 || ones > 3) return text + "th";
    return text + (ones == 1 ? "st" : ones == 2 ? "nd" : "rd");
}

float ExtensionMethods::ClampAngle(float angle, float min, float max) {
    const float turns = std::floor((angle - ((min + max) / 2 - 180)) / 360) * 360;
    return std::clamp(angle, turns + min, turns + max);
}

float GameUtil::GetRandomValue(const std::vector<RandomSelection>& selections, Random& random) {
    const float drawn = random.Value();
    float sum = 0;
    for (const RandomSelection& selection : selections) {
        sum += selection.probability;
        if (drawn <= sum) return random.Range(selection.minValue, selection.maxValue);
    }
    return -1;
}

std::string GameUtil::DigitCurrency(int value) {
    return value < 1000 ? ToText(value) : ToLocalText(static_cast<float>(value) / 1000, "F1") + "K";
}

}  // namespace RaceMechanics::Scripts::Extensions
