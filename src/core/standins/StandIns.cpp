#include "core/standins/StandIns.h"

#include "platform/injection/Installer.h"

INSTALLER(StandInInstaller) {
    // The leading `::` names the global namespace `Events`, not the struct `StandIns::Events`.
    container.Bind<::Events::Interface::ICurrentEventProvider>().New<StandIns::Events>().StandIn();
    container.Bind<Interfaces::IFeatureDataProvider>().New<StandIns::Features>().StandIn();
    container.Bind<Interfaces::ITutorialConditionProvider>().New<StandIns::TutorialConditions>().StandIn();
    container.Bind<Interfaces::IVaultData>().New<StandIns::Vault>().StandIn();
    container.Bind<Interfaces::ICarUpgradeQuestHolderProvider>().New<StandIns::CarUpgradeQuests>().StandIn();
    container.Bind<Interfaces::ICarTuningHolderProvider>().New<StandIns::Tunings>().StandIn();
    container.Bind<Interfaces::ICarCustomizationHolder>().New<StandIns::Customizations>().StandIn();
    container.Bind<Interfaces::ITuningCostHolderProvider>().New<StandIns::TuningCosts>().StandIn();
}
