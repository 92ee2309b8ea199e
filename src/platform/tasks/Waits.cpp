/*
 * Keeps one queue per phase and decides when a wait is over: by frame number, by a clock or by a
 * question. Time and question waits build on the frame test, so they last until the next frame
 * even if their own condition already holds.
 */
#include "platform/tasks/Waits.h"

#include "platform/time/Clock.h"

namespace {
WaitQueue queues[static_cast<int>(TaskPhase::None) + 1];
// Sums of frame times miss round numbers by a hair; a wait must not take a frame more for that.
constexpr double hair = 1e-7;
}  // namespace

WaitQueue& Tasks::Queue(TaskPhase phase) { return queues[static_cast<int>(phase)]; }

void Tasks::CancelAll() {
    TaskPromise::allEnd = true;  // what is cancelled doesn't begin anew
    for (WaitQueue& queue : queues) queue.CancelAll();
    // Comes after the queues, since tasks resumed by the cancelling may have become stuck.
    TaskPromise::EndStuck();
    TaskPromise::allEnd = false;
}

FrameWait::FrameWait(int frames, CancelToken token, TaskPhase phase)
    : Wait(std::move(token)), lastFrame(Clock::FrameCount() + frames), phase(phase) {}

bool FrameWait::IsOver() { return Clock::FrameCount() >= lastFrame; }

bool FrameWait::Enqueue(TaskPromise& task) {
    const bool routine = phase == TaskPhase::Frame && task.kind == TaskPromise::Kind::Routine;
    Tasks::Queue(routine ? TaskPhase::Routines : phase).Add(*this);
    return true;
}

// Ten frames of 0.1 add up to 0.9999999999999999. A wait of one second from 0 ends at 0.9999999,
// and so in the tenth frame, not the eleventh.
TimeWait::TimeWait(Clock clock, double seconds, CancelToken token)
    : FrameWait(1, std::move(token)), clock(clock), end(clock() + seconds - hair) {}

bool QuestionWait::IsOver() {
    try {
        return FrameWait::IsOver() && Ask();
    } catch (...) {
        // Ask runs in the queue's turn, outside the task, so its error is kept until await_resume
        // can throw it there.
        error = std::current_exception();
        return true;
    }
}

void QuestionWait::await_resume() const {
    if (error) std::rethrow_exception(error);
    FrameWait::await_resume();
}

TimeWait Seconds(double seconds, CancelToken token) { return {Clock::Time, seconds, std::move(token)}; }
TimeWait UnscaledSeconds(double seconds, CancelToken token) {
    return {Clock::UnscaledTime, seconds, std::move(token)};
}
TimeWait RealSeconds(double seconds, CancelToken token) {
    return {Clock::RealTime, seconds, std::move(token)};
}
