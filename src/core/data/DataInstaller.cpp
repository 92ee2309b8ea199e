/*
 * Tells the container which configuration asset stands behind each type or interface that the core
 * asks for. Most entries pair a class with an asset path, and many add the interface that users of
 * the data inject. A few objects have no asset and are bound with New instead. Users that know
 * only the interface do not depend on the class chosen here.
 */
#include "core/data/levels/CustomerDataSO.h"
#include "core/data/levels/CustomerGarageDataSO.h"
#include "core/data/levels/DungeonDataSO.h"
#include "core/data/levels/F1BoostSettings.h"
#include "core/data/levels/LevelDatabaseSO.h"
#include "core/data/levels/LevelRewardsSO.h"
#include "core/data/levels/LevelSettingsProvider.h"
#include "core/data/levels/LevelSettingsSO.h"
#include "core/data/levels/LevelUpgradeSettingsSO.h"
#include "core/data/levels/MetaAttributesValueDataSO.h"
#include "core/data/levels/PlayerUpgradeDataHolderSO.h"
#include "core/data/levels/TestUpgradeSO.h"
#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/data/looks/EnvironmentSettingsSO.h"
#include "core/data/looks/GenericSpriteMappingSo.h"
#include "core/data/looks/TuningMappingSO.h"
#include "core/data/settings/CarModificationSettingsSO.h"
#include "core/data/settings/Experiments.h"
#include "core/data/settings/FeatureDataSO.h"
#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/data/settings/GameSetttingsSO.h"
#include "core/data/settings/GearSettingsSO.h"
#include "core/data/settings/NpcSpawnerSO.h"
#include "core/data/settings/SoundSettingsSO.h"
#include "platform/assets/BindAsset.h"
#include "platform/injection/Installer.h"

using namespace Interfaces;
using namespace Scriptables;

/// The configuration assets of the core.
INSTALLER(DataInstaller) {
    // CustomerDataSO, CustomerGarageDataSO, LevelRewardsSO and LevelUpgradeSettingsSO all inject
    // ILevelDatabaseProvider, so this binding has to stay for them to find the current level or
    // garage.
    BindAsset<LevelDatabaseSO, ILevelDatabaseProvider>(container, "GameSettings/LevelDatabase");
    // No interface is named here, so the asset is bound by its class alone.
    BindAsset<LevelSettingsSO>(container, "GameSettings/LevelSettings");
    BindAsset<LevelRewardsSO, ILevelRewardsProvider>(container, "GameSettings/LevelRewards");
    BindAsset<LevelUpgradeSettingsSO, ILevelUpgradeSettingsProvider>(container,
                                                                     "GameSettings/LevelUpgradeSettings");
    BindAsset<F1::F1BoostSettings>(container, "GameSettings/F1BoostSettings");
    // An ordinary object rather than an asset: it has no path, and is bound through New under its
    // interface.
    container.Bind<ILevelSettingsProvider>().New<Data::LevelSettingsProvider>();

    // The class name has three t's and the path has two. Path and class name are separate, so
    // changing one does not call for changing the other.
    BindAsset<GameSetttingsSO, IGameSettingsProvider>(container, "GameSettings/GameSettings");
    BindAsset<GameLoopSettingsSO>(container, "GameSettings/GameLoopSettings");
    BindAsset<GearSettingsSO, IGearSettingsProvider>(container, "GameSettings/GearSettings");
    BindAsset<CarModificationSettingsSO, ICarModificationProvider>(container,
                                                                   "GameSettings/CarModificationSettings");
    BindAsset<CustomerDataSO, ICustomerDataProvider>(container, "GameSettings/CustomerData");
    BindAsset<CustomerGarageDataSO, ICustomerGarageDataProvider>(container,
                                                                 "GameSettings/CustomerGarageData");
    BindAsset<DungeonDataSO, IDungeonDataProvider>(container, "GameSettings/DungeonData");
    // Meta is not among the namespaces opened above, so the class needs its qualifier, as do those
    // of F1 and ArcadeGarage.
    BindAsset<Meta::MetaAttributesValueDataSO, IMetaAttributesValueDataProvider>(
        container, "GameSettings/MetaAttributesValueData");
    BindAsset<FeatureDataSO, IFeatureDataProvider>(container, "GameSettings/FeatureData");
    BindAsset<ArcadeGarage::Upgrade::PlayerUpgradeDataHolderSO, IPlayerUpgradeData>(
        container, "GameSettings/PlayerUpgradeData");
    // The path ends in a plural that the class name lacks, so a path cannot be worked out from its
    // class.
    BindAsset<TestUpgradeSO>(container, "GameSettings/TestUpgrades");

    BindAsset<EnvironmentSettingsSO>(container, "GameSettings/EnvironmentSettings");
    BindAsset<NpcSpawnerSO, INpcSpawnerProvider>(container, "GameSettings/NpcSpawner");
    BindAsset<SoundSettingsSO, ISoundSettingsProvider>(container, "GameSettings/SoundSettings");
    BindAsset<CarSpriteHolderSO>(container, "GameSettings/CarSpriteHolder");
    BindAsset<TuningMappingSO>(container, "GameSettings/TuningMapping");
    BindAsset<GenericSpriteMappingSo>(container, "GameSettings/GenericSpriteMapping");

    // These two are bound under their own classes, with neither an interface nor an asset path.
    container.Bind<AB::ChestTierAb>().New<AB::ChestTierAb>();
    container.Bind<AB::InvestorMoneyAmountAb>().New<AB::InvestorMoneyAmountAb>();
}
