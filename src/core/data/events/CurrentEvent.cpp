/*
 * Binds CurrentEvent under both its own type and the provider interface.
 */
#include "core/data/events/CurrentEvent.h"

#include "platform/injection/Installer.h"

INSTALLER(CurrentEventInstaller) {
    container.Bind<Events::CurrentEvent, Events::Interface::ICurrentEventProvider>()
        .New<Events::CurrentEvent>();
}
