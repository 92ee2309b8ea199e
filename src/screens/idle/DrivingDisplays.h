#pragma once
#include "core/parameters/GenericParameter.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

enum class OfferType;
namespace Interfaces {
class ILevelSettingsProvider;
}

// The displays of the idle screen that follow the car. They only show.

namespace UI::Screens::IdleScreen {

/// The speed in three digits. It is green while the car is boosted.
class SpeedIndicator final : public Component {
public:
    Ref<Label> ones, tens, hundreds;
    Colour gradientUpColor{0.2f, 0.8f, 0.2f}, gradientDownColor{0.2f, 0.8f, 0.2f};  // while it is boosted
    FIELDS(ones, tens, hundreds, gradientUpColor, gradientDownColor)

private:
    void OnEnabled() override;
    void ShowSpeed();
    void OnEffectActivated(OfferType offer);
    void OnEffectExpired(OfferType offer);
    void ShowBoost(bool isBoosted) const;

    Inject<GenericParameter<float>> speed{this, "Speed"};
    Inject<GenericParameter<bool>> mph{this, "Mph"};
    int _shown = -1;
};

/// Flashes over the bar when the driver's items shift in no time. Its own animation ends it.
class InstantStaminaIndicator final : public Component {
public:
    Ref<Image> _mainFillerImage, _effectBgFillerImage;
    FIELDS(_mainFillerImage, _effectBgFillerImage)
    void Initialize(float currentRpm, float targetRpm) const;
    void OnAnimationEnd() { Object().SetActive(false); }
};

/// The engine's speed as a bar. At a shift a second one sweeps down to where it goes on.
class RpmIndicator final : public Component {
public:
    Ref<Image> _mainFillerImage, _effectBgFillerImage, _effectMainFillerImage;
    Ref<InstantStaminaIndicator> _instantShiftEffect;
    FIELDS(_mainFillerImage, _effectBgFillerImage, _effectMainFillerImage, _instantShiftEffect)

    void KillTween() const { shiftAnimationTween.Kill(); }

private:
    void OnEnabled() override;
    void OnDestroyed() override { KillTween(); }
    void ShowRpm();
    void OnGearShifting(float targetRpm, float shiftDuration, bool instantShift);

    Inject<GenericParameter<float>> rpmNormalization{this, "RpmNormalization"};
    Inject<GenericParameter<bool>> shifting{this, "Shifting"};
    Tween shiftAnimationTween;
};

class GearIndicator final : public Component {
public:
    Ref<Label> gearTextShadow;
    FIELDS(gearTextShadow)

private:
    void OnEnabled() override;
    void ShowGear();
    Inject<GenericParameter<int>> gear{this, "Gear"};
};

class FuelIndicator final : public Component {
private:
    void OnEnabled() override;
    void ShowFuel();
    Inject<GenericParameter<float>> fuel{this, "Fuel"};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
};

}  // namespace UI::Screens::IdleScreen
