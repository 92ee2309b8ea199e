/*
 * Ends a visit to the garage, with the car on show or with the one noted on entry. OnButtonClicked
 * decides between a start with a new car, a restart with the same one and a plain return.
 */
#include "garage/screens/GarageDriveButton.h"

#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Worlds.h"
#include "core/vocabulary/Screens.h"
#include "garage/screens/GarageDoor.h"
#include "garage/world/StandingCar.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;

namespace UI::Customization {

REGISTER(GarageDriveButton_B)

void GarageDriveButton_B::OnButtonClicked() {
    const bool wasChanged = currentLevel->SettedCurrentLevelData() || Hub::LeavedCustomerGarage;
    const LevelData* level = currentLevel->GetCurrentLevelData();
    // Who leaves with the car with which he came may have another one standing there, to look at.
    const bool isAnother =
        currentLevel->LastPlayedLevelData() != level || StandingCar::LevelOf(carContext->Car) != level;
    // Say level 5 was played and is current again: if the car standing there is of level 6, a new
    // car is started. If it is of level 5 too, the game restarts with it after a change, and
    // otherwise just goes on.
    if (wasChanged && isAnother) {
        Hub::StartIdleWithNewCar();
    } else {
        GarageDoor::BackToTheRoad();
        if (wasChanged) {
            Hub::GameStarted = true;
            Hub::RestartIdleWithSameCar();
        }
    }
    // Both flags have served the choice above and are cleared for the next visit.
    currentLevel->SetSettedCurrentLevelData(false);
    Hub::LeavedCustomerGarage = false;
    if (!Hub::WeekendEventLoaded) carID->SetValue(currentLevel->GetMainCarID());
}

/// Leaves the garage as the player came, whichever car is shown.
class GarageLeaveButton final : public Component {
public:
    Ref<GarageDriveButton_B> driveButton;
    FIELDS(driveButton)

private:
    void OnEnabled() override { Listen(Need<Button>().onClick, &GarageLeaveButton::Leave); }
    void OnFrame() override {
        if (Input::KeyDown(Key::Back) && Hub::RecentPopupScreen == ScreenType::None) Leave();
    }
    void Leave() {
        // Has to come first, since OnButtonClicked reads the current level to choose the way out.
        currentLevel->TakeNotedCar();
        driveButton->OnButtonClicked();
    }

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
};
REGISTER(GarageLeaveButton)

}  // namespace UI::Customization
