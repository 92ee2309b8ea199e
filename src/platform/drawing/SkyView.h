#pragma once
#include "platform/drawing/Environment.h"
#include "platform/objects/Component.h"

/// Gives the scene its sun, sky and air while it runs. The newest one counts.
class SkyView : public Component {
public:
    Environment environment;
    FIELDS(environment)

    /// What the picture shows.
    static const Environment& Current();

private:
    void OnEnabled() override;
    void OnDisabled() override;
};
