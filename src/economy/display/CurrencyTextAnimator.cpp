/*
 * Shows each gain as a text that grows, rises and fades over an anchor in the scene. A request
 * hurries the older texts of that anchor away, takes an object from a pool, fills it and hands it
 * to `Fly`, which records it in `flying`. A text leaves that list when its motion completes or
 * when `Clear` ends everything, and `Return` then gives it back. World texts use this component's
 * own pool and income texts the one of `ProjectBuilder`.
 */
#include "economy/display/CurrencyTextAnimator.h"

#include <algorithm>
#include <glm/common.hpp>

#include "assets/ProjectBuilder.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Scenes.h"
#include "economy/display/CurrencyTexts.h"
#include "platform/data/Registry.h"
#include "platform/objects/Copy.h"
#include "platform/ui/RectTransform.h"

namespace Hub = Managers::EventManager;

REGISTER(CurrencyTextAnimator)

void CurrencyTextAnimator::OnCreated() {
    // Copies wait inactive under this component, and `PlaceInWorld` wakes them when they are
    // needed.
    const auto create = [this] {
        SceneObject& text = Copy(worldText->Root(), &Object());
        text.SetActive(false);
        return &text;
    };
    pool.emplace(create, initialSize, 1000);
}

void CurrencyTextAnimator::OnEnabled() {
    Listen(Hub::ShowCurrencyGain, &CurrencyTextAnimator::ShowCurrencyGain);
    Listen(Hub::ShowMoneyRacePointsGain, &CurrencyTextAnimator::ShowMoneyRacePointsGain);
    Listen(Hub::ShowIncomeCurrencyGain, &CurrencyTextAnimator::ShowIncomeCurrencyGain);
    Listen(Hub::AdditiveSceneChanged, &CurrencyTextAnimator::Clear);
    Listen(Hub::OnScreenChanged, &CurrencyTextAnimator::Clear);
}

UpgradeButtonCurrencyDisplayerWorld& CurrencyTextAnimator::PlaceInWorld(SceneObject& start) {
    // The new text enters `flying` only in `Fly`, so this reaches only the earlier ones.
    HurryAwayFrom(start);
    SceneObject& object = *pool->Get();
    object.SetActive(true);
    object.SetParent(&start);
    object.transform.SetPosition(start.transform.Position());
    // Starts from nothing, because the flight's growing tween brings it to its full size.
    object.transform.SetLocalScale(0);
    return object.Need<UpgradeButtonCurrencyDisplayerWorld>();
}

void CurrencyTextAnimator::ShowCurrencyGain(const std::string& amount, SceneObject* start, SceneObject* end,
                                            bool isBoosted) {
    if (!start || !end) return;
    UpgradeButtonCurrencyDisplayerWorld& text = PlaceInWorld(*start);
    text.SetCurrencyText(amount, isBoosted);
    RiseInWorld(text, *end);
}

void CurrencyTextAnimator::ShowMoneyRacePointsGain(const std::string& points, SceneObject* start,
                                                   SceneObject* end) {
    if (!start || !end) return;
    UpgradeButtonCurrencyDisplayerWorld& text = PlaceInWorld(*start);
    text.SetMoneyRacePointsText(points);
    RiseInWorld(text, *end);
}

// The height is worked out anew at every step from where both ends are now. Halfway between 10 and
// 14 it is 12, and if both ends have climbed by 2 meanwhile, it is 14. Only y is set; x and z
// follow the parent.
void CurrencyTextAnimator::RiseInWorld(UpgradeButtonCurrencyDisplayerWorld& text, SceneObject& end) {
    SceneObject* object = &text.Object();
    // Meanwhile the road may climb or fall by metres.
    const auto rise = [object, end = Ref(&end)](float share) {
        // The end may be destroyed during the flight, in which case the text stays at its height
        // and still fades.
        if (!end) return;
        glm::vec3 position = object->transform.Position();
        position.y = glm::mix(object->Parent()->transform.Position().y, end->transform.Position().y, share);
        object->transform.SetPosition(position);
    };
    // With a `moveDuration` of 1 and a `fadeDuration` of 0.5, the text is full-sized after a third
    // of a second, at the top after 1 and gone after 1.5.
    Fly(*object, true, *text.CurrencyText, Tween::Scale(object, text.DefaultScale, moveDuration / 3),
        Tween::Value(object, rise, 0, 1, moveDuration));
}

