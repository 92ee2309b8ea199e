#include "platform/data/Registry.h"
#include "platform/device/Host.h"
#include "platform/objects/Component.h"

/// Keeps the display on while nobody touches it.
class PreventScreenLock : public Component {
    void OnStarted() override { Host::KeepAwake(true); }
    /// A computer's screen may sleep while the game is minimised.
    void OnApplicationPause(bool paused) override { Host::KeepAwake(!paused); }
};

REGISTER(PreventScreenLock)
