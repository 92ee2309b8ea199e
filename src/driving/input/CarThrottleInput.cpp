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

void CarThrottleInput::OnEnabled() {
    Listen(Hub::PauseGame, &CarThrottleInput::OnPause);
    Listen(Hub::ResumeGame, &CarThrottleInput::OnPlay);
    Listen(Hub::StartGame, &CarThrottleInput::OnPlay);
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
    return Hub::DungeonModeActive || !autoBot->Value();
}

void CarThrottleInput::OnFrame() {
    if (!IsDriving()) return;
    // The other thumb may be busy with a button.
    const auto& fingers = ::Input::Presses();
    const auto driving = std::ranges::find_if(fingers, [this](const Touch& finger) {
        return finger.id == _finger && finger.phase != TouchPhase::Began;
    });
    const bool isKnown = driving != fingers.end();
    const bool isLifted = isKnown ? driving->phase >= TouchPhase::Ended : ::Input::MouseUp();
    if (isLifted || (!isKnown && !carThrottleInput->Value())) {
        const auto next = std::ranges::find_if(fingers, [](const Touch& finger) {
            return finger.phase == TouchPhase::Began && !Ui::Front(finger.position);
        });
        _isNewFinger = next != fingers.end();
        _finger = _isNewFinger ? std::optional(next->id) : std::nullopt;
    }
    // While the tuning camera travels, he waits.
    const bool pressed = !Hub::ApplyingTuning && std::exchange(_isNewFinger, false);
    if (pressed && !carThrottleInput->Value()) {
        releaseInputRequest->SetValue(true);
        autoDrive->SetValue(false);
    } else if (!pressed && isLifted && carThrottleInput->Value()) {
        releaseInputRequest->SetValue(false);
        autoDrive->SetValue(false);
    }
}

void CarThrottleInput::OnPause() {
    carThrottleInput->SetValue(false);
    releaseInputRequest->SetValue(
        false);  // else a finger that is lifted during the pause would hold on afterwards
    _inputAvailable = false;
}

void CarThrottleInput::OnOfferExpired(OfferType offer) {
    if (offer == OfferType::F1) carThrottleInput->SetValue(false);
}

void CarThrottleInput::OnBlock(bool blocked) {
    if (!blocked) releaseInputRequest->SetValue(false);
}

}  // namespace Mechanic::Input
