#include "driving/input/CarThrottleInput.h"

#include <DeveloperBuild.h>

#include <algorithm>

#include "core/hub/DebugAction.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Tuning.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Offers.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/ui/Ui.h"

namespace Hub = Managers::EventManager;

namespace Mechanic::Input {

REGISTER(CarThrottleInput)

void CarThrottleInput::OnCreated() {
    Listen(Hub::StopAllCars, &CarThrottleInput::LetGo);  // also asleep, while a race has a scene of its own
}

void CarThrottleInput::OnEnabled() {
    Listen(Hub::PauseGame, &CarThrottleInput::OnPause);
    Listen(Hub::ResumeGame, &CarThrottleInput::OnPlay);
    Listen(Hub::StartGame, &CarThrottleInput::OnPlay);
    Listen(Hub::RaceLaunched, &CarThrottleInput::OnPlay);
    Listen(Hub::RewardedOfferCounterExpired, &CarThrottleInput::OnOfferExpired);
    Listen(inputBlock->OnValueChanged, &CarThrottleInput::OnBlock);
    if (DEVELOPER_BUILD) ListenToDevelopers();
}

void CarThrottleInput::ListenToDevelopers() {
    const auto add = [this](const char* name, Key key, auto action) {
        Listen(DebugAction(name, "CAR & TRAFFIC", key, HotkeyModifier::Shift), action);
    };
    add("Add NPC To Traffic", Key('f'), [] { Hub::AddNpcToTraffic(); });
    add("Calculate Reachable Speed", Key('t'), [] { Hub::CalculateReachableSpeed(); });
    add("Release Input True", Key('a'), [this] { releaseInputRequest->SetValue(true); });
    add("Release Input False", Key('s'), [this] { releaseInputRequest->SetValue(false); });
    add("Change Auto Drive State", Key::Back, [this] {
        autoDrive->SetValue(!autoDrive->Value());  // the throttle holds by itself, until the next touch
        if (autoDrive->Value()) releaseInputRequest->SetValue(true);
    });
}

bool CarThrottleInput::IsDriving() const {
    if (!Hub::GameStarted || !_inputAvailable || inputBlock->Value()) return false;
    if (raceActive->Value()) return Hub::RaceLaunch;
    return !Hub::DoesAutopilotDrive(autoBot->Value());
}

std::set<int> CarThrottleInput::FindFingersOnRoad() const {
    std::set<int> found;
    for (const Touch& finger : ::Input::Presses()) {
        if (finger.phase >= TouchPhase::Ended) continue;
        const bool isNew = finger.phase == TouchPhase::Began;
        if (isNew ? !Ui::Front(finger.position) : _fingers.contains(finger.id)) found.insert(finger.id);
    }
    return found;
}

void CarThrottleInput::OnFrame() {
    // Also while he can't drive: a finger may wait for a race's start.
    const std::set<int> before = std::exchange(_fingers, FindFingersOnRoad());
    const bool isNew = !std::ranges::includes(before, _fingers);
    _isWaiting = IsDriving() && !_fingers.empty() && (isNew || _isWaiting);
    if (!IsDriving()) return;
    // Also from a button: the autopilot that it turned off may have left the throttle on.
    const bool isLifted = std::ranges::any_of(
        ::Input::Presses(), [](const Touch& finger) { return finger.phase >= TouchPhase::Ended; });
    if (_isWaiting && !Hub::ApplyingTuning) {
        _isWaiting = false;
        Hold(true);
    } else if (isLifted && _fingers.empty()) {
        Hold(false);
    }
}

void CarThrottleInput::Hold(bool held) {
    releaseInputRequest->SetValue(held);
    autoDrive->SetValue(false);
}

void CarThrottleInput::LetGo() {
    carThrottleInput->SetValue(false);
    releaseInputRequest->SetValue(false);
}

void CarThrottleInput::OnPause() {
    LetGo();  // else a finger that is lifted during the pause would hold on afterwards
    _inputAvailable = false;
}

/// A finger that waits drives off, also one that came down while the road was still covered.
void CarThrottleInput::OnPlay() {
    for (const Touch& finger : ::Input::Presses())
        if (!Ui::Front(finger.position)) _fingers.insert(finger.id);
    _inputAvailable = _isWaiting = true;
}

void CarThrottleInput::OnOfferExpired(OfferType offer) {
    if (offer == OfferType::F1) carThrottleInput->SetValue(false);
}

void CarThrottleInput::OnBlock(bool blocked) {
    if (!blocked) releaseInputRequest->SetValue(false);
}

}  // namespace Mechanic::Input
