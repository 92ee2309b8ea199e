#pragma once
#include "driving/CarPart.h"

namespace Interfaces {
class IMetaAttributesValueDataProvider;
}

namespace Mechanic::Engine {

/// Gives a car its speed. A change of speed is planned over a number of metres, at whose end the speed target
/// is put; from then on the speed follows the car's way toward it.
class Engine : public Car::CarPart {
public:
    Ref<Target::TargetSlot> speedTarget;
    FIELDS(speedTarget)

    /// Starts at idle speed.
    void Initialize();
    /// Works out which speed the car can reach before its stamina ends, without boosts. The traffic and the
    /// camera hear of a change.
    void CalculateTargetSpeed();

    // Changes of speed. Each answers over how many metres it goes.

    float AccelerationInput();
    float DecelerationInput();
    /// From a boosted top speed back to the car's own.
    float NormalSpeedInput();

    void TopSpeedBoost(bool on);
    void AccelerationBoost(bool on);
    /// Another goal for the change of speed that is on its way.
    void SetEngineMaxSpeed(float maxSpeed);  // spare

    /// Whether it has gathered speed, or does so, since the last release.
    bool GetAccelerationInfo() const { return _acceleration; }

private:
    void OnEnabled() override;
    void OnFrame() override;
    void StartGame();
    void PauseGame() { _pause = true; }
    void ResumeGame();
    void ResetCarSpeed();
    void Stop() { _stop = true; }

    float GetBrakeTime() const;
    /// From the current speed on.
    float PlanSpeed(float goal, float seconds);

    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Interfaces::IMetaAttributesValueDataProvider> metaAttributesValueData{this};

    // Speeds are in km/h.
    float _idleSpeed = 0;
    float _backupSpeed = 0;     // at the start of this change
    float _engineMaxSpeed = 0;  // at its end
    float _playerTarget = 0;    // that the car could reach when last asked
    float _engineMaxSpeedMultiplier = 1;
    float _engineAccelerationMultiplier = 1;
    bool _acceleration = false;
    bool _rollTopSpeed = false;  // top speed may still bring luck this time
    bool _initialized = false;
    bool _pause = false;
    bool _stop = false;
};

}  // namespace Mechanic::Engine
