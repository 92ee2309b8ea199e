#pragma once
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"

/// `co_await` it: until the predicate holds, or so many seconds of game time have gone by. Only the predicate
/// knows which.
template <class Predicate>
auto WaitUntilWithTimeout(Predicate predicate, float timeout, CancelToken token = {}) {
    return Until([predicate = std::move(predicate),
                  timeout]() mutable { return predicate() || (timeout -= Clock::Delta()) <= 0; },
                 std::move(token));
}
