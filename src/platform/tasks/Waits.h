#pragma once
#include <cstdint>

#include "platform/tasks/Task.h"

/// When in a frame a waiting task goes on; at no set time when it waits for an event.
enum class TaskPhase { Requests, Frame, Routines, Tweens, Late, EndOfFrame, None };

namespace Tasks {
WaitQueue& Queue(TaskPhase phase);
/// Ends every waiting task, at the end of the program.
void CancelAll();
}  // namespace Tasks

/// A wait that is over after some frames, or at a point within one.
class FrameWait : public Wait {
public:
    FrameWait(int frames, CancelToken token, TaskPhase phase = TaskPhase::Frame);

protected:
    bool Enqueue(TaskPromise& task) override;
    bool IsOver() override;

private:
    int64_t lastFrame;
    TaskPhase phase;
};

class TimeWait : public FrameWait {
public:
    using Clock = double (*)();
    TimeWait(Clock clock, double seconds, CancelToken token);

private:
    bool IsOver() override { return FrameWait::IsOver() && !(clock() < end); }  // no number, no wait
    Clock clock;
    double end;
};

/// An error of its question reaches the task.
class QuestionWait : public FrameWait {
public:
    explicit QuestionWait(CancelToken token) : FrameWait(1, std::move(token)) {}
    void await_resume() const;

private:
    bool IsOver() final;
    virtual bool Ask() = 0;
    std::exception_ptr error;
};

template <class Predicate>
class PredicateWait : public QuestionWait {
public:
    PredicateWait(Predicate predicate, CancelToken token)
        : QuestionWait(std::move(token)), predicate(std::move(predicate)) {}

private:
    bool Ask() override { return predicate(); }
    Predicate predicate;
};

// What can stand behind `co_await`. Every wait lasts at least until the next frame, but for those that name a
// later phase of this one.

inline FrameWait NextFrame(CancelToken token = {}) { return {1, std::move(token)}; }
inline FrameWait Frames(int count, CancelToken token = {}) { return {count, std::move(token)}; }
/// Game time, as the time scale bends it.
TimeWait Seconds(double seconds, CancelToken token = {});
TimeWait UnscaledSeconds(double seconds, CancelToken token = {});
/// Goes on while the program sleeps in the background.
TimeWait RealSeconds(double seconds, CancelToken token = {});
/// Until the predicate holds; it is tested once a frame, from the next frame on.
template <class Predicate>
PredicateWait<Predicate> Until(Predicate predicate, CancelToken token = {}) {
    return {std::move(predicate), std::move(token)};
}
/// Until all components have had this frame's `OnLateFrame`.
inline FrameWait LatePhase(CancelToken token = {}) { return {0, std::move(token), TaskPhase::Late}; }
/// Until this frame is drawn.
inline FrameWait EndOfFrame(CancelToken token = {}) { return {0, std::move(token), TaskPhase::EndOfFrame}; }
