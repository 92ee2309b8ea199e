/*
 * Shows the garages as points on a map and, for a new order, flies a plane from the customer's
 * point to the home point. The map has two uses, told apart by Hub::OrderMapOpenedForInspect:
 * opened by the button it is just looked at, without plane or camera movement, and closing it
 * resumes the game. Otherwise MapController sends the plane off, and the end of the flight
 * activates the accept button. The points are numbered from 1, while their list is indexed from 0.
 */
#include <DeveloperBuild.h>

#include <algorithm>

#include "core/data/levels/CustomerInfo.h"
#include "core/hub/DebugAction.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Pause.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerDataProvider.h"
#include "core/screens/UIScreen.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/text/NumberFormat.h"
#include "platform/time/Clock.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace UI::ProjectSystem {

/// Opens the map of orders to look at. Meanwhile the game waits.
class OrderMapOpenButton final : public Component {
public:
    Ref<QXButton> button;
    Ref<Screens::UIScreen> orderMap;
    FIELDS(button, orderMap)

private:
    void OnEnabled() override {
        Listen(button->onClick, &OrderMapOpenButton::ButtonClickAction);
        Listen(Hub::OnOrderMapClosed, &OrderMapOpenButton::OnOrderMapClosed);
    }
    void ButtonClickAction() {
        // Set before the map is shown, because MapController::Initialize reads it when the map
        // opens and would otherwise send a plane.
        Hub::OrderMapOpenedForInspect = true;
        Hub::PauseGame();
        orderMap->Show();
    }
    void OnOrderMapClosed() {
        // Reads and clears the flag in one step. A map that was opened for a new order finds it
        // false here, and neither the hiding nor the resuming below is done for it.
        if (!std::exchange(Hub::OrderMapOpenedForInspect, false)) return;
        orderMap->Hide(false);
        Hub::ResumeGame();
    }
};
REGISTER(OrderMapOpenButton)

}  // namespace UI::ProjectSystem

namespace OrderMap {

/// A garage on the map: still locked, done, or the one at which the player is.
class StatePoint final : public Component {
public:
    Ref<SceneObject> lockedIcon, unlockedIcon, currentStateIcon;
    Ref<Label> stateIDText;
    Ref<Image> customerIcon;
    FIELDS(lockedIcon, unlockedIcon, currentStateIcon, stateIDText, customerIcon)

    void SetCurrentState() {
        Show(currentStateIcon);
        // Without a customer the icon keeps the sprite it had.
        if (const CustomerInfo* customer = customerData->GetCustomerData())
            customerIcon->SetSprite(customer->CustomerSprite);
    }
    void SetLockState(bool locked) { Show(locked ? lockedIcon : unlockedIcon); }
    /// For those who lay out the map.
    void SetStateID(int id) {
        stateIDText->SetText(ToText(id));
        stateIDText->Object().SetActive(true);
        Object().name = "State " + ToText(id);
    }

private:
    // The numbers are hidden at the start; SetStateID turns one on again when it is wanted.
    void OnStarted() override { stateIDText->Object().SetActive(false); }
    // Compares by identity, so whichever icon was on before, just the given one is left.
    void Show(const SceneObject* icon) {
        for (const Ref<SceneObject> each : {lockedIcon.Get(), unlockedIcon.Get(), currentStateIcon.Get()})
            each->SetActive(each == icon);
    }

    Inject<Interfaces::ICustomerDataProvider> customerData{this};
};
REGISTER(StatePoint)

/// Brings the new order home.
class PlaneController final : public Component {
public:
    float speed = 5;  // units/s
    Ease moveEase = Ease::Linear;
    FIELDS(speed, moveEase)

    void Initialize(const SceneObject& from) {
        Tween::KillAll(this);
        Place().SetLocalScale(glm::vec3(0));
        Place().SetPosition(from.transform.Position());
    }
    // A distance of 20 at speed 5 takes 4 s: the plane grows for 0.2 s, flies until 4.2 s and has
    // shrunk away at 4.4 s, when the accept button comes on. Speed must be above 0. Initialize has
    // to run before the tweens are made, for it kills those of this object.
    void Move(const SceneObject& from, const SceneObject& to) {
        const glm::vec3 target = to.transform.Position();
        const float duration = glm::distance(from.transform.Position(), target) / speed;
        Initialize(from);
        Tween::Scale(this, 1, 0.2f);
        Tween::Position(this, target, duration).Delay(0.2f).Ease(moveEase);
        Tween::Scale(this, 0, 0.2f).Delay(0.2f + duration).OnComplete(this, [] {
            Hub::ActivateOrderMapAcceptButton();
        });
    }
};
REGISTER(PlaneController)

/// The garages and their customers. With a new order a plane flies from its customer to the home point.
class MapController final : public Component {
public:
    std::vector<Ref<StatePoint>> statePoints;  // that of garage 1 first
    Ref<PlaneController> planeController;
    Ref<SceneObject> homePoint;
    FIELDS(statePoints, planeController, homePoint)

private:
    void OnEnabled() override {
        Listen(Hub::OnOrderMapOpened, &MapController::Initialize);
        if (DEVELOPER_BUILD)
            Listen(DebugAction("Number the Garages", "ORDER MAP"), &MapController::SetStateIDTexts);
    }
    void SetStateIDTexts() {
        for (size_t i = 0; i < statePoints.size(); i++) statePoints[i]->SetStateID(static_cast<int>(i) + 1);
    }
    // In garage 3 the point at index 2 is the current one, indexes 0 and 1 are unlocked, and from
    // index 3 on they are locked. With garage 0 every point is locked; with a number beyond the
    // list every point is unlocked and none is current.
    void Initialize() {
        const int garage = currentLevel->GetCurrentGarageID();
        const int count = static_cast<int>(statePoints.size());
        for (int i = 0; i < count; i++) {
            if (i + 1 == garage)
                statePoints[i]->SetCurrentState();
            else
                statePoints[i]->SetLockState(i >= garage);
        }
        if (Hub::OrderMapOpenedForInspect || garage < 1 || count == 0) return;
        // An order from beyond the map comes from its last garage.
        planeController->Move(statePoints[std::min(garage, count) - 1]->Object(), *homePoint);
    }

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
};
REGISTER(MapController)

/// Follows the plane from side to side.
class MapCameraController final : public Component {
public:
    Ref<SceneObject> target;
    float lerpSpeed = 2;
    float minX = 0, maxX = 0;
    FIELDS(target, lerpSpeed, minX, maxX)

private:
    void OnFrame() override {
        if (Hub::OrderMapOpenedForInspect) return;
        glm::vec3 position = Place().Position();
        // std::clamp needs its lower bound not to exceed the upper one. If maxX is set below minX,
        // the camera simply stays with minX.
        const float wanted = std::clamp(target->transform.Position().x, minX, std::max(minX, maxX));
        // Covers a share of the gap per frame: at lerpSpeed 2 a frame of 0.1 s closes 20% of it.
        // The limit of 1 keeps a very long frame from carrying the camera past its goal.
        position.x += (wanted - position.x) * std::clamp(lerpSpeed * Clock::Delta(), 0.0f, 1.0f);
        Place().SetPosition(position);
    }
};
REGISTER(MapCameraController)  // spare

}  // namespace OrderMap
