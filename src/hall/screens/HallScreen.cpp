#include <fmt/format.h>

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Hall.h"
#include "hall/HallDoor.h"
#include "hall/walking/CharacterControllers.h"
#include "hall/world/ArcadeGarageCarPoint.h"
#include "platform/data/Registry.h"
#include "platform/objects/World.h"
#include "platform/time/Clock.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Joystick.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Ui.h"

namespace Hub = Managers::EventManager;

/// The player walks through the hall. The button for a car shows while he stands beside it.
class HallScreen final : public Component {
public:
    Ref<QXButton> carButton, roadButton;
    FIELDS(carButton, roadButton)

private:
    void OnCreated() override {  // he also comes and goes while another screen shows
        Listen(Hub::ActivateDriveButton, &HallScreen::OfferCar);
        Listen(Hub::DeactivateDriveButton, [this] { carButton->Object().SetActive(false); });
    }
    void OnEnabled() override {
        Listen(carButton->onClick, &HallScreen::ChooseCar);
        Listen(roadButton->onClick, [this] { hallDoor->GoBack(); });
    }
    void OfferCar(const LevelData* level, int levelID) {
        _level = level;
        carButton->Object().SetActive(true);
        carButton->Need<Label>().SetText(fmt::format("CAR {}", levelID));
    }
    void ChooseCar() {
        for (ArcadeGarageCarPoint* point : World::FindAll<ArcadeGarageCarPoint>())
            if (point->LevelData == _level) return point->Select();
    }

    Inject<HallDoor> hallDoor{this};
    Ref<const LevelData> _level;  // of the car beside which he stands
};
REGISTER(HallScreen)

/// Stands beside the stick that steers the driver, and hands over to the hall what only taps it.
class WalkingStick final : public Component, public PressHandler, public ClickHandler {
    void OnFrame() override {
        if (!Hub::JoystickInputState()) return Hub::OnJoystickMoved({0, 0});  // he stands still
        const glm::vec2 direction = Need<Joystick>().Direction();
        Hub::OnJoystickMoved(direction);
        Hub::SetAreaInfoDisplayVisibility(direction == glm::vec2(0));  // he has time to read
    }
    void OnDisabled() override {
        Hub::OnJoystickMoved({0, 0});
        Hub::SetAreaInfoDisplayVisibility(false);  // beside a car they would lie under its buttons
    }

    void OnPointerDown(const PointerEvent& event) override {
        _pressedAt = Clock::UnscaledTime();
        _panel = nullptr;
        for (SceneObject* object : Ui::Raycast(event.position))
            if (!_panel && RectTransform::Of(*object)->GetCanvas()->IsInWorld()) _panel = object;
        if (auto* pressed = Panel<PressHandler>()) pressed->OnPointerDown(event);
    }
    void OnPointerUp(const PointerEvent& event) override {
        if (auto* pressed = Panel<PressHandler>()) pressed->OnPointerUp(event);
    }
    void OnPointerClick(const PointerEvent& event) override {
        constexpr double longestTap = 0.3;
        if (event.isDragging || Clock::UnscaledTime() - _pressedAt > longestTap) return;
        if (auto* tapped = Panel<ClickHandler>()) return tapped->OnPointerClick(event);
        if (auto* driver = World::Find<ClickCharacterController>()) driver->OnPointerClick(event);
    }
    template <class Handler>
    Handler* Panel() const {
        return _panel ? _panel->GetComponentInParent<Handler>() : nullptr;
    }

    Ref<SceneObject> _panel;  // in the hall, under the thumb
    double _pressedAt = 0;
};
REGISTER(WalkingStick)
