/*
 * Turns what the providers say can be unlocked into a state of the garage screen, and a tap on the
 * matching button into the unlock itself. UpdateUnlockState picks the state, and UnlockCar later
 * records the car, refreshes the screen through Initialize and drives off. The main garages can
 * also lead to a new garage: one flag lets a single change run at a time, and the level data is
 * switched only after the cover has closed. Customers' garages and event garages keep the same
 * course but signal and count the unlock in their own ways.
 */
#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/vocabulary/Customization.h"
#include "core/vocabulary/Screens.h"
#include "garage/CarUnlocks.h"
#include "garage/screens/GarageDoor.h"
#include "garage/screens/GarageScreenController.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;

namespace UI::Customization {

/// The main garages: eight cars each, and the way from one garage to the next.
class GarageScreenController_B final : public GarageCarScreen {
public:
    Ref<QXButton> garageUnlockButton, customerGarageUnlockButton;
    Ref<Label> garageNameText;
    FIELDS_AFTER(GarageCarScreen, garageUnlockButton, customerGarageUnlockButton, garageNameText)

    void Initialize() override {
        GarageCarScreen::Initialize();
        const int garage = currentLevel->GetCurrentGarageID();
        garageNameText->SetText(fmt::format("Garage {}", garage));
        // Here the number of the garage serves as the tier of the league; customers' garages have
        // to work theirs out from the level.
        ShowLeague(garage);
    }

private:
    void OnEnabled() override {
        GarageCarScreen::OnEnabled();
        Listen(garageUnlockButton->onClick, [this] { Change(&GarageScreenController_B::ReloadGarage); });
        Listen(customerGarageUnlockButton->onClick,
               [this] { Change(&GarageScreenController_B::UnlockCustomerGarage); });
        Listen(Hub::OnScreenChanged, [this](ScreenType screen) {
            if (screen == ScreenType::Delivery) SetState("Delivery");  // until the customer has gone
        });
    }
    void UpdateUnlockState() override;
    Task<> UnlockCar() override;

    /// To another garage, behind a cover.
    void Change(Task<> (GarageScreenController_B::*toGarage)()) {
        // The flag is raised in the same step that tests it, so a second tap on either garage
        // button does nothing until EnterGarage lowers it.
        if (!std::exchange(_isChanging, true)) (this->*toGarage)().Forget();
    }
    Task<> ReloadGarage();
    Task<> UnlockCustomerGarage();
    void EnterGarage();

