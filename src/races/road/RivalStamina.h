#pragma once
#include "core/parameters/GenericParameter.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"

namespace Interfaces {
class IGameSettingsProvider;
class ILevelSettingsProvider;
}  // namespace Interfaces

namespace Race::Rival {

/// The rival's stamina: the throttle fills the gauge, and a full one takes his foot off. It rests in races
/// that go without.
class RivalStamina final : public Component {
public:
    /// For a race that becomes one without stamina while it runs: the gauge takes so many times as long to
    /// fill, and is empty again so many times as soon.
    void SetStaminaFillSpeedMultiplier(float fillSpeedMultiplier, float releaseSpeedDivider) {
        _staminaFillSpeedMultiplier = fillSpeedMultiplier;
        _releaseSpeedDivider = releaseSpeedDivider;
    }

private:
    void OnEnabled() override;
    void OnDestroyed() override { _gauge.Kill(); }
    void CheckThrottleInput();

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<GenericParameter<float>> rivalStamina{this, "RivalStamina"};
    Inject<GenericParameter<bool>> rivalThrottleInput{this, "RivalThrottleInput"};
    float _staminaFillSpeedMultiplier = 1, _releaseSpeedDivider = 1;
    Tween _gauge;
};

}  // namespace Race::Rival
