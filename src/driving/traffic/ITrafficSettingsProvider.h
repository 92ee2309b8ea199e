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

    virtual Mechanic::Traffic::NpcGroup& FrontGroup() = 0;
    virtual Mechanic::Traffic::NpcGroup& BackGroup() = 0;
    /// Cars between the slots ahead.
    virtual Mechanic::Traffic::NpcGroup& DummyGroup() = 0;

    /// The player's car has reached the first slot ahead.
    virtual void UpdateFrontGroup() = 0;
    /// It has passed a car between the slots.
    virtual void UpdateDummyGroup() = 0;

    virtual void RegisterNewSlot(Mechanic::Traffic::TrafficSlot& slot, Mechanic::Traffic::WayType way,
                                 bool first, bool initial) = 0;
    virtual double GetLeadSlotAbsolutePosition(Mechanic::Traffic::WayType way) = 0;
    virtual double GetPlayerToLeadSlotDistance(Mechanic::Traffic::WayType way) = 0;
    virtual int GetLeadLoopId(Mechanic::Traffic::WayType way) = 0;

    /// Tells how near the player's car is to the next one, every frame.
    virtual void Tick() = 0;
    /// One frame's step of all slots.
    virtual void PathUpdate() = 0;
    virtual void Reset() = 0;
    virtual void OpenRandomNpcByDensity() = 0;
    virtual void TrafficDensityUpdated() = 0;
};

}  // namespace Interfaces
