/*
 * Collects work from any thread in a locked queue and runs it on the thread that calls `Drain`.
 * That goes on until the queue is found empty, so work added meanwhile runs in the same call.
 */
#include "platform/tasks/MainThread.h"

#include <mutex>
#include <vector>

#include "platform/log/Log.h"
#include "platform/tasks/Cancel.h"

namespace {
std::mutex mutex;
std::vector<std::function<void()>> queue;
}  // namespace

void MainThread::Run(std::function<void()> work) {
    if (!work) return;
    const std::lock_guard lock(mutex);
    queue.push_back(std::move(work));
}

void MainThread::Drain() {
    for (std::vector<std::function<void()>> taken;; taken.clear()) {
        {
            // Held for the swap only: work that calls `Run` needs this mutex itself.
            const std::lock_guard lock(mutex);
            taken.swap(queue);
        }
        if (taken.empty()) return;
        for (const auto& work : taken) {
            try {
                work();
            } catch (...) {
                if (const auto reason = CaughtFailure())
                    Log::Error("Work for the main thread failed: {}", *reason);
            }
        }
    }
}
