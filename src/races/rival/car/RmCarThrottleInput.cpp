#include "core/hub/RaceEventManager.h"
#include "core/parameters/GenericParameter.h"
#include "driving/ICarParameterProvider.h"
#include "platform/data/Registry.h"
#include "races/rival/scene/InputManager.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Car {

/// Holds the throttle of the player's race car while a finger is down.
class RmCarThrottleInput final : public Component {
    void OnEnabled() override {
        throttle = &*Need<Mechanic::Car::ICarParameterProvider>().ThrottleInput;
        Listen(RaceHub::RaceStarted, [this] { _isFingerFresh = true; });
        Listen(RaceHub::PlayerRespawned, [this] { _isFingerFresh = true; });
    }
    /// Midnight may end the race. Nobody hears then that the finger is lifted.
    void OnDisabled() override { Release(); }

    void OnFrame() override {
        if (!RaceHub::RaceStartedBool || RaceHub::IsPlayerCrashed) return Release();
        const auto* finger = Managers::InputManager::Instance();
        if (!finger) return;
        // A finger that was down before the start, or before a crash, counts at once.
        if (_isFingerFresh && finger->Touching) {
            _isFingerFresh = false;
            if (throttle->Value()) return;
            releaseInputRequest->SetValue(true);
        }
        if (releaseInputRequest->Value() != throttle->Value())
            throttle->SetValue(releaseInputRequest->Value());
        if (finger->TouchDown && !RaceHub::RaceFinishedBool && !finger->IsPointerOverUIObject()) {
            if (!throttle->Value()) releaseInputRequest->SetValue(true);
        } else if (finger->TouchUp && throttle->Value()) {
            releaseInputRequest->SetValue(false);
        }
    }

    void Release() {
        if (releaseInputRequest->Value()) releaseInputRequest->SetValue(false);
        if (throttle->Value()) throttle->SetValue(false);
    }

    Inject<GenericParameter<bool>> releaseInputRequest{this, "ReleaseInputRequest"};
    GenericParameter<bool>* throttle = nullptr;
    bool _isFingerFresh = false;
};
REGISTER(RmCarThrottleInput)

}  // namespace RaceMechanics::Scripts::Car
