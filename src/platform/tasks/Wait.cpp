/*
 * Links a suspended task to whatever will resume it. Begin lets Enqueue place the wait and
 * registers it with its token; Leave undoes both, and Finish resumes the task, which may destroy
 * the wait.
 */
#include "platform/tasks/Wait.h"

#include "platform/tasks/Task.h"

bool Wait::Begin(TaskPromise& waiting) {
    if (waiting.IsEnded() || token.IsCancelled()) {
        cancelled = true;
        // False lets the task go on at once, and ThrowIfCancelled then throws at it.
        return waiting.InsistsOnWaiting();
    }
    waiting.failedWaits = 0;
    if (!Enqueue(waiting)) return false;
    task = &waiting;
    task->wait = this;
    token.Register(*this);
    return true;
}

std::coroutine_handle<> Wait::Leave() {
    Link<InQueue>::Leave();
    Link<InToken>::Leave();
    task->wait = nullptr;
    return task->self;
}

void Wait::Cancel() {
    cancelled = true;
    if (isAsked) {
        Leave();  // its own question did it: whoever asked finishes it
    } else {
        Finish();
    }
}

void WaitQueue::Add(Wait& wait) {
    wait.turn = turn;
    wait.Link<InQueue>::JoinBefore(head);
}

void WaitQueue::Turn() {
    turn++;
    Link<InQueue> place;  // holds our place while a task runs and others come and go
    for (Link<InQueue>* link = head.Next(); link != &head; link = place.Next()) {
        Wait& wait = static_cast<Wait&>(*link);
        // New waits join at the end with the current number, so the rest are new too: one added in
        // turn 5 is first asked in turn 6.
        if (wait.turn == turn) break;
        place.JoinBefore(*link->Next());
        wait.isAsked = true;
        const bool isOver = wait.IsOver();
        wait.isAsked = false;
        if (isOver || wait.cancelled) wait.Finish();
    }
}

void WaitQueue::EndAll(void (Wait::*end)()) {
    Link<InQueue> taken;
    taken.JoinBefore(head);
    head.Leave();
    while (!taken.IsAlone()) (static_cast<Wait*>(taken.Next())->*end)();
}
