#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

class CameraView;
struct LevelData;

inline namespace Enums {
enum class CarType;
enum class CustomizationType;
enum class GameWorld;
enum class LevelMode;
}  // namespace Enums

/// Garages, their cars, and the orders that fill them.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<> GarageButtonNotificationChanged;
inline Event<> OnGarageOpened;
inline Event<> OnGarageOpenedForNewDivision;
inline Event<> NewGarageUnlockedYet;
inline Event<> OnGarageClosed;
inline Event<CustomizationType> OnGarageTabButtonClicked;
inline Event<> OnGarageButtonClicked;  // spare
inline Event<> OnOrderMapOpened;
inline Event<> OnOrderMapClosed;
inline Event<> ActivateOrderMapAcceptButton;
inline Event<> GarageFrontOpened;
inline Event<> GarageFrontClosed;  // spare
inline Event<> ActivateTruckAnimation;
inline Event<const LevelData*> NewCarSelected;
inline Event<int> NewCarSelectedID;  // level id
inline Event<const LevelData*> CarDeselected;
inline Event<> CheckGarageWelcomeReward;                  // spare
inline Event<const LevelData*, int> ActivateDriveButton;  // car, level id
inline Event<> DeactivateDriveButton;
inline Event<> ShowDriveButton;             // spare
inline Event<bool> SetDriveButtonActivity;  // spare
inline Event<bool> SetDriveInfoMessageActivity;
inline Event<> NewGarageUnlocked;
inline Event<> NewCarUnlocked;
inline Event<> ChangeToNextCar;
inline Event<> ChangeToPreviousCar;
inline Event<const LevelData*> ChangeCarTo;
inline Event<> ChangeCarToUnlock;
inline Event<> CreateNewPlayerCarToUnlock;
inline Event<> CanUnlockCurrentCar;  // spare
inline Event<> CustomerGarageChangeCarToUnlock;
inline Event<> CurrentCarUnlocked;

inline Provider<CameraView*()> GetGarageMainCamera;  // spare; that of the hall

inline bool IsGarageOpened = false;
inline bool DeliverCarsOpened = false;
inline bool IsNewDivisonsFirstLevelSet = false;  // spare
inline bool GarageScreenOpenedForUnlock = false;
inline bool CustomerGarageOpenedForUnlock = false;
inline bool LeavedCustomerGarage = false;
inline bool OrderMapOpenedForInspect = false;
inline bool StartOrderOpened = false;
inline bool TruckArrived = false;
inline bool CarUnlockedYet = false;           // spare
inline bool IsGarageTutorialRunning = false;  // spare
inline bool GarageOpenedForUnlock = false;
inline bool GiveLevelRewards = false;

PER_GAME_END

/// Remembers for good that a garage tab has announced something new.
void NotifyTab(CustomizationType tab, int levelId, CarType car, LevelMode mode, int customerGarageId);
bool IsTabNotifiedOnce(CustomizationType tab, int levelId, CarType car, LevelMode mode, int customerGarageId);
/// Remembers for good that the garage button has announced something new.
void NotifyGarageButton(int levelId, GameWorld world);
/// This car of a weekend begins anew: nothing in its garage is new.
void QuietWeekendGarage(int levelId, CarType car);

}  // namespace Managers::EventManager
