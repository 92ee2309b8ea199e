/*
 * Creates tweens, changes them through their handles and steps them once a frame. A new tween goes
 * from `Start` into `running`, which holds it until `StepAll` takes it out again: to delete it
 * once it is over, or to leave it to the sequence that it has become a part of. Killing and
 * completing work on the tween's state and leave the list as it is, so callbacks can do both in
 * the middle of a step. A handle whose state is gone does nothing.
 */
#include "platform/motion/Tween.h"

#include <algorithm>
#include <functional>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/quaternion.hpp>
#include <vector>

#include "platform/math/Angles.h"
#include "platform/objects/SceneObject.h"
#include "platform/random/Random.h"
#include "platform/tasks/Waits.h"

namespace {
// Left alone at the end of the program, when what its callbacks hold is gone already.
std::vector<TweenState*>& running = *new std::vector<TweenState*>;

template <class Matches>
void ForAll(void (TweenState::*action)(), const Matches& matches) {
    // By index: an action may start others, which are left alone.
    for (size_t i = 0, count = running.size(); i < count; i++) {
        // A tween that joined a sequence since the last `StepAll` is still listed here; it is left
        // to its sequence.
        if (running[i]->IsPart()) continue;
        running[i]->Visit([&](TweenState& tween) {
            if (!tween.IsOver() && matches(tween)) (tween.*action)();
        });
    }
}
auto Belongs(const TweenOwner& target) {
    return [target](const TweenState& tween) { return tween.Owner() == target; };
}
// `Id` stores the same hash, so names are compared as numbers.
auto IsCalled(std::string_view id) {
    return [hash = std::hash<std::string_view>()(id)](const TweenState& tween) { return tween.id == hash; };
}
}  // namespace

::Ease Tween::defaultEase = ::Ease::OutQuad;

TweenPlace::TweenPlace(SceneObject* object) : TweenOwner(Living(object)), transform(&object->transform) {}
TweenPlace::TweenPlace(Component* component)
    : TweenOwner(Living(component)), transform(&component->Place()) {}

// The ends come back exactly, without the rounding of `slerp`. A share outside 0 to 1, as from an
// ease that overshoots, turns beyond them.
glm::quat Mix(const glm::quat& from, const glm::quat& to, double share) {
    if (share == 0) return from;
    return share == 1 ? to : glm::slerp(from, to, static_cast<float>(share));
}

// `T` is deduced from the getter, the setter and `to` alike, so the three must agree exactly and
// the setter must take its argument by value.
template <class T>
Tween Tween::Move(const TweenPlace& target, T (Transform::*get)() const, void (Transform::*set)(T), T to,
                  float seconds) {
    return Through(target, to, seconds, Reader(target.transform, get), Writer(target.transform, set));
}
Tween Tween::Position(TweenPlace target, glm::vec3 to, float seconds) {
    return Move(target, &Transform::Position, &Transform::SetPosition, to, seconds);
}
Tween Tween::LocalPosition(TweenPlace target, glm::vec3 to, float seconds) {
    return Move(target, &Transform::LocalPosition, &Transform::SetLocalPosition, to, seconds);
}
Tween Tween::Rotation(TweenPlace target, glm::quat to, float seconds) {
    return Move(target, &Transform::Rotation, &Transform::SetRotation, to, seconds);
}
Tween Tween::LocalRotation(TweenPlace target, glm::quat to, float seconds) {
    return Move(target, &Transform::LocalRotation, &Transform::SetLocalRotation, to, seconds);
}
Tween Tween::Scale(TweenPlace target, glm::vec3 to, float seconds) {
    return Move(target, &Transform::LocalScale, &Transform::SetLocalScale, to, seconds);
}
Tween Tween::Scale(TweenPlace target, float to, float seconds) {
    return Scale(target, glm::vec3(to), seconds);
}

// Keeps the angle as a number instead of mixing two rotations, which would take the shorter way
// and lose whole turns. The axis needs a length above 0, as it is normalized.
Tween Tween::Turn(TweenPlace target, glm::vec3 axis, float degrees, float seconds) {
    class TurnTween final : public TweenState {
    public:
        TurnTween(TweenPlace target, glm::vec3 axis, float degrees, float seconds)
            : TweenState(target, seconds), transform(*target.transform), axis(axis), degrees(degrees) {}

    private:
        void Begin() override { from = transform.LocalRotation(); }
        void Show(double progress) override {
            // After `From` it runs from -degrees to 0 and so ends at the rotation found in
            // `Begin`: 90 degrees at progress 0.25 give -67.5.
            const double turned = degrees * (reversed ? progress - 1 : progress);
            // Whole turns are dropped while the angle is still a double: 720 degrees at progress
            // 0.75 are 540, shown as 180.
            const auto angle = static_cast<float>(glm::radians(std::fmod(turned, 360)));
            transform.SetLocalRotation(from * glm::angleAxis(angle, axis));
        }
        Transform& transform;
        glm::vec3 axis;
        float degrees;
        glm::quat from{1, 0, 0, 0};
    };
    return Tween(Start(new TurnTween(target, glm::normalize(axis), degrees, seconds)));
}

