#include "core/data/DataInstaller.h"

#include "core/data/Experiments.h"
#include "core/data/F1BoostSettings.h"
#include "core/data/LevelDatabaseSO.h"
#include "core/data/LevelRewardsSO.h"
#include "core/data/LevelSettingsProvider.h"
#include "core/data/LevelSettingsSO.h"
#include "core/data/LevelUpgradeSettingsSO.h"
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

    container.Bind<AB::ChestTierAb>().New<AB::ChestTierAb>();
    container.Bind<AB::InvestorMoneyAmountAb>().New<AB::InvestorMoneyAmountAb>();
}
