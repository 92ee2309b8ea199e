#pragma once
#include "core/vocabulary/Driving.h"
#include "driving/Forward.h"
#include "platform/injection/Inject.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

namespace Mechanic::Fuel {

/// The car's tank, in the units of the level's settings. It is full at the start of each game; nothing drains
/// it yet by itself.
class CarFuelController : public Component {
public:
    /// One frame's worth of driving.
    void FuelConsumption();  // spare

private:
    void OnEnabled() override;
    void Fill();
    void OnFuelChanged(float amount);
    void DecreaseFuel(float amount);
    void RunDry();
    void RefillFuel();
    Task<> Refill(CancelToken token);
    Tween TweenFuel(float amount, float seconds);
    float Share(float amount) const;

    Inject<GenericParameter<float>> fuel{this, "Fuel"};
    Inject<GenericParameter<float>> fuelRate{this, "FuelRate"};  // the share of the tank that is full
    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<float>> speed{this, "Speed"};
    Inject<GenericParameter<LaneType>> playerProgressLane{this, "PlayerProgressLane"};
    Inject<GenericParameter<float>> easeDpn{this, "EaseDpn"};
    Inject<GenericParameter<bool>> stopCar{this, "StopCar"};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};

    bool paused = false;  // with the throttle as it was
    bool fuelEmpty = false;
    float elapsedTime = 0;  // seconds for which the throttle has been held
    Tween fuelTween;
    CancelSource refilling;
};

}  // namespace Mechanic::Fuel
