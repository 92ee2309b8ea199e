/*
 * Blinks the red lamps from OnStarted on, and changes to green when RaceStarted is heard. The two
 * meet in one cancel source: the blinking waits on its token, and the listener cancels it.
 */
#include "core/hub/RaceEventManager.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Waits.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts {

/// The lamps at the start: red and blinking, then green.
class RaceLights final : public Component {
public:
    Ref<SceneObject> redLights, greenLights;
    FIELDS(redLights, greenLights)

private:
    void OnEnabled() override {
        Listen(RaceHub::RaceStarted, [this] {
            // Has to stop first, or the loop would light the red lamps again beside the green
            // ones.
            _blinking.Cancel();
            redLights->SetActive(false);
            greenLights->SetActive(true);
        });
    }
    void OnStarted() override { Blink(_blinking.Token()).Forget(); }

    Task<> Blink(CancelToken token) {
        // Begins dark and changes every half second, so one blink takes a second. The loop has no
        // end of its own and relies on the token.
        for (bool on = false;; on = !on) {
            redLights->SetActive(on);
            co_await Seconds(0.5, token);
        }
    }

    CancelSource _blinking;
};
REGISTER(RaceLights)

}  // namespace RaceMechanics::Scripts
