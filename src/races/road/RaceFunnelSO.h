#pragma once
#include "core/data/tables/TableAsset.h"
#include "core/data/tables/rows/Races.h"
#include "core/interfaces/IRaceFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"

namespace Interfaces {
class ICurrentLevelProvider;
class IGameSettingsProvider;
class ILevelDatabaseProvider;
class ILevelSettingsProvider;
}  // namespace Interfaces

namespace Race::RaceFunnel {

/// Finds the rows of the player's car. They are written for as many levels as there are, and repeat.
class LevelRows {
public:
    explicit LevelRows(Injectable* asker) : levelDatabase(asker), currentLevel(asker) {}
    /// The `LevelId` of its rows. One beyond the last level has those of level 0, and so have the customers'
    /// cars.
    int LoopedLevel() const;
    /// The car's number, under which its wins are kept. The customers' cars have keys of their own for that.
    int RealLevel() const;
    bool IsCustomers() const;

private:
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase;
    Inject<Interfaces::ICurrentLevelProvider> currentLevel;
};

/// A race for each level against the clock, and another behind it.
class RaceFunnelSO final : public TableAsset, public Interface::IRaceFunnelDataProvider {
public:
    void LoadExcel() override;

    std::vector<const RaceFunnelData*> GetCurrentFunnelDataList() const override;
    const RaceFunnelData* GetAvailableFunnelData() const override;
    std::vector<UI::RaceFunnelUIData> GetFunnelUIData() const override;
    float GetCurrentRaceDistance() const override;
    float GetDistanceToFinish() const override;
    float GetCurrentRaceTime() const override;
    float GetCurrentRaceRating() const override;
    int GetRaceFunnelId() const override;
    bool RaceCompleted(int raceId) const override;
    int CompletedRaceCount() const override;

private:
    void Check(const TableCheck& check) const override;

    std::vector<RaceFunnelData> raceFunnel, customersRaceFunnel;
    LevelRows level{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
};

class MoneyRaceFunnelSO final : public TableAsset, public Interface::IMoneyRaceDataProvider {
public:
    void LoadExcel() override;

    const MoneyRaceData* GetAvailableFunnelData() const override;
    std::vector<UI::MoneyRaceFunnelUIData> GetFunnelUIData() const override;
    float GetCurrentRaceTime() const override;

private:
    void Check(const TableCheck& check) const override;
    void CheckRaces(const TableCheck& check, const std::vector<MoneyRaceData>& races) const;
    const std::vector<MoneyRaceData>& Races() const;

    std::vector<MoneyRaceData> moneyRaceFunnel;
    std::vector<MoneyRaceData> moneyRaceFunnel_B;  // for races without stamina, if they have their own
    mutable MoneyRaceData customersRace;           // that of the customer's car which was asked about last
    LevelRows level{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
};

}  // namespace Race::RaceFunnel
