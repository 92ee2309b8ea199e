/*
 * Follows the injected speed and writes the label only when the rounded number changes: from 87.1
 * to 87.4 nothing is written, at 87.6 it becomes 88.
 */
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/math/Rounding.h"
#include "platform/text/Format.h"
#include "platform/ui/Label.h"

/// Shows how fast the player drives, in km/h.
class SpeedLabel : public Component {
    void OnEnabled() override {
        Listen(speed->OnValueChanged, &SpeedLabel::Show);
        Show(speed->Value());
    }
    void Show(float kmh) {
        if (const int rounded = RoundToInt(kmh); rounded != shown)
            GetComponent<Label>()->SetText(Text::Format("{0}", shown = rounded));
    }

    Inject<GenericParameter<float>> speed{this, "Speed"};
    // No speed of 0 or more rounds to this, so the first one is written even if the car stands.
    int shown = -1;
};

REGISTER(SpeedLabel)
