#pragma once
#include <type_traits>
#include <utility>

#include "core/parameters/ParameterAsset.h"
#include "platform/events/Event.h"

namespace QuillmereSDK::ParameterSystem {

/// A value that parts of the game share by its name, and follow:
///
///     Inject<GenericParameter<float>> speed{this, "Speed"};
///
///     void OnEnabled() override {
///         Listen(speed->OnValueChanged, &SpeedIndicator::Show);
///         Show(speed->Value());  // it may have changed while this was off
///     }
///
/// `content/parameters/` lists all of them, a file for each part of the game. `SaveSystem` saves those that
/// are kept.
template <class T>
class GenericParameter : public ParameterAsset {
public:
    /// Each time it is set, even to the value that it had.
    Event<> OnValueUpdated;
    /// After that, with the value. Who sets another one while he hears of this changes it for those after
    /// him, too.
    Event<const T&> OnValueChanged;

    const T& Value() const { return value; }
    void SetValue(T newValue) {
        if constexpr (std::is_floating_point_v<T>) {
            if (!Takes(newValue)) return;
        }
        value = std::move(newValue);
        changed = true;
        OnValueUpdated();
        OnValueChanged(value);
    }
    /// For balances and counters.
    void Add(T difference) { SetValue(value + difference); }

    void Reset() override {
        value = defaultValue;
        changed = false;
    }

protected:
    GenericParameter(std::string name, Kept kept, T defaultValue)
        : ParameterAsset(std::move(name), kept), value(defaultValue), defaultValue(std::move(defaultValue)) {}

private:
    T value;
    const T defaultValue;
};

}  // namespace QuillmereSDK::ParameterSystem

using QuillmereSDK::ParameterSystem::GenericParameter;
