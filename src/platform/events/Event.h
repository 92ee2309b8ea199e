#pragma once
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "platform/objects/Ref.h"

class Component;

/// A method of an object, a lambda or a plain function, in the list of an event.
struct Listener {
    void* target = nullptr;
    void (*call)() = nullptr;  // calls `method` on `target` with the event's arguments
    alignas(void*) std::byte method[2 * sizeof(void*)] = {};
    LifeMark life;
    const std::type_info* type = nullptr;  // the class of the method, for error messages
    void (*free)(void* target) = nullptr;  // where the list owns the target

    bool SameAs(const Listener& other) const {
        return target == other.target && call == other.call &&
               std::memcmp(method, other.method, sizeof method) == 0;
    }
};

/// The ordered list behind an event or provider. A raise walks it as it stood when the raise began, whatever
/// the listeners add or remove meanwhile: so a component still hears of what switches it off. Only plain
/// objects hear nothing once they are removed, since that may have been their end.
class ListenerList {
public:
    constexpr ListenerList() = default;
    ~ListenerList();
    ListenerList(const ListenerList&) = delete;
    ListenerList& operator=(const ListenerList&) = delete;

    /// Whether nobody listens.
    bool IsEmpty() const;
    void RemoveAll();

protected:
    friend class Subscription;
    struct Entries;

    void Add(const Listener& listener);
    void Remove(const Listener& listener);

    /// One raise under way.
    class Walk {
    public:
        explicit Walk(Entries* entries);
        ~Walk();
        /// The next listener that was there when the walk began and still lives, or none.
        const Listener* Next();

    private:
        Entries* entries;
        size_t next = 0;
        uint64_t began;
        Listener current;
    };

    Entries* entries = nullptr;
};

/// Remembers a listener so that it can be taken from its list later, even when the list has gone first.
class Subscription {
public:
    Subscription(ListenerList& list, const Listener& listener);
    Subscription(Subscription&& other) noexcept;
    Subscription& operator=(Subscription&& other) noexcept;
    ~Subscription();
    bool IsTo(const ListenerList& list) const;
    bool Is(const Listener& other) const { return listener.SameAs(other); }
    /// Keeps its place in the order, but hears nothing.
    void SetAsleep(bool value);
    void End();

private:
    ListenerList::Entries* entries;
    uint64_t added;
    Listener listener;
};

/// Logs what came out of a method of this class, or of a plain function; call it from a catch block.
void ReportListenerError(const std::type_info* type);

template <class Method>
struct MethodFacts;
template <class Class_, class Result, class... Params>
struct MethodFacts<Result (Class_::*)(Params...)> {
    using Class = Class_;
    static constexpr bool takesNothing = sizeof...(Params) == 0;
};
template <class Class, class Result, class... Params>
struct MethodFacts<Result (Class::*)(Params...) const> : MethodFacts<Result (Class::*)(Params...)> {};

template <class T>
concept IsMethod = std::is_member_function_pointer_v<T>;

/// A handler takes the event's arguments, or none.
template <class Result, class... Args>
class Callbacks : public ListenerList {
public:
    template <class Object, IsMethod Method>
    void Add(Object* object, Method method) {
        ListenerList::Add(Make(object, method));
    }
    template <class Object, IsMethod Method>
    void Remove(Object* object, Method method) {
        ListenerList::Remove(Make(object, method));
    }
    void Add(Result (*function)(Args...)) { ListenerList::Add(Make(function)); }
    void Remove(Result (*function)(Args...)) { ListenerList::Remove(Make(function)); }

