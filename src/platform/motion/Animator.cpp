/*
 * Turns described motions into running sequences. `Set` remembers a value and calls `Play` when it
 * changed; `Play` looks for the first motion with that name and value, stops the current one and
 * builds a sequence from the steps, through `Add`, and the calls. If no motion fits, the current
 * one goes on.
 */
#include "platform/motion/Animator.h"

#include <algorithm>

#include "platform/data/Registry.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Graphic.h"

REGISTER(Animator)

namespace {
/// None when the object has nothing to fade.
Tween Fade(SceneObject& object, float alpha, float seconds) {
    // A canvas group goes before a graphic on the same object.
    if (auto* group = object.GetComponent<CanvasGroup>())
        return Tween::Value(group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, alpha, seconds);
    auto* graphic = object.GetComponent<Graphic>();
    return graphic ? Tween::Value(graphic, &Graphic::Alpha, &Graphic::SetAlpha, alpha, seconds) : Tween();
}
}  // namespace

void Animator::Set(std::string_view name, float value) {
    const auto found = std::ranges::find(values, name, &std::pair<std::string, float>::first);
    if (found == values.end()) {
        // An unknown value reads as 0 in `Get`, so setting it to 0 changes nothing.
        if (value == 0) return;
        values.emplace_back(name, value);
    } else if (std::exchange(found->second, value) == value) {
        return;
    }
    Play(name, value);
}

float Animator::Get(std::string_view name) const {
    const auto found = std::ranges::find(values, name, &std::pair<std::string, float>::first);
    return found == values.end() ? 0 : found->second;
}

void Animator::Play(std::string_view name, float value) {
    // `Set` has stored the value by now, so setting the same one again later won't play the motion
    // that was passed over here.
    if (!IsRunning()) return;
    for (const Motion& motion : motions) {
        if (motion.when != name || motion.is != value) continue;
        running.Kill();
        const Sequence start, sequence;  // what takes no time shows at once, also after this frame's tweens
        // A step without `at` and `seconds` is completed below at once; one with `at` 0.2 and no
        // `seconds` waits in the sequence.
        for (const Step& step : motion.steps) Add(step, step.at + step.seconds == 0 ? start : sequence);
        start.Complete();
        for (const MethodCall& call : motion.calls) {
            // Refers to the call inside `motions`, which must not change while the sequence lives.
            sequence.Insert(call.after, Tween::After(0).OnComplete(this, [this, &call] { call.Run(*this); }));
        }
        // `OnDisabled` reads this: a loop has no end to finish at, so it is killed.
        loops = motion.loops;
        if (loops) sequence.Loops();
        running = sequence;
        return;
    }
}

void Animator::Add(const Step& step, const Sequence& to) {
    // A part that is gone drops only its own step.
    SceneObject* part = step.part ? step.part->Get() : &Object();
    if (!part) return;
    const auto add = [&](const Tween& tween) { to.Insert(step.at, tween.Ease(step.ease)); };
    if (step.position) add(Tween::LocalPosition(part, *step.position, step.seconds));
    if (step.rotation) add(Tween::LocalRotation(part, *step.rotation, step.seconds));
    if (step.scale) add(Tween::Scale(part, *step.scale, step.seconds));
    if (step.alpha) add(Fade(*part, *step.alpha, step.seconds));
}
