#pragma once
#include "driving/CarPart.h"

class Random;
inline namespace Enums {
enum class RaceMode;
}

namespace Mechanic::Target {

/// Places the two points that a car chases: its next place in the traffic, and where it has its next speed.
class CarTargetController : public Car::CarPart {
public:
    Ref<TargetSlot> targetSlot;
    Ref<TargetSlot> speedTargetSlot;
    FIELDS(targetSlot, speedTargetSlot)

    /// Just ahead of the next car of the traffic, in the lane to which the player goes; where the car is
    /// while nobody is ahead.
    void CreateFirstSlotTarget();
    /// The target is reached: the traffic moves on, once. Answers whether there is another car ahead.
    bool UpdateFrontGroup();

    /// Metres from the car to its target, or, without the offset, to the car of the traffic behind that.
    float GetTargetDistance(bool includeOffset = true) const;

    /// The car will have its next speed after so many metres. The point may drive on meanwhile.
    void ConfigureSpeedSlot(float metersToReachSpeed, float slotSpeed);
    /// The way that the car drives while its gears change brings it no nearer to its next speed.
    void OnShifting(bool shifting);

private:
    float GetSideOffset();

    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    Inject<GenericParameter<RaceMode>> raceMode{this, "RaceMode"};
    Inject<Random> random{this};
    double _metersToSpeed = 0;  // when the gears began to change or the speed was planned, whichever was last
};

}  // namespace Mechanic::Target
