#pragma once
#include <string_view>
#include <vector>

#include "platform/objects/Ref.h"

/// What objects ask the container for: a class or an interface. It needs only to be declared.
struct Contract {
    std::string_view name;
};
template <class T>
constexpr std::string_view NameOfContract() {
    constexpr std::string_view function = __PRETTY_FUNCTION__;  // "... [T = Interfaces::IRoadBuilder]"
    constexpr size_t start = function.find("T = ") + 4;
    return function.substr(start, function.size() - start - 1);
}
template <class T>
inline constexpr Contract contractOf{NameOfContract<T>()};

/// One thing that an object asks the container for.
class InjectPoint {
public:
    InjectPoint(const InjectPoint&) = delete;
    InjectPoint& operator=(const InjectPoint&) = delete;

protected:
    friend class Container;
    friend class Injectable;
    enum class Need { Required, Optional, All };

    InjectPoint(class Injectable* asker, const Contract& contract, const char* id, Need need);
    ~InjectPoint() = default;
    [[noreturn]] void ThrowEmpty() const;

    void* value = nullptr;
    LifeMark life;                         // of the value
    std::vector<void*>* values = nullptr;  // for `Need::All`
    const Contract& contract;
    const char* id;
    InjectPoint* next = nullptr;
    Need need;
};

/// Base of all that the container can fill: components, services, configuration assets.
class Injectable {
public:
    Injectable() = default;
    Injectable(const Injectable&) = delete;
    Injectable& operator=(const Injectable&) = delete;

protected:
    virtual ~Injectable() {
        if (injectPoints.container) EndServices();
    }

private:
    friend class InjectPoint;
    friend class Container;
    /// Those that were made for it alone.
    void EndServices();

    struct {
        InjectPoint* first = nullptr;
        InjectPoint* last = nullptr;
        class Container* container = nullptr;  // that made services for it alone
    } injectPoints;
};

/// A member that the container fills before its object wakes:
/// `Inject<GenericParameter<float>> speed{this, "Speed"};`
/// A header that only declares the contract can do this too.
template <class T>
class Inject : public InjectPoint {
public:
    /// The id must be a literal.
    explicit Inject(Injectable* asker, const char* id = "") : Inject(asker, id, Need::Required) {}

    /// None once it has ended.
    T* Get() const { return life.Alive() ? static_cast<T*>(value) : nullptr; }
    operator T*() const { return Get(); }
    T* operator->() const {
        if (!life.Alive()) ThrowEmpty();
        return static_cast<T*>(value);
    }
    T& operator*() const { return *operator->(); }

protected:
    Inject(Injectable* asker, const char* id, Need need) : InjectPoint(asker, contractOf<T>, id, need) {}
};

/// The same, but it stays empty when nobody binds the contract. Test it before use.
template <class T>
class InjectOptional : public Inject<T> {
public:
    explicit InjectOptional(Injectable* asker, const char* id = "")
        : Inject<T>(asker, id, InjectPoint::Need::Optional) {}
};

/// Everything that is bound to the contract, in the order of binding.
template <class T>
class InjectAll : public InjectPoint {
public:
    explicit InjectAll(Injectable* asker, const char* id = "")
        : InjectPoint(asker, contractOf<T>, id, Need::All) {
        values = &all;
    }
    size_t Count() const { return all.size(); }
    T& operator[](size_t index) const { return *static_cast<T*>(all[index]); }

private:
    std::vector<void*> all;
};
