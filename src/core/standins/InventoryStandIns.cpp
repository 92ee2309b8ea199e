/*
 * Binds a vault that stays locked, has the value 1 and loads nothing, so its answers are the same
 * before and after `LoadData`.
 */
#include "core/interfaces/IVaultData.h"
#include "platform/injection/Installer.h"

namespace {

struct Vault : Interfaces::IVaultData {
    bool IsVaultUnlocked(VaultType) const override { return false; }
    float GetVaultValue(VaultType) const override { return 1; }
    void LoadData() override {}
};

}  // namespace

INSTALLER(InventoryStandIns) { container.Bind<Interfaces::IVaultData>().New<Vault>().StandIn(); }
