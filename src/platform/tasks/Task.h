#pragma once
#include <coroutine>
#include <cstddef>
#include <exception>
#include <optional>
#include <type_traits>
#include <utility>

#include "platform/memory/Reused.h"
#include "platform/tasks/TaskOwner.h"
#include "platform/tasks/Wait.h"

/// What all tasks have in common, whatever they return.
class TaskPromise : public Link<InOwner>, public Reused {
public:
    enum class Kind { Task, Routine };

    explicit TaskPromise(Kind kind) : kind(kind) {}
    /// `First` is the object of a member function.
    template <class First>
    TaskPromise(Kind kind, First& first) : kind(kind) {
        if constexpr (std::is_base_of_v<TaskOwner, First>) {
            JoinOwner(const_cast<std::remove_const_t<First>&>(first));
        }
    }

    struct Start {
        TaskPromise& task;
        bool await_ready() const noexcept { return true; }
        void await_suspend(std::coroutine_handle<>) const noexcept {}
        void await_resume() const {
            if (task.stopped) throw Cancelled{};
        }
    };
    Start initial_suspend() noexcept { return {*this}; }
    void unhandled_exception() noexcept { error = std::current_exception(); }

    struct End {
        bool await_ready() const noexcept { return false; }
        template <class Promise>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> handle) const noexcept {
            return handle.promise().OnEnd();
        }
        void await_resume() const noexcept {}
    };
    End final_suspend() const noexcept { return {}; }

    /// Whether its waits fail from now on, since it was stopped, or its owner or the game is gone.
    bool IsEnded() const;
    void Stop();
    bool IsOver() const { return self.done() || isStuck; }
    /// Told of each wait that fails at once. Who catches what should end it and tries for ever waits in vain
    /// from then on, and is destroyed where it stands at the end of the frame.
    bool InsistsOnWaiting();
    static void EndStuck();
    static inline bool allEnd = false;
    void Hold() { holders++; }
    bool IsHeldOnce() const { return holders == 1; }
    /// The last one to let go of a finished task frees it, and logs an error that nobody awaited.
    void Release() noexcept;

    const Kind kind;
    std::coroutine_handle<> self;
    Wait* wait = nullptr;    // what it waits for now
    Link<InQueue> awaiters;  // the waits of the tasks that await this one
    std::exception_ptr error;
    bool wasAwaited = false;  // somebody has its result, or its error
    int failedWaits = 0;      // in a row

private:
    void JoinOwner(TaskOwner& newOwner);
    std::coroutine_handle<> OnEnd() noexcept;
    void Free() noexcept;

    TaskOwner* owner = nullptr;
    int holders = 0;
    bool stopped = false;
    bool isStuck = false;
};

template <class T>
struct TaskResult {
    std::optional<T> value;
    template <class U>
    void return_value(U&& result) {
        value.emplace(std::forward<U>(result));
    }
    /// Who asks last gets the result itself, the others a copy. What can't be copied is there once.
    T Take(bool isLast) {
        if constexpr (std::is_copy_constructible_v<T>) {
            if (!isLast) return value.value();
        }
        return std::exchange(value, std::nullopt).value();
    }
};
template <>
struct TaskResult<void> {
    void return_void() const {}
    void Take(bool) const {}
};

/// A task that can be held, asked and awaited; the common part of `Task` and `Routine`.
template <class Promise>
class TaskHandle {
public:
    TaskHandle() = default;
    explicit TaskHandle(Promise& promise) : promise(&promise) {
        promise.self = std::coroutine_handle<Promise>::from_promise(promise);
        promise.Hold();
    }
    TaskHandle(const TaskHandle& other) : promise(other.promise) {
        if (promise) promise->Hold();
    }
    TaskHandle(TaskHandle&& other) noexcept : promise(std::exchange(other.promise, nullptr)) {}
    TaskHandle& operator=(TaskHandle other) noexcept {
        std::swap(promise, other.promise);
        return *this;
    }
    ~TaskHandle() { Forget(); }

