#pragma once
#include "platform/objects/Component.h"

/// Hides what stands on and below its object where that leaves its rectangle, and keeps presses from it
/// there.
class Mask final : public Component {
    void OnCreated() override;
    void OnDestroyed() override;
};
