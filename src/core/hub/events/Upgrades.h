#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

enum class CarUpgradeQuestType;
struct VaultSettings;

inline namespace Enums {
enum class CarUpgradeCondition_A;
enum class PlayerUpgradeType;
}  // namespace Enums

/// Upgrades of the car, the player and the vault, and what they add to the income.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<> OnUpgradeQuestCompleted;
inline Event<CarUpgradeQuestType, int> PublishUpgradeQuestLevel;    // which, its new level
inline Event<CarUpgradeCondition_A, int> UpgradeButtonFreeUpgrade;  // which, how many levels
inline Event<> OnVaultUnlocked;
inline Event<const VaultSettings*> OnVaultUpgraded;
inline Event<> OnVaultTypeUpgraded;
inline Event<> OnPlayerUpgraded;
inline Event<PlayerUpgradeType> OnPlayerUpgradedWithType;
inline Event<> OnChestUpgraded;
inline Event<> OnUpgraded;
inline Event<CarUpgradeCondition_A> OnUpgradedWithType;

inline float StaminaUpgradeIncomeMultiplier = 0;
inline float TopSpeedUpgradeIncomeMultiplier = 0;
inline float AccelerationUpgradeIncomeMultiplier = 0;
inline double ShiftButtonIncome = 0;
inline double OvertakeButtonIncome = 0;
inline double DriftButtonIncome = 0;
inline CarUpgradeCondition_A UpgradeType{};
inline int UpgradeAmount = 0;

PER_GAME_END

/// What the three upgrades of the car multiply the income by.
float GetUpgradeButtonsIncomeMultiplier();

}  // namespace Managers::EventManager
