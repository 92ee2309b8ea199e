#include "core/interfaces/ITutorialConditionProvider.h"
#include "platform/injection/Installer.h"

namespace {

struct TutorialConditions : Interfaces::ITutorialConditionProvider {
    int GetDriverTabConditionValue(InventorySystem::ItemType) const override { return 0; }
};

}  // namespace

INSTALLER(TutorialStandIns) {
    container.Bind<Interfaces::ITutorialConditionProvider>().New<TutorialConditions>().StandIn();
}
