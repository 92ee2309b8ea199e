/*
 * Answers for the dungeon level that the player is on now. The level comes from a shared parameter
 * at each call, so nothing here needs refreshing when it changes.
 */
#pragma once
#include "core/data/DungeonRewardData.h"
#include "core/interfaces/IDungeonDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/assets/Asset.h"
#include "platform/ui/Sprite.h"

class GameData;

namespace Scriptables {

class DungeonDataSO : public Asset, public Interfaces::IDungeonDataProvider {
public:
    AssetRef<GameData> ExcelData;
    Sprite Car1Sprite, Car2Sprite, Car3Sprite;
    FIELDS(ExcelData, Car1Sprite, Car2Sprite, Car3Sprite)

    float GetDungeonDuration() const override;
    const Sprite& GetDungeonSprite() const override;
    // Unlike the duration, this does not depend on the level having a sprite.
    const DungeonRewardData& GetDungeonRewardData() const override { return LevelRewards.Get(Level()); }

private:
    void Read(const Json& content, DataReader& reader) override;
    void LoadExcel();
    int Level() const { return currentDungeonLevelID->Value(); }

    Inject<GenericParameter<int>> currentDungeonLevelID{this, "CurrentDungeonLevelID"};
    // Both maps are filled from ExcelData by LoadExcel, which is why FIELDS leaves them out.
    OrderedMap<int, float> LevelDurations;  // seconds
    OrderedMap<int, DungeonRewardData> LevelRewards;
};

}  // namespace Scriptables
