#pragma once
#include <glm/fwd.hpp>
#include <string_view>
#include <type_traits>
#include <utility>

#include "platform/motion/TweenValue.h"
#include "platform/tasks/Wait.h"

class Component;
class SceneObject;
class Transform;

/// Whose place a tween moves: a scene object, or the one on which a component stands.
struct TweenPlace : TweenOwner {
    TweenPlace(SceneObject* object);
    TweenPlace(SceneObject& object) : TweenPlace(&object) {}
    TweenPlace(Component* component);
    TweenPlace(Component& component) : TweenPlace(&component) {}
    template <class T>
    TweenPlace(const Ref<T>& object) : TweenPlace(object.operator->()) {}

    Transform* transform;
};

/// What of a place swings, relative to its parent.
enum class Moved { Position, Rotation, Scale };
struct Swings {
    float perSecond = 10;   // none: once there and back
    float elasticity = 1;   // how far a punch swings beyond where it came from, as a share
    float randomness = 90;  // degrees by which a shake strays from straight to and fro
};

/// Something that changes over time by itself:
/// `Tween::Scale(panel, 1, 0.1f).Ease(Ease::OutBack).OnComplete(this, &Panel::Shown)`.
///
/// It steps once a frame, before `OnLateFrame`, and ends in the first frame in which its time is up. It
/// begins with the value that it finds after its delay. One of no length is over with the next step, so what
/// is chained to it still counts. It goes on while its target is inactive, and stops without completion when
/// that is destroyed. This is a handle to it: copy it, keep it, use it after the end, where it does nothing.
class Tween {
public:
    /// None yet.
    Tween() = default;

    static constexpr int endless = -1;
    /// For tweens that name no ease.
    static ::Ease defaultEase;

    // What to move. It starts at once.

    static Tween Position(TweenPlace target, glm::vec3 to, float seconds);
    static Tween LocalPosition(TweenPlace target, glm::vec3 to, float seconds);
    static Tween Rotation(TweenPlace target, glm::quat to, float seconds);
    static Tween LocalRotation(TweenPlace target, glm::quat to, float seconds);
    static Tween Scale(TweenPlace target, glm::vec3 to, float seconds);
    static Tween Scale(TweenPlace target, float to, float seconds);
    /// Around an axis of its own by any number of turns.
    static Tween Turn(TweenPlace target, glm::vec3 axis, float degrees, float seconds);

    /// Away by this much and back, in ever smaller swings. Rotations are in degrees.
    static Tween Punch(TweenPlace target, Moved what, glm::vec3 by, float seconds, Swings swings = {});
    /// The same in random directions.
    static Tween Shake(TweenPlace target, Moved what, glm::vec3 strength, float seconds, Swings swings = {});

    /// A member: `Value(this, &Lamp::brightness, 1, 0.5f)`.
    template <class Target, class Class, class T>
        requires std::is_object_v<T>
    static Tween Value(const Target& target, T Class::*member, std::type_identity_t<T> to, float seconds) {
        auto* object = Living(target);
        return Through<T>(
            object, to, seconds, [object, member] { return object->*member; },
            [object, member](const T& value) { object->*member = value; });
    }
    /// By the methods that read and write it: `Value(label, &Label::Alpha, &Label::SetAlpha, 0, 0.5f)`.
    template <class Target, class Get, class ReadClass, class WriteClass, class Result, class Param>
    static Tween Value(const Target& target, Get (ReadClass::*get)() const, Result (WriteClass::*set)(Param),
                       std::type_identity_t<std::remove_cvref_t<Get>> to, float seconds) {
        auto* object = Living(target);
        return Through<std::remove_cvref_t<Get>>(object, to, seconds, Reader(object, get),
                                                 Writer(object, set));
    }
    /// From a given value, through a method: `Value(label, &Label::SetAlpha, 1, 0, 0.5f)`.
    template <class Target, class Class, class Result, class Param>
    static Tween Value(const Target& target, Result (Class::*set)(Param),
                       std::type_identity_t<std::remove_cvref_t<Param>> from,
                       std::type_identity_t<std::remove_cvref_t<Param>> to, float seconds) {
        auto* object = Living(target);
        return Through<std::remove_cvref_t<Param>>(
            object, to, seconds, [from] { return from; }, Writer(object, set));
    }
    /// From a given value, through a small lambda: `Value(this, [this](float share) {...}, 0, 1, 0.5f)`.
    template <class Target, class Function, class T = ArgumentOf<Function>>
    static Tween Value(const Target& target, const Function& set, std::type_identity_t<T> from,
                       std::type_identity_t<T> to, float seconds) {
        return Through<T>(
            Living(target), to, seconds, [from] { return from; }, set);
    }
    /// Nothing: time passes. `After(2).OnComplete(this, &Panel::Close)`
    static Tween After(float seconds);

