#pragma once
#include <optional>

#include "driving/Forward.h"
#include "platform/objects/Component.h"

enum class OfferType;

namespace Mechanic::Input {

/// The player's finger: down on the road, it holds the throttle.
class CarThrottleInput : public Component {
private:
    void OnEnabled() override;
    void ListenToDevelopers();
    void OnFrame() override;
    /// Whether the player drives now, not the autopilot or nobody.
    bool IsDriving() const;
    void OnPause();
    void OnPlay() { _inputAvailable = true; }
    void OnOfferExpired(OfferType offer);
    void OnBlock(bool blocked);

    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> releaseInputRequest{this, "ReleaseInputRequest"};
    Inject<GenericParameter<bool>> autoDrive{this, "AutoDrive"};
    Inject<GenericParameter<bool>> inputBlock{this, "InputBlock"};
    Inject<GenericParameter<bool>> autoBot{this, "AutoBot"};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    bool _inputAvailable = false;
    std::optional<int> _finger;  // on the road
    bool _isNewFinger = false;   // and doesn't drive yet
};

}  // namespace Mechanic::Input
