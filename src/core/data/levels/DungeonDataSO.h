/*
 * Joins the dungeon's tables with the player's place in them. The tables give durations and
 * rewards by level id, while the current level and the highest one reached are injected parameters
 * that others can share. Rows with the level's car come from the level database, and whether its
 * tuning is done from the car modification provider.
 */
#pragma once
#include "core/data/levels/DungeonRewardData.h"
#include "core/data/tables/TableAsset.h"
#include "core/interfaces/IDungeonDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/ui/Sprite.h"

namespace Interfaces {
class ICarModificationProvider;
class ICurrentLevelProvider;
class ILevelDatabaseProvider;
}  // namespace Interfaces

namespace Scriptables {

class DungeonDataSO : public TableAsset, public Interfaces::IDungeonDataProvider {
public:
    Sprite Car1Sprite, Car2Sprite, Car3Sprite;
    FIELDS_AFTER(TableAsset, Car1Sprite, Car2Sprite, Car3Sprite)

    void LoadExcel() override;

    const LevelData* GetCurrentDungeonLevelData() const override;
    int GetCurrentDungeonLevelID() const override { return Level(); }
    bool IsDungeonMaxLevel() const override;
    bool CanCompleteDungeonLevel() const override;
    void CompleteDungeonLevel() override;
    float GetDungeonDuration() const override;
    const Sprite& GetDungeonSprite() const override;
    // The reference leads into LevelRewards, which LoadExcel clears, so it should not be kept
    // across a load.
    const DungeonRewardData& GetDungeonRewardData() const override { return LevelRewards.Get(Level()); }

private:
    void Check(const TableCheck& check) const override;
    int Level() const { return currentDungeonLevelID->Value(); }

    Inject<GenericParameter<int>> currentDungeonLevelID{this, "CurrentDungeonLevelID"};
    // CompleteDungeonLevel raises it when the current level passes it.
    Inject<GenericParameter<int>> reachedMaxDungeonLevelID{this, "ReachedMaxDungeonLevelID"};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    OrderedMap<int, float> LevelDurations;  // minutes
    OrderedMap<int, DungeonRewardData> LevelRewards;
};

}  // namespace Scriptables
