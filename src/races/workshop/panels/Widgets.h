#pragma once
#include "platform/assets/Template.h"
#include "platform/objects/Component.h"
#include "platform/ui/Sprite.h"

class Button;

namespace RaceMechanics::Scripts::UI {

/// Where the panels after a race and after a purchase lead.
void GoToUpgradeArea();

/// Nobody taps it by accident: for a second it does nothing, then its words fade in.
void Reveal(Button& button);

/// At once, so that nothing old shows beside the new.
void Clear(SceneObject& parent);

/// In place of what is there: so many small pictures, of which the first have another look.
void ShowMarks(SceneObject& parent, const Template& mark, int count, int reached,
               const Sprite& reachedSprite);

/// Comes in with a little jump.
void Pop(SceneObject& object);

/// A button that shows a video for a reward. Nobody offers such videos for the workshop yet, so it stays
/// passive.
class RewardedButton : public Component {
public:
    Ref<Button> button;
    Sprite activeSprite, passiveSprite;
    FIELDS(button, activeSprite, passiveSprite)

    void SetRWButtonActivity(bool state) const;

private:
    void OnEnabled() override { SetRWButtonActivity(false); }
};

}  // namespace RaceMechanics::Scripts::UI
