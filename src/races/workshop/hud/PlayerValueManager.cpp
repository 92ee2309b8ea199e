/*
 * Gives the numbers typed into a panel to the player's car controller on each frame, whether the
 * panel is visible or not. The button shows or hides the panel, and time stands still while it is
 * open. `_pause` is both the hold on time and the mark that the panel is open, so `Show` changes
 * the two together.
 */
#include <DeveloperBuild.h>

#include <optional>

#include "core/hub/RaceEventManager.h"
#include "platform/data/Registry.h"
#include "platform/objects/World.h"
#include "platform/text/Parse.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/InputField.h"
#include "races/rival/car/CarController.h"
#include "races/rival/car/CarInputs.h"
#include "races/rival/scene/Pause.h"

namespace RaceMechanics::Scripts::UI {

/// For developers: tunes how the player's race car feels while he drives it. What is empty stays as it is.
class PlayerValueManager final : public Component {
public:
    // Eleven numbers, handed to `SetValues` by position; a new field has to keep its place in that
    // call.
    Ref<InputField> horizontalSpeed, horizontalLerpSpeed;
    Ref<InputField> minRotateSpeed, maxRotateSpeed, returnMinRotateSpeed, returnMaxRotateSpeed,
        returnSpeedLerp;
    Ref<InputField> rotationAcceleration, rotationLerpSpeed;
    Ref<InputField> forwardSpeed, forwardAcceleration;
    Ref<CanvasGroup> canvasGroup;
    Ref<Button> showOrHideButton;
    FIELDS(horizontalSpeed, horizontalLerpSpeed, minRotateSpeed, maxRotateSpeed, returnMinRotateSpeed,
           returnMaxRotateSpeed, returnSpeedLerp, rotationAcceleration, rotationLerpSpeed, forwardSpeed,
           forwardAcceleration, canvasGroup, showOrHideButton)

private:
    void OnCreated() override {
        // Other builds switch the whole object off as soon as it is created.
        if (!DEVELOPER_BUILD) Object().SetActive(false);
    }
    void OnEnabled() override {
        Listen(showOrHideButton->onClick, &PlayerValueManager::ShowOrHide);
        // A change of screen closes the panel, which also lets time run again.
        Listen(Managers::EventManager::OnChangeScreen, [this] { Show(false); });
        Show(false);
    }
    // If the panel is disabled while open, the hold on time has to go with it, or the game would
    // stay frozen.
    void OnDisabled() override { _pause.reset(); }
    void OnStarted() override {
        // Looked up once. Without a player car `_cc` stays null and the frame step does nothing.
        const auto* player = World::Find<Car::Input::PlayerCarInput>();
        _cc = player ? player->GetComponent<Car::CarController>() : nullptr;
    }

    void ShowOrHide() { Show(!_pause); }
    void Show(bool show) {
        canvasGroup->Show(show);
        if (show) {
            _pause.emplace(0);
        } else {
            _pause.reset();
        }
    }

    void OnFrame() override {
        // Empty or unreadable text is passed on as 0.
        const auto value = [](const InputField& field) { return Parse<float>(field.Text()).value_or(0); };
        if (_cc)
            _cc->SetValues(value(*horizontalSpeed), value(*horizontalLerpSpeed), value(*minRotateSpeed),
                           value(*maxRotateSpeed), value(*returnMinRotateSpeed), value(*returnMaxRotateSpeed),
                           value(*returnSpeedLerp), value(*rotationAcceleration), value(*rotationLerpSpeed),
                           value(*forwardSpeed), value(*forwardAcceleration));
    }

    Ref<Car::CarController> _cc;
    std::optional<SlowTime> _pause;
};
REGISTER(PlayerValueManager)

}  // namespace RaceMechanics::Scripts::UI
