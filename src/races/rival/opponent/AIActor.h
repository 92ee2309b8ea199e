#pragma once
#include <glm/vec2.hpp>
#include <vector>

#include "platform/objects/Component.h"

class Random;
namespace Interfaces {
class ILevelSettingsProvider;
}
namespace Race::RivalFunnel::Interface {
class IRivalFunnelDataProvider;
}

namespace RaceMechanics::Scripts::Car {

class CarCollisionBase;
class CarController;

namespace Actors {

/// How good a rival is. Factors multiply the speed that the player's car can reach.
struct OpponentSettings {
    float forwardSpeedMultiplier = 1;
    float staminaFillSpeedMultiplier = 1, releaseSpeedDivider = 1;  // for his `RivalStamina`, if he has one
    std::vector<float> distanceToPlayerMultipliers;      // far ahead, behind, far behind, beside the player
    std::vector<float> distanceToFinishlineMultipliers;  // in the last quarter of the track, the third, ...
    glm::vec2 rollMinMax{0};                             // km/h that he is faster by, drawn anew
    glm::vec2 rollTimerMinMax{1};                        // after so many seconds
    FIELDS(forwardSpeedMultiplier, staminaFillSpeedMultiplier, releaseSpeedDivider,
           distanceToPlayerMultipliers, distanceToFinishlineMultipliers, rollMinMax, rollTimerMinMax)
};

/// Says how fast a rival may drive, so that the race stays close.
class AIActor : public Component {
public:
    /// When he asks for less power than the car has, as much, and more; or one for all.
    std::vector<OpponentSettings> opponentSettings;
    float maxDistanceToPlayer = 25;  // metres ahead from which he waits
    FIELDS(opponentSettings, maxDistanceToPlayer)

    float CalculateDistanceToPlayerMultiplier(float ahead);
    float CalculateDistanceToFinishMultiplier(float distance) const;

private:
    void OnEnabled() override;
    void OnFrame() override;
    void Initialize();
    void InitializeWithDelay();
    void SetOpponentSettings();
    void Roll();

    Inject<Race::RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Random> random{this};

    Ref<CarController> _player, _controller;
    Ref<CarCollisionBase> _collision;
    Ref<SceneObject> _finishline;
    Ref<const OpponentSettings> _currentOpponentSettings;  // once the race is ready
    float _mapLength = 0;
    float _baseForwardSpeed = 0, _rolledBaseForwardSpeed = 0;  // km/h
    float _rollTimer = 0;
};

}  // namespace Actors
}  // namespace RaceMechanics::Scripts::Car
