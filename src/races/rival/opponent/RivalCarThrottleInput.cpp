#include "core/hub/RaceEventManager.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Car {

/// Holds the throttle of a rival's car from the start of the race, and while he has stamina.
class RivalCarThrottleInput final : public Component {
    void OnEnabled() override {
        Listen(stamina->OnValueUpdated, &RivalCarThrottleInput::StaminaUpdated);
        Listen(RaceHub::RaceStarted, [this] { throttle->SetValue(true); });
        throttle->SetValue(false);
    }
    void StaminaUpdated() {
        constexpr float StaminaReloadThresholdForThrottle = 0.1f;
        if (!RaceHub::RaceStartedBool || RaceHub::RaceFinishedBool) {
            throttle->SetValue(false);
        } else if (stamina->Value() <= StaminaReloadThresholdForThrottle && !throttle->Value()) {
            throttle->SetValue(true);
        }
    }

    Inject<GenericParameter<float>> stamina{this, "RivalStamina"};
    Inject<GenericParameter<bool>> throttle{this, "RivalThrottleInput"};
};
REGISTER(RivalCarThrottleInput)

}  // namespace RaceMechanics::Scripts::Car
