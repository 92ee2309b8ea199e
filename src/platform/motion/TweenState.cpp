/*
 * Takes one tween or sequence through time. `Step` turns the clock into the time since `zero`;
 * `Advance` takes off the delay, limits the rest to the length and runs the callbacks around
 * `Play`. A plain tween then goes through `ShowAt` to `Show` with its eased progress. A sequence
 * goes forwards with `PlayParts`, which advances its parts and so runs their callbacks, and
 * backwards or in jumps with `ShowParts`, which runs none. Callbacks may end the tween, so it is
 * checked after each round of them.
 */
#include "platform/motion/TweenState.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

#include "platform/events/Event.h"
#include "platform/log/Log.h"
#include "platform/motion/Tween.h"
#include "platform/time/Clock.h"

namespace {
// Sums of frame times miss round numbers by a hair; an end must not come a frame late for that.
constexpr double hair = 1e-7;

// Owners share rings: numbers 5 and 1029 both land in ring 5. Whoever walks a ring must still
// compare the owner.
Link<OfOwner>& RingOf(const TweenOwner& owner) {
    static auto& rings = *new std::array<Link<OfOwner>, 1024>;
    return rings[owner.life.Number() % rings.size()];
}
}  // namespace

// A duration of a hair or less, also a negative one, becomes exactly 0, which the code below tests
// for.
TweenState::TweenState(const TweenOwner& owner, double seconds)
    : duration(seconds > hair ? seconds : 0), ease(Tween::defaultEase), zero(Clock::Time()) {
    SetOwner(owner);
}

// The ring follows from the owner, so both must change together or searches by owner would miss
// the tween.
void TweenState::SetOwner(const TweenOwner& newOwner) {
    owner = newOwner;
    byOwner.JoinBefore(RingOf(owner));
}

// Answers false as soon as a visit does, true when it got through. A visit must leave the tween in
// its ring, as the walk goes on from there.
template <class Visitor>
bool TweenState::ForAll(const TweenOwner& owner, const Visitor& visit) {
    Link<OfOwner>& ring = RingOf(owner);
    for (Link<OfOwner>* link = ring.Next(); link != &ring; link = link->Next()) {
        TweenState& tween = static_cast<ByOwner*>(link)->tween;
        if (tween.owner == owner && !tween.IsOver() && !visit(tween)) return false;
    }
    return true;
}

void TweenState::EndAll(const TweenOwner& owner) {
    ForAll(owner, [](TweenState& tween) { return tween.End(), true; });
}
bool TweenState::HasAny(const TweenOwner& owner) {
    return !ForAll(owner, [](const TweenState&) { return false; });
}

// A sequence owns its parts. Deleting one takes it out of the ring, which is what ends the loop.
TweenState::~TweenState() {
    while (!parts.IsAlone()) delete static_cast<TweenState*>(parts.Next());
}

// Appended at the end, so callbacks run in the order in which they were added.
void TweenState::Add(std::unique_ptr<TweenCallback> callback, TweenMoment moment) {
    callback->moment = moment;
    std::unique_ptr<TweenCallback>* last = &callbacks;
    while (*last) last = &(*last)->next;
    *last = std::move(callback);
}

void TweenState::Insert(TweenState& part, double time) {
    if (part.loops < 0) {
        Log::Error("An endless tween can't be part of a sequence; it plays once");
        part.loops = 1;
    }
    part.sequence = this;
    // The delay moves into the start: inserted at 2 with delay 0.5, duration 1 and 2 loops, a part
    // runs from 2.5 to 4.5, and the sequence lasts at least that long.
    part.start = time + part.delay;
    part.delay = 0;
    part.JoinBefore(parts);
    duration = std::max(duration, part.start + part.Length());
}

double TweenState::Now() const { return unscaled ? Clock::UnscaledTime() : Clock::Time(); }

// The two clocks differ, so `zero` is moved to keep the elapsed time: 2 seconds in, with the
// unscaled clock at 50, it becomes 48.
void TweenState::SetUnscaled() {
    const double elapsed = Now() - zero;
    unscaled = true;
    zero = Now() - elapsed;
}

void TweenState::Pause(bool value) {
    if (paused == value) return;
    paused = value;
    if (paused) {
        pausedAt = Now();
    } else {
        // Leaves out the pause: with `zero` 10, paused at 12 and resumed at 15, `zero` becomes 13
        // and 2 seconds have still elapsed.
        zero += Now() - pausedAt;
    }
}

void TweenState::StartFrom() {
    if (prepared) return;
    // Set before `Prepare`, so that `Begin` can already see it.
    reversed = true;
    Prepare();
    Show(0);
}

void TweenState::Step() {
    if (!paused) Advance(Now() - zero);
}

void TweenState::Complete() {
    if (finished) return;
    // Loops count from 0: an endless tween in loop 2 gets 3 loops and thus a finite length.
    if (loops < 0) loops = static_cast<int>(loop) + 1;
    // Works on a paused tween too, as only `Step` heeds the pause.
    Advance(delay + Length());
    End();
}

void TweenState::Finish() {
    silent = true;
    Complete();
}

double TweenState::Length() const {
    // Comes first so that an endless tween without duration ends instead of looping in no time.
    if (duration == 0) return 0;
    return loops < 0 ? std::numeric_limits<double>::infinity() : duration * loops;
}

