/*
 * Hides the driver while a garage is open and shows him again when it closes, following the hub's
 * events.
 */
#include "core/hub/events/Garages.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

namespace Hub = Managers::EventManager;

/// Nobody sits in the car while it stands in a garage.
class DriverVisibilitySetter final : public Component {
public:
    Ref<SceneObject> driverObject;
    FIELDS(driverObject)

private:
    void OnCreated() override {
        for (auto* opened :
             {&Hub::OnGarageOpened, &Hub::GarageFrontOpened, &Hub::OnGarageOpenedForNewDivision})
            Listen(*opened, [this] { Show(false); });
        for (auto* closed : {&Hub::OnGarageClosed, &Hub::GarageFrontClosed})
            Listen(*closed, [this] { Show(true); });
    }
    void OnStarted() override {
        // An opening before this component began to listen would be missed, so the flag is asked
        // once at the start.
        if (Hub::IsGarageOpened) Show(false);
    }
    void Show(bool isVisible) const {
        if (driverObject) driverObject->SetActive(isVisible);
    }
};
REGISTER(DriverVisibilitySetter)
