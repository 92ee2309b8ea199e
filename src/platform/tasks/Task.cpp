/*
 * Carries a task from joining its owner to the freeing of its coroutine frame. A joined task
 * stands in its owner's ring until OnEnd takes it out, wakes those that await it and frees the
 * frame once nobody holds it. Stopping works through the current wait: cancelling it usually
 * resumes the task inside the call, so rings can change and frames can vanish before that call
 * returns.
 */
#include "platform/tasks/Task.h"

#include <vector>

#include "platform/log/Log.h"

namespace {
std::vector<TaskPromise*>& Stuck() {
    static auto& stuck = *new std::vector<TaskPromise*>;
    return stuck;
}
}  // namespace

void TaskPromise::JoinOwner(TaskOwner& newOwner) {
    owner = &newOwner;
    JoinBefore(owner->tasks.running);
    if (kind == Kind::Routine && !owner->AllowsRoutines()) {
        Log::Error("{} can't start a routine while its object is inactive", owner->Describe());
        stopped = true;
    }
}

bool TaskPromise::IsEnded() const { return stopped || allEnd || (owner && owner->tasks.ended); }

// An ended task gets one failed wait, thrown at it as Cancelled. A second one returns true, which
// leaves the coroutine suspended until EndStuck.
bool TaskPromise::InsistsOnWaiting() {
    const int patience = IsEnded() ? 1 : 1000;  // a loop over many loads may fail for each
    if (++failedWaits <= patience) return false;
    isStuck = true;
    error = std::make_exception_ptr(Cancelled{});  // for those who await it
    Stuck().push_back(this);
    return true;
}

void TaskPromise::EndStuck() {
    while (!Stuck().empty()) {
        TaskPromise& task = *Stuck().back();
        Stuck().pop_back();
        task.OnEnd().resume();
    }
}

void TaskPromise::Stop() {
    stopped = true;
    if (wait) wait->Cancel();
}

std::coroutine_handle<> TaskPromise::OnEnd() noexcept {
    Leave();
    if (holders > 0) owner = nullptr;  // may go before whoever holds the task
    while (!awaiters.IsAlone()) {
        // The last awaiter is returned rather than resumed here, so that chains of tasks don't
        // deepen the stack. It still holds this task, and frees it by letting go.
        const std::coroutine_handle<> next = static_cast<Wait*>(awaiters.Next())->Leave();
        if (awaiters.IsAlone()) return next;
        holders++;  // what goes on may let go of this task, and cancel the others
        next.resume();
        holders--;
    }
    if (holders == 0) Free();
    return std::noop_coroutine();
}

void TaskPromise::Release() noexcept {
    if (--holders == 0 && IsOver()) Free();
}

void TaskPromise::Free() noexcept {
    // The last holder may let go before EndStuck runs, and the list must not keep a dangling
    // pointer.
    if (isStuck) std::erase(Stuck(), this);
    try {
        if (error && !wasAwaited) std::rethrow_exception(error);
    } catch (...) {
        if (const auto reason = CaughtFailure())
            Log::Error("{}: a task failed: {}", owner ? owner->Describe() : "Game", *reason);
    }
    self.destroy();
}

void TaskOwner::EndTasks() {
    // Set first, so that a resumed task can't wait anew and the restarts from the tail come to an
    // end.
    tasks.ended = true;
    tasks.lifetime.Cancel();
    // The newest first: inner tasks end before those that await them.
    for (Link<InOwner>* link = tasks.running.Previous(); link != &tasks.running;) {
        auto& task = static_cast<TaskPromise&>(*link);
        if (task.wait) {
            task.wait->Cancel();
            link = tasks.running.Previous();
        } else {
            link = link->Previous();  // runs now; its next wait fails
        }
    }
}

void TaskOwner::EndRoutines() {
    for (Link<InOwner>* link = tasks.running.Previous(); link != &tasks.running;) {
        auto& task = static_cast<TaskPromise&>(*link);
        if (task.kind == TaskPromise::Kind::Routine && task.wait) {
            task.Stop();
            link = tasks.running.Previous();
        } else {
            link = link->Previous();
        }
    }
}