    bool _isChanging = false;
};
REGISTER(GarageScreenController_B)

void GarageScreenController_B::UpdateUnlockState() {
    // The order is a ranking, since each later SetState replaces the state before it: the garages
    // below win over both car offers.
    OfferNextCar(Hub::ChangeCarToUnlock);
    OfferCurrentCar();
    const std::pair<bool, const char*> garages[] = {
        {currentLevel->CanUnlockNextGarage(), "NewGarage"},
        {customerGarageData->CanUnlockCustomerGarage(), "CustomerGarage"}};
    // The loop doesn't stop at the first hit. If both garages can be unlocked, "NewGarage" is set
    // first and "CustomerGarage" stays.
    for (const auto& [canUnlock, state] : garages) {
        if (!canUnlock) continue;
        SetState(state);
        Hub::OnGarageTabButtonClicked(CustomizationType::BodyPaint);
    }
}

Task<> GarageScreenController_B::UnlockCar() {
    currentLevel->UnlockCurrentLevel();
    // The state on screen tells which offer was accepted, so it is read before Initialize sets the
    // screen up again. "NextLevel" reports the current car as unlocked; any other state asks for a
    // new player car.
    if (garageUIStateApplier->CurrentState == "NextLevel") {
        Hub::CurrentCarUnlocked();
    } else {
        Hub::CreateNewPlayerCarToUnlock();
    }
    PromiseLevelRewards();
    EndUnlocking();
    // Runs a second time within the same visit, so whatever Initialize does must bear repeating.
    Initialize();
    // Read after UnlockCurrentLevel, so that analytics get the ID that holds after the unlock.
    carID->SetValue(currentLevel->GetMainCarID());
    CountCarUnlock(*carUnlockCount);
    Hub::ChangeScreen(ScreenType::None);
    co_await DriveAway();
}

void GarageScreenController_B::EnterGarage() {
    Hub::LoadParameterAssets();
    // Both flags are settled before NewGarageUnlockedYet is called, so its listeners already find
    // the garage open and a further change is possible again.
    Hub::IsGarageOpened = true;
    _isChanging = false;
    Hub::NewGarageUnlockedYet();
}

Task<> GarageScreenController_B::ReloadGarage() {
    SetState("None");
    // Everything that changes the level waits for this, so the player doesn't see the garage being
    // swapped.
    co_await GarageDoor::LeaveCovered(Lifetime());
    // Makes the first level of the next garage the current one and passes the old level along. The
    // unlock below therefore counts for the new garage; called earlier, it would hit the old
    // level. The next garage must exist, because its level data is dereferenced without a test.
    currentLevel->SetCurrentLevelData(*currentLevel->GetNextGaragesFirstLevelData(),
                                      currentLevel->GetCurrentLevelData());
    currentLevel->UnlockCurrentLevel();
    carID->SetValue(currentLevel->GetMainCarID());
    CountCarUnlock(*carUnlockCount);
    PromiseLevelRewards();
    EnterGarage();
    co_await DriveAway();
}

/// The screen of customers' garages drives on from here.
Task<> GarageScreenController_B::UnlockCustomerGarage() {
    co_await GarageDoor::LeaveCovered(Lifetime());
    OpenCustomerGarage(*customerGarageData, *levelRewards, *carUnlockCount);
    EnterGarage();
}

/// Customers' garages: one car after the other, for ever.
class GarageScreenController_Customer final : public GarageCarScreen {
public:
    void Initialize() override {
        GarageCarScreen::Initialize();
        // The flag is taken and cleared in one go. UnlockCar calls Initialize again, and a flag
        // still raised would start a second drive beside its own.
        if (std::exchange(Hub::CustomerGarageOpenedForUnlock, false)) DriveAway().Forget();
        constexpr int carsPerLeague = 8, firstLeague = 4, lastLeague = 6;
        // Levels count from 1, hence the subtraction: levels 1 to 8 give league 4, 9 to 16 give 5
        // and 17 to 24 give 6. Level 25 would give 7, which the cap below turns back into 6.
        const int league = (customerGarageData->GetCustomerGarageLevelID() - 1) / carsPerLeague + firstLeague;
        ShowLeague(std::min(league, lastLeague));
    }

private:
    void UpdateUnlockState() override { OfferNextCar(Hub::CustomerGarageChangeCarToUnlock); }
    Task<> UnlockCar() override {
        Hub::CurrentCarUnlocked();  // the level was raised when the car came
        SetState("None");
        EndUnlocking();
        PromiseLevelRewards();
        Initialize();
        Hub::ChangeScreen(ScreenType::None);
        CountCarUnlock(*carUnlockCount);
        co_await DriveAway();
    }
};
REGISTER(GarageScreenController_Customer)

/// The garage of a live event.
class GarageScreenController_Event final : public GarageCarScreen {
    void UpdateUnlockState() override {
        OfferNextCar(Hub::ChangeCarToUnlock);
        OfferCurrentCar();
    }
    bool ShowsItems(const std::string& state) const override {
        // Items also stay open to choice while the current car is on offer, which the base allows
        // in "None" only.
        return GarageCarScreen::ShowsItems(state) || state == "CurrentLevel";
    }
    Task<> UnlockCar() override {
        currentLevel->UnlockCurrentLevel();
        if (garageUIStateApplier->CurrentState == "NextLevel") {
            Hub::CurrentCarUnlocked();
        } else {
            Hub::CreateNewPlayerCarToUnlock();
        }
        EndUnlocking();
        Initialize();
        // Events report the level ID as the car, where the main garages report the main car ID.
        carID->SetValue(currentLevel->GetCurrentLevelID());
        PipwhistleAPI::TrackEvent("carUnl");
        Hub::ChangeScreen(ScreenType::None);
        co_await DriveAway();
    }
};
REGISTER(GarageScreenController_Event)

}  // namespace UI::Customization
