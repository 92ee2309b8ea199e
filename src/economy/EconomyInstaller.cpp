/*
 * Fills the injection container with the economy's services, so that other code asks for them by
 * type and needs no constructor calls. Some are bound under an interface, which keeps their users
 * apart from the class that serves it, and the others under their own type.
 */
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "economy/fly/CurrencyFlyQueueManager.h"
#include "economy/fly/FlyObjectFactory.h"
#include "economy/income/BoostManager.h"
#include "economy/income/CarUpgradeQuestHolderSO.h"
#include "economy/income/IncomePayment.h"
#include "economy/income/LevelMoneySettings.h"
#include "economy/upgrades/CarUpgrades.h"
#include "economy/upgrades/GeneratorUpgrades.h"
#include "platform/assets/BindAsset.h"
#include "platform/injection/Installer.h"
#include "platform/objects/BindComponent.h"

INSTALLER(EconomyInstaller) {
    // This one is loaded as an asset instead of being built with `New`, so its path has to change
    // together with the asset's place.
    BindAsset<CarUpgradeQuest::Scriptables::CarUpgradeQuestHolderSO,
              Interfaces::ICarUpgradeQuestHolderProvider>(container, "GameSettings/CarUpgradeQuestHolder");
    container.Bind<Interfaces::ICarUpgrades>().New<CarUpgrades>();
    container.Bind<GeneratorUpgrades>().New<GeneratorUpgrades>();
    container.Bind<Interfaces::ILevelMoneySettingsProvider>().New<LevelMoneySettings::LevelMoneySettings>();
    BindComponent<Boosters::BoostManager, Boosters::IBoostManager>(container);
    container.Bind<IncomePayment>().New<IncomePayment>();

    container.Bind<FlyObjectFactory>().New<FlyObjectFactory>();
    container.Bind<CurrencyUIRegistry>().New<CurrencyUIRegistry>();
    container.Bind<CurrencyFlyAnimatorService>().New<CurrencyFlyAnimatorService>();
    container.Bind<CurrencyFlyQueueManager>().New<CurrencyFlyQueueManager>();
}
