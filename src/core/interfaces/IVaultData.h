#pragma once
#include "platform/data/OrderedMap.h"

struct Sprite;
enum class VaultType;
namespace VaultSystem::Scriptables {
struct VaultSettings;
}

namespace Interfaces {

/// Upgrades that last for good, the vaults. They are unlocked one after another, each for a price of its own.
class IVaultData {
public:
    using VaultSettings = VaultSystem::Scriptables::VaultSettings;
    virtual ~IVaultData() = default;

    virtual const std::vector<VaultType>& UnlockOrder() const = 0;
    virtual void SetUnlockOrder(std::vector<VaultType> order) = 0;  // spare
    virtual OrderedMap<VaultType, VaultSettings>& GetVaults() = 0;  // spare
    virtual void SaveData() const = 0;                              // spare
    virtual void LoadData() = 0;

    virtual double GetNextUnlockCost() const = 0;  // spare; -1 when all are unlocked
    /// Costs nothing, and saves nothing.
    virtual void UnlockNextVault() = 0;  // spare
    virtual bool IsNextVaultUnlockable() const = 0;
    virtual int GetUnlockedVaultCount() const = 0;
    /// What it is worth at its level; 1 while it is locked.
    virtual float GetVaultValue(VaultType type) const = 0;
    /// The same for an amount; 0 while it is locked.
    virtual double GetVaultValueDouble(VaultType type) const = 0;  // spare
    virtual bool IsAnyVaultDone() const = 0;                       // spare; any upgrade of any of them
    virtual bool IsVaultUnlocked(VaultType type) const = 0;
    virtual VaultType GetVaultType(const VaultSettings& vault) const = 0;  // spare
    virtual const Sprite& GetVaultIcon(VaultType type) const = 0;          // spare
    virtual double GetUnlockCost(VaultType type) const = 0;                // -1 when nothing unlocks it
    virtual VaultType GetFirstVaultType() const = 0;                       // spare
};

}  // namespace Interfaces
