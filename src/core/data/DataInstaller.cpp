#include "core/data/DataInstaller.h"

#include "core/data/CarModificationSettingsSO.h"
#include "core/data/CarSpriteHolderSO.h"
#include "core/data/CustomerDataSO.h"
#include "core/data/CustomerGarageDataSO.h"
#include "core/data/DungeonDataSO.h"
#include "core/data/EnvironmentSettingsSO.h"
#include "core/data/Experiments.h"
#include "core/data/F1BoostSettings.h"
#include "core/data/GameLoopSettingsSO.h"
#include "core/data/GameSetttingsSO.h"
#include "core/data/GearSettingsSO.h"
#include "core/data/GenericSpriteMappingSo.h"
#include "core/data/LevelDatabaseSO.h"
#include "core/data/LevelRewardsSO.h"
#include "core/data/LevelSettingsProvider.h"
#include "core/data/LevelSettingsSO.h"
#include "core/data/LevelUpgradeSettingsSO.h"
#include "core/data/MetaAttributesValueDataSO.h"
#include "core/data/NpcSpawnerSO.h"
#include "core/data/SoundSettingsSO.h"
#include "core/data/TestUpgradeSO.h"
#include "core/data/TuningMappingSO.h"
#include "platform/assets/BindAsset.h"

using namespace Interfaces;
using namespace Scriptables;

void DataInstaller::InstallBindings(Container& container) {
    BindAsset<LevelDatabaseSO, ILevelDatabaseProvider>(container, "GameSettings/LevelDatabase");
    BindAsset<LevelSettingsSO>(container, "GameSettings/LevelSettings");
    BindAsset<LevelRewardsSO, ILevelRewardsProvider>(container, "GameSettings/LevelRewards");
    BindAsset<LevelUpgradeSettingsSO, ILevelUpgradeSettingsProvider>(container,
                                                                     "GameSettings/LevelUpgradeSettings");
    BindAsset<F1::F1BoostSettings>(container, "GameSettings/F1BoostSettings");
    container.Bind<ILevelSettingsProvider>().New<Data::LevelSettingsProvider>();

    BindAsset<GameSetttingsSO, IGameSettingsProvider>(container, "GameSettings/GameSettings");
    BindAsset<GameLoopSettingsSO>(container, "GameSettings/GameLoopSettings");
    BindAsset<GearSettingsSO, IGearSettingsProvider>(container, "GameSettings/GearSettings");
    BindAsset<CarModificationSettingsSO, ICarModificationProvider>(container,
                                                                   "GameSettings/CarModificationSettings");
    BindAsset<CustomerDataSO, ICustomerDataProvider>(container, "GameSettings/CustomerData");
    BindAsset<CustomerGarageDataSO, ICustomerGarageDataProvider>(container,
                                                                 "GameSettings/CustomerGarageData");
    BindAsset<DungeonDataSO, IDungeonDataProvider>(container, "GameSettings/DungeonData");
    BindAsset<Meta::MetaAttributesValueDataSO, IMetaAttributesValueDataProvider>(
        container, "GameSettings/MetaAttributesValueData");
    BindAsset<TestUpgradeSO>(container, "GameSettings/TestUpgrades");

    BindAsset<EnvironmentSettingsSO>(container, "GameSettings/EnvironmentSettings");
    BindAsset<NpcSpawnerSO, INpcSpawnerProvider>(container, "GameSettings/NpcSpawner");
    BindAsset<SoundSettingsSO, ISoundSettingsProvider>(container, "GameSettings/SoundSettings");
    BindAsset<CarSpriteHolderSO>(container, "GameSettings/CarSpriteHolder");
    BindAsset<TuningMappingSO>(container, "GameSettings/TuningMapping");
    BindAsset<GenericSpriteMappingSo>(container, "GameSettings/GenericSpriteMapping");

    container.Bind<AB::ChestTierAb>().New<AB::ChestTierAb>();
    container.Bind<AB::InvestorMoneyAmountAb>().New<AB::InvestorMoneyAmountAb>();
}
