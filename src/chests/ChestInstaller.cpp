/*
 * Binds five chest and customization assets, each under its GameSettings path, and two chest
 * services. ChestManager is bound to its interface, so users ask for IChestManager, whereas
 * ChestOpener is asked for by its own class.
 */
#include "chests/ChestManager.h"
#include "chests/ChestOpener.h"
#include "chests/ChestTables.h"
#include "platform/assets/BindAsset.h"
#include "platform/injection/Installer.h"

namespace ChestSystem {

INSTALLER(ChestInstaller) {
    BindAsset<ChestCollectionSO>(container, "GameSettings/Chests");
    BindAsset<ChestFunnelSO>(container, "GameSettings/ChestFunnel");
    BindAsset<ChestDropConfigCollectionSO>(container, "GameSettings/ChestDropConfigs");
    BindAsset<CustomizationMappingSO>(container, "GameSettings/CustomizationMapping");
    BindAsset<CustomizationTierXPDatabaseSO>(container, "GameSettings/CustomizationTierXPDatabase");
    container.Bind<IChestManager>().New<ChestManager>();
    container.Bind<ChestOpener>().New<ChestOpener>();
}

}  // namespace ChestSystem
