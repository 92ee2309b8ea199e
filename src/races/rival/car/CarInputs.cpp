/*
 * Copies the steering of a finger or of an AIDriver into the shared input fields once per frame,
 * so that readers needn't know which of the two steers.
 */
#include "races/rival/car/CarInputs.h"

#include "platform/data/Registry.h"
#include "races/rival/opponent/AIDriver.h"
#include "races/rival/scene/InputManager.h"

namespace RaceMechanics::Scripts::Car::Input {

REGISTER(PlayerCarInput)
REGISTER(AICarInput)

void PlayerCarInput::OnFrame() {
    // Without an InputManager the values of the last frame stay.
    if (const auto* finger = Managers::InputManager::Instance())
        SetInputs(finger->InputVector.x, finger->InputVector.y, finger->TouchDown, finger->TouchUp,
                  finger->Touching);
}

void AICarInput::OnCreated() { _driver = GetComponent<Actors::AIDriver>(); }

void AICarInput::OnFrame() {
    if (_driver)
        SetInputs(_driver->InputVector.x, _driver->InputVector.y, _driver->TouchDown, _driver->TouchUp,
                  _driver->Touching);
}

}  // namespace RaceMechanics::Scripts::Car::Input
