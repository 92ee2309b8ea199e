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
    /// After the slots ahead have moved: puts the cars beyond so many metres between them anew, beginning at
    /// a slot.
    Task<> DummyNpcSpawn_A(int firstSlot, float distanceThreshold, CancelToken token);
    /// Adds the cars that are missing, anywhere ahead.
    Task<> AddDummyRandomSlot(CancelToken token);

private:
    void OnEnabled() override;
    void OnFrontStackUpdated(TrafficSlot* newLead, TrafficSlot* passed);

    void ReturnToPool(double from);
    void CreateSlotConfigs();
    void CreateSlotConfig(TrafficSlot& slot);
    /// Of the configurations from `begin` to `end` - 1, one of those with the fewest cars.
    DummySlotConfig* GetRandomMinTrafficConfig(int begin, int end);
    Task<> AddMissing(int firstSlot, int leftOut, CancelToken token);
    void ConfigureDummyTrafficSlot(TrafficSlot& slot, const DummySlotConfig::Place& place);
    void MoveAhead(TrafficSlot& slot);
    double PlayerDistance() const;

    Inject<Interfaces::ITrafficSettingsProvider> traffic{this};
    Inject<Car::ICarContext> player{this, "Player"};
    Inject<Random> random{this};

    std::vector<DummySlotConfig> slotConfigs;  // of the slots ahead, in their order
};

}  // namespace Mechanic::Traffic
