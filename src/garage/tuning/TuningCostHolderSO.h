#pragma once
#include <vector>

#include "core/data/tables/TableAsset.h"
#include "core/interfaces/ITuningCostHolderProvider.h"
#include "core/vocabulary/LiveEvents.h"
#include "platform/data/OrderedMap.h"

namespace Events::Interface {
class ICurrentEventProvider;
}
namespace Interfaces {
class ICarModificationProvider;
class ICurrentLevelProvider;
}  // namespace Interfaces

struct TuningCost {
    int TuningID = 0;
    double Cost = 0;  // wrenches
};

namespace Scriptables {

/// What tuning costs on each level, for the road, the dungeon and every weekend event.
class TuningCostHolderSO final : public TableAsset, public Interfaces::ITuningCostHolderProvider {
public:
    using Table = OrderedMap<int, std::vector<TuningCost>>;  // by level
    Table TuningCosts, DungeonTuningCosts;
    OrderedMap<EventTypes, Table> EventTuningCosts;

    void LoadExcel() override;

    /// A step without a price is free.
    double GetCost(int levelID, int tuningID) const override;
    bool IsAnyTuningAvailable(int levelID) const override;
    bool IsFirstTuningAvailable(int levelID) const override;
    /// The table of where the player is.
    const Table& GetTuningCosts() const;

private:
    void Check(const TableCheck& check) const override;
    bool IsAvailable(const TuningCost& cost) const;

    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
};

}  // namespace Scriptables
