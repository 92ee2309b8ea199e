#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "platform/tasks/MainThread.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"

/// What a task answers, or something else when that takes longer than so many seconds. Pauses don't count: a
/// service may ask the player in a window of its own. The task runs on, but its answer then comes too late.
template <class T>
Task<T> AnswerWithin(double seconds, Task<T> task, T otherwise, std::function<void()> onTimeout = nullptr) {
    const double end = Clock::UnscaledTime() + seconds;
    if (task.IsRunning())
        co_await Until([&task, end] { return !task.IsRunning() || Clock::UnscaledTime() >= end; });
    if (!task.IsRunning()) co_return co_await task;
    if (onTimeout) onTimeout();
    co_return otherwise;
}

/// What a service answers by calling back, on whatever thread. Only its first answer counts.
template <class T>
Task<T> AnswerOf(std::function<void(std::function<void(T)>)> ask) {  // spare
    const auto answer = std::make_shared<std::optional<T>>();
    ask([answer](T given) {
        MainThread::Run([answer, given = std::move(given)] {
            if (!*answer) *answer = given;
        });
    });
    co_await Until([answer] { return answer->has_value(); });
    co_return **answer;
}
