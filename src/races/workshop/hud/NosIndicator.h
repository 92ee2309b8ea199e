#pragma once
#include <optional>

#include "core/util/Singleton.h"
#include "platform/motion/Tween.h"
#include "races/rival/scene/Pause.h"

class Image;
class Label;

namespace RaceMechanics::Scripts::UI {

/// How full the nitrous oxide is. When it is half full for the first time, the game nearly stands still until
/// the player has tapped twice.
class NosIndicator : public Extensions::Singleton<NosIndicator> {
public:
    Ref<Image> nosProgressImage;
    Ref<Label> infoText;
    Ref<SceneObject> animateTarget;  // beats while it is full
    bool showNosTutorial = false;    // leaves that out
    FIELDS(nosProgressImage, infoText, animateTarget, showNosTutorial)

    void UpdateNosProgressImage(float currentValue, float maxValue);
    static bool IsNosTutorialShowed();
    void CompleteTutorial();

private:
    void OnEnabled() override;
    void OnDisabled() override { _tutorial.reset(); }
    void Beat(bool beats);

    Tween _beat;
    std::optional<SlowTime> _tutorial;
};

}  // namespace RaceMechanics::Scripts::UI
