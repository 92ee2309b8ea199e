#pragma once
#include <optional>
#include <vector>

#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

class RectTransform;
enum class ChestContentType;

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

    /// What is otherwise in one flight.
    struct Overrides {
        Ref<RectTransform> target, commonParent;
        std::optional<float> scatterDistance, scatterDuration, travelDuration;  // spare
    };
    /// Until all are there. That is at once when the token is cancelled, or others fly.
    Task<> AnimateAsync(std::vector<RectTransform*> items, Overrides overrides,
                        CancelToken externalToken = {});
    /// All that fly are there at once, whoever let them.
    void Cancel();  // spare

private:
    struct Flight {
        Ref<RectTransform> card;
        ChestContentType contentType;
        Tween tween;
    };

    void OnEnabled() override;
    void OnChestClaimed(const std::vector<RectTransform*>& cards, ChestContentType contentType);
    Tween Fly(RectTransform& card, const Overrides& overrides);
    /// Ends the flights. Cards that are to fly again stay.
    static void Land(const std::vector<Flight>& flights, const std::vector<RectTransform*>& staying = {});
    static void CardAnimationCompleted(RectTransform* card, ChestContentType contentType);

    std::vector<Flight> _flights;
    ChestContentType _chestContentType{};
};

}  // namespace ChestSystem
