#pragma once
#include "platform/objects/Component.h"

/// The ear, mostly on the camera. The one enabled last hears; without any, only sounds without a place are
/// heard.
class AudioListener : public Component {
    void OnEnabled() override;
    void OnDisabled() override;
};