namespace {
/// Adds an offset that goes from one corner of its way to the next, and ends where it began.
class SwingTween final : public TweenState {
public:
    SwingTween(TweenPlace target, Moved what, std::vector<glm::vec3> corners, float seconds)
        : TweenState(target, seconds),
          transform(*target.transform),
          what(what),
          corners(std::move(corners)) {}

private:
    // Each offset is added to these values, not to the current ones, so nothing adds up from frame
    // to frame.
    void Begin() override {
        position = transform.LocalPosition();
        rotation = transform.LocalRotation();
        scale = transform.LocalScale();
    }
    void Show(double progress) override {
        // Clamped because an ease may overshoot and would lead past the corners. With 4 corners,
        // progress 0.5 gives place 1.5: halfway from corner 1 to corner 2. At progress 1 `next`
        // stays at 3 and the share is 1.
        const double place = std::clamp(progress, 0.0, 1.0) * static_cast<double>(corners.size() - 1);
        const size_t next = std::min(static_cast<size_t>(place) + 1, corners.size() - 1);
        const auto share = static_cast<float>(place - static_cast<double>(next - 1));
        // The polynomial has no slope at 0 and 1, so the motion slows down into each corner and
        // turns there without a jerk.
        const glm::vec3 offset = glm::mix(corners[next - 1], corners[next], share * share * (3 - 2 * share));
        switch (what) {
            case Moved::Position:
                return transform.SetLocalPosition(position + offset);
            case Moved::Rotation:
                return transform.SetLocalRotation(rotation * RotationFrom(offset));
            case Moved::Scale:
                return transform.SetLocalScale(scale + offset);
        }
    }

    Transform& transform;
    const Moved what;
    const std::vector<glm::vec3> corners;  // the first and the last are no offset
    glm::vec3 position{0}, scale{1};
    glm::quat rotation{1, 0, 0, 0};
};

/// `corner` answers each one by its number; they fade out.
template <class Corner>
std::vector<glm::vec3> Fading(float seconds, const Swings& swings, const Corner& corner) {
    // 10 swings a second for 0.35 seconds make 3 corners, scaled by 1, 2/3 and 1/3, between the
    // two zeros at the ends. At least one corner is kept, so a very short tween still goes out and
    // back.
    const int count = std::max(static_cast<int>(swings.perSecond * seconds), 1);
    std::vector<glm::vec3> corners{glm::vec3(0)};
    for (int i = 0; i < count; i++)
        corners.push_back(corner(i) * (1 - static_cast<float>(i) / static_cast<float>(count)));
    corners.emplace_back(0);
    return corners;
}
}  // namespace

Tween Tween::Punch(TweenPlace target, Moved what, glm::vec3 by, float seconds, Swings swings) {
    // Odd corners lie on the other side. With `by` 1, elasticity 0.5 and three swings, the fading
    // corners are 1, -0.33 and 0.33.
    return Tween(Start(new SwingTween(
        target, what, Fading(seconds, swings, [&](int i) { return i % 2 ? by * -swings.elasticity : by; }),
        seconds)));
}

Tween Tween::Shake(TweenPlace target, Moved what, glm::vec3 strength, float seconds, Swings swings) {
    // Shared by the shakes, so that each goes on in the sequence instead of repeating the one
    // before.
    static Random random(1);
    const auto corner = [&](int i) {
        const float stray = glm::radians(random.Range(-swings.randomness, swings.randomness));
        // Half a turn more for odd corners sends them to the opposite side. With no randomness the
        // stray is 0 and the shake runs along x alone.
        const float turn = stray + (i % 2 ? glm::pi<float>() : 0);
        return strength * glm::vec3(std::cos(turn), std::sin(turn), std::sin(turn + stray));
    };
    return Tween(Start(new SwingTween(target, what, Fading(seconds, swings, corner), seconds)));
}

Tween Tween::After(float seconds) { return Tween(Start(new TweenState({}, seconds))); }

// The list takes over the pointer, which must come from `new`, as `StepAll` deletes it. One
// started during a step is first stepped in the next frame.
TweenState& Tween::Start(TweenState* state) {
    running.push_back(state);
    return *state;
}

