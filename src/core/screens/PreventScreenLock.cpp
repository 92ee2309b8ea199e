#include "platform/data/Registry.h"
#include "platform/device/Host.h"
#include "platform/objects/Component.h"

/// Keeps the display on while nobody touches it.
class PreventScreenLock : public Component {
    void OnStarted() override { Host::KeepAwake(true); }
};

REGISTER(PreventScreenLock)
