#pragma once
#include "driving/Forward.h"

namespace Interfaces {

/// Keeps the books of the road's traffic, and tells when the player's car has overtaken.
class ITrafficSettingsProvider {
public:
    virtual ~ITrafficSettingsProvider() = default;

    const ::TrafficPattern* TrafficPattern = nullptr;  // of this run; set whenever the player's car is built
    int TrafficDensity = 0;                            // how many cars are wanted ahead
    float DistanceBetweenSlots = 0;                    // metres
    float FieldOfView = 0;                             // metres ahead that the slots cover

    // As the player's car sees them.
    virtual Mechanic::Traffic::NpcGroup& FrontGroup() = 0;
    virtual Mechanic::Traffic::NpcGroup& BackGroup() = 0;
    /// Cars between the slots ahead.
    virtual Mechanic::Traffic::NpcGroup& DummyGroup() = 0;

    /// The player's car has reached its target at the first slot ahead.
    virtual void UpdateFrontGroup() = 0;
    /// It has passed a car between the slots.
    virtual void UpdateDummyGroup(Mechanic::Traffic::TrafficSlot& passed) = 0;

    virtual void RegisterNewSlot(Mechanic::Traffic::TrafficSlot& slot, Mechanic::Traffic::WayType way,
                                 bool first, bool initial) = 0;
    /// Takes the farthest slot ahead out of all groups; none when there is none.
    virtual Mechanic::Traffic::TrafficSlot* UnregisterLeadSlot() = 0;
    /// Where the farthest slot of a side is, or the player's car when the side is empty: metres with all
    /// laps.
    virtual double GetLeadSlotDistance(Mechanic::Traffic::WayType way) = 0;
    virtual double GetPlayerToLeadSlotDistance(Mechanic::Traffic::WayType way) = 0;

    /// Whether the slots ahead reach as far as on a new road, for a car that has just passed one.
    virtual bool IsCovered() = 0;
    /// Places the slots behind as far apart as the car is fast now.
    virtual void ConfigureBackGroup() = 0;  // spare

    /// Tells how near the player's car is to the next one, every frame.
    virtual void Tick() = 0;
    /// One frame's step of all slots.
    virtual void PathUpdate() = 0;
    /// Forgets the slots of a road that is cleared.
    virtual void Reset() = 0;
    /// Spreads the wanted number of cars over the slots ahead.
    virtual void OpenRandomNpcByDensity() = 0;
    /// Puts a car on the farthest slot ahead, or takes it away, for the wanted number.
    virtual void KeepDensity(Mechanic::Traffic::TrafficSlot& lead) = 0;
    /// Adds the cars that are missing ahead.
    virtual void TrafficDensityUpdated() = 0;

    /// Races against a rival have a road of their own kind: no long vehicles, no cars between the slots.
    virtual bool IsRivalRace() const = 0;
};

}  // namespace Interfaces
