#pragma once
#include <vector>

#include "driving/traffic/DummySlotConfig.h"
#include "platform/tasks/Task.h"

class Random;

namespace Mechanic::Traffic {

/// Where more cars are wanted than there are slots ahead, the others drive between the slots. A car that the
/// player has left behind goes to the far end ahead.
class DummyNpcController : public Component {
public:
    /// One frame's step of its cars.
    void PathUpdate();
    /// Fills a new road.
    Task<> DummyNpcSpawn(CancelToken token);
    /// After the slots beyond this one have moved: puts the cars between them anew.
    Task<> DummyNpcSpawn_A(TrafficSlot& lastUnmoved, CancelToken token);
    /// Adds the cars that are missing, anywhere ahead.
    Task<> AddDummyRandomSlot(CancelToken token);

private:
    void OnEnabled() override;
    void OnFrontStackUpdated(TrafficSlot* newLead, TrafficSlot* passed);

    void ReturnToPool(double from);
    /// Of the slots from one on. The farthest has none, for what follows it is still to come.
    void CreateSlotConfigs(size_t firstSlot);
    void CreateSlotConfig(TrafficSlot& slot, const TrafficSlot& next);
    int ConfigCount() const { return static_cast<int>(slotConfigs.size()); }
    /// Where cars appear while the player drives: the far end ahead.
    int FirstFarConfig() const;
    /// From the first on, one of those with the fewest cars.
    DummySlotConfig* GetRandomMinTrafficConfig(int first);
    Task<> AddMissing(int firstConfig, CancelToken token);
    int MissingCount() const;
    void AddCar(int firstConfig);
    void ConfigureDummyTrafficSlot(TrafficSlot& slot, const DummySlotConfig::Place& place);
    void MoveAhead(TrafficSlot& slot);
    double PlayerDistance() const;

    Inject<Interfaces::ITrafficSettingsProvider> trafficSettings{this};
    Inject<Car::ICarContext> carContext{this, "Player"};
    Inject<Random> random{this};

    std::vector<DummySlotConfig> slotConfigs;  // of the slots ahead, in their order
};

}  // namespace Mechanic::Traffic
