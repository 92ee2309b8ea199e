#pragma once
#include <string_view>
#include <typeinfo>
#include <vector>

/// One thing that an object asks the container for.
class InjectPoint {
public:
    InjectPoint(const InjectPoint&) = delete;
    InjectPoint& operator=(const InjectPoint&) = delete;

protected:
    friend class Container;
    friend class Injectable;
    enum class Need { Required, Optional, All };

    InjectPoint(class Injectable* asker, const std::type_info& contract, const char* id, Need need);
    ~InjectPoint() = default;
    [[noreturn]] void ThrowEmpty() const;

    void* value = nullptr;
    std::vector<void*>* values = nullptr;  // for `Need::All`
    const std::type_info& contract;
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
    virtual ~Injectable() = default;

private:
    friend class InjectPoint;
    friend class Container;
    struct {
        InjectPoint* first = nullptr;
        InjectPoint* last = nullptr;
    } injectPoints;
};

/// A member that the container fills before its object wakes:
/// `Inject<GenericParameter<float>> speed{this, "Speed"};`
///
/// That needs the whole contract. A header that only declares it leaves the braces out, and the constructor
/// in the source file says `: speed(this, "Speed")`.
template <class T>
class Inject : public InjectPoint {
public:
    /// The id must be a literal.
    explicit Inject(Injectable* asker, const char* id = "") : Inject(asker, id, Need::Required) {}

    T* Get() const { return static_cast<T*>(value); }
    operator T*() const { return Get(); }
    T* operator->() const {
        if (!value) ThrowEmpty();
        return Get();
    }
    T& operator*() const { return *operator->(); }

protected:
    Inject(Injectable* asker, const char* id, Need need) : InjectPoint(asker, typeid(T), id, need) {}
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
        : InjectPoint(asker, typeid(T), id, Need::All) {
        values = &all;
    }
    size_t Count() const { return all.size(); }
    T& operator[](size_t index) const { return *static_cast<T*>(all[index]); }

private:
    std::vector<void*> all;
};
