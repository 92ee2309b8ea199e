/*
 * Registers a concrete class for each of eight data interfaces, so that code can ask the container
 * for the interface without knowing the class behind it.
 */
#include "core/data/StandIns.h"

#include "platform/injection/Container.h"

void StandIns::Bind(Container& container) {
    // The leading :: is needed: inside StandIns, plain Events names the class given to New.
    container.Bind<::Events::Interface::ICurrentEventProvider>().New<Events>();
    container.Bind<Interfaces::IFeatureDataProvider>().New<Features>();
    container.Bind<Interfaces::ITutorialConditionProvider>().New<TutorialConditions>();
    container.Bind<Interfaces::IVaultData>().New<Vault>();
    container.Bind<Interfaces::ICarUpgradeQuestHolderProvider>().New<CarUpgradeQuests>();
    container.Bind<Interfaces::ICarTuningHolderProvider>().New<Tunings>();
    container.Bind<Interfaces::ICarCustomizationHolder>().New<Customizations>();
    container.Bind<Interfaces::ITuningCostHolderProvider>().New<TuningCosts>();
}
