#pragma once
#include "platform/drawing/Environment.h"
#include "platform/objects/Component.h"

/// Gives the scene its sun, sky and air while it runs. The newest one counts.
class SkyView : public Component {
public:
    Environment environment;
    FIELDS(environment)

    /// None in a scene without a sky.
    static const SkyView* Current();

private:
    void OnEnabled() override;
    void OnDisabled() override;
};
