#pragma once
#include <string>
#include <vector>

#include "platform/motion/MethodCall.h"
#include "platform/motion/Sequence.h"
#include "platform/tasks/Task.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/RectTransform.h"

namespace UI::Screens {

ENUM(SlideDirection, None, FromLeft, FromRight, FromTop, FromBottom)
ENUM(ItemAction, Show, Hide)
ENUM(HideBehavior, FadeOnly, SlideOut)
ENUM(ItemStartMode, AfterPrevious, WithPrevious, AtOffset)
ENUM(PlayMode, UseItemActions, ForceShow, ForceHide)

/// Shows or hides the parts of a screen one after another: they fade, and slide in from beside the screen.
/// Each takes presses once it has arrived.
class ScreenAnimator final : public Component {
public:
    struct Item {
        Ref<RectTransform> target;
        SlideDirection direction{};  // without one it only fades
        ItemAction action{};
        HideBehavior hideBehavior = HideBehavior::SlideOut;
        float delayAfter = 0.05f;  // before the next
        ItemStartMode startMode{};
        float startOffset = 0;  // seconds after the start of all, for `AtOffset`
        std::vector<MethodCall> onCompleteAction;
        FIELDS(target, direction, action, hideBehavior, delayAfter, startMode, startOffset, onCompleteAction)

        glm::vec2 finalAnchoredPos{0};  // where it rests
        Ref<CanvasGroup> canvasGroup;
    };

    std::string AnimatorId, Group;  // by which others find it
    std::vector<Item> items;
    float fadeDuration = 0.3f;
    float moveDuration = 0.4f;
    Ease fadeEase = Ease::OutQuad;
    Ease moveEase = Ease::OutCubic;
    bool playWhenEnabled = true;
    bool spawnOffscreenOnShow = true;
    bool slideOutOnHide = true;          // whatever the item says
    float overshootScreenFactor = 1.2f;  // how far beside the screen, in its widths or heights
    bool forceInvisibleAtCreation = true;
    FIELDS(AnimatorId, Group, items, fadeDuration, moveDuration, fadeEase, moveEase, playWhenEnabled,
           spawnOffscreenOnShow, slideOutOnHide, overshootScreenFactor, forceInvisibleAtCreation)

    /// Ends when all items are done. Another play cancels it.
    Task<> PlayAsync(PlayMode mode, CancelToken token = {});
    /// Items that say `Hide` hide.
    Task<> ShowAsync(CancelToken token = {});
    /// Items that say `Show` show.
    Task<> HideAsync(CancelToken token = {});  // spare
    void Stop() { _play.Pause(); }
    void Continue() { _play.Resume(); }
    /// Everything stays where it is.
    void CancelCurrent();
    /// Takes the present places as those where the items rest.
    void RecalculateFinalPositions();
    bool IsAnimating() const { return _play.IsRunning(); }  // spare

    /// The last one enabled with this id, or none.
    static ScreenAnimator* TryGet(std::string_view id);
    /// One after another.
    static Task<> PlayGroupAsync(std::string group, PlayMode mode, CancelToken token = {});  // spare

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void FullReset();

    bool SlidesOut(const Item& item) const;
    /// Answers its length.
    float AddStep(const Sequence& play, Item& item, float start, bool shows);
    glm::vec2 Offscreen(const Item& item) const;
    void EndStep(Item& item, bool shows);

    Tween _play;
    CancelSource _cts;
    std::vector<Item*> _running;  // items under way
};

}  // namespace UI::Screens
