#include <algorithm>
#include <glm/geometric.hpp>

#include "assets/ProjectBuilder.h"
#include "core/hub/events/Chests.h"
#include "core/vocabulary/Chests.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/motion/Sequence.h"
#include "platform/objects/World.h"
#include "platform/ui/RectTransform.h"

namespace Hub = Managers::EventManager;

namespace ChestSystem {

/// Lets the cards of a chest fly to the button behind which the player finds them from now on: one after
/// another they spring aside, wait for their turn, and go.
class ChestItemAnimationController final : public Component {
public:
    Ref<RectTransform> defaultCommonParent;  // within which they fly
    Ref<RectTransform> customizationTarget, driverTarget;
    Ref<RectTransform> customizationRect, driverRect;  // from which they spring aside
    float scatterDistance = 150;
    float scatterDuration = 0.2f, travelDuration = 0.6f, delayBetweenAnimations = 0.15f;  // seconds
    Ease scatterEase = Ease::OutQuad, travelEase = Ease::InQuad;
    FIELDS(defaultCommonParent, customizationTarget, driverTarget, customizationRect, driverRect,
           scatterDistance, scatterDuration, travelDuration, delayBetweenAnimations, scatterEase, travelEase)

private:
    struct Flight {
        Ref<RectTransform> card;
        Tween tween;
    };

    void OnEnabled() override { Listen(Hub::OnChestClaimed, &ChestItemAnimationController::OnChestClaimed); }
    void OnChestClaimed(const std::vector<RectTransform*>& cards, ChestContentType contentType);
    Tween Fly(RectTransform& card, RectTransform& target, const RectTransform* from);
    void CardAnimationCompleted(RectTransform* card);

    std::vector<Flight> _flights;
    ChestContentType _chestContentType{};
};
REGISTER(ChestItemAnimationController)

void ChestItemAnimationController::OnChestClaimed(const std::vector<RectTransform*>& cards,
                                                  ChestContentType contentType) {
    // Those of the chest before are there at once.
    for (const Flight& flight : std::exchange(_flights, {})) {
        if (!flight.tween.IsRunning()) continue;
        flight.tween.Kill();
        if (std::ranges::find(cards, flight.card.Get()) == cards.end())
            CardAnimationCompleted(flight.card.Get());
    }
    _chestContentType = contentType;
    const bool isDriver = contentType == ChestContentType::Driver;
    const Ref<RectTransform>& target = isDriver ? driverTarget : customizationTarget;
    if (!target || !defaultCommonParent)
        return Log::Error("[UIFlyToTargetAnimator] no commonParent or target found!");
    for (RectTransform* card : cards) {
        if (card && card->Object().IsActive())
            _flights.push_back(
                {card, Fly(*card, *target, (isDriver ? driverRect : customizationRect).Get())});
    }
}

Tween ChestItemAnimationController::Fly(RectTransform& card, RectTransform& target,
                                        const RectTransform* from) {
    card.Object().SetParent(&defaultCommonParent->Object());
    const Transform& space = defaultCommonParent->Place();
    const std::array<glm::vec3, 4> corners = target.WorldCorners();
    const glm::vec3 goal = space.ToLocal((corners[0] + corners[2]) / 2.0f);
    const glm::vec3 start = card.Place().LocalPosition();
    const glm::vec3 way = from ? start - space.ToLocal(from->Place().Position()) : glm::vec3(0);
    const glm::vec3 aside = glm::length(way) < 0.001f ? glm::vec3(0, 1, 0) : glm::normalize(way);

    const float turn = delayBetweenAnimations * static_cast<float>(_flights.size());
    return Sequence()
        .Append(
            Tween::LocalPosition(card, start + aside * scatterDistance, scatterDuration).Ease(scatterEase))
        .Interval(turn)
        .Append(Tween::LocalPosition(card, goal, travelDuration).Ease(travelEase))
        .Join(Tween::Scale(card, 0, travelDuration).Ease(travelEase))
        .Call(this, [this, card = Ref(&card)] { CardAnimationCompleted(card.Get()); });
}

void ChestItemAnimationController::CardAnimationCompleted(RectTransform* card) {
    if (!card) return;
    if (_chestContentType == ChestContentType::Driver) {
        World::Destroy(&card->Object());
    } else {
        ProjectBuilder::ReleaseObjectToPool(card->Object());
    }
    Hub::OnClaimAnimationCompleted(_chestContentType);
}

}  // namespace ChestSystem
