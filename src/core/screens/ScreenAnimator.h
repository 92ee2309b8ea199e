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
    bool testMode = true;  // lets developers replay it
    FIELDS(AnimatorId, Group, items, fadeDuration, moveDuration, fadeEase, moveEase, playWhenEnabled,
           spawnOffscreenOnShow, slideOutOnHide, overshootScreenFactor, forceInvisibleAtCreation, testMode)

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
    /// From the very start, as when the screen opens.
    void TestReplay();
    bool IsAnimating() const { return _play.IsRunning(); }  // spare

    /// The last one enabled with this id, or none.
    static ScreenAnimator* TryGet(std::string_view id);

    // The same for the one with this id, and for all of a group, which play one after another. Where there is
    // none, nothing happens.

    static Task<> PlayByIdAsync(std::string_view id, PlayMode mode, CancelToken token = {});      // spare
    static Task<> ShowByIdAsync(std::string_view id, CancelToken token = {});                     // spare
    static Task<> HideByIdAsync(std::string_view id, CancelToken token = {});                     // spare
    static void StopById(std::string_view id);                                                    // spare
    static void ContinueById(std::string_view id);                                                // spare
    static Task<> PlayGroupAsync(std::string_view group, PlayMode mode, CancelToken token = {});  // spare
    static Task<> ShowGroupAsync(std::string_view group, CancelToken token = {});                 // spare
    static Task<> HideGroupAsync(std::string_view group, CancelToken token = {});                 // spare
    static void StopGroup(std::string_view group);                                                // spare
    static void ContinueGroup(std::string_view group);                                            // spare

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
    bool _hasPlayed = false;  // since the screen opened
    CancelSource _cts;
    std::vector<Item*> _running;  // items under way
};

}  // namespace UI::Screens
