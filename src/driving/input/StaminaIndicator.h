#pragma once
#include <vector>

#include "driving/Forward.h"
#include "platform/motion/Gradient.h"
#include "platform/motion/Tween.h"
#include "platform/ui/Image.h"

namespace UI::Screens::IdleScreen {

/// The stamina gauge. It fills while the throttle is held; full, it forces the driver to let go. Then it
/// empties.
class StaminaIndicator : public Component {
public:
    Ref<Image> staminaFiller;
    Gradient gradientColor;
    std::vector<Ref<Image>> instantStaminaIndicators;  // show how much an item of the driver takes away
    float _instantStaminaPercentage = 0.33f;
    FIELDS(staminaFiller, gradientColor, instantStaminaIndicators, _instantStaminaPercentage)

private:
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;

    void CheckThrottleInput();
    void Fill();
    void Drain();
    void OnFull();
    void OnEmpty();
    void SetStamina(float value);
    void StaminaUpdated();
    void InstantStamina();
    void EndInstantStamina();

    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> releaseInputRequest{this, "ReleaseInputRequest"};
    Inject<GenericParameter<bool>> autoDrive{this, "AutoDrive"};
    Inject<GenericParameter<float>> staminaValue{this, "StaminaValue"};  // from 0 to 1
    Inject<GenericParameter<bool>> freezeStamina{this, "FreezeStamina"};
    Inject<GenericParameter<bool>> instantStamina{this, "InstantStamina"};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};

    Tween gaugeTween;
    float ownValue = 0;  // that the gauge has written last
};

}  // namespace UI::Screens::IdleScreen
