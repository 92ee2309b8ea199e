#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/ITutorialConditionProvider.h"
#include "platform/injection/Installer.h"

namespace {

struct Features : Interfaces::IFeatureDataProvider {
    bool IsFeatureUnlocked(FeatureType) const override { return false; }
    void FeatureUnlocked(FeatureType) override {}
};

struct TutorialConditions : Interfaces::ITutorialConditionProvider {
    int GetDriverTabConditionValue(InventorySystem::ItemType) const override { return 0; }
};

}  // namespace

INSTALLER(TutorialStandIns) {
    container.Bind<Interfaces::IFeatureDataProvider>().New<Features>().StandIn();
    container.Bind<Interfaces::ITutorialConditionProvider>().New<TutorialConditions>().StandIn();
}
