/*
 * Decides from saved progress and hub events when a customer comes: for the first order, for his
 * words about a car, for a new order or for the delivery. A start of the game either leads a new
 * player into the garage or starts OpenMap, a loop that waits until the player drives and then for
 * a free moment. The delivery hangs on screen changes instead. Ordered, Delivered and Waiting from
 * ServedCustomers are garage numbers, and comparing them keeps a finished talk from coming again.
 */
#include <algorithm>

#include "core/data/levels/LevelLists.h"
#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/hub/Cover.h"
#include "core/hub/FreeMoment.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "garage/screens/GarageDoor.h"
#include "orders/ServedCustomers.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

/// Each garage is the order of a customer. He takes his cars when the last one is done. The player tries the
/// first car of the next garage, and when he lets go of it, the map of orders finds who wants that one. A new
/// player meets his first customer before he drives.
class OrderChain final : public Component {
    void OnEnabled() override {
        Listen(Hub::StartGame, &OrderChain::OnStartGame);
        Listen(Hub::OnGarageOpened, [] {
            if (Hub::StartOrderOpened) Hub::ChangeScreen(ScreenType::Order);
        });
        Listen(Hub::OnScreenChanged, &OrderChain::OnScreenChanged);
    }

    void OnStartGame() {
        if (!gameLoopSettings->IsLaunchedBefore()) return MeetFirstCustomer().Forget();
        // Who played before there were customers owes them nothing.
        if (!ServedCustomers::Ordered()) ServedCustomers::SetOrdered(currentLevel->GetActiveGarageCount());
        // The words about the car belong to the road, not to another main screen or a weekend
        // event. When they can't come now, they stay due for a later start.
        const bool isOnRoad = Hub::RecentMainScreen == ScreenType::Idle && !Hub::WeekendEventLoaded;
        if (isOnRoad && ServedCustomers::HasWordsForCar()) Hub::ChangeScreen(ScreenType::CarComplete);
        _drive.Renew();
        OpenMap(_drive.Token()).Forget();
    }
    // Ends with the garage open; the listener to OnGarageOpened in OnEnabled then brings up the
    // order screen, provided StartOrderOpened is set.
    Task<> MeetFirstCustomer() {
        Hub::PauseGame();
        co_await CoverGame();
        co_await GarageDoor::EnterForOrder(&Hub::OnGarageOpened);
    }

    // In garage 3 with 2 ordered and 2 delivered, 3 > 2 and an order is due; once Ordered is 3 it
    // no longer is. The larger of the two counts, so a garage whose cars were already delivered is
    // not ordered again.
    bool IsOrderDue() const {
        return !Hub::WeekendEventLoaded &&
               currentLevel->GetCurrentGarageID() >
                   std::max(ServedCustomers::Ordered(), ServedCustomers::Delivered());
    }
    /// Once he has tried the new car.
    Task<> OpenMap(CancelToken token) {
        while (IsOrderDue()) {
            co_await Until([this] { return carThrottleInput->Value(); }, token);
            co_await FreeMomentIf([] { return !Hub::FormulaActive; }, token, Visitor::Expected);
            // Both waits can last long. An event may have been loaded or the order taken by now,
            // so the question is asked again before the game is paused.
            if (!IsOrderDue()) co_return;
            Hub::PauseGame();
            Hub::ChangeScreen(ScreenType::OrderMap);
        }
    }

    // Opening the delivery is itself a change of screen, but IsGarageDone answers false for
    // ScreenType::Delivery, so this does not call itself on and on.
    void OnScreenChanged(ScreenType screen) {
        if (IsGarageDone(screen) && ServedCustomers::Waiting(*currentLevel) > ServedCustomers::Delivered())
            Hub::ChangeScreen(ScreenType::Delivery);
    }
    bool IsGarageDone(ScreenType screen) const {
        if (screen == ScreenType::Garage)
            return currentLevel->CanUnlockNextGarage() || customerGarageData->CanUnlockCustomerGarage();
        if (screen != ScreenType::Hall || !gameLoopSettings->ArcadeGarageOpenedBefore()) return false;
        // The last level of the waiting garage: were there 5 levels to a garage, garage 3 would
        // end with level 15. An ID without a level counts as not done.
        const LevelData* last = levelDatabase->GetLevelDataByIDFromMainFunnel(
            ServedCustomers::Waiting(*currentLevel) * levelsPerGarage);
        return last && carModification->IsAllTuningCompleted(*last);
    }

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Scriptables::GameLoopSettingsSO> gameLoopSettings{this};
    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    CancelSource _drive;
};
REGISTER(OrderChain)
