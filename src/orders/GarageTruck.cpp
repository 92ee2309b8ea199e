/*
 * Drives a truck into the garage while the gate rises, and puts both back when the garage closes.
 * Come and Leave answer hub events, and Come begins with Leave, so a second call starts again from
 * outside. Others learn of the arrival from Hub::TruckArrived, on which the order talk waits
 * before the customer appears.
 */
#include "core/hub/events/Garages.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"
#include "platform/objects/SceneObject.h"

namespace Hub = Managers::EventManager;

/// Brings a customer's cars. The gate opens for it; it stops where its object stands, and is gone when the
/// garage closes.
class GarageTruck final : public Component {
public:
    Ref<SceneObject> model, gate;
    glm::vec3 comesFrom{0, 0, -16}, gateOpens{0, 4.2f, 0};  // m
    float seconds = 2;
    FIELDS(model, gate, comesFrom, gateOpens, seconds)

private:
    // Taken once, before the gate first moves. Come adds gateOpens to it; measured from a raised
    // gate, each visit would lift it higher.
    void OnCreated() override { _gateClosed = gate->transform.LocalPosition(); }
    void OnEnabled() override {
        Listen(Hub::ActivateTruckAnimation, &GarageTruck::Come);
        Listen(Hub::OnGarageClosed, &GarageTruck::Leave);
    }
    void Come() {
        Leave();
        model->SetActive(true);
        // The gate is faster than the truck: with 2 s for the drive it is up after about 0.67 s.
        Tween::LocalPosition(gate, _gateClosed + gateOpens, seconds / 3);
        Tween::LocalPosition(model, glm::vec3(0), seconds).Ease(Ease::OutCubic).OnComplete(this, [] {
            Hub::TruckArrived = true;
        });
    }
    void Leave() {
        // The tweens go first, since a running one would overwrite the places set below and could
        // still report an arrival.
        Tween::KillAll(model);
        Tween::KillAll(gate);
        Hub::TruckArrived = false;
        model->SetActive(false);
        model->transform.SetLocalPosition(comesFrom);
        gate->transform.SetLocalPosition(_gateClosed);
    }

    glm::vec3 _gateClosed{0};
};
REGISTER(GarageTruck)