// `Advance` subtracts the delay anew at each step, so a change in mid-run also shifts how much has
// been played.
Tween Tween::Delay(float seconds) const {
    if (state) state->delay = seconds;
    return *this;
}
Tween Tween::Ease(::Ease ease) const {
    if (state) state->ease = ease;
    return *this;
}
Tween Tween::Ease(double (*ease)(double)) const {
    if (state) state->customEase = ease;
    return *this;
}
// A curve with keys goes before a custom function, and that before a named ease, in whatever order
// they were set.
Tween Tween::Ease(const Curve& ease) const {
    if (state) state->curve = ease;
    return *this;
}
// Below 0 is endless, and 0 counts as 1.
Tween Tween::Loops(int count) const {
    if (state) state->loops = count == 0 ? 1 : count;
    return *this;
}
// An even count ends where it began, an odd one at the far end.
Tween Tween::BackAndForth(int count) const {
    if (state) state->backAndForth = true;
    return Loops(count);
}
Tween Tween::Relative() const {
    if (state) state->relative = true;
    return *this;
}
// Reads the present value and shows the start at once, without waiting for the delay. It has no
// effect on a tween that has already begun.
Tween Tween::From() const {
    if (state) state->StartFrom();
    return *this;
}
Tween Tween::Unscaled() const {
    if (state) state->SetUnscaled();
    return *this;
}
Tween Tween::Id(std::string_view id) const {
    if (state) state->id = std::hash<std::string_view>()(id);
    return *this;
}
Tween Tween::Of(const TweenOwner& owner) const {
    if (state) state->SetOwner(owner);
    return *this;
}
Tween Tween::Add(std::unique_ptr<TweenCallback> callback, TweenMoment moment) const {
    if (state) state->Add(std::move(callback), moment);
    return *this;
}

// A finished part of a sequence is not over, since the sequence may play it again; hence both
// questions.
bool Tween::IsRunning() const { return state && !state->IsOver() && !state->IsFinished(); }
void Tween::Pause() const {
    if (state) state->Pause(true);
}
void Tween::Resume() const {
    if (state) state->Pause(false);
}
void Tween::Kill() const {
    if (state) state->End();
}
void Tween::Complete() const {
    if (state) state->Complete();
}
void Tween::Finish() const {
    if (state) state->Finish();
}
void Tween::KillAll(const TweenOwner& target) { TweenState::EndAll(target); }
// This walk needs `End` to start no tween, as a growing list could move in memory.
void Tween::KillAll() {
    for (TweenState* tween : running) tween->End();
}
void Tween::KillAll(std::string_view id) { ForAll(&TweenState::End, IsCalled(id)); }
// The look into the owner's ring spares a walk over the whole list when the target has no tweens.
void Tween::CompleteAll(const TweenOwner& target) {
    if (TweenState::HasAny(target)) ForAll(&TweenState::Complete, Belongs(target));
}
void Tween::CompleteAll(std::string_view id) { ForAll(&TweenState::Complete, IsCalled(id)); }

void Tween::FinishAll(const TweenOwner& target) {
    if (TweenState::HasAny(target)) ForAll(&TweenState::Finish, Belongs(target));
}

void Tween::StepAll() {
    // By index: callbacks may start others, whose turn comes with the next frame.
    for (size_t i = 0, count = running.size(); i < count; i++) {
        if (!running[i]->IsPart()) running[i]->Step();
    }
    static std::vector<TweenState*> ended;
    // This must come before the next erasure: a part that is over would otherwise be deleted here
    // and again by its sequence.
    std::erase_if(running, [](TweenState* tween) { return tween->IsPart(); });  // their sequence has them
    std::erase_if(running, [](TweenState* tween) {
        if (tween->IsOver()) ended.push_back(tween);
        return tween->IsOver();
    });
    // Deleted only after the list is whole again, because destroying callbacks can run other code.
    for (TweenState* tween : ended) delete tween;
    ended.clear();
    // Last, so that waiting tasks go on in the same frame and find the ended tweens gone.
    Tasks::Queue(TaskPhase::Tweens).Turn();
}

// A cancelled wait kills the tween and throws on, so that the waiting task unwinds as well.
void Tween::Waiter::await_resume() const {
    try {
        ::Wait::await_resume();
    } catch (const Cancelled&) {
        tween.Kill();
        throw;
    }
}

// A tween that has already ended is not queued, and the answer is false: there is nothing to wait
// for.
bool Tween::Waiter::Enqueue(TaskPromise&) {
    if (tween.IsRunning()) Tasks::Queue(TaskPhase::Tweens).Add(*this);
    return tween.IsRunning();
}
