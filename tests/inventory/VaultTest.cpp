/*
 * Unlocks vaults, spoils one saved level, and checks after a restart that count, next cost and
 * values are still sound.
 */
#include "GameTest.h"
#include "core/interfaces/IVaultData.h"
#include "core/vocabulary/Upgrades.h"
#include "inventory/vault/VaultDataHolderSO.h"
#include "platform/injection/Container.h"

TEST_F(GameTest, VaultsAreUnlockedInTheirOrderAndKept) {
    PlayToTheRoad();
    auto* vaults = Container::Root().Find<Interfaces::IVaultData>();
    EXPECT_EQ(vaults->GetVaultValue(VaultType::FuelReloadTime), 1);
    EXPECT_EQ(vaults->GetVaultValueDouble(VaultType::StartCash), 0);
    EXPECT_EQ(vaults->GetNextUnlockCost(), 20);

    vaults->UnlockNextVault();
    vaults->UnlockNextVault();
    // The level is written straight into the vault's data and saved, yet after the restart the
    // value must be 2000 and the count 2.
    vaults->GetVaults()[VaultType::StartCash].CurrentLevel = 99;  // a damaged save
    vaults->SaveData();
    Restart();
    PlayToTheRoad();
    // Looked up again, as a pointer from before the restart must not be used after it.
    vaults = Container::Root().Find<Interfaces::IVaultData>();
    EXPECT_EQ(vaults->GetUnlockedVaultCount(), 2);
    EXPECT_EQ(vaults->GetNextUnlockCost(), 120);
    EXPECT_EQ(vaults->GetVaultValue(VaultType::FuelReloadTime), 55);
    EXPECT_EQ(vaults->GetVaultValueDouble(VaultType::StartCash), 2000);
}
