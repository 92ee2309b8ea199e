/*
 * Small helpers without state of their own: ordinals, angles, moves of a transform, layer masks,
 * weighted draws and short numbers. MoveTowards works through LerpPos and relies on its limits for
 * the share.
 */
#include "races/workshop/text/GameUtil.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "platform/objects/Transform.h"
#include "platform/physics/Rigidbody.h"
#include "platform/random/Random.h"
#include "platform/text/NumberFormat.h"

namespace RaceMechanics::Scripts::Extensions {

std::string ExtensionMethods::GetOrdinal(int number) {
    const std::string text = ToText(number);
    if (number < 1) return text;
    const int tens = number % 100 / 10, ones = number % 10;
    // The tens decide first: 113 has a 1 there and gets "th", while 23 gets "rd".
    if (tens == 1 || ones == 0 || ones > 3) return text + "th";
    return text + (ones == 1 ? "st" : ones == 2 ? "nd" : "rd");
}

float ExtensionMethods::ClampAngle(float angle, float min, float max) {
    // Finds the whole turns that bring the range nearest to the angle, and the result keeps them.
    // For -45 to 45, 350 stays 350 and 200 becomes 315, which is -45 a turn later.
    const float turns = std::floor((angle - ((min + max) / 2 - 180)) / 360) * 360;
    return std::clamp(angle, turns + min, turns + max);
}

void ExtensionMethods::ResetTransform(Transform& transform) {
    transform.SetLocalPosition({0, 0, 0});
    transform.SetLocalRotation({1, 0, 0, 0});
    transform.SetLocalScale(1);
}

void ExtensionMethods::LerpPos(Transform& transform, glm::vec3 target, float share) {
    transform.SetPosition(glm::mix(transform.Position(), target, std::clamp(share, 0.0f, 1.0f)));
}

void ExtensionMethods::MoveTowards(Transform& transform, glm::vec3 target, float maxDelta) {
    const float way = glm::distance(transform.Position(), target);
    // 3 metres of 12 are a share of 0.25. A target within reach gets 1, which also avoids dividing
    // by a distance of zero.
    LerpPos(transform, target, way > maxDelta ? maxDelta / way : 1);
}

int ExtensionMethods::ToSingleLayer(uint32_t mask) {
    // Bit 0 is cleared first, so 0b1101 gives 2, and a mask of 1 alone gives -1.
    const uint32_t others = mask & ~1u;
    return others ? std::countr_zero(others) : mask ? -1 : 0;
}

float GameUtil::GetRandomValue(const std::vector<RandomSelection>& selections, Random& random) {
    const float drawn = random.Value();
    float sum = 0;
    for (const RandomSelection& selection : selections) {
        sum += selection.probability;
        // With probabilities 0.2 and 0.5, a draw of 0.6 passes the first sum and falls under the
        // second, 0.7. A draw of 0.8 finds none.
        if (drawn <= sum) return random.Range(selection.minValue, selection.maxValue);
    }
    return -1;
}

std::string GameUtil::DigitCurrency(int value) {
    // Rounds to one decimal and knows no larger unit, so millions stay in K. Negative values are
    // written out in full.
    return value < 1000 ? ToText(value) : ToLocalText(static_cast<float>(value) / 1000, "F1") + "K";
}

float GameUtil::KineticEnergy(const Rigidbody& body) {
    return 0.5f * body.mass * glm::dot(body.velocity, body.velocity);
}

}  // namespace RaceMechanics::Scripts::Extensions
