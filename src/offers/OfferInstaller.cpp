/*
 * Binds the two assets with the offer settings, database and mapping, to their paths in the
 * injection container.
 */
#include "offers/cycle/RewardedOfferDatabaseSO.h"
#include "offers/panels/RewardedOfferMappingSO.h"
#include "platform/assets/BindAsset.h"
#include "platform/injection/Installer.h"

INSTALLER(OfferInstaller) {
    BindAsset<RewardedOfferDatabaseSO>(container, "GameSettings/RewardedOfferDatabase");
    BindAsset<RewardedOfferMappingSO>(container, "GameSettings/RewardedOfferMapping");
}
