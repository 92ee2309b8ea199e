#pragma once
#include "core/data/levels/DungeonRewardData.h"
#include "core/data/tables/TableAsset.h"
#include "core/interfaces/IDungeonDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/ui/Sprite.h"

namespace Scriptables {

class DungeonDataSO : public TableAsset, public Interfaces::IDungeonDataProvider {
public:
    Sprite Car1Sprite, Car2Sprite, Car3Sprite;
    FIELDS_AFTER(TableAsset, Car1Sprite, Car2Sprite, Car3Sprite)

    void LoadExcel() override;

    float GetDungeonDuration() const override;
    const Sprite& GetDungeonSprite() const override;
    const DungeonRewardData& GetDungeonRewardData() const override { return LevelRewards.Get(Level()); }

private:
    void Check(const TableCheck& check) const override;
    int Level() const { return currentDungeonLevelID->Value(); }

    Inject<GenericParameter<int>> currentDungeonLevelID{this, "CurrentDungeonLevelID"};
    OrderedMap<int, float> LevelDurations;  // minutes
    OrderedMap<int, DungeonRewardData> LevelRewards;
};

}  // namespace Scriptables
