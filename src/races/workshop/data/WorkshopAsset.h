#pragma once
#include <algorithm>
#include <string>
#include <type_traits>

#include "platform/assets/Assets.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Parse.h"

namespace RaceMechanics::Scripts::Scriptables {

/// An asset of which there is one: `struct CurrencyDataSO : WorkshopAsset<CurrencyDataSO>`, with its key as
/// `path`. The first who asks for it loads it.
template <class T>
class WorkshopAsset : public Asset {
public:
    static T& Instance() {
        static const AssetRef asset(Assets::Load<T>(T::path));
        return *asset;
    }
};

/// A value that this device remembers, to be used like a member: `if (car.Unlocked()) car.CarLevel() += 1`.
/// It is durable at the end of the frame, as is all that the same purchase changes.
template <class T>
class Stored {
public:
    /// `mirror` gets what was read or written last.
    Stored(std::string key, T otherwise = {}, T* mirror = nullptr)
        : key(std::move(key)), otherwise(otherwise), mirror(mirror) {}
    Stored(const Stored&) = default;
    Stored& operator=(const Stored&) = delete;  // would take the other's key

    operator T() const {
        Number value = Parse<Number>(Preferences::GetText(key)).value_or(otherwise);
        if constexpr (std::is_same_v<T, int>) value = std::clamp(value, -most, most);
        return Mirrored(static_cast<T>(value));
    }
    Stored& operator=(T value) {
        Preferences::Set(key, static_cast<Number>(Mirrored(value)));
        Preferences::Flush();
        return *this;
    }
    Stored& operator+=(T more) { return *this = *this + more; }

private:
    static constexpr int most = 1'000'000;  // so that a damaged store can't make anything overflow
    using Number = std::conditional_t<std::is_same_v<T, bool>, int, T>;
    T Mirrored(T value) const { return mirror ? *mirror = value : value; }

    std::string key;
    T otherwise;
    T* mirror;
};

}  // namespace RaceMechanics::Scripts::Scriptables
