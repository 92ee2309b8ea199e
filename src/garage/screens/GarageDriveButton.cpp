#include "garage/screens/GarageDriveButton.h"

#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICarModificationLoader.h"
#include "core/vocabulary/Screens.h"
#include "garage/screens/GarageDoor.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;

namespace UI::Customization {

REGISTER(GarageDriveButton_B)

/// Whether another stands in the garage, where the player has looked at it.
bool GarageDriveButton_B::IsCarAway() const {
    const SceneObject* car = carContext->Car;
    const auto* looks = car ? car->GetComponentInChildren<Interfaces::ICarModificationLoader>(true) : nullptr;
    return !looks || looks->GetLevelData() != currentLevel->GetCurrentLevelData();
}

void GarageDriveButton_B::OnButtonClicked() {
    const bool wasChanged = currentLevel->SettedCurrentLevelData() || Hub::LeavedCustomerGarage;
    const bool isAnother = currentLevel->LastPlayedLevelData() != currentLevel->GetCurrentLevelData();
    if (wasChanged && (isAnother || IsCarAway())) {
        Hub::StartIdleWithNewCar();
    } else {
        GarageDoor::BackToTheRoad();
        if (wasChanged) {
            Hub::GameStarted = true;
            Hub::RestartIdleWithSameCar();
        }
    }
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
        currentLevel->TakeNotedCar();
        driveButton->OnButtonClicked();
    }

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
};
REGISTER(GarageLeaveButton)

}  // namespace UI::Customization
