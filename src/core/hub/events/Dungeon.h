#pragma once
#include <vector>

#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

namespace InventorySystem {
class BaseInventoryItem;
}  // namespace InventorySystem
namespace Scriptables {
struct DungeonRewardData;
}  // namespace Scriptables
namespace UI::Dungeon {
enum class GivenRewardType;
}  // namespace UI::Dungeon

/// The dungeon, a timed mode of its own.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<> BuildDungeon;
inline Event<> ExitDungeon;
inline Event<> DungeonLevelCompleted;
inline Event<> DungeonLevelStarted;
inline Event<const std::vector<const InventorySystem::BaseInventoryItem*>&, UI::Dungeon::GivenRewardType>
    OpenDungeonRewards;
inline Event<> ChangeDungeonMaxLevel;
inline Event<> NextDungeonLevel;

/// Gives the player what a level pays, and tells what it was.
inline Provider<std::vector<const InventorySystem::BaseInventoryItem*>(const Scriptables::DungeonRewardData&)>
    OpenDungeonChest;
inline Provider<float()> GetRemainingDungeonDuration;  // seconds

inline bool DungeonModeActive = false;
inline bool CompletedLastDungeonLevel = false;

PER_GAME_END

/// By its switch, the parameter "AutoBot". In the dungeon the player drives all the same.
inline bool DoesAutopilotDrive(bool isOn) { return isOn && !DungeonModeActive; }

}  // namespace Managers::EventManager
