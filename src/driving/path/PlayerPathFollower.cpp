/*
 * Runs the player's frame in two parts. The first passes on the throttle, drives the car, and then
 * moves its target points, the camera and the traffic, so that they follow the car's step of this
 * frame. The late part updates the car's sideways place and then puts car and camera on the road.
 * Both do nothing unless the car is driving and exists. Changes of throttle and autopilot come
 * back as events, which report the speed at release and restart the autopilot's counts.
 */
#include "driving/path/PlayerPathFollower.h"

#include <DeveloperBuild.h>

#include <algorithm>

#include "core/hub/DebugAction.h"
#include "core/hub/events/Driving.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Tutorials.h"
#include "driving/DriftUtils.h"
#include "driving/ICarContext.h"
#include "driving/camera/CameraController.h"
#include "driving/path/CameraPathFollower.h"
#include "driving/traffic/DummyNpcController.h"
#include "driving/traffic/ITrafficSettingsProvider.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;

namespace Mechanic::Path {

REGISTER(PlayerPathFollower)

PlayerPathFollower::PlayerPathFollower() : CarPathFollower(true) {}

// The frame. Nothing on the road moves by itself: what is not in these two lists stands still. The car's
// engine and gears step between them.

void PlayerPathFollower::OnFrame() {
    if (!IsDriving() || !carContext->Car) return;
    HandOverThrottle();
    Drive();
    // At least 1 in the divisor keeps a target speed of zero from dividing by zero; 90 of 120 km/h
    // gives 0.75.
    speedNormalization->SetValue(speed->Value() / std::max(targetSpeed->Value(), 1.0f));
    CountEventDistance();
    carContext->TargetPathFollower->Tick();
    carContext->SpeedTargetPathFollower->Tick();
    cameraContext->CameraController->Tick();
    trafficSettings->PathUpdate();
    dummyNpcController->PathUpdate();
    cameraContext->CameraPathFollower->FollowPlayer();
    LogAutopilot();
}

void PlayerPathFollower::OnLateFrame() {
    if (!IsDriving() || !carContext->Car) return;
    Hub::UpdatePlayerPath();  // to the side, and the turn that belongs to it
    // Comes after the sideways update, which would otherwise show a frame late, and before the
    // camera aims.
    SplineManualUpdate();
    Hub::PlayerOffsetUpdated();  // the camera aims
    cameraContext->CameraPathFollower->SplineManualUpdate();
}

void PlayerPathFollower::HandOverThrottle() {
    // Fingers, autopilot, stamina and races only ask for the throttle. It changes here, at one place of the
    // frame.
    const bool request = releaseInputRequest->Value();
    if (request != carThrottleInput->Value()) carThrottleInput->SetValue(request);
}

bool PlayerPathFollower::IsMilestoneEvent() const {
    return currentEvent->GetCurrentEventType() == EventTypes::Milestone;
}

void PlayerPathFollower::CountEventDistance() {
    const bool isOver = currentEvent->GetEventRemainingTime() <= TimeSpan();  // but not claimed yet
    if (!IsMilestoneEvent() || isOver || !featureData->IsFeatureUnlocked(FeatureType::Events)) return;
    raceEventDistanceTravelled->Add(_speedMetersPerSecond * Clock::Delta());
}

void PlayerPathFollower::LogAutopilot() {
    if (!autoBot->Value()) return;
    // Driving below idle speed counts as nothing, not as a loss. 100 km/h with an idle speed of 60
    // gives 40 * 0.277, about 11.1 m/s.
    const float excess = std::max(speed->Value() - _idleSpeed, 0.0f) * metersPerSecond;
    _autoDriftExcessMetersAccum += excess * Clock::Delta();
    const float interval = gameSettings->GetPlayerFieldOfView() +
                           1.75f * Drift::DriftUtils::CalculateDistanceFromSpeed(targetSpeed->Value());
    // One frame may fill several intervals: 130 m at an interval of 50 writes two lines and
    // carries 30 over. The first line takes all the overtakes, the second shows 0.
    while (_autoDriftExcessMetersAccum >= interval) {
        Log::Info("[AutoDrift] ✅ +{:.0f} m → overtakes={}", interval, _autoDriftOvertakeWindowCount);
        _autoDriftOvertakeWindowCount = 0;
        _autoDriftExcessMetersAccum -= interval;
    }
}

void PlayerPathFollower::OnEnabled() {
    PathFollower::OnEnabled();
    Listen(Hub::SetInitialPlayerLane, &PlayerPathFollower::OnInitialLane);
    Listen(Hub::OnOvertake, &PlayerPathFollower::OnOvertake);
    Listen(carThrottleInput->OnValueChanged, &PlayerPathFollower::OnThrottle);
    Listen(autoBot->OnValueChanged, &PlayerPathFollower::OnAutopilot);
    if (DEVELOPER_BUILD)
        Listen(DebugAction("Add Distance To Miltestone Event", "EVENT", Key('u'), HotkeyModifier::Shift),
               [this] {
                   if (IsMilestoneEvent()) raceEventDistanceTravelled->Add(10000);
               });
}

void PlayerPathFollower::Initialize() {
    constexpr double start = 1000;  // metres along the road
    PathFollower::Initialize();
    // Needs the controller that the base call fetches. A road shorter than this wraps it: 800 m
    // gives 200 and one more lap.
    SetAbsolutePosition(start);
}

void PlayerPathFollower::OnInitialLane(LaneType lane) {
    // The lane may come before StartGame, and SetLanePosition needs the controller. StartGame then
    // initializes again and puts the car back at its start.
    if (!_initialized) Initialize();
    SetLanePosition(lane);
    SplineManualUpdate();  // it shows before the game starts
}

void PlayerPathFollower::OnThrottle(bool held) {
    if (!held) Hub::UpdateCarSpeedOnMouseUp(speed->Value());
}

void PlayerPathFollower::OnAutopilot(bool on) {
    if (!on) return;
    // What was left when the autopilot was switched off is dropped here, so that a new run counts
    // from zero.
    _autoDriftExcessMetersAccum = 0;
    _autoDriftOvertakeWindowCount = 0;
}

void PlayerPathFollower::OnOvertake(Traffic::TrafficSlot* /*slot*/) {
    if (autoBot->Value()) _autoDriftOvertakeWindowCount++;
}

}  // namespace Mechanic::Path