    bool IsRunning() const { return promise && !promise->IsOver(); }
    /// Lets it run on by itself. An error that nobody awaits is logged.
    void Forget() {
        if (auto* old = std::exchange(promise, nullptr)) old->Release();
    }

protected:
    Promise* promise = nullptr;
};

template <class T>
struct TaskPromiseOf;

/// Work that spreads over frames, written as one function. It runs at once up to its first wait, and goes on,
/// on the main thread, when what it waits for is over. Await it, or let it go with `Forget`. As a member of a
/// component it ends with the component. Any number of tasks can await one, also when it has ended;
/// `co_await task.Wait(token)` gives up waiting, not the task.
template <class T = void>
class [[nodiscard]] Task : public TaskHandle<TaskPromiseOf<T>> {
public:
    using promise_type = TaskPromiseOf<T>;
    using TaskHandle<promise_type>::TaskHandle;

    class Awaiter : public ::Wait {
    public:
        explicit Awaiter(Task awaited, CancelToken token = {})
            : ::Wait(std::move(token)), task(std::move(awaited)) {
            if (!task.promise) ThrowMissing(__PRETTY_FUNCTION__);
        }
        bool await_ready() const { return task.promise->IsOver(); }
        T await_resume() {
            ThrowIfCancelled();
            task.promise->wasAwaited = true;
            if (task.promise->error) std::rethrow_exception(task.promise->error);
            return task.promise->Take(task.promise->IsHeldOnce());
        }

    private:
        bool Enqueue(TaskPromise&) override {
            this->Link<InQueue>::JoinBefore(task.promise->awaiters);
            return true;
        }
        Task task;
    };
    Awaiter operator co_await() const& { return Awaiter(*this); }
    Awaiter operator co_await() && { return Awaiter(std::move(*this)); }
    Awaiter Wait(CancelToken token) const { return Awaiter(*this, std::move(token)); }
};

template <class T>
struct TaskPromiseOf : TaskPromise, TaskResult<T> {
    TaskPromiseOf() : TaskPromise(Kind::Task) {}
    template <class First, class... Rest>
    explicit TaskPromiseOf(First& first, Rest&...) : TaskPromise(Kind::Task, first) {}
    Task<T> get_return_object() { return Task<T>(*this); }
};

template <class T>
concept HasCallOperator = requires { &T::operator(); };

/// Compiled after the lambda, when it is known what it captures.
template <class Lambda>
void RefuseCaptures() {
    static_assert(!HasCallOperator<Lambda> || std::is_empty_v<Lambda>,
                  "A coroutine lambda must not capture: its captures die with the lambda. Pass them.");
}
template <class Promise, void (*)()>
struct CheckedPromise {
    using Type = Promise;
};
/// Tasks that are members or lambdas: `First` is the object or the closure.
template <class T, class First, class... Rest>
    requires std::is_class_v<std::remove_reference_t<First>> && std::is_reference_v<First>
struct std::coroutine_traits<Task<T>, First, Rest...> {
    using promise_type =
        typename CheckedPromise<TaskPromiseOf<T>, &RefuseCaptures<std::remove_cvref_t<First>>>::Type;
};

/// A task of the other kind: it steps in a phase of its own, and ends when its component's object is
/// deactivated.
class Routine : public TaskHandle<struct RoutinePromise> {
public:
    using promise_type = RoutinePromise;
    using TaskHandle::TaskHandle;
    void Stop();
};

struct RoutinePromise : TaskPromise, TaskResult<void> {
    template <class First, class... Rest>
    explicit RoutinePromise(First& first, Rest&...) : TaskPromise(Kind::Routine, first) {}
    Routine get_return_object() { return Routine(*this); }
};

inline void Routine::Stop() {
    if (IsRunning()) promise->Stop();
}
