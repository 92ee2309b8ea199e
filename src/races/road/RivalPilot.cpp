/*
 * Drives the rival by two things only: a throttle that is down or up, and the Power of his car.
 * The start of a race sets that power from the race's difficulty and the car rating. Updates of
 * his progress run Brain, which starts him off and changes the power when the cars drift apart or
 * meet again. Updates of his stamina run StaminaUpdated, which ends his rests. RivalStamina moves
 * the gauge and reads Power when the throttle is updated, so the power has to be set before the
 * throttle. A second component draws the stamina as a coloured bar.
 */
#include <algorithm>
#include <cmath>

#include "core/data/tables/rows/Races.h"
#include "core/hub/events/Races.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "driving/ICarContext.h"
#include "driving/ICarParameterProvider.h"
#include "driving/path/PathFollower.h"
#include "platform/data/Registry.h"
#include "platform/math/Normalize.h"
#include "platform/motion/Gradient.h"
#include "platform/motion/Tween.h"
#include "platform/random/Random.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Image.h"

// A race against a rival on the main road. As long as the settings send such races to a scene of their own,
// nobody meets this rival.

namespace Hub = Managers::EventManager;

namespace Race::Rival {

/// Drives the rival's car by its throttle. It is as strong as the race is hard, and waits or hurries when the
/// cars lose each other.
class RivalPilot final : public Component {
    void OnEnabled() override {
        rivalThrottleInput->SetValue(false);
        _isFar = _hasBegun = _raceReady = false;
        Listen(Hub::RaceStarted, &RivalPilot::RaceStarted);
        Listen(rivalRaceProgress->OnValueUpdated, &RivalPilot::Brain);
        Listen(rivalStamina->OnValueUpdated, &RivalPilot::StaminaUpdated);
    }

    void RaceStarted(float /*distance*/) {
        rivalStamina->SetValue(0);
        _isFar = _hasBegun = _raceReady = false;
        const RaceRivalData* race = rivalFunnel->GetAvailableFunnelData();
        // Above zero, the race is harder than the car is rated. Without race data the difficulty
        // counts as 0.
        const int lead = (race ? race->RaceDifficulty : 0) - levelSettings->GetCarRating();
        const float clamped = std::clamp(static_cast<float>(lead), -60.0f, 60.0f);
        const float extra = Normalize(std::abs(clamped), 0, 20, 0.3f, 1) * 0.1f;
        // A lead of 20 gives 1.1 + 0.1 = 1.2, and one of -20 gives about 0.933 - 0.1 = 0.833. As
        // `extra` is never below 0.03, the power jumps between equal and harder: 0.97 for a lead
        // of 0, about 1.04 for 1.
        _levelPower = lead >= 1 ? Normalize(clamped, 0, 60, 1, 1.3f) + extra
                                : Normalize(clamped, -60, 0, 0.8f, 1) - extra;
        SetPower(_levelPower);
        rivalThrottleInput->SetValue(false);
    }

    // Started once in a race, by way of _hasBegun. The random wait comes before the look at
    // RaceLaunch, so it holds the rival back only if the launch comes before that wait is over.
    Task<> Begin() {
        co_await Seconds(random->Range(0.33f, 1.0f));
        co_await Until([] { return Hub::RaceLaunch; });
        _raceReady = true;
        rivalThrottleInput->SetValue(true);
    }

    /// In each frame of the race.
    void Brain() {
        if (!std::exchange(_hasBegun, true)) Begin().Forget();
        if (!_raceReady) return;
        constexpr float far = 50;  // metres
        // Positive while the player is ahead.
        const auto lead = static_cast<float>(player->PathFollower->GetTotalDistanceTravelled() -
                                             rival->PathFollower->GetTotalDistanceTravelled());
        // More than 100 metres ahead, he lets go at each update, even if StaminaUpdated has
        // pressed in the meantime.
        if (lead < -2 * far) rivalThrottleInput->SetValue(false);
        // "Far" begins beyond 50 metres, but ends only less than 12 behind the player or 10 ahead
        // of him, so the power doesn't flicker around a single border. When he is 51 metres behind
        // he gets 1.25, and at 30 he still has it.
        if (std::abs(lead) > far && !_isFar) {
            _isFar = true;
            SetPower(lead > 0 ? 1.25f : 0.92f);
            // The press lasts longest from an empty gauge, so he starts the chase with a full one
            // ahead of him.
            if (lead > 0) rivalStamina->SetValue(0);
            PressAgain();
        } else if (_isFar && lead > 0 && lead < 12) {
            _isFar = false;
            SetPower(_levelPower);
            rivalThrottleInput->SetValue(false);
            // Having caught up he takes a long rest: the next press waits until the stamina is
            // down to a tenth.
            _pressesAt = 0.1f;
            rivalStamina->SetValue(0.97f);
        } else if (_isFar && lead < 0 && lead > -10) {
            _isFar = false;
            SetPower(_levelPower);
            PressAgain();
        }
    }
    // Lets go and presses, because RivalStamina begins a new turn of the gauge, with the present
    // power and stamina, when the throttle is updated.
    void PressAgain() {
        rivalThrottleInput->SetValue(false);
        rivalThrottleInput->SetValue(true);
    }
    void SetPower(float power) const { Need<Mechanic::Car::ICarParameterProvider>().Power = power; }

    void StaminaUpdated() {
        if (!_raceReady) return;
        // With a _pressesAt of 0.5, he rests while the gauge falls from full to half, and then
        // presses again.
        if (rivalStamina->Value() <= _pressesAt && !rivalThrottleInput->Value())
            rivalThrottleInput->SetValue(true);
        // Close to the top, with the throttle still down, the end of the coming rest is drawn.
        // Each update from 0.99 on draws again, and the last draw counts. The range of a strong
        // rival lies higher, so his rests tend to be shorter.
        if (rivalStamina->Value() < 0.99f || !rivalThrottleInput->Value()) return;
        const bool isStrong = Need<Mechanic::Car::ICarParameterProvider>().Power >= 1;
        _pressesAt = isStrong ? random->Range(0.33f, 0.75f) : random->Range(0.15f, 0.6f);
    }

    Inject<Mechanic::Car::ICarContext> player{this, "Player"}, rival{this, "Rival"};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    Inject<GenericParameter<float>> rivalRaceProgress{this, "RivalRaceProgress"};
    Inject<GenericParameter<float>> rivalStamina{this, "RivalStamina"};
    Inject<GenericParameter<bool>> rivalThrottleInput{this, "RivalThrottleInput"};
    Inject<Random> random{this};

    float _levelPower = 1;
    float _pressesAt = 0.1f;  // of his stamina
    bool _isFar = false, _hasBegun = false, _raceReady = false;
};
REGISTER(RivalPilot)

class RivalStaminaUIIndicator final : public Component {
public:
    Ref<Image> staminaFiller;
    Gradient gradientColor;
    FIELDS(staminaFiller, gradientColor)

private:
    void OnEnabled() override {
        if (gameSettings->RaceMechanicsWithoutStamina()) return Object().Parent()->SetActive(false);
        // Reached only in races with stamina, as the others hide the whole parent. One value sets
        // both the length and the colour.
        Listen(rivalStamina->OnValueUpdated, [this] {
            staminaFiller->SetFillAmount(rivalStamina->Value());
            staminaFiller->SetColour(gradientColor.At(rivalStamina->Value()));
        });
    }
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<GenericParameter<float>> rivalStamina{this, "RivalStamina"};
};
REGISTER(RivalStaminaUIIndicator)  // spare

}  // namespace Race::Rival
