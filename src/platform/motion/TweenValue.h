#pragma once
#include <cmath>
#include <glm/fwd.hpp>
#include <type_traits>
#include <utility>

#include "platform/drawing/Colour.h"
#include "platform/motion/TweenState.h"

/// Between two values: exactly the first at 0 and the second at 1. Whole numbers stay whole.
template <class T>
T Mix(const T& from, const T& to, double share) {
    if (share == 0) return from;
    if (share == 1) return to;
    if constexpr (std::is_arithmetic_v<T>) {
        const double value =
            static_cast<double>(from) + (static_cast<double>(to) - static_cast<double>(from)) * share;
        return static_cast<T>(std::is_integral_v<T> ? std::round(value) : value);
    } else {
        return from + (to - from) * static_cast<float>(share);
    }
}
inline Colour Mix(const Colour& from, const Colour& to, double share) {
    return Colour::Lerp(from, to, static_cast<float>(share));
}
/// The shorter way round.
glm::quat Mix(const glm::quat& from, const glm::quat& to, double share);

/// A tween that moves one value, whichever way it is read and written.
template <class T, class Read, class Write>
class ValueTween final : public TweenState {
public:
    ValueTween(const TweenOwner& owner, const T& to, double seconds, const Read& read, const Write& write)
        : TweenState(owner, seconds), from(to), to(to), read(read), write(write) {}

private:
    void Begin() override {
        from = read();
        if constexpr (requires { from + to; }) {
            if (relative) to = static_cast<T>(from + to);
        }
        if (reversed) std::swap(from, to);
    }
    void Show(double progress) override { write(Mix(from, to, progress)); }

    T from, to;
    Read read;
    Write write;
};

template <class Function>
struct ArgumentOfLambda;
template <class Class, class Result, class Param>
struct ArgumentOfLambda<Result (Class::*)(Param) const> {
    using Type = std::remove_cvref_t<Param>;
};
/// What a lambda takes.
template <class Function>
using ArgumentOf = typename ArgumentOfLambda<decltype(&Function::operator())>::Type;
