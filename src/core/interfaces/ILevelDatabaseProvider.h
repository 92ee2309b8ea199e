#pragma once
#include <span>
#include <string>
#include <vector>

struct LevelData;
enum class EventTypes;
inline namespace Enums {
enum class CarType;
}
namespace CollectionBook {
enum class CollectionEntryPoint;
}

/// Levels by address: every row is handed out as itself, never as a copy, so that two can be compared.
using LevelList = std::vector<const LevelData*>;

namespace Interfaces {

/// The lists of levels. A level is one car. Ids count from 1; eight levels make a garage, three in a weekend
/// event. What isn't there is none.
class ILevelDatabaseProvider {
public:
    virtual ~ILevelDatabaseProvider() = default;

    /// That of the weekend event while it is loaded, else the main one.
    virtual std::span<const LevelData> GetCurrentList() const = 0;
    virtual int GetUniqueLevelCount() const = 0;
    virtual const LevelData* GetMainFunnelLastCar() const = 0;
    /// Garages count from 1.
    virtual const LevelData* GetGarageFirstLevelData(int garage) const = 0;

    virtual const std::vector<LevelData>& GetMainFunnelLevelDataList() const = 0;
    virtual const LevelData* GetLevelDataByIDFromMainFunnel(int levelID) const = 0;
    virtual std::span<const LevelData> GetDungeonLevelDataList() const = 0;
    virtual LevelList GetLevelDataListByEventType(EventTypes event) const = 0;
    virtual LevelList GetCurrentEventDataList() const = 0;
    /// The car of a race in the collection book.
    virtual const LevelData* GetLevelDataByID(CollectionBook::CollectionEntryPoint entry,
                                              int levelID) const = 0;
};

}  // namespace Interfaces