    // How. Each answers the same tween.

    Tween Delay(float seconds) const;
    Tween Ease(::Ease ease) const;
    /// From the share of the time to the share of the way.
    Tween Ease(double (*ease)(double)) const;
    Tween Ease(const Curve& ease) const;
    /// Each time from the start.
    Tween Loops(int count = endless) const;
    /// To the end and back again. Each way counts as one.
    Tween BackAndForth(int count = endless) const;
    /// Moves by the given value, not to it.
    Tween Relative() const;
    /// Moves from the given value, at which it stands at once, to where it stands now.
    Tween From() const;
    /// Leaves the game's time scale aside.
    Tween Unscaled() const;
    /// A name for `KillAll` and `CompleteAll`.
    Tween Id(std::string_view id) const;
    /// Ends with this object instead, and is found by it.
    Tween Of(const TweenOwner& owner) const;

    // Callbacks: a method, `OnComplete(this, &Panel::Shown)`, or a small lambda, `OnComplete(this, [this]
    // {...})`. They are left out when their object is gone, and may start, stop and destroy whatever they
    // like.

    /// After the delay.
    template <class... What>
    Tween OnStart(const What&... what) const {
        return Add(TweenCallback::Make(what...), TweenMoment::Start);
    }
    /// Each time the value has moved.
    template <class... What>
    Tween OnUpdate(const What&... what) const {
        return Add(TweenCallback::Make(what...), TweenMoment::Update);
    }
    /// When it has come to its end, by itself or by `Complete`.
    template <class... What>
    Tween OnComplete(const What&... what) const {
        return Add(TweenCallback::Make(what...), TweenMoment::Complete);
    }

    // While it runs.

    /// Neither ended nor killed. A paused one runs.
    bool IsRunning() const;
    void Pause() const;
    void Resume() const;
    /// Stops where it is, without completion.
    void Kill() const;
    /// Jumps to the end and completes. An endless one ends with the loop that it is in.
    void Complete() const;
    /// Jumps to the end, but leaves out what `OnComplete` would start.
    void Finish() const;
    static void KillAll(const TweenOwner& target);
    static void KillAll(std::string_view id);
    /// Whosever they are.
    static void KillAll();
    static void CompleteAll(const TweenOwner& target);
    static void CompleteAll(std::string_view id);
    static void FinishAll(const TweenOwner& target);

    class Waiter;
    /// `co_await tween.Wait(token)`: until it has ended, killed or complete. Tasks go on after the frame's
    /// tweens. Who cancels the wait kills the tween.
    Waiter Wait(CancelToken token = {}) const;

    /// All of them, once a frame.
    static void StepAll();

protected:
    explicit Tween(TweenState& state) : state(&state) {}
    static TweenState& Start(TweenState* state);
    Tween Add(std::unique_ptr<TweenCallback> callback, TweenMoment moment) const;

    static TweenState* StateOf(const Tween& tween) { return tween.state; }

    Ref<TweenState> state;

private:
    template <class T>
    static Tween Move(const TweenPlace& target, T (Transform::*get)() const, void (Transform::*set)(T), T to,
                      float seconds);
    template <class T, class Read, class Write>
    static Tween Through(const TweenOwner& owner, const T& to, float seconds, const Read& read,
                         const Write& write) {
        return Tween(Start(new ValueTween<T, Read, Write>(owner, to, seconds, read, write)));
    }
    template <class Object, class Method>
    static auto Reader(Object* object, Method get) {
        return [object, get] { return (object->*get)(); };
    }
    template <class Object, class Method>
    static auto Writer(Object* object, Method set) {
        return [object, set](const auto& value) { (object->*set)(value); };
    }
};

class Tween::Waiter : public ::Wait {
public:
    Waiter(Tween tween, CancelToken token) : ::Wait(std::move(token)), tween(tween) {}
    void await_resume() const;

private:
    bool Enqueue(TaskPromise& task) override;
    bool IsOver() override { return !tween.IsRunning(); }
    Tween tween;
};

inline Tween::Waiter Tween::Wait(CancelToken token) const { return {*this, std::move(token)}; }
