#pragma once
#include <vector>

#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

class RectTransform;
class SceneObject;
enum class ChestContentType;
enum class ChestType;
class ChestDropInfoParent;

namespace ChestSystem {
struct CustomizationCardData;
}  // namespace ChestSystem
namespace InventorySystem {
enum class ChestDropType;
enum class ChestType;
}  // namespace InventorySystem

/// Chests with car parts.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<> OnChestRewardGranted;
inline Event<ChestType> OnChestAdded;
inline Event<const std::vector<ChestSystem::CustomizationCardData>&> OnChestOpened;
inline Event<ChestType> OnChestOpeningCompleted;
// Where the cards are, and what they hold.
inline Event<const std::vector<RectTransform*>&, ChestContentType> OnChestClaimed;
inline Event<ChestContentType> OnClaimAnimationCompleted;
inline Event<> DoubleChestTriggerAnimationCompleted;
inline Event<> DoubleStateChangedAnimationCompleted;
inline Event<> ChestQueueFinished;
inline Event<> ShowChestOffer;
inline Event<> ChestPreOpenPanelClosed;           // spare
inline Event<ChestType, bool> ChestFlyCompleted;  // which, whether it was the last
inline Event<> ChestCountChanged;                 // spare
inline Event<ChestDropInfoParent*> ChestInfoClicked;
inline Event<SceneObject*> DropChest;  // spare

inline Provider<bool(InventorySystem::ChestType, InventorySystem::ChestDropType)>
    GetDriverChestManipulationStatus;
inline Provider<bool(ChestType)> GetCustomizationChestManipulationStatus;
inline Provider<bool()> IsFirstChestOpened;  // spare
inline Provider<int()> StackChestCount;      // spare

inline bool ChestOfferPopUpStatus = false;   // spare
inline bool ChestOpenedPopUpStatus = false;  // spare

PER_GAME_END

/// Whether the player has ever opened a chest with car parts.
bool FirstChestOpened();
void SetFirstChestOpened(bool opened);

}  // namespace Managers::EventManager
