#pragma once
#include <cstdint>
#include <memory>
#include <typeinfo>

#include "platform/memory/Reused.h"
#include "platform/motion/Curve.h"
#include "platform/motion/Ease.h"
#include "platform/objects/Ref.h"
#include "platform/tasks/Link.h"

// What `Tween` and `Sequence` are made of; game code needs none of it.

/// Whose a tween or callback is: an object with which it ends.
struct TweenOwner {
    TweenOwner() = default;
    template <class T>
        requires std::is_class_v<T>
    TweenOwner(T* object) : object(object), type(&typeid(T)) {
        life = object ? LifeOf(object) : LifeMark();
    }
    template <class T>
    TweenOwner(const Ref<T>& object) : TweenOwner(object.Get()) {}

    bool operator==(const TweenOwner& other) const {
        return life == other.life && (life != LifeMark::Always() || object == other.object);
    }

    LifeMark life = LifeMark::Always();
    const void* object = nullptr;
    const std::type_info* type = nullptr;  // for error messages
};

template <class T>
T* Living(T* object) {
    if (!object) ThrowMissing(__PRETTY_FUNCTION__);
    return object;
}
template <class T>
T* Living(const Ref<T>& object) {
    return object.operator->();
}

enum class TweenMoment : uint8_t { Start, Update, Complete };

struct TweenCallback : Reused {
    virtual ~TweenCallback() = default;
    virtual void Run() = 0;

    TweenOwner owner;
    TweenMoment moment = TweenMoment::Complete;
    std::unique_ptr<TweenCallback> next;

    template <class Owner, class Class, class Result>
    static std::unique_ptr<TweenCallback> Make(const Owner& owner, Result (Class::*method)()) {
        return Make(owner, [object = Living(owner), method] { (object->*method)(); });
    }
    template <class Owner, class Function>
    static std::unique_ptr<TweenCallback> Make(const Owner& owner, const Function& function);
    template <class Function>
    static std::unique_ptr<TweenCallback> Make(const Function& function) {
        static_assert(std::is_empty_v<Function> || std::is_pointer_v<Function>,
                      "Name the object with which a lambda's captures end: OnComplete(this, [this] {...})");
        return Make(TweenOwner(), function);
    }
};

template <class Function>
struct TweenCallbackOf final : TweenCallback {
    explicit TweenCallbackOf(const Function& function) : function(function) {}
    void Run() override { function(); }
    Function function;
};

template <class Owner, class Function>
std::unique_ptr<TweenCallback> TweenCallback::Make(const Owner& owner, const Function& function) {
    auto callback = std::make_unique<TweenCallbackOf<Function>>(function);
    callback->owner = owner;
    return callback;
}

/// One tween under way. By itself it only lets time pass; a class of its own moves a value; with parts it is
/// a sequence.
class TweenState : public Referable, public Reused, public Link<struct InSequence> {
public:
    TweenState(const TweenOwner& owner, double seconds);
    ~TweenState() override;

    // What was asked for.

    const TweenOwner& Owner() const { return owner; }
    void SetOwner(const TweenOwner& newOwner);
    /// Stops all of one owner. It costs as much as he has, not as there are.
    static void EndAll(const TweenOwner& owner);
    static bool HasAny(const TweenOwner& owner);

    size_t id = 0;
    double delay = 0;
    double duration;  // of one loop
    int loops = 1;    // below 0: endless
    bool backAndForth = false;
    bool relative = false;
    ::Ease ease;
    double (*customEase)(double) = nullptr;
    Curve curve;           // instead of an ease, when it has keys
    double lastStart = 0;  // of what was last appended to a sequence

    void Add(std::unique_ptr<TweenCallback> callback, TweenMoment moment);
    /// Makes another tween a part that begins at this time of the sequence.
    void Insert(TweenState& part, double time);
    void SetUnscaled();
    void StartFrom();

    // What goes on.

    /// Steps on its own clock, unless it is a part.
    void Step();
    void Pause(bool value);
    /// Jumps to the end, with all callbacks on the way.
    void Complete();
    /// The same, without what its completion starts.
    void Finish();
    /// Stops for good; every handle reads as none.
    void End() { EndLife(); }
    bool IsOver() const { return !Life().Alive() || (sequence && sequence->IsOver()); }
    bool IsPart() const { return sequence; }
    bool IsFinished() const { return finished; }
    template <class Visitor>
    void Visit(const Visitor& visitor) {
        visitor(*this);
        for (Link* part = parts.Next(); part != &parts; part = part->Next()) {
            static_cast<TweenState*>(part)->Visit(visitor);
        }
    }

protected:
    /// Notes where the value stands.
    virtual void Begin() {}
    /// 0 is the start, 1 the end; some eases go beyond.
    virtual void Show(double /*progress*/) {}

    bool reversed = false;

private:
    /// Its place in a ring of those whose owners have similar numbers.
    struct ByOwner : Link<struct OfOwner> {
        explicit ByOwner(TweenState& tween) : tween(tween) {}
        TweenState& tween;
    };
    /// Answers false when `visit` does, for one of them that runs.
    template <class Visitor>
    static bool ForAll(const TweenOwner& owner, const Visitor& visit);

    double Now() const;
    /// Of all its loops, without the delay.
    double Length() const;
    double Progress(double place) const;
    /// To a time since its start, delay included, with all callbacks on the way.
    void Advance(double time);
    void Play(double played);
    void PlayParts(double to);
    // The same without callbacks, in both directions.
    void ShowAt(double played);
    void ShowParts(double to);
    void Rewind();
    /// Whether it has begun and still has something to move.
    bool IsShown() const { return shown >= 0 && owner.life.Alive() && !IsOver(); }

    void Prepare();
    bool IsSilent() const { return silent || (sequence && sequence->IsSilent()); }
    void Call(TweenMoment moment);

    TweenOwner owner;
    ByOwner byOwner{*this};
    std::unique_ptr<TweenCallback> callbacks;  // in the order in which they were added
    double zero;                               // when it started, on its clock
    double pausedAt = 0;
    bool unscaled = false;
    bool paused = false;
    bool prepared = false;  // has noted where the value stood
    bool begun = false;
    bool silent = false;    // starts nothing when it completes
    bool finished = false;  // a part may begin again with the next loop

    double shown = -1;  // seconds that were played; below 0 before it begins
    int64_t loop = 0;   // the one under way

    Link<InSequence> parts;
    TweenState* sequence = nullptr;  // that it is a part of
    double start = 0;                // in that sequence
    double place = 0;                // of a sequence, in this loop
};
