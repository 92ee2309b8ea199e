#pragma once
#include "driving/CarPart.h"
#include "platform/tasks/Task.h"

struct GearIdentifier;
namespace Interfaces {
class IGearSettingsProvider;
}

namespace Mechanic::Engine {

/// Changes the gears of a car by its speed, and tells how fast its engine turns.
class GearSystem : public Car::CarPart {
public:
    /// For a car of the race scene, where the game on the road stands still.
    void InitializeForMechanics(Car::ICarParameterProvider& provider);

private:
    void OnEnabled() override;
    void OnFrame() override;
    void StartGame();
    void ReinitializeGearBox();

    void ShiftUp();
    Task<> Shift(int gears, float seconds, bool instant, CancelToken token);

    const GearIdentifier& GetGear(int gear) const;
    /// Whether it holds the speed that the car can reach: then the car needs no other.
    bool IsLast(const GearIdentifier& gear) const;
    float GetRpmFloor(int gear) const;
    /// At the speed of now.
    float GetRpm(const GearIdentifier& gear) const;
    float Normalize(float rpm) const;
    void SetRpm(float rpm);

    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Interfaces::IGearSettingsProvider> gearSettings{this};
    Inject<GenericParameter<int>> totalGear{this, "TotalGear"};
    Inject<GenericParameter<float>> growthRatio{this, "GrowthRatio"};
    CancelSource _token;  // of the shift under way
    bool _initialized = false;
    bool _mechanicsRace = false;
};

}  // namespace Mechanic::Engine
