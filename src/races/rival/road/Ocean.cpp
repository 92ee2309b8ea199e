/*
 * Lays copies of one tile in a row along z once the roads exist, from 0 to beyond the finish. They
 * are children of this object, so SetHeight moves them together.
 */
#include "races/rival/road/Ocean.h"

#include "core/hub/RaceEventManager.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "races/rival/flow/Lanes.h"

namespace RaceMechanics::Scripts::Roads {

REGISTER(Ocean)

void Ocean::SetHeight(float height) const {
    const glm::vec3 at = Place().Position();
    Place().SetPosition({at.x, height, at.z});
}

void Ocean::OnStarted() { Fill().Forget(); }

Task<> Ocean::Fill() {
    constexpr float length = 500, depth = -11.8f;  // metres
    co_await Until([] { return Managers::EventManager::RoadsCreated; });
    const auto* finish = World::Find<Finishlane>(true);
    if (!finish) co_return;
    const float end = finish->Place().Position().z + length;
    // A finish at z = 1200 puts the end at 1700, so tiles lie at 0, 500, 1000 and 1500.
    for (float z = 0; z < end; z += length) {
        Copy(tile->Root(), &Object()).transform.SetLocalPosition({0, depth, z});
    }
}

}  // namespace RaceMechanics::Scripts::Roads
