/*
 * Before a rivalry race starts, this measures how far each car stands from the finish along z. In
 * each frame after that it turns the distance still left into the share of the way done, and
 * writes it to two shared parameters. Nothing is written until both the finish and the player's
 * car are found; without a rival only his parameter is left alone.
 */
#include <cmath>

#include "core/hub/RaceEventManager.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/objects/World.h"
#include "races/rival/car/CarInputs.h"
#include "races/rival/flow/Lanes.h"

namespace RaceMechanics::Scripts::UI {

/// Tells the screens how far the player and his rival have come.
class RaceProgressCalculator final : public Component {
    /// Somebody on his way to the finish.
    struct Racer {
        Ref<SceneObject> car;
        float way = 0;  // metres, when the race began

        float Progress(float finish) const {
            const float left = finish - car->transform.Position().z;
            // With a way of 400 m and 100 m left this gives 1 - 100 / 400 = 0.75. Past the finish
            // it stays at 1, and a way of 0 counts as done, which also avoids dividing by it.
            return left < 0 || way <= 0 ? 1 : 1 - left / way;
        }
    };

    void OnEnabled() override {
        Listen(Managers::EventManager::RacePreStarted, &RaceProgressCalculator::Initialize);
    }

    void Initialize() {
        if (raceMode->Value() != RaceMode::Rivalry) return;
        const auto* finish = World::Find<Finishlane>();
        // Must be set before the two searches below, because they measure their way from it.
        _finishLine = finish ? &finish->Object() : nullptr;
        _player = Find<Car::Input::PlayerCarInput>();
        _opponent = Find<Car::Input::AICarInput>();
    }

    template <class Input>
    Racer Find() const {
        const auto* input = World::Find<Input>();
        if (!input || !_finishLine) return {};
        const float way = _finishLine->transform.Position().z - input->Place().Position().z;
        return {&input->Object(), std::abs(way)};
    }

    void OnFrame() override {
        if (!_finishLine || !_player.car) return;
        const float finish = _finishLine->transform.Position().z;
        if (_opponent.car) rivalRaceProgress->SetValue(_opponent.Progress(finish));
        raceProgress->SetValue(_player.Progress(finish));
    }

    Inject<GenericParameter<::RaceMode>> raceMode{this, "RaceMode"};
    Inject<GenericParameter<float>> raceProgress{this, "RaceProgress"};
    Inject<GenericParameter<float>> rivalRaceProgress{this, "RivalRaceProgress"};

    Ref<SceneObject> _finishLine;
    Racer _player, _opponent;
};
REGISTER(RaceProgressCalculator)

}  // namespace RaceMechanics::Scripts::UI
