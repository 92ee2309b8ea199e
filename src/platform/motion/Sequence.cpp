/*
 * Places tweens at times within one state: `Append` moves `lastStart` to the present end, and
 * `Join` inserts there without moving it.
 */
#include "platform/motion/Sequence.h"

Sequence::Sequence() : Tween(Start(new TweenState({}, 0))) {}

Sequence Sequence::Append(Tween part) const {
    if (state) state->lastStart = state->duration;
    return Join(part);
}
Sequence Sequence::Join(Tween part) const { return Insert(state ? state->lastStart : 0, part); }
Sequence Sequence::Insert(double time, Tween part) const {
    TweenState* added = StateOf(part);
    // What is already a part isn't added again.
    if (state && added && !added->IsPart()) state->Insert(*added, time);
    return *this;
}
