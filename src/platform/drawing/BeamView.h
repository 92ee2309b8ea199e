#pragma once
#include "platform/objects/Component.h"

/// Shines ahead of its object while it runs, as a car's headlights do. Only the one nearest to the camera
/// shows.
class BeamView : public Component {
public:
    float strength = 1;  ///< Up to 1.
    FIELDS(strength)

private:
    void OnEnabled() override;
    void OnDisabled() override;
};
