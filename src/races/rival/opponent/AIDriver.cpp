/*
 * Looks along the lanes and ahead of the car in each frame, and changes lanes when one of the
 * car's own rays hits something or the road has been free for idleModeTimer seconds. GetCleanLane
 * picks the target, MoveHorizontal glides the car there and calls ResetDrift at the end, and Steer
 * meanwhile fills the input that turns the body. While _cleanLane is set no other target is
 * chosen.
 */
#include "races/rival/opponent/AIDriver.h"

#include <algorithm>
#include <cmath>

#include "core/hub/RaceEventManager.h"
#include "platform/data/Registry.h"
#include "platform/physics/Physics.h"
#include "platform/random/Random.h"
#include "platform/time/Clock.h"
#include "races/rival/car/CarController.h"
#include "races/rival/collisions/CarAnimationController.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Car::Actors {

REGISTER(AIDriver)

int AIRaycastGroup::Hits() const {
    return static_cast<int>(std::ranges::count(rayGroup, true, &AIRaycast::Hitting));
}

// Clearing _cleanLane is what lets ChangeLane pick its next target, so a change that is broken off
// has to come through here too.
void AIDriver::ResetDrift() {
    _cleanLane = nullptr;
    InputVector.x = 0;
    Touching = false;
}

void AIDriver::OnStarted() {
    _carController = GetComponent<CarController>();
    _idleTimer = idleModeTimer;
    for (auto& lane : rays) {
        for (auto& ray : lane.rayGroup) ray.RayDistance = laneDetectionDistance;
    }
    for (auto& ray : carRays) {
        // Rays that look where their origin looks keep the distance they were given.
        if (!ray.LocalForward) ray.RayDistance = carDetectionDistance;
    }
}

void AIDriver::OnFrame() {
    const CarController& car = *_carController;
    // _carPoint is null until Initialize is called, and Steer reads it without a check.
    if (!_carPoint || !car.RaceStarted || car.RaceFinished || car.IsCrashed || RaceHub::StopCarMovement)
        return;
    if (car.HittingRacer) return;  // who is pushed begins nothing new
    // The lanes stay where they are while the car moves aside.
    const glm::vec3 at = rayHolder->transform.Position();
    rayHolder->transform.SetPosition({0, at.y, at.z});
    if (animator && animator->Jumping) {
        InputVector.x = 0;
        Touching = false;
        return;
    }
    Look();
    // The timer is refilled in each frame of a change, so the wait for the next idle change counts
    // from the last of them.
    if (Hit() || _idleModeActivated) {
        ChangeLane();
        _idleTimer = idleModeTimer;
    } else if ((_idleTimer -= Clock::Delta()) <= 0) {
        _idleModeActivated = true;
    }
}

// What he sees.

void AIDriver::Look() {
    constexpr glm::vec3 alongRoad(0, 0, 1);
    for (auto& lane : rays) {
        for (auto& ray : lane.rayGroup) ray.Hitting = Ray(*ray.RayOrigin, alongRoad, ray.RayDistance);
    }
    for (auto& ray : carRays) {
        const glm::vec3 ahead = ray.LocalForward ? ray.RayOrigin->transform.Forward() : alongRoad;
        ray.Hitting = Ray(*ray.RayOrigin, ahead, ray.RayDistance);
    }
}

bool AIDriver::Ray(const SceneObject& origin, glm::vec3 direction, float distance) const {
    return Physics::CastRay(origin.transform.Position(), direction, distance, hitLayer).has_value();
}

bool AIDriver::Hit() const { return std::ranges::any_of(carRays, &AIRaycast::Hitting); }

// Where he goes.

void AIDriver::ChangeLane() {
    if (!_cleanLane) {
        _cleanLane = GetCleanLane();
        if (_cleanLane) {
            const float lane = _cleanLane->transform.Position().x;
            // The car stops on the side it comes from: from x = 0 towards a lane at 3 it glides to
            // 2.05.
            const float beside = Place().Position().x < lane ? -stopsShort : stopsShort;
            _carController->MoveHorizontal(lane + beside, [this] { ResetDrift(); });
        }
    }
    // Something ahead during an idle change drops the target. If it is still there in the next
    // frame, a new lane is picked because of the hit.
    if (_idleModeActivated && Hit()) {
        _idleModeActivated = false;
        ResetDrift();
    }
    if (_cleanLane) Steer();
}

/// The body turns into the lane that the car glides to.
void AIDriver::Steer() {
    constexpr float near = 0.5f, metresOfFullInput = 20, inputPerSecond = 15;
    const float away = _cleanLane->transform.Position().x - _carPoint->transform.Position().x;
    if (std::abs(away) <= near) {
        _idleModeActivated = false;
        return;
    }
    const float most = inputPerSecond * Clock::Delta();
    // At 60 frames a second the limit is 0.25. A lane 3 m away gives 0.15, while one 8 m away
    // would give 0.4 and is cut to 0.25.
    InputVector.x = std::clamp(away / metresOfFullInput, -most, most);
    Touching = true;
}

SceneObject* AIDriver::GetCleanLane() {
    // The search for the smallest count needs at least one lane to point at.
    if (rays.empty()) return nullptr;
    const int lanes = static_cast<int>(rays.size());
    const int fewest = std::ranges::min_element(rays, {}, &AIRaycastGroup::Hits)->Hits();
    _candidates.clear();
    // Before the first pick no lane is known as his own, so all that share the lowest count are
    // open to him.
    if (_lastLaneIndex < 0) {
        for (int lane = 0; lane < lanes; lane++) {
            if (rays[lane].Hits() == fewest) _candidates.push_back(lane);
        }
    } else {
        // He crosses no lane that is taken.
        for (const int step : {1, -1}) {
            // Walks outwards from the last lane and stops at the first one with a hit. From lane 1
            // of four, with lane 3 taken, the candidates are 2 and 0; the last lane itself is not
            // among them.
            for (int lane = _lastLaneIndex + step; lane >= 0 && lane < lanes && !rays[lane].Hits();
                 lane += step)
                _candidates.push_back(lane);
        }
    }
    if (!_candidates.empty()) return rays[_lastLaneIndex = random->Pick(_candidates)].Reference();

    // Reached when the lanes next to the last one are taken or don't exist. At least one lane has
    // the lowest count, so nearest is set after the loop.
    const AIRaycastGroup* nearest = nullptr;
    const auto away = [this](const AIRaycastGroup& lane) {
        return glm::distance(lane.Reference()->transform.Position(), Place().Position());
    };
    for (const auto& lane : rays) {
        if (lane.Hits() == fewest && (!nearest || away(lane) < away(*nearest))) nearest = &lane;
    }
    return nearest->Reference();
}

}  // namespace RaceMechanics::Scripts::Car::Actors
