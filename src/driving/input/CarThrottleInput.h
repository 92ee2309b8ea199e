#pragma once
#include <set>

#include "driving/Forward.h"
#include "platform/objects/Component.h"

enum class OfferType;

namespace Mechanic::Input {

/// The player's fingers: as long as one is there that came down on the road, it holds the throttle. Others
/// may be busy with buttons.
class CarThrottleInput : public Component {
private:
    void OnCreated() override;
    void OnEnabled() override;
    void ListenToDevelopers();
    void OnFrame() override;
    /// Whether the player drives now, not the autopilot or nobody.
    bool IsDriving() const;
    std::set<int> FindFingersOnRoad() const;
    void Hold(bool held);
    void LetGo();
    void OnPause();
    void OnPlay();
    void OnOfferExpired(OfferType offer);
    void OnBlock(bool blocked);

    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> releaseInputRequest{this, "ReleaseInputRequest"};
    Inject<GenericParameter<bool>> autoDrive{this, "AutoDrive"};
    Inject<GenericParameter<bool>> inputBlock{this, "InputBlock"};
    Inject<GenericParameter<bool>> autoBot{this, "AutoBot"};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    bool _inputAvailable = false;
    std::set<int> _fingers;   // that came down on the road
    bool _isWaiting = false;  // one of them, until it may hold the throttle
};

}  // namespace Mechanic::Input