double TweenState::Progress(double seconds) const {
    const double time = duration > 0 ? seconds / duration : 1;
    if (!curve.keys.empty()) return curve.At(static_cast<float>(time));
    return customEase ? customEase(time) : Eased(ease, time);
}

void TweenState::Prepare() {
    if (!std::exchange(prepared, true)) Begin();
}

void TweenState::Call(TweenMoment moment) {
    if (moment == TweenMoment::Complete && IsSilent()) return;
    for (TweenCallback* callback = callbacks.get(); callback; callback = callback->next.get()) {
        // A callback has an owner of its own, which may be gone while the tween lives on. An error
        // in one doesn't keep the others from running.
        if (callback->moment != moment || !callback->owner.life.Alive()) continue;
        try {
            callback->Run();
        } catch (...) {
            ReportListenerError(callback->owner.type);
        }
    }
}

void TweenState::Advance(double time) {
    const auto isStopped = [this] {
        if (!owner.life.Alive()) End();
        return IsOver();
    };
    double played = time - delay;
    if (isStopped() || played < -hair) return;
    try {
        Prepare();
        if (!std::exchange(begun, true)) Call(TweenMoment::Start);
        if (isStopped()) return;
        // At 0.29999999 of 0.3 seconds it counts as ended, and is then shown at exactly 0.3.
        const bool isEnd = played >= Length() - hair;
        played = isEnd ? Length() : std::max(played, 0.0);
        shown = played;
        Play(played);
        if (isStopped()) return;
        finished = isEnd;
    } catch (...) {
        ReportListenerError(owner.type);
        // Ended after an error, or it would fail again in each frame.
        return End();
    }
    Call(TweenMoment::Update);
    if (isStopped() || !finished) return;
    // Ended before the callbacks, so they find it over. A part stays, to be rewound for the next
    // loop of its sequence.
    if (!sequence) End();
    Call(TweenMoment::Complete);
}

void TweenState::Play(double played) {
    if (parts.IsAlone()) return ShowAt(played);
    // One pass for each loop that the frame reaches: with duration 1, a played time of 2.5
    // finishes loops 0 and 1 and goes 0.5 into loop 2.
    for (;;) {
        double inLoop = std::max(played - static_cast<double>(loop) * duration, 0.0);
        const bool isEnd = inLoop >= duration - hair;
        if (isEnd) inLoop = duration;
        if (backAndForth && loop % 2) {
            ShowParts(duration - inLoop);
        } else {
            PlayParts(inLoop);
        }
        // `loop` stays at the last one, and a duration of 0 must leave here or the passes would
        // never end.
        if (IsOver() || !isEnd || duration == 0 || loop + 1 == loops) return;
        loop++;
        if (!backAndForth) ShowParts(0);
    }
}

void TweenState::PlayParts(double to) {
    // From one beginning or end of a part to the next, so that they come in order however long the frame was,
    // and each part begins with what the one before it left.
    for (;;) {
        double next = to;
        // With parts from 0 to 1 and 1 to 2, going from 0.5 to 1.7 stops at 1 first.
        const auto stopAt = [&](double border) {
            if (border > place && border < next) next = border;
        };
        for (Link* link = parts.Next(); link != &parts; link = link->Next()) {
            const auto& part = static_cast<TweenState&>(*link);
            stopAt(part.start);
            stopAt(part.start + part.Length());
        }
        for (Link* link = parts.Next(); link != &parts; link = link->Next()) {
            auto& part = static_cast<TweenState&>(*link);
            if (part.finished || part.start > next) continue;
            part.Advance(next - part.start);
            if (IsOver()) return;
        }
        place = next;
        if (next == to) return;
    }
}

void TweenState::ShowAt(double played) {
    shown = played;
    finished = played >= Length();
    double inLoop = duration;
    if (duration > 0) {
        loop = static_cast<int64_t>((played + hair) / duration);
        // At the very end of 3 loops the division gives 3; held at 2, it shows the end of the last
        // loop instead of the start of another.
        if (loops > 0) loop = std::min<int64_t>(loop, loops - 1);
        inLoop = std::max(played - static_cast<double>(loop) * duration, 0.0);
        if (inLoop > duration - hair) inLoop = duration;
    }
    if (backAndForth && loop % 2) inLoop = duration - inLoop;
    if (parts.IsAlone()) {
        Show(Progress(inLoop));
    } else {
        ShowParts(inLoop);
    }
}

void TweenState::ShowParts(double to) {
    // Rewound from last to first, so that where several parts move one value, the start of the
    // earliest is what remains.
    for (Link* link = parts.Previous(); link != &parts; link = link->Previous()) {
        auto& part = static_cast<TweenState&>(*link);
        if (part.start >= to) part.Rewind();
    }
    for (Link* link = parts.Next(); link != &parts; link = link->Next()) {
        auto& part = static_cast<TweenState&>(*link);
        const double played = std::min(to - part.start, part.Length());
        if (part.start < to && part.shown != played && part.IsShown()) part.ShowAt(played);
    }
    place = to;
}

// `prepared` stays set, so the next loop starts from the value first found. `begun` is cleared, so
// `OnStart` runs again.
void TweenState::Rewind() {
    if (!IsShown()) return;
    shown = -1;
    loop = 0;
    begun = finished = false;
    if (parts.IsAlone()) {
        Show(0);
    } else {
        ShowParts(0);
    }
}
