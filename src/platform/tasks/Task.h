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

template <class T>
concept HasCallOperator = requires { &T::operator(); };

/// What all tasks have in common, whatever they return.
class TaskPromise : public Link<InOwner>, public Reused {
public:
    enum class Kind { Task, Routine };

    explicit TaskPromise(Kind kind) : kind(kind) {}
    /// `First` is the object of a member function, or the closure of a lambda.
    template <class First>
    TaskPromise(Kind kind, First& first) : kind(kind) {
        if constexpr (std::is_base_of_v<TaskOwner, First>) {
            JoinOwner(const_cast<std::remove_const_t<First>&>(first));
        } else {
            static_assert(
                !HasCallOperator<First> || std::is_empty_v<First>,
                "A coroutine lambda must not capture: its captures die with the lambda. Pass them.");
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

    /// Whether its waits fail from now on, since it was stopped or its owner is gone.
    bool IsEnded() const { return stopped || (owner && owner->tasks.ended); }
    void Stop();
    void Hold() { holders++; }
    /// The last one to let go of a finished task frees it, and logs an error that nobody awaited.
    void Release() noexcept;

    const Kind kind;
    std::coroutine_handle<> self;
    Wait* wait = nullptr;     // what it waits for now
    Wait* awaiter = nullptr;  // the wait of the task that awaits this one
    std::exception_ptr error;

private:
    void JoinOwner(TaskOwner& newOwner);
    std::coroutine_handle<> OnEnd() noexcept;
    void Free() noexcept;

    TaskOwner* owner = nullptr;
    int holders = 0;
    bool stopped = false;
};

template <class T>
struct TaskResult {
    std::optional<T> value;
    template <class U>
    void return_value(U&& result) {
        value.emplace(std::forward<U>(result));
    }
    T Take() { return std::move(*value); }
};
template <>
struct TaskResult<void> {
    void return_void() const {}
    void Take() const {}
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

    bool IsRunning() const { return promise && !promise->self.done(); }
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
/// component it ends with the component.
template <class T = void>
class [[nodiscard]] Task : public TaskHandle<TaskPromiseOf<T>> {
public:
    using promise_type = TaskPromiseOf<T>;
    using TaskHandle<promise_type>::TaskHandle;

    class Awaiter : public Wait {
    public:
        explicit Awaiter(promise_type& promise) : promise(promise) { promise.Hold(); }
        ~Awaiter() {
            promise.awaiter = nullptr;
            promise.Release();
        }
        bool await_ready() const { return promise.self.done(); }
        T await_resume() {
            ThrowIfCancelled();
            if (promise.error) std::rethrow_exception(std::exchange(promise.error, nullptr));
            return promise.Take();
        }

    private:
        bool Enqueue(TaskPromise&) override {
            promise.awaiter = this;
            return true;
        }
        promise_type& promise;
    };
    Awaiter operator co_await() const { return Awaiter(*this->promise); }
};

template <class T>
struct TaskPromiseOf : TaskPromise, TaskResult<T> {
    TaskPromiseOf() : TaskPromise(Kind::Task) {}
    template <class First, class... Rest>
    explicit TaskPromiseOf(First& first, Rest&...) : TaskPromise(Kind::Task, first) {}
    Task<T> get_return_object() { return Task<T>(*this); }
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
