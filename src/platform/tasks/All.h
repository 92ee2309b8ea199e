#pragma once
#include <vector>

#include "platform/tasks/Task.h"

/// Waits for tasks that run side by side, and gives their results in order: `co_await All(std::move(loads))`.
template <class T>
Task<std::vector<T>> All(std::vector<Task<T>> tasks) {
    std::vector<T> results;
    for (Task<T>& task : tasks) results.push_back(co_await std::move(task));
    co_return results;
}
