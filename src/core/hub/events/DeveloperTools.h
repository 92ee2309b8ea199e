#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

enum class TestUpgradeTypes;
class TestPerkItem;

namespace PerkSystem {
struct PerkItem;
}  // namespace PerkSystem

/// Tools of developers.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<> InitializeTestMode;
inline Event<TestUpgradeTypes, double> PublishTestUpgradeCost;
inline Event<TestUpgradeTypes> ApplyTestUpgrade;
inline Event<> OpenDebugConsole;
inline Event<> SessionStarted;  // of this start of the program
// Row, perk, whether it loses a level.
inline Event<TestPerkItem*, PerkSystem::PerkItem*, bool> PerkTestItemSelected;  // spare
inline Event<> UnlockAllCars;
inline Event<> UnlockAllCards;

inline bool PerkTestModeRemoveState = false;  // spare

PER_GAME_END

}  // namespace Managers::EventManager
