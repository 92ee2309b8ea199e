#pragma once
#include <coroutine>
#include <utility>

#include "platform/tasks/Cancel.h"
#include "platform/tasks/Link.h"

class TaskPromise;

/// One pause of a task: the base of all that can stand behind `co_await`. It lives inside the task, so
/// waiting allocates nothing.
class Wait : public Link<struct InQueue>, public Link<struct InToken> {
public:
    explicit Wait(CancelToken token = {}) : token(std::move(token)) {}

    bool await_ready() const { return false; }
    template <class Promise>
    bool await_suspend(std::coroutine_handle<Promise> handle) {
        return Begin(handle.promise());
    }
    void await_resume() const { ThrowIfCancelled(); }

    /// Ends the wait; its task goes on inside this call.
    void Finish() { Leave().resume(); }
    /// The same, with `Cancelled` thrown at the task.
    void Cancel();
    /// Ends the wait and gives back the task for the caller to resume.
    std::coroutine_handle<> Leave();

protected:
    ~Wait() = default;
    void ThrowIfCancelled() const {
        if (cancelled || token.IsCancelled()) throw Cancelled{};
    }
    /// Puts the wait where somebody will finish it. Answers false when there is nothing to wait for.
    virtual bool Enqueue(TaskPromise& task) = 0;
    /// Asked once a frame by the queue it stands in, from the frame after it began.
    virtual bool IsOver() { return true; }

private:
    friend class WaitQueue;
    bool Begin(TaskPromise& task);

    CancelToken token;
    TaskPromise* task = nullptr;
    unsigned turn = 0;  // the queue's turn in which it began
    bool cancelled = false;
    bool isAsked = false;  // whether it is over, right now
};

/// Waits that are asked in the order in which they began.
class WaitQueue {
public:
    void Add(Wait& wait);
    /// Finishes those that are over. Waits that begin meanwhile stay for the next turn.
    void Turn();
    // All that wait now. What begins to wait meanwhile stays, and the queue may go.
    void FinishAll() { EndAll(&Wait::Finish); }
    void CancelAll() { EndAll(&Wait::Cancel); }

private:
    void EndAll(void (Wait::*end)());

    Link<InQueue> head;
    unsigned turn = 1;
};

/// Something that happens once, for which any number of tasks can wait: `co_await loaded.Wait(token)`.
class Completion {
public:
    Completion() = default;
    ~Completion() { waiters.CancelAll(); }

    bool IsFinished() const { return finished; }
    /// Waiting tasks go on inside this call. One of them may own it.
    void Finish() {
        finished = true;
        waiters.FinishAll();
    }

    class Waiter : public ::Wait {
    public:
        Waiter(Completion& completion, CancelToken token)
            : ::Wait(std::move(token)), completion(completion) {}

    private:
        bool Enqueue(TaskPromise&) override {
            if (!completion.finished) completion.waiters.Add(*this);
            return !completion.finished;
        }
        Completion& completion;
    };
    Waiter Wait(CancelToken token = {}) { return {*this, std::move(token)}; }

private:
    WaitQueue waiters;
    bool finished = false;
};
