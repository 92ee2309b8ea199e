#pragma once
#include "driving/traffic/ICarTrafficView.h"
#include "driving/traffic/NpcGroup.h"

class Random;

namespace Mechanic::Traffic {

/// How the rival's car sees the traffic: the player's slots, in groups of its own.
class CarTrafficView : public Injectable, public ICarTrafficView {
public:
    explicit CarTrafficView(const char* car = "Rival") : carContext(this, car), random(this) {}

    NpcGroup& FrontGroup() override { return frontGroup; }
    NpcGroup& BackGroup() override { return backGroup; }
    void UpdateFrontGroup() override;
    std::optional<Path::PathProperties> GetFirstSlotPathProperties() override;
    double GetLeadSlotDistance(WayType way) override;
    double GetFirstTrafficSlotDistance(WayType way) override;
    double GetPlayerToLeadSlotDistance(WayType way) override;
    void RegisterNewSlot(TrafficSlot& slot, WayType way, bool first) override;
    void Reset() override;
    void ShiftTrafficSlots() override;

protected:
    NpcGroup frontGroup;
    NpcGroup backGroup;

private:
    double DistanceTo(const TrafficSlot* slot, WayType way) const;

    Inject<Car::ICarContext> carContext;
    Inject<Random> random;
};

/// How the player's car sees it. Its progress moves the whole traffic on.
class PlayerCarTrafficView : public CarTrafficView {
public:
    PlayerCarTrafficView() : CarTrafficView("Player"), traffic(this) {}

    void UpdateFrontGroup() override;
    void Reset() override;

private:
    Inject<Interfaces::ITrafficSettingsProvider> traffic;
};

}  // namespace Mechanic::Traffic
