/*
 * Gives 0 for both condition values and a value-initialized `TutorialType` as the dependency,
 * whichever item or tutorial is asked about.
 */
#include "core/interfaces/ITutorialConditionProvider.h"
#include "platform/injection/Installer.h"

namespace {

struct TutorialConditions : Interfaces::ITutorialConditionProvider {
    int GetDriverTabConditionValue(InventorySystem::ItemType) const override { return 0; }
    int GetTutorialConditionValue(TutorialType) const override { return 0; }
    TutorialType GetDependencyForDisplay(TutorialType) const override { return {}; }
};

}  // namespace

INSTALLER(TutorialStandIns) {
    container.Bind<Interfaces::ITutorialConditionProvider>().New<TutorialConditions>().StandIn();
}
