#pragma once
#include <string>

#include "core/parameters/GenericParameter.h"
#include "platform/assets/Template.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "platform/ui/Sprite.h"

class Button;
namespace Managers {
class IAdManager;
}

namespace RaceMechanics::Scripts::UI {

/// Where the panels after a race and after a purchase lead.
void GoToUpgradeArea();

/// Nobody taps it by accident: for a second it does nothing, then its words fade in.
void Reveal(Button& button);
/// From now on it does nothing, also if it was just about to be revealed.
void Retire(Button& button);

/// At once, so that nothing old shows beside the new.
void Clear(SceneObject& parent);

/// In place of what is there: so many small pictures, of which the first have another look.
void ShowMarks(SceneObject& parent, const Template& mark, int count, int reached,
               const Sprite& reachedSprite);

/// Comes in with a little jump.
void Pop(SceneObject& object);

constexpr int videoMoney = 200;  // for a video

/// A button that shows a video for a reward, as soon as there is one.
class RewardedButton : public Component {
public:
    Ref<Button> button;
    Sprite activeSprite, passiveSprite;
    std::string videoName;  // for analytics
    FIELDS(button, activeSprite, passiveSprite, videoName)

    Event<bool> OnRewarded;  // at the end of the video: whether he has watched it

    /// For one video.
    void Offer();
    void Withdraw();

private:
    void OnEnabled() override;
    void ShowVideo();
    Task<> WaitForVideo(CancelToken token);
    void SetRWButtonActivity(bool state) const;

    Inject<::Managers::IAdManager> adManager{this};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    CancelSource _offer;
};

}  // namespace RaceMechanics::Scripts::UI
