/*
 * Turns race events and stamina updates into the rival's throttle flag. The start of the race sets
 * it, an update before the start or after the finish clears it, and a low stamina during the race
 * sets it again if it was cleared elsewhere.
 */
#include "core/hub/RaceEventManager.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Car {

/// Holds the throttle of a rival's car from the start of the race, and while he has stamina.
class RivalCarThrottleInput final : public Component {
    void OnEnabled() override {
        Listen(rivalStamina->OnValueUpdated, &RivalCarThrottleInput::StaminaUpdated);
        Listen(RaceHub::RaceStarted, [this] { rivalThrottleInput->SetValue(true); });
        // The parameter is shared, so a true from earlier use must not hold before the start.
        rivalThrottleInput->SetValue(false);
    }
    void StaminaUpdated() {
        constexpr float StaminaReloadThresholdForThrottle = 0.1f;
        if (!RaceHub::RaceStartedBool || RaceHub::RaceFinishedBool) {
            rivalThrottleInput->SetValue(false);
        } else if (rivalStamina->Value() <= StaminaReloadThresholdForThrottle &&
                   !rivalThrottleInput->Value()) {
            // With the throttle off, a stamina of 0.08 sets it and 0.3 leaves it off.
            rivalThrottleInput->SetValue(true);
        }
    }

    Inject<GenericParameter<float>> rivalStamina{this, "RivalStamina"};
    Inject<GenericParameter<bool>> rivalThrottleInput{this, "RivalThrottleInput"};
};
REGISTER(RivalCarThrottleInput)

}  // namespace RaceMechanics::Scripts::Car
