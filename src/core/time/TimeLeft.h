#pragma once
#include "platform/tasks/Waits.h"

/// Lets a component tell how much time is left of something: now, and each second while its object is active.
/// Call it in `OnEnabled`: `TellTimeLeft(*this, &EventTimeIndicator::ShowTime)`.
template <class T, class Method>
Routine TellTimeLeft(T& component, Method show) {
    for (;; co_await Seconds(1)) (component.*show)();
}
