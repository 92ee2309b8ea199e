/*
 * Links the pieces of a road to their neighbours and puts a jump trigger wherever two of them meet
 * at different heights. Join hands each piece the one before and the one after it, and Initialize
 * works out the step between them. The list must already be in road order, and joining the same
 * pieces again would add further triggers.
 */
#include "races/rival/road/Road.h"

#include "core/hub/RaceEventManager.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/objects/Copy.h"
#include "races/rival/collisions/CarJumpTrigger.h"

namespace RaceMechanics::Scripts::Roads {

REGISTER(Road)

void Road::Initialize(Road* previousRoad, Road* nextRoad) {
    _previousRoad = previousRoad;
    _nextRoad = nextRoad;
    if (!previousRoad || !jumpTrigger) return;
    const float height = Place().Position().y, before = previousRoad->Place().Position().y;
    // The heights are compared exactly, so even a tiny difference gets a trigger.
    if (height == before) return;
    const bool isUp = before < height;
    SceneObject& trigger = Copy(jumpTrigger->Root());
    trigger.SetParent(&Object());
    // The trigger goes to a point of the previous piece: from height 0 to 3, isUp is true and
    // UpPoint is taken.
    trigger.transform.SetPosition(
        (isUp ? previousRoad->UpPoint : previousRoad->DownPoint)->transform.Position());
    Ref(trigger.GetComponentInChildren<Car::CarJumpTrigger>(true))->Initialize(height, isUp);
}

void Road::Join(const std::vector<Ref<Road>>& roads) {
    for (size_t i = 0; i < roads.size(); i++) {
        roads[i]->Initialize(i > 0 ? roads[i - 1].Get() : nullptr,
                             i + 1 < roads.size() ? roads[i + 1].Get() : nullptr);
    }
}

/// Where a road without an end gets its next piece.
class RoadEndHandler final : public Component, public Car::Interfaces::IInteractable {
    void OnStarted() override {
        if (raceMode->Value() == RaceMode::Rivalry) Object().SetActive(false);
    }
    void Interact(Car::CarCollisionBase& /*collision*/) override {
        Managers::EventManager::UpdateRoadsOrder();
    }
    Inject<GenericParameter<::RaceMode>> raceMode{this, "RaceMode"};
};
REGISTER(RoadEndHandler)  // spare

}  // namespace RaceMechanics::Scripts::Roads
