/*
 * Flies claimed cards to a target and disposes of each one that arrives. A claim picks the target
 * by content type and starts AnimateAsync, which first ends the flights under way and then gives
 * each active card a sequence of its own. CardAnimationCompleted destroys or pools the card and
 * announces it, called either by the sequence at its end or by Land when a flight is cut short.
 */
#include "chests/opening/ChestItemAnimationController.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "assets/ProjectBuilder.h"
#include "core/hub/events/Chests.h"
#include "core/vocabulary/Chests.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/motion/Sequence.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/RectTransform.h"

namespace Hub = Managers::EventManager;

namespace ChestSystem {

REGISTER(ChestItemAnimationController)

void ChestItemAnimationController::OnEnabled() {
    Listen(Hub::OnChestClaimed, &ChestItemAnimationController::OnChestClaimed);
}

void ChestItemAnimationController::OnChestClaimed(const std::vector<RectTransform*>& cards,
                                                  ChestContentType contentType) {
    // Set before AnimateAsync, which takes no type: Fly and the new flights read it from here.
    _chestContentType = contentType;
    const bool isDriver = contentType == ChestContentType::Driver;
    AnimateAsync(cards, {.target = isDriver ? driverTarget : customizationTarget}).Forget();
}

Task<> ChestItemAnimationController::AnimateAsync(std::vector<RectTransform*> items, Overrides overrides,
                                                  CancelToken externalToken) {
    // The list is emptied before Land announces anything, and has to be empty for Fly to count
    // turns from 0. Cards that are in items again lose their old tween but are not disposed of.
    Land(std::exchange(_flights, {}), items);
    if (!overrides.target) overrides.target = customizationTarget;
    if (!overrides.commonParent) overrides.commonParent = defaultCommonParent;
    if (!overrides.target || !overrides.commonParent) {
        Log::Error("[UIFlyToTargetAnimator] no commonParent or target found!");
        co_return;
    }
    for (RectTransform* card : items)
        if (card && card->Object().IsActive())
            _flights.push_back({card, _chestContentType, Fly(*card, overrides)});

    // A later call empties _flights while this one still waits, so it watches a copy of its own.
    const std::vector<Flight> flights = _flights;
    co_await Until([&] {
        return externalToken.IsCancelled() ||
               std::ranges::none_of(flights, [](const Flight& each) { return each.tween.IsRunning(); });
    });
    // Does nothing after a normal end, as no tween runs any more; after a cancelled token it
    // finishes the rest.
    Land(flights);
}

void ChestItemAnimationController::Cancel() { Land(std::exchange(_flights, {})); }

Tween ChestItemAnimationController::Fly(RectTransform& card, const Overrides& overrides) {
    // Comes before the start is read, so that start, goal and origin are all in the space of the
    // new parent.
    card.Object().SetParent(&overrides.commonParent->Object());
    const Transform& space = overrides.commonParent->Place();
    const std::array<glm::vec3, 4> corners = overrides.target->WorldCorners();
    // The mean of two opposite corners is the middle of the target, wherever its pivot is.
    const glm::vec3 goal = space.ToLocal((corners[0] + corners[2]) / 2.0f);
    const glm::vec3 start = card.Place().LocalPosition();
    const Ref<RectTransform>& from =
        _chestContentType == ChestContentType::Driver ? driverRect : customizationRect;
    const glm::vec3 way = from ? start - space.ToLocal(from->Place().Position()) : glm::vec3(0);
    // A card right at its origin, or without one, has no direction to normalize, so it springs
    // straight up.
    const glm::vec3 aside = glm::length(way) < 0.001f ? glm::vec3(0, 1, 0) : glm::normalize(way);

    const glm::vec3 away = start + aside * overrides.scatterDistance.value_or(scatterDistance);
    const float travel = overrides.travelDuration.value_or(travelDuration);
    // The card joins _flights only after this returns, so the size counts those before it: with
    // the default delay the third waits 0.3 seconds.
    const float turn = delayBetweenAnimations * static_cast<float>(_flights.size());
    // The type is captured, because another claim may change the field before this card lands.
    return Sequence()
        .Append(Tween::LocalPosition(card, away, overrides.scatterDuration.value_or(scatterDuration))
                    .Ease(scatterEase))
        .Interval(turn)
        .Append(Tween::LocalPosition(card, goal, travel).Ease(travelEase))
        .Join(Tween::Scale(card, 0, travel).Ease(travelEase))
        .Call(this,
              [card = Ref(&card), type = _chestContentType] { CardAnimationCompleted(card.Get(), type); });
}

void ChestItemAnimationController::Land(const std::vector<Flight>& flights,
                                        const std::vector<RectTransform*>& staying) {
    for (const auto& [card, contentType, tween] : flights) {
        // Cards that have arrived were already disposed of, and must not be a second time.
        if (!tween.IsRunning()) continue;
        tween.Kill();
        if (std::ranges::find(staying, card.Get()) == staying.end())
            CardAnimationCompleted(card.Get(), contentType);
    }
}

void ChestItemAnimationController::CardAnimationCompleted(RectTransform* card, ChestContentType contentType) {
    if (!card) return;
    if (contentType == ChestContentType::Driver) {
        World::Destroy(&card->Object());
    } else {
        ProjectBuilder::ReleaseObjectToPool(card->Object());
    }
    Hub::OnClaimAnimationCompleted(contentType);
}

}  // namespace ChestSystem
