#pragma once
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"

/// What a task answers, or something else when that takes longer than so many seconds. Pauses don't count: a
/// service may ask the player in a window of its own. The task runs on, but its answer then comes too late.
template <class T>
Task<T> AnswerWithin(double seconds, Task<T> task, T otherwise) {
    const double end = Clock::UnscaledTime() + seconds;
    if (task.IsRunning())
        co_await Until([&task, end] { return !task.IsRunning() || Clock::UnscaledTime() >= end; });
    if (task.IsRunning()) co_return otherwise;
    co_return co_await task;
}