void CurrencyTextAnimator::ShowIncomeCurrencyGain(const std::string& amount, SceneObject* start,
                                                  SceneObject* end, bool isBoosted, bool isOvertake) {
    if (!start || !end) return;
    // Income texts become children of `end`, not of `start`, and the search goes by parent.
    HurryAwayFrom(*end);
    SceneObject& object = ProjectBuilder::GetObjectFromPool("IncomeButtonCurrencyDisplay", {.parent = start});
    auto& text = object.Need<IncomeButtonCurrencyDisplay>();
    object.transform.SetLocalPosition({0, 0, 0});
    object.transform.SetLocalScale(0);
    text.SetCurrencyText(amount, isBoosted, isOvertake);
    object.SetParent(end);  // where it stands
    // Has to be read after the change of parent, as it is now relative to `end`. Bringing y to 0
    // lifts the text to the height of `end` and keeps its sideways offset.
    const glm::vec3 from = object.transform.LocalPosition();
    Fly(object, false, *text.CurrencyText, Tween::Scale(object, 1, moveDuration / 6),
        Tween::LocalPosition(object, {from.x, 0, from.z}, moveDuration));
}

// `Join` runs the growth alongside the rise, while the fade is appended and so waits until the
// rise is over.
void CurrencyTextAnimator::Fly(SceneObject& object, bool isInWorld, Label& label, Tween grow, Tween rise) {
    const Sequence flight = Sequence()
                                .Append(rise.Ease(Ease::OutCubic))
                                .Join(grow)
                                .Append(Tween::Value(&label, &Label::SetAlpha, 1, 0, fadeDuration));
    flying.push_back({&object, &label, isInWorld, flight});
    ReturnAfter(flight, object);
}

/// Payments may come faster than their texts fade, which would print them over each other.
void CurrencyTextAnimator::HurryAwayFrom(const SceneObject& anchor) {
    constexpr float hurriedFade = 0.15f;
    for (Text& text : flying) {
        if (!text.object || text.object->Parent() != &anchor) continue;
        text.flight.Kill();
        // Fading on from the present alpha avoids a flash: a text already at 0.4 goes from 0.4 to
        // 0, not from 1.
        const float alpha = text.label->GetColour().a;
        text.flight = Sequence().Append(
            Tween::Value(text.label, &Label::SetAlpha, alpha, 0, std::min(hurriedFade, fadeDuration)));
        // The new flight needs its own callback, since the one set before belonged to the killed
        // flight.
        ReturnAfter(text.flight, *text.object);
    }
}

void CurrencyTextAnimator::ReturnAfter(const Sequence& flight, SceneObject& object) {
    flight.OnComplete(this, [this, landed = Ref(&object)] {
        // Searches by object because positions in the vector shift as other texts land. A text
        // that `Clear` has already taken is not found and so isn't returned twice.
        const auto text = std::ranges::find(flying, landed, &Text::object);
        if (text == flying.end()) return;
        // Erasing invalidates the iterator, so the entry is copied first.
        const Text copy = *text;
        flying.erase(text);
        Return(copy);
    });
}

void CurrencyTextAnimator::Return(const Text& text) {
    if (!text.object) return;  // gone with what it rose over
    if (!text.isInWorld) return ProjectBuilder::ReleaseObjectToPool(*text.object);
    // Back under this component, the text no longer shares the fate of the anchor it rose over.
    text.object->SetParent(&Object());
    pool->Release(*text.object);
}

void CurrencyTextAnimator::Clear() {
    // The list is emptied before anything is returned, so nothing that runs meanwhile finds these
    // texts in it.
    for (const Text& text : std::exchange(flying, {})) {
        // The motion has to stop first, or it would go on moving an object that the pool may
        // already have lent out again.
        text.flight.Kill();
        Return(text);
    }
}
