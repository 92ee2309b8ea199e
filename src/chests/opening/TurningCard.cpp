/*
 * Turns a face-down card over by squeezing its width to nothing, swapping back for face, and
 * widening it again. Rarer tiers first tremble and glow for a while and then throw sparks, with
 * lengths and strengths taken from a table by tier. Every phase runs through the shared Pace, so
 * taps shorten them all alike. Cover has to set the card up before Turn plays.
 */
#include "chests/opening/TurningCard.h"

#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/quaternion.hpp>

#include "chests/ItemCardView.h"
#include "chests/opening/Pace.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Sounds.h"
#include "core/interfaces/ITierMappingProvider.h"
#include "core/vocabulary/Driving.h"
#include "core/vocabulary/Presentation.h"
#include "garage/catalogue/CustomizationItems.h"
#include "platform/data/Registry.h"
#include "platform/motion/Ease.h"
#include "platform/ui/Glow.h"
#include "platform/ui/Sparks.h"

using Managers::SoundManager;

namespace ChestSystem {

REGISTER(TurningCard)

namespace {

struct Turning {
    float suspense;  // seconds before it turns
    float light;
    int sparks;
    SoundType sound;
};

const Turning& TurningOf(CustomizationTierType tier) {
    static constexpr Turning turnings[] = {{0, 0, 0, SoundType::CardFlip},  // bolts
                                           {0, 0, 0, SoundType::CardFlip},
                                           {0.15f, 0.5f, 8, SoundType::CardRare},
                                           {0.5f, 0.8f, 20, SoundType::CardEpic},
                                           {0.9f, 1, 45, SoundType::CardLegendary}};
    // A tier beyond the table falls back to the first row instead of reading past the end.
    return turnings[static_cast<size_t>(tier) < std::size(turnings) ? static_cast<size_t>(tier) : 0];
}

}  // namespace

void TurningCard::OnCreated() { glow->Object().SetSiblingIndex(0); }

void TurningCard::Pose(float width, float size, float degrees) const {
    Place().SetLocalScale({size * width, size, 1});
    Place().SetLocalRotation(glm::angleAxis(glm::radians(degrees), glm::vec3(0, 0, 1)));
}

// Undoes what an earlier Turn left behind, such as the glow that stays lit and shrunk, so the card
// can be used again.
void TurningCard::Cover() const {
    const auto& face = Need<ItemCardView>();
    for (const Ref<SceneObject>& part : {face.customizationBlock, face.currencyBlock, face.extraItemEffect})
        part->SetActive(false);
    Pose(1, 1, 0);
    back->SetActive(true);
    glow->SetAlpha(0);
    glow->Place().SetLocalScale(1);
}

// The card is taken by value because the coroutine outlives the call, but pace is a reference and
// must last until the turn is over.
Task<> TurningCard::Turn(CustomizationCardData card, Pace& pace, CancelToken token) {
    const CustomizationTierType tier =
        card.Item ? card.Item->CustomizationTierType : CustomizationTierType::None;
    const Turning& turning = TurningOf(tier);
    glow->SetColour(tierMapping->GetTierColor(tier).WithAlpha(0));
    sparks->SetColour(tierMapping->GetTierColor(tier));
    const auto tremble = [this, &turning](float share) {
        glow->SetAlpha(share * turning.light);
        // Twelve swings a second whatever the length: 0.5 seconds give 6. They widen with the
        // share, up to 4 degrees.
        const float swing = std::sin(share * turning.suspense * 12 * glm::two_pi<float>());
        Pose(1, 1 + 0.12f * share, 4 * share * swing);
    };
    // Matches the size at which the tremble ends, 1 + 0.12, so the next phase starts without a
    // jump. A card without suspense starts from 1.
    const float lifted = turning.suspense > 0 ? 1.12f : 1;
    if (turning.suspense > 0) {
        if (!pace.IsSkipped()) SoundManager::PlaySound(SoundType::CardSuspense);
        co_await pace.Play(turning.suspense, tremble, token);
        SoundManager::StopUISound(SoundType::CardSuspense);
    }
    if (!pace.IsSkipped()) SoundManager::PlaySound(turning.sound);
    Managers::EventManager::HapticPulse(QX::Haptic::HapticType::Light);
    co_await pace.Play(
        0.1f, [=, this](float share) { Pose(1 - share, lifted + 0.08f * share, 0); }, token);
    // The width is 0 at this point, so the swap from back to face is not seen.
    back->SetActive(false);
    auto* face = &Need<ItemCardView>();
    face->Setup(card);
    face->SetExtraItemEffect(card.isExtraItem);
    sparks->Burst(pace.IsSkipped() ? 0 : turning.sparks);
    // The width overshoots 1 and settles, while the size sinks from 1.2 to 1 after suspense, or
    // from 1.08 without it.
    const auto unfold = [=, this, &turning](float share) {
        Pose(static_cast<float>(Eased(Ease::OutBack, share)), glm::mix(lifted + 0.08f, 1.0f, share * share),
             0);
        glow->SetAlpha(turning.light);
        glow->Place().SetLocalScale(1 - 0.35f * share);  // what stays is close around the card
    };
    co_await pace.Play(0.2f, unfold, token);
}

}  // namespace ChestSystem
