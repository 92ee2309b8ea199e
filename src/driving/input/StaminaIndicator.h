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

    StaminaIndicator();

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
    void FreezeStamina();
    void InstantStamina();
    void EndInstantStamina();

    Inject<GenericParameter<bool>> throttle;
    Inject<GenericParameter<bool>> request;
    Inject<GenericParameter<bool>> autoDrive;
    Inject<GenericParameter<float>> stamina;  // from 0 to 1
    Inject<GenericParameter<bool>> freezeStamina;
    Inject<GenericParameter<bool>> instantStamina;
    Inject<Interfaces::ILevelSettingsProvider> levelSettings;

    Tween gaugeTween;
};

}  // namespace UI::Screens::IdleScreen
