#pragma once
#include "platform/motion/Tween.h"

/// Tweens one after another and side by side, as one tween:
/// `Sequence().Append(Tween::Scale(box, 1.2f, 0.1f)).Append(Tween::Scale(box, 1, 0.2f)).OnComplete(...)`.
///
/// However long a frame is, its parts begin and end in order and no time is lost between them. Set a tween up
/// before you add it. When the target of a part is gone, that part is left out and the rest goes on. Parts
/// can be killed and completed by themselves, but not paused. On the way back (`BackAndForth`) their
/// callbacks are silent.
class Sequence : public Tween {
public:
    Sequence();

    /// At the end.
    Sequence Append(Tween part) const;
    /// Beside the last appended one.
    Sequence Join(Tween part) const;
    Sequence Insert(double time, Tween part) const;
    /// Time that passes at the end.
    Sequence Interval(float seconds) const { return Append(After(seconds)); }
    /// A callback at the end, like those of a tween.
    template <class... What>
    Sequence Call(const What&... what) const {
        return Append(After(0).OnComplete(what...));
    }

    /// Each part has its own.
    void Ease(::Ease) const = delete;
};