    template <class Object, IsMethod Method>
    static Listener Make(Object* object, Method method) {
        using Class = typename MethodFacts<Method>::Class;
        Listener listener = MakeFor<Class>(method, [](const Listener& self, Args... args) -> Result {
            Method typed;
            std::memcpy(&typed, self.method, sizeof typed);
            auto* target = static_cast<Class*>(self.target);
            if constexpr (MethodFacts<Method>::takesNothing) {
                return static_cast<Result>((target->*typed)());
            } else {
                return static_cast<Result>((target->*typed)(static_cast<Args&&>(args)...));
            }
        });
        listener.target = static_cast<Class*>(object);
        if constexpr (std::is_base_of_v<Referable, Object>) listener.life = object->Life();
        return listener;
    }
    static Listener Make(Result (*function)(Args...)) {
        Listener listener = MakeFor<void>(function, [](const Listener& self, Args... args) -> Result {
            Result (*typed)(Args...);
            std::memcpy(&typed, self.method, sizeof typed);
            return typed(static_cast<Args&&>(args)...);
        });
        listener.type = nullptr;
        return listener;
    }
    /// A lambda, for as long as its owner lives. Small ones need no memory of their own.
    template <class Lambda>
    static Listener Make(LifeMark owner, Lambda lambda) {
        constexpr bool fits =
            std::is_trivially_copyable_v<Lambda> && sizeof lambda <= sizeof Listener::method;
        const auto call = [](const Listener& self, Args... args) -> Result {
            const void* place = fits ? self.method : self.target;
            const Lambda& typed = *static_cast<const Lambda*>(place);
            if constexpr (std::is_invocable_v<const Lambda&, Args...>) {
                return static_cast<Result>(typed(static_cast<Args&&>(args)...));
            } else {
                return static_cast<Result>(typed());
            }
        };
        Listener listener;
        if constexpr (fits) {
            listener = MakeFor<Lambda>(lambda, call);
        } else {
            listener = MakeFor<Lambda>(nullptr, call);
            listener.target = new Lambda(std::move(lambda));
            listener.free = [](void* target) { delete static_cast<Lambda*>(target); };
        }
        listener.life = owner;
        return listener;
    }

protected:
    static Result Call(const Listener& listener, Args... args) {
        return reinterpret_cast<Result (*)(const Listener&, Args...)>(listener.call)(listener, args...);
    }

private:
    template <class Named, class Method>
    static Listener MakeFor(const Method& method, Result (*call)(const Listener&, Args...)) {
        static_assert(sizeof method <= sizeof Listener::method);
        Listener listener;
        listener.call = reinterpret_cast<void (*)()>(call);
        std::memcpy(listener.method, &method, sizeof method);
        listener.life = LifeMark::Always();
        listener.type = &typeid(Named);
        return listener;
    }
};

/// An ordered list of listeners. Components subscribe with `Listen`, others with `Add` and `Remove`. Added
/// twice it runs twice; removing takes the newest equal entry. An error in one listener is logged and ends
/// that listener only.
template <class... Args>
class Event : public Callbacks<void, Args...> {
public:
    void operator()(Args... args) const {
        if (!this->entries) return;
        typename ListenerList::Walk walk(this->entries);
        while (const Listener* listener = walk.Next()) {
            try {
                this->Call(*listener, args...);
            } catch (...) {
                ReportListenerError(listener->type);
            }
        }
    }
};

template <class Signature>
class Provider;

/// A question that its owner answers: a call gives the last listener's result, and an empty value while there
/// is none. Where a number or a no would hurt (a factor of 0), say what holds instead: `GetFactor{1}`.
template <class Result, class... Args>
class Provider<Result(Args...)> : public Callbacks<Result, Args...> {
    static constexpr bool isNumber = std::is_arithmetic_v<Result>;  // bool too

public:
    constexpr Provider() = default;
    explicit constexpr Provider(Result neutral)
        requires isNumber
        : neutral(neutral) {}

    Result operator()(Args... args) const {
        if constexpr (isNumber) return Or(neutral, args...);
        return Or(Result{}, args...);
    }
    /// The answer, or `otherwise` when nobody gives one.
    Result Or(Result otherwise, Args... args) const {
        if (!this->entries) return otherwise;
        typename ListenerList::Walk walk(this->entries);
        while (const Listener* listener = walk.Next()) otherwise = this->Call(*listener, args...);
        return otherwise;
    }

private:
    struct Nothing {};
    [[no_unique_address]] std::conditional_t<isNumber, Result, Nothing> neutral{};
};

template <class... Args>
class Provider<void(Args...)>;  // an Event
