/*
 * Binds the current event provider to `StandIns::Events`, which starts without an event.
 */
#include "core/standins/EventStandIns.h"

#include "platform/injection/Installer.h"

INSTALLER(EventStandIns) {
    container.Bind<Events::Interface::ICurrentEventProvider>().New<StandIns::Events>().StandIn();
}
