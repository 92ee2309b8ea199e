#include "garage/screens/GarageDriveButton.h"

#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Worlds.h"
#include "core/vocabulary/Screens.h"
#include "garage/screens/GarageDoor.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;

namespace UI::Customization {

REGISTER(GarageDriveButton_B)

void GarageDriveButton_B::OnButtonClicked() {
    const bool wasChanged = currentLevel->SettedCurrentLevelData() || Hub::LeavedCustomerGarage;
    if (wasChanged && currentLevel->LastPlayedLevelData() != currentLevel->GetCurrentLevelData()) {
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

/// Leaves the garage, also while a locked car is shown: then with the last one that the player drove.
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
        if (currentLevel->IsCurrentLevelLocked()) {
            const int own =
                Hub::WeekendEventLoaded ? currentEventCarId->Value() : lastSelectedActiveCarID->Value();
            Hub::ChangeCarTo(currentLevel->GetLevelDataByID(own));
        }
        // Another car may be on its way, which comes first.
        if (!currentLevel->IsCurrentLevelLocked()) driveButton->OnButtonClicked();
    }

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<GenericParameter<int>> lastSelectedActiveCarID{this, "LastSelectedActiveCarID"};
    Inject<GenericParameter<int>> currentEventCarId{this, "CurrentEventCarId"};
};
REGISTER(GarageLeaveButton)

}  // namespace UI::Customization
