#pragma once

enum class VaultType;

namespace Interfaces {

/// The upgrades of the vault.
class IVaultData {
public:
    virtual ~IVaultData() = default;

    virtual bool IsVaultUnlocked(VaultType type) const = 0;
    virtual float GetVaultValue(VaultType type) const = 0;
    virtual void LoadData() = 0;
};

}  // namespace Interfaces
