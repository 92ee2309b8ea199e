#pragma once
#include "platform/data/OrderedMap.h"
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

struct LevelData;
struct RaceRivalData;
class ClanCarCard;
class ClanCarCardUIItemASimple;

namespace CollectionBook {
enum class CollectionEntryPoint;
}  // namespace CollectionBook
namespace InventorySystem {
enum class ChestType;
}  // namespace InventorySystem

/// Races, and the collection book of rival cars.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<float> RaceStarted;  // metres to go
inline Event<> RaceLaunched;
inline Event<> CompleteSelectedCarOneRace;
inline Event<> NewCollectionBookCarUnlocked;
inline Event<const LevelData*> SetCurrentLevelDataForRace;  // spare
inline Event<> OnRacePopupScreenClosed;                     // spare
inline Event<> RivalRaceCompleted;
inline Event<> RivalRaceBossCompleted;
inline Event<float> MoneyRaceHighscoreBeaten;  // the new one
inline Event<> MoneyRaceCompleted;
inline Event<> TimeAgainstCompleted;
inline Event<> EnterRivalRace;
inline Event<> RivalRaceNotBuilt;  // the player is about to be back on the road
/// A car that is complete opens its races in the collection book. Told again and again while it is
/// current.
inline Event<CollectionBook::CollectionEntryPoint, int> UnlockCollectionLevel;

inline Provider<ClanCarCard*()> GetSelectedCarCard;
inline Provider<int()> GetCarRating;
inline Provider<ClanCarCardUIItemASimple*()> GetAvailableRaceCard;

inline bool LoadCustomerGarageAfterRivalRace = false;
inline bool RaceStart = false;  // spare
inline bool RaceLaunch = false;
inline const RaceRivalData* CollectionBookCurrentRivalRaceData = nullptr;
inline CollectionBook::CollectionEntryPoint CollectionBookCurrentEntryPoint{};
inline int CollectionBookCurrentLevelId = 0;
inline const LevelData* CachedLevelData = nullptr;
inline bool LoadIdleWithTransitionAfterRace = false;  // spare
extern OrderedMap<InventorySystem::ChestType, int> RaceDriverChestRewards;
inline bool IsAnyRacePanelActive = false;
inline bool HighlightAfterRivalRace = false;  // spare
inline bool ComingBackFromRivalRace = false;  // spare

PER_GAME_END

}  // namespace Managers::EventManager
