/*
 * Sets the top speed of the rival's car in each frame: a base speed plus a random extra, times one
 * factor for the way left to the finish and one for the gap to the player. Setup follows the
 * creation of the player's car and picks the settings by comparing the race's difficulty with the
 * car's rating. Until then _currentOpponentSettings is null and OnFrame does nothing.
 */
#include "races/rival/opponent/AIActor.h"

#include <algorithm>

#include "core/data/tables/rows/Races.h"
#include "core/hub/RaceEventManager.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/objects/World.h"
#include "platform/random/Random.h"
#include "platform/time/Clock.h"
#include "races/rival/car/CarController.h"
#include "races/rival/car/CarInputs.h"
#include "races/rival/collisions/CarCollisionBase.h"
#include "races/rival/flow/Lanes.h"
#include "races/road/RivalStamina.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Car::Actors {

REGISTER(AIActor)

void AIActor::OnEnabled() { Listen(RaceHub::PlayerCarCreated, &AIActor::Initialize); }

void AIActor::Initialize() { Tween::After(0.1f).Of(this).OnComplete(this, &AIActor::InitializeWithDelay); }

void AIActor::InitializeWithDelay() {
    const auto* player = World::Find<Input::PlayerCarInput>();
    const auto* finishline = World::Find<Finishlane>();
    _controller = GetComponent<CarController>();
    if (!player || !finishline || !_controller) return;  // he drives as fast as the player's car can
    _player = player->GetComponent<CarController>();
    _finishline = &finishline->Object();
    _collision = Object().GetComponentInChildren<CarCollisionBase>();
    _mapLength = RaceHub::GetTrackLength();
    // Must come before the base speed and the stamina, which both read the chosen settings.
    SetOpponentSettings();
    // A player's car that reaches 200 km/h and a multiplier of 0.9 give a base of 180.
    _baseForwardSpeed = _player->GetMaxForwardSpeed() * _currentOpponentSettings->forwardSpeedMultiplier;
    if (auto* stamina = GetComponent<Race::Rival::RivalStamina>())
        stamina->SetStaminaFillSpeedMultiplier(_currentOpponentSettings->staminaFillSpeedMultiplier,
                                               _currentOpponentSettings->releaseSpeedDivider);
}

void AIActor::SetOpponentSettings() {
    const auto* race = rivalFunnel->GetAvailableFunnelData();
    const int rating = levelSettings->GetCarRating();
    const int asked = race ? race->RaceDifficulty : rating;
    // Without funnel data the asked value is the rating itself, which gives 1. Against a rating of
    // 320, a difficulty of 300 gives 0 and one of 350 gives 2.
    const size_t strength = asked < rating ? 0 : asked == rating ? 1 : 2;
    // A short list is cut to its last entry, so a single one serves every race. The list must not
    // be empty, or at() throws.
    _currentOpponentSettings = &opponentSettings.at(std::min(strength, opponentSettings.size() - 1));
}

void AIActor::OnFrame() {
    if (!_currentOpponentSettings || !_controller->RaceStarted || !_player) return;
    Roll();
    const glm::vec3 place = Place().Position();
    const float ahead = place.z - _player->Place().Position().z;
    const float toFinish = glm::distance(place, _finishline->transform.Position());
    _controller->SetMaxForwardSpeed(CalculateDistanceToFinishMultiplier(toFinish) *
                                    CalculateDistanceToPlayerMultiplier(ahead) * _rolledBaseForwardSpeed);
}

// The timer begins at 0, so the first frame of the race draws at once. A base of 180 and a draw of
// 6 then hold 186 until the drawn seconds have run out.
void AIActor::Roll() {
    if (_rollTimer > 0) {
        _rollTimer -= Clock::Delta();
        return;
    }
    const auto draw = [this](glm::vec2 range) { return random->Range(range.x, range.y); };
    _rolledBaseForwardSpeed = _baseForwardSpeed + draw(_currentOpponentSettings->rollMinMax);
    _rollTimer = draw(_currentOpponentSettings->rollTimerMinMax);
}

// Takes metres along z, negative while the rival trails. With the default limit of 25, 30 is
// FarAhead, 10 and -10 are Beside, -30 is Behind and -50 is FarBehind. The values of the enum are
// indices into the multipliers, so its order must match theirs.
float AIActor::CalculateDistanceToPlayerMultiplier(float ahead) {
    enum Place { FarAhead, Behind, FarBehind, Beside } place = Beside;
    if (ahead > 0 && ahead > maxDistanceToPlayer) place = FarAhead;
    if (ahead < -20 && ahead > -40) place = Behind;
    if (ahead < -40) place = FarBehind;
    // Who is behind pushes through whatever is in his way.
    if (_collision) _collision->DontCrash = place == Behind || place == FarBehind;
    return _currentOpponentSettings->distanceToPlayerMultipliers.at(place);
}

// On a track of 1000 m, 200 m left takes entry 0, 300 m entry 1 and 900 m entry 3. A distance
// longer than the track also ends at entry 3, so the list needs four entries.
float AIActor::CalculateDistanceToFinishMultiplier(float distance) const {
    const auto& multipliers = _currentOpponentSettings->distanceToFinishlineMultipliers;
    for (int quarters = 1; quarters < 4; quarters++) {
        if (distance <= _mapLength * 0.25f * static_cast<float>(quarters))
            return multipliers.at(quarters - 1);
    }
    return multipliers.at(3);
}

}  // namespace RaceMechanics::Scripts::Car::Actors
