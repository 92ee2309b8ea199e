/*
 * Declares the keeper of the traffic around the player's car. The groups ahead and behind belong
 * to the player's view and are reached through it, while the cars between the slots are kept here.
 * Slots are registered and taken out through this class so that the pattern counters and the
 * rival's view stay in step.
 */
#pragma once
#include "core/vocabulary/Races.h"
#include "driving/traffic/ITrafficSettingsProvider.h"
#include "driving/traffic/NpcGroup.h"

class Random;

namespace Mechanic::Traffic {

class TrafficSettings : public Injectable, public Interfaces::ITrafficSettingsProvider {
public:
    NpcGroup& FrontGroup() override;
    NpcGroup& BackGroup() override;
    NpcGroup& DummyGroup() override { return dummyGroup; }

    void UpdateFrontGroup() override;
    void UpdateDummyGroup(TrafficSlot& passed) override;
    void RegisterNewSlot(TrafficSlot& slot, WayType way, bool first, bool initial) override;
    TrafficSlot* UnregisterLeadSlot() override;
    double GetLeadSlotDistance(WayType way) override;
    double GetPlayerToLeadSlotDistance(WayType way) override;
    bool IsCovered() override;
    void ConfigureBackGroup() override;

    void Tick() override;
    void PathUpdate() override;
    void Reset() override;
    void OpenRandomNpcByDensity() override;
    void KeepDensity(TrafficSlot& lead) override;
    void TrafficDensityUpdated() override;
    bool IsRivalRace() const override;

private:
    double PlayerDistance() const;
    int PatternLength() const;
    void TellOvertake(TrafficSlot& passed);
    TrafficSlot* GetOvertakeSlot();

    Inject<Car::ICarContext> carContext{this, "Player"};
    Inject<ICarTrafficView> carTrafficView{this, "Player"};
    // Told of slots built for a new road, of removed leads, and of each slot that goes from behind
    // to the far end ahead.
    Inject<ICarTrafficView> rivalView{this, "Rival"};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    Inject<GenericParameter<RaceMode>> raceMode{this, "RaceMode"};
    Inject<GenericParameter<float>> overtakePositionNormalization{this, "OvertakePositionNormalization"};
    Inject<Random> random{this};

    NpcGroup dummyGroup;
    // Tick compares it by identity, so Reset has to empty it: a slot reused from the pool would
    // otherwise keep the old distance.
    Ref<TrafficSlot> overtakeSlot;  // the car that the player's car comes nearer to
    // At 0 or less, Tick reports a present car as fully reached.
    double overtakeDistance = 0;    // metres to it when that began
};

}  // namespace Mechanic::Traffic
