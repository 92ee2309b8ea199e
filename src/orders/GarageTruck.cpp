#include "core/hub/events/Garages.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"

namespace EventManager = Managers::EventManager;

/// Brings cars to the garage, and takes them away. It stands where it stops.
class GarageTruck final : public Component {
public:
    glm::vec3 comesFrom{0, 0, 30};  // from there, m
    float seconds = 2;
    FIELDS(comesFrom, seconds)

private:
    void OnEnabled() override { Listen(EventManager::ActivateTruckAnimation, &GarageTruck::Come); }
    void Come() {
        Tween::CompleteAll(this);
        EventManager::TruckArrived = false;
        const glm::vec3 stop = Place().LocalPosition();
        Place().SetLocalPosition(stop + comesFrom);
        Tween::LocalPosition(this, stop, seconds).Ease(Ease::OutCubic).OnComplete(this, [] {
            EventManager::TruckArrived = true;
        });
    }
};
REGISTER(GarageTruck)
