#pragma once
#include <cstdint>
#include <type_traits>

#include "platform/data/Described.h"

/// Tells whether something still lives, even after it has gone. Copying it costs nothing.
class LifeMark {
public:
    constexpr LifeMark() = default;
    static LifeMark New();
    /// For what lives as long as the program.
    static constexpr LifeMark Always() { return {1, 1}; }
    void End();
    bool Alive() const { return generations[slot] == generation; }
    /// Living things have different ones.
    uint32_t Number() const { return slot; }
    friend bool operator==(LifeMark, LifeMark) = default;

private:
    constexpr LifeMark(uint32_t slot, uint32_t generation) : slot(slot), generation(generation) {}

    static uint32_t* generations;  // by slot; slot 0 is never alive, slot 1 always is
    uint32_t slot = 0;
    uint32_t generation = 0;
};

/// Base of all that a `Ref` can point at: scenes, their objects and components.
class Referable : public Described {
public:
    LifeMark Life() const { return life; }
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;

protected:
    Referable() : life(LifeMark::New()) {}
    ~Referable() override { life.End(); }
    /// From here on every reference reads as none.
    void EndLife() { life.End(); }

private:
    LifeMark life;
};

/// The life of an object, known by its class or by an interface. What is no `Referable` counts as always
/// alive.
template <class T>
LifeMark LifeOf(const T* object) {
    if constexpr (std::is_base_of_v<Referable, T>) {
        return object->Life();
    } else if constexpr (std::is_polymorphic_v<T>) {
        const auto* referable = dynamic_cast<const Referable*>(object);
        return referable ? referable->Life() : LifeMark::Always();
    } else {
        return LifeMark::Always();
    }
}

/// Throws the error that ends a callback which uses a missing object; the game goes on.
[[noreturn]] void ThrowMissing(const char* what);

/// A pointer to a scene object or component that reads as none once that is destroyed. T may be an interface
/// that components implement.
template <class T>
class Ref {
public:
    constexpr Ref() = default;
    constexpr Ref(std::nullptr_t) {}
    Ref(T* target) : target(target) {
        if (target) life = LifeOf(target);
    }
    template <class Derived>
        requires std::is_convertible_v<Derived*, T*>
    Ref(const Ref<Derived>& other) : Ref(static_cast<T*>(other.Get())) {}

    T* Get() const { return life.Alive() ? target : nullptr; }
    operator T*() const { return Get(); }
    T* operator->() const {
        if (!life.Alive()) ThrowMissing(__PRETTY_FUNCTION__);
        return target;
    }
    T& operator*() const { return *operator->(); }

private:
    T* target = nullptr;
    LifeMark life;
};
