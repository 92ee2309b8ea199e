#include "garage/screens/GarageDriveButton.h"

#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Worlds.h"
#include "garage/screens/GarageDoor.h"
#include "platform/data/Registry.h"

namespace EventManager = Managers::EventManager;

namespace UI::Customization {

REGISTER(GarageDriveButton_B)

void GarageDriveButton_B::OnButtonClicked() {
    const bool wasChanged = currentLevel->SettedCurrentLevelData() || EventManager::LeavedCustomerGarage;
    if (wasChanged && currentLevel->LastPlayedLevelData() != currentLevel->GetCurrentLevelData()) {
        EventManager::StartIdleWithNewCar();
    } else {
        GarageDoor::BackToTheRoad();
        if (wasChanged) {
            EventManager::GameStarted = true;
            EventManager::RestartIdleWithSameCar();
        }
    }
    currentLevel->SetSettedCurrentLevelData(false);
    EventManager::LeavedCustomerGarage = false;
    if (!EventManager::WeekendEventLoaded) carID->SetValue(levelId->Value());
}

}  // namespace UI::Customization
