#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

enum class CarUpgradeQuestType;
enum class RewardType;
struct VaultSettings;

inline namespace Enums {
enum class CarUpgradeCondition_A;
enum class PlayerUpgradeType;
}  // namespace Enums

/// Upgrades of the car, the player and the vault, and what they add to the income.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<> OnUpgradeQuestCompleted;                           // spare
inline Event<CarUpgradeQuestType, int> PublishUpgradeQuestLevel;  // which, its new level
inline Event<> OnVaultUnlocked;                                   // spare
inline Event<const VaultSettings*> OnVaultUpgraded;               // spare
inline Event<> OnVaultTypeUpgraded;                               // spare
inline Event<> OnPlayerUpgraded;
inline Event<PlayerUpgradeType> OnPlayerUpgradedWithType;
inline Event<> OnChestUpgraded;  // spare
inline Event<> OnUpgraded;
inline Event<CarUpgradeCondition_A> OnUpgradedWithType;
/// An upgrade of the car gives one of these on top. Whoever pays and shows it says so; else it is only paid.
inline Event<CarUpgradeCondition_A, RewardType, bool&> UpgradeMilestoneReached;

inline double ShiftButtonIncome = 0;     // spare
inline double OvertakeButtonIncome = 0;  // spare
inline double DriftButtonIncome = 0;     // spare
inline CarUpgradeCondition_A UpgradeType{};
inline int UpgradeAmount = 0;

PER_GAME_END

}  // namespace Managers::EventManager
