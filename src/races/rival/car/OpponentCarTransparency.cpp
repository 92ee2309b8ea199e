/*
 * Fades an opponent's materials while it is close to the player's car, and brings them back when
 * it is farther off. Begin runs on RacePreStarted and gathers the model views and the player's
 * car; as long as it has found no such car, OnFrame does nothing. After that, each frame measures
 * the distance, moves one shared opacity towards its target and writes it to the material slots.
 */
#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <vector>

#include "core/hub/RaceEventManager.h"
#include "platform/data/Registry.h"
#include "platform/drawing/ModelView.h"
#include "platform/objects/World.h"
#include "platform/time/Clock.h"
#include "races/rival/car/CarPartReferenceHolder.h"
#include "races/rival/opponent/PlayerActor.h"

namespace RaceMechanics::Scripts::Car {

/// Lets an opponent fade while it is so near that it would hide the player's car.
class OpponentCarTransparency final : public Component {
public:
    float minOpacity = 0.5f;
    float distance = 4;  // metres
    FIELDS(minOpacity, distance)

private:
    void OnEnabled() override {
        Listen(Managers::EventManager::RacePreStarted, &OpponentCarTransparency::Begin);
    }
    void Begin() {
        _renderers.clear();
        for (ModelView* view : Object().GetComponentsInChildren<ModelView>(true)) _renderers.push_back(view);
        const auto* actor = World::Find<Actors::PlayerActor>();
        _player = actor ? actor->Object().GetComponentInChildren<CarPartReferenceHolder>(true) : nullptr;
        _opacity = 1;
    }
    void OnFrame() override {
        if (!_player) return;
        const bool isNear = glm::distance(Place().Position(), _player->Place().Position()) < distance;
        const float target = isNear ? minOpacity : 1;
        if (std::abs(target - _opacity) < 0.01f) return;
        // Covers a share of what is left, by the frame time: 0.02 s gives 0.1, so the first step
        // from 1 towards 0.5 ends at 0.95. The cap at 1 keeps a long frame from overshooting.
        _opacity += (target - _opacity) * std::min(5 * Clock::Delta(), 1.0f);
        // The last hundredth is skipped over, so that the exact target is written once and later
        // frames return early.
        if (std::abs(target - _opacity) < 0.01f) _opacity = target;
        for (ModelView* view : _renderers) {
            for (size_t slot = 0; view && slot < view->Materials().size(); slot++)
                view->OwnMaterial(slot).Set("_Opacity", _opacity);
        }
    }

    std::vector<Ref<ModelView>> _renderers;
    Ref<CarPartReferenceHolder> _player;
    float _opacity = 1;
};
REGISTER(OpponentCarTransparency)

}  // namespace RaceMechanics::Scripts::Car
