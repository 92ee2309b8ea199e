#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "economy/income/CarUpgradeQuestHolderSO.h"
#include "economy/income/IncomePayment.h"
#include "economy/income/LevelMoneySettings.h"
#include "platform/assets/BindAsset.h"
#include "platform/injection/Installer.h"

INSTALLER(EconomyInstaller) {
    BindAsset<CarUpgradeQuest::Scriptables::CarUpgradeQuestHolderSO,
              Interfaces::ICarUpgradeQuestHolderProvider>(container, "GameSettings/CarUpgradeQuestHolder");
    container.Bind<Interfaces::ILevelMoneySettingsProvider>().New<LevelMoneySettings::LevelMoneySettings>();
    container.Bind<IncomePayment>().New<IncomePayment>();
}
