/*
 * Plays the opening of a chest as a chain of awaited steps: fall, settle, two or three shakes,
 * burst and open. Each step hands a share that grows from 0 to 1 to a method that works out the
 * pose from it alone, so the number of frames drawn does not matter. The pace runs the steps and
 * hears of taps on the skip button; once it counts as skipped, dust and the lesser sounds are left
 * out.
 */
#include "chests/opening/ChestAnimationPanelController.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/quaternion.hpp>

#include "core/hub/SoundManager.h"
#include "core/hub/events/Sounds.h"
#include "core/interfaces/ITierMappingProvider.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Driving.h"
#include "core/vocabulary/Presentation.h"
#include "platform/data/Registry.h"
#include "platform/ui/Button.h"
#include "platform/ui/Glow.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Sparks.h"

namespace Hub = Managers::EventManager;
using Managers::SoundManager;
using QX::Haptic::HapticType;

namespace ChestSystem {

REGISTER(ChestAnimationPanelController)

namespace {

// Units of the canvas, from its middle.
constexpr glm::vec2 ground{0, -250}, shelf{0, 430};
constexpr float fallHeight = 1500, smallOnShelf = 0.62f;

glm::quat Turned(float degrees) { return glm::angleAxis(glm::radians(degrees), glm::vec3(0, 0, 1)); }

/// Swings from 1 to 0.
float Ringing(float share, float swings) {
    // With whole swings the exponential alone would still leave about 0.018 at the end. The last
    // factor brings it to exactly 0, so the pose does not jump there.
    return std::exp(-4 * share) * std::cos(share * swings * glm::two_pi<float>()) * (1 - share);
}

}  // namespace

void ChestAnimationPanelController::OnEnabled() {
    Listen(skipButton->onClick, [this] { pace.Tap(); });
}

glm::vec3 ChestAnimationPanelController::Mouth() const {
    // Taken in the chest's own space, so it follows the chest: after Play it lies above the
    // shrunken chest on the shelf.
    return chest->Place().ToWorld({0, chest->Height() * 0.7f, 0});
}

Task<> ChestAnimationPanelController::Play(ChestType type, CancelToken token) {
    const auto cue = [this](SoundType sound, HapticType haptic) {
        if (pace.IsSkipped()) return;
        SoundManager::PlaySound(sound);
        Hub::HapticPulse(haptic);
    };
    // Otherwise a skip from the last opening would carry over into this one.
    pace = {};
    Close(type);
    Show(true);
    co_await pace.Play(
        0.36f, [this](float share) { Fall(share); }, token);
    cue(SoundType::ChestDrop, HapticType::Medium);
    for (const float side : {-0.5f, 0.5f})
        if (!pace.IsSkipped()) dust->Burst(14, ground + glm::vec2(side * chest->Width(), 0));
    co_await pace.Play(
        0.4f, [this](float share) { Settle(share); }, token);

    // The better it is, the longer it holds out.
    const int shakes = type >= ChestType::EPIC ? 3 : 2;
    for (int i = 1; i <= shakes; i++) {
        // Three shakes have strengths of 1/3, 2/3 and 1, two have 1/2 and 1.
        const float strength = static_cast<float>(i) / static_cast<float>(shakes);
        cue(SoundType::ChestShake, HapticType::Light);
        co_await pace.Play(
            0.3f, [this, strength](float share) { Shake(share, strength); }, token);
    }

    // Not through cue, so the opening is heard and felt even when skipped.
    SoundManager::PlaySound(SoundType::ChestOpen);
    Hub::HapticPulse(HapticType::Heavy);
    Burst();
    co_await pace.Play(
        0.65f, [this](float share) { Open(share); }, token);
}

// Undoes what Open and Burst left behind: the lid far off, the chest small, the shadow gone. The
// chest's position needs no reset, as Fall sets it.
void ChestAnimationPanelController::Close(ChestType type) {
    const Colour colour = tierMapping->GetChestColor(type);
    for (const Ref<Image>& part : painted) part->SetColour(colour);
    rays->SetColour(colour);
    sparks->SetColour(colour);
    Shine(0);
    lid->SetAnchoredPosition({0, 0});
    lid->Place().SetLocalRotation(Turned(0));
    chest->Place().SetLocalRotation(Turned(0));
    chest->Place().SetLocalScale(1);
    shadow->SetActive(true);
}

void ChestAnimationPanelController::Shine(float share) {
    glow->SetAlpha(share);
    rays->SetAlpha(share * 0.8f);
}

void ChestAnimationPanelController::Fall(float share) {
    // Gathers speed: halfway through the time it has come only a quarter of the way and is still
    // 1125 above the ground.
    chest->SetAnchoredPosition(ground + glm::vec2(0, fallHeight * (1 - share * share)));
    shadow->transform.SetLocalScale(0.4f + 0.6f * share);
}

void ChestAnimationPanelController::Settle(float share) {
    // Begins at 0.22, so the chest lands 1.22 wide and 0.78 high.
    const float squash = 0.22f * Ringing(share, 2);
    chest->SetAnchoredPosition(ground);
    chest->Place().SetLocalScale({1 + squash, 1 - squash, 1});
}

void ChestAnimationPanelController::Shake(float share, float strength) {
    // Three full swings that die out. It is 0 at both ends, so the next shake starts from rest.
    const float swing = std::sin(share * 3 * glm::two_pi<float>()) * (1 - share) * strength;
    chest->SetAnchoredPosition(ground + glm::vec2(22 * swing, 0));
    chest->Place().SetLocalRotation(Turned(-7 * swing));
    // Light leaks out from under the lid.
    lid->SetAnchoredPosition({0, 26 * strength * std::sin(share * glm::pi<float>())});
    Shine(strength * (0.25f + 0.25f * std::sin(share * glm::pi<float>())));
}

void ChestAnimationPanelController::Burst() {
    sparks->Burst(pace.IsSkipped() ? 20 : 90, ground + glm::vec2(0, chest->Height() * 0.7f));
    shadow->SetActive(false);
    if (!pace.IsSkipped()) Tween::Shake(skipButton, Moved::Position, {20, 26, 0}, 0.35f).Unscaled();
}

void ChestAnimationPanelController::Open(float share) {
    flash->SetAlpha(0.9f * std::pow(1 - share, 6.0f));
    // Still rising at the end, 700 to the side and 2500 up.
    lid->SetAnchoredPosition({700 * share, 3800 * share - 1300 * share * share});
    lid->Place().SetLocalRotation(Turned(-420 * share));

    const float recoil = -0.25f * Ringing(share, 2);
    // Stays 0 for the first half, while the chest recoils on the ground. At a share of 0.75 it is
    // 0.5: the chest is midway to the shelf, at a size of 0.81.
    const auto way = static_cast<float>(Eased(Ease::InOutCubic, std::max(0.0f, share * 2 - 1)));
    const float size = glm::mix(1.0f, smallOnShelf, way);
    chest->SetAnchoredPosition(glm::mix(ground, shelf, way));
    chest->Place().SetLocalRotation(Turned(0));
    chest->Place().SetLocalScale({size * (1 - recoil), size * (1 + recoil), 1});
    Shine(glm::mix(1.0f, 0.6f, way));
}

}  // namespace ChestSystem
