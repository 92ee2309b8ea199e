#pragma once
#include "platform/drawing/SoftQuads.h"
#include "platform/objects/Component.h"

/// Base of what shows soft, see-through things while it runs: particles, trails. What it shows is worked out
/// only for a picture; head-less it costs nothing.
class SoftView : public Component {
protected:
    friend class Stage;
    /// Once for each picture.
    virtual void Draw(SoftQuads& quads) = 0;

    void OnEnabled() override;
    void OnDisabled() override;
};
