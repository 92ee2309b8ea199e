#pragma once
#include <functional>
#include <string>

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

/// Name, action, category. It takes the place of what the category has under that name.
inline Event<const std::string&, const std::function<void()>&, const std::string&>
    AddOrUpdateMethodToDebugConsole;
inline Event<> InitializeTestMode;
inline Event<TestUpgradeTypes, double> PublishTestUpgradeCost;
inline Event<TestUpgradeTypes> ApplyTestUpgrade;
inline Event<> OpenDebugConsole;
inline Event<> SessionStarted;  // of this start of the program
// Row, perk, whether it loses a level.
inline Event<TestPerkItem*, PerkSystem::PerkItem*, bool> PerkTestItemSelected;
inline Event<> UnlockAllCars;
inline Event<> UnlockAllCards;

inline bool PerkTestModeRemoveState = false;

PER_GAME_END

}  // namespace Managers::EventManager
