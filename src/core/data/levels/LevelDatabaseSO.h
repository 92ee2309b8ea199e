/*
 * Holds the three lists of levels and answers questions about them for the rest of the game. Some
 * methods depend on the event that is loaded, others read one fixed list whatever is going on; a
 * caller has to pick the right kind. Rows are handed out as pointers or views without copying, so
 * the lists must not change while somebody holds them.
 */
#pragma once
#include "core/data/tables/TableAsset.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "platform/injection/Container.h"

namespace Events::Interface {
class ICurrentEventProvider;
}

namespace Scriptables {

class LevelDatabaseSO : public TableAsset, public Interfaces::ILevelDatabaseProvider {
public:
    std::vector<LevelData> LevelDataB;             // the main list
    std::vector<LevelData> WeekendEventLevelData;  // sorted by event
    std::vector<LevelData> DungeonLevelData;

    void LoadExcel() override;

    std::span<const LevelData> GetCurrentList() const override;
    // Counts rows as they are; two with the same id count as two.
    int GetUniqueLevelCount() const override { return static_cast<int>(GetCurrentList().size()); }
    const LevelData* GetMainFunnelLastCar() const override;
    const LevelData* GetGarageFirstLevelData(int garage) const override;
    // Stays the main list during a weekend event too, unlike GetCurrentList.
    const std::vector<LevelData>& GetMainFunnelLevelDataList() const override { return LevelDataB; }
    const LevelData* GetLevelDataByIDFromMainFunnel(int levelID) const override;
    std::span<const LevelData> GetDungeonLevelDataList() const override { return DungeonLevelData; }
    LevelList GetLevelDataListByEventType(EventTypes event) const override;
    LevelList GetCurrentEventDataList() const override;
    const LevelData* GetLevelDataByID(CollectionBook::CollectionEntryPoint entry, int levelID) const override;

private:
    void Check(const TableCheck& check) const override;
    const LevelData* DungeonCar(int number) const;

    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
};

}  // namespace Scriptables
