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
#include "platform/assets/Assets.h"
#include "platform/injection/Container.h"

using namespace Interfaces;
using namespace Scriptables;

DataInstaller::DataInstaller() = default;
DataInstaller::~DataInstaller() = default;

template <class T, class... Contracts>
void DataInstaller::Bind(Container& container, const char* key) {
    const std::shared_ptr<T> asset = Assets::Load<T>(key);
    if (!asset) return;  // said why; who needs it will miss it by name
    container.Bind<Contracts...>().To(*asset);
    assets.push_back(asset);
}

void DataInstaller::InstallBindings(Container& container) {
    Bind<LevelDatabaseSO, ILevelDatabaseProvider>(container, "GameSettings/LevelDatabase");
    Bind<LevelSettingsSO, LevelSettingsSO>(container, "GameSettings/LevelSettings");
    Bind<LevelRewardsSO, ILevelRewardsProvider>(container, "GameSettings/LevelRewards");
    Bind<LevelUpgradeSettingsSO, ILevelUpgradeSettingsProvider>(container,
                                                                "GameSettings/LevelUpgradeSettings");
    Bind<F1::F1BoostSettings, F1::F1BoostSettings>(container, "GameSettings/F1BoostSettings");
    container.Bind<ILevelSettingsProvider>().New<Data::LevelSettingsProvider>();

    Bind<GameSetttingsSO, IGameSettingsProvider>(container, "GameSettings/GameSettings");
    Bind<GameLoopSettingsSO, GameLoopSettingsSO>(container, "GameSettings/GameLoopSettings");
    Bind<GearSettingsSO, IGearSettingsProvider>(container, "GameSettings/GearSettings");
    Bind<CarModificationSettingsSO, ICarModificationProvider>(container,
                                                              "GameSettings/CarModificationSettings");
    Bind<CustomerDataSO, ICustomerDataProvider>(container, "GameSettings/CustomerData");
    Bind<CustomerGarageDataSO, ICustomerGarageDataProvider>(container, "GameSettings/CustomerGarageData");
    Bind<DungeonDataSO, IDungeonDataProvider>(container, "GameSettings/DungeonData");
    Bind<Meta::MetaAttributesValueDataSO, IMetaAttributesValueDataProvider>(
        container, "GameSettings/MetaAttributesValueData");
    Bind<TestUpgradeSO, TestUpgradeSO>(container, "GameSettings/TestUpgrades");

    Bind<EnvironmentSettingsSO, EnvironmentSettingsSO>(container, "GameSettings/EnvironmentSettings");
    Bind<NpcSpawnerSO, INpcSpawnerProvider>(container, "GameSettings/NpcSpawner");
    Bind<SoundSettingsSO, ISoundSettingsProvider>(container, "GameSettings/SoundSettings");
    Bind<CarSpriteHolderSO, CarSpriteHolderSO>(container, "GameSettings/CarSpriteHolder");
    Bind<TuningMappingSO, TuningMappingSO>(container, "GameSettings/TuningMapping");
    Bind<GenericSpriteMappingSo, GenericSpriteMappingSo>(container, "GameSettings/GenericSpriteMapping");

    container.Bind<AB::ChestTierAb>().New<AB::ChestTierAb>();
    container.Bind<AB::InvestorMoneyAmountAb>().New<AB::InvestorMoneyAmountAb>();
}
