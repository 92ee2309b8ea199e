/*
 * Swings a needle between two angles and turns the field under it into a multiplier. Each frame
 * moves the needle, lights that field's text and, on a change of field, sets WinSpinMultiplier and
 * gives a light pulse. Once stopped, the last multiplier stands.
 */
#include "races/result/WinArrowRotator.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/quaternion.hpp>

#include "core/hub/events/Sounds.h"
#include "core/vocabulary/Driving.h"
#include "platform/data/Registry.h"
#include "platform/time/Clock.h"

namespace Race {

REGISTER(WinArrowRotator)

size_t WinArrowRotator::FieldAt(float angle) {
    // Brings negative angles into the circle: -90 becomes 270, which lies in field 1 and gives x3.
    angle = std::fmod(std::fmod(angle, 360.0f) + 360, 360.0f);
    constexpr std::array borders{307.28f, 239.28f, 172.21f, 135.0f};
    // The first field goes on past 360 up to here; without this line the search would find nothing
    // and give 4.
    if (angle < borders.back()) return 0;
    return std::ranges::find_if(borders, [&](float border) { return angle >= border; }) - borders.begin();
}

void WinArrowRotator::StartSpin() {
    _isSpinning = true;
    _sweep = 0;
    _angle = minAngle;
}

void WinArrowRotator::OnFrame() {
    if (!_isSpinning) return;
    Turn();
    AnimateTexts(FieldAt(_angle));
    if (MultiplierAt(_angle) == winSpinMultiplier->Value()) return;
    winSpinMultiplier->SetValue(MultiplierAt(_angle));
    Managers::EventManager::HapticPulse(QX::Haptic::HapticType::Light);
}

void WinArrowRotator::Turn() {
    // Fast where it gives most.
    const float way = std::clamp((_angle - minAngle) / (maxAngle - minAngle), 0.0f, 1.0f);
    _sweep = std::fmod(_sweep + (1.3f - 1.05f * way) * Clock::Delta() * baseSpeed, 2.0f);
    // Sweeps of 0.5 and 1.5 both give half the way, once going out and once coming back.
    _angle = std::lerp(minAngle, maxAngle, 1 - std::abs(_sweep - 1));
    Place().SetLocalRotation(glm::angleAxis(glm::radians(_angle), glm::vec3(0, 0, 1)));
}

void WinArrowRotator::AnimateTexts(size_t highlighted) {
    const float share = std::clamp(Clock::Delta() * animationSpeed, 0.0f, 1.0f);
    for (size_t i = 0; i < multiplierTexts.size(); i++) {
        Label& text = *multiplierTexts[i];
        const bool isLit = i == highlighted;
        text.SetColour(Colour::Lerp(text.GetColour(), isLit ? highlightedColor : normalColor, share));
        text.Place().SetLocalScale(
            std::lerp(text.Place().LocalScale().x, isLit ? highlightedScale : normalScale, share));
    }
}

}  // namespace Race
