#include "core/hub/events/LiveEvents.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

namespace RaceMechanics::Scripts {

/// Is there only while a weekend event is, or only while none is.
class EventObject final : public Component {
public:
    bool inEvents = true;
    FIELDS(inEvents)

private:
    void OnCreated() override {
        if (::Managers::EventManager::WeekendEventLoaded != inEvents) Object().SetActive(false);
    }
};
REGISTER(EventObject)

}  // namespace RaceMechanics::Scripts
