#pragma once
#include <array>
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "platform/objects/Component.h"
#include "platform/ui/Label.h"

namespace Race {

/// A needle that swings over four fields until it is stopped. Where it stands multiplies the reward, in the
/// parameter "WinSpinMultiplier".
class WinArrowRotator final : public Component {
public:
    float baseSpeed = 1.5f;
    std::vector<Ref<Label>> multiplierTexts;  // from x2 to x5
    Colour normalColor{1, 1, 1, 1}, highlightedColor{0, 1, 0, 1};
    float normalScale = 1, highlightedScale = 1.1f;
    float animationSpeed = 8;                  // of the texts
    float minAngle = 135, maxAngle = 303.75f;  // degrees
    FIELDS(baseSpeed, multiplierTexts, normalColor, highlightedColor, normalScale, highlightedScale,
           animationSpeed, minAngle, maxAngle)

    void StartSpin();
    void StopSpin() { _isSpinning = false; }

    /// Which of the four texts an angle lies under.
    static size_t FieldAt(float angle);
    static float MultiplierAt(float angle) { return static_cast<float>(FieldAt(angle) + 2); }

private:
    void OnFrame() override;
    void Turn();
    void AnimateTexts(size_t highlighted);

    Inject<GenericParameter<float>> winSpinMultiplier{this, "WinSpinMultiplier"};
    bool _isSpinning = false;
    float _sweep = 0;  // from 0 to 1 and back to 2
    float _angle = 0;
};

}  // namespace Race
