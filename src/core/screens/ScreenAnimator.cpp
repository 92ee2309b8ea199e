/*
 * Plays a screen's items on one time line. PlayAsync walks the items and works out when each
 * begins, and AddStep inserts that item's slide, fade and callbacks into the sequence. `_play`,
 * `_cts` and `_running` describe the play under way, and CancelCurrent ends it before another
 * begins. The steps read the resting places and canvas groups that OnCreated stores, so it has to
 * come before any play. The static calls find their animators in `enabled`, which OnEnabled and
 * OnDisabled keep up to date.
 */
#include "core/screens/ScreenAnimator.h"

#include <DeveloperBuild.h>

#include <algorithm>

#include "core/hub/DebugAction.h"
#include "platform/data/Registry.h"
#include "platform/ui/Selectable.h"

namespace UI::Screens {

REGISTER(ScreenAnimator)

static std::vector<ScreenAnimator*> enabled;  // in the order in which they were

ScreenAnimator* ScreenAnimator::TryGet(std::string_view id) {
    // The search runs from the back, so of two with the same id the one enabled last answers; once
    // it is disabled, the earlier one is found again.
    const auto found = std::find_if(enabled.rbegin(), enabled.rend(),
                                    [&](const auto* each) { return each->AnimatorId == id; });
    // Animators without an id all match an empty one, so that must never count as found.
    return id.empty() || found == enabled.rend() ? nullptr : *found;
}

Task<> ScreenAnimator::PlayByIdAsync(std::string_view id, PlayMode mode, CancelToken token) {
    if (ScreenAnimator* found = TryGet(id)) co_await found->PlayAsync(mode, std::move(token));
}
Task<> ScreenAnimator::ShowByIdAsync(std::string_view id, CancelToken token) {
    if (ScreenAnimator* found = TryGet(id)) co_await found->ShowAsync(std::move(token));
}
Task<> ScreenAnimator::HideByIdAsync(std::string_view id, CancelToken token) {
    if (ScreenAnimator* found = TryGet(id)) co_await found->HideAsync(std::move(token));
}
void ScreenAnimator::StopById(std::string_view id) {
    if (ScreenAnimator* found = TryGet(id)) found->Stop();
}
void ScreenAnimator::ContinueById(std::string_view id) {
    if (ScreenAnimator* found = TryGet(id)) found->Continue();
}

// Answers a copy, because `enabled` may change while a member's play is awaited. An empty group
// has no members, though many animators may have none set.
static std::vector<Ref<ScreenAnimator>> MembersOf(std::string_view group) {
    std::vector<Ref<ScreenAnimator>> members;
    for (ScreenAnimator* each : enabled)
        if (each->Group == group && !group.empty()) members.emplace_back(each);
    return members;
}

Task<> ScreenAnimator::PlayGroupAsync(std::string_view group, PlayMode mode, CancelToken token) {
    for (const Ref<ScreenAnimator>& each : MembersOf(group))
        if (each) co_await each->PlayAsync(mode, token);
}
Task<> ScreenAnimator::ShowGroupAsync(std::string_view group, CancelToken token) {
    for (const Ref<ScreenAnimator>& each : MembersOf(group))
        if (each) co_await each->ShowAsync(token);
}
Task<> ScreenAnimator::HideGroupAsync(std::string_view group, CancelToken token) {
    for (const Ref<ScreenAnimator>& each : MembersOf(group))
        if (each) co_await each->HideAsync(token);
}
void ScreenAnimator::StopGroup(std::string_view group) {
    for (ScreenAnimator* each : MembersOf(group)) each->Stop();
}
void ScreenAnimator::ContinueGroup(std::string_view group) {
    for (ScreenAnimator* each : MembersOf(group)) each->Continue();
}

void ScreenAnimator::OnCreated() {
    // Goes before anything takes an item's address: `_running` and the callbacks of a play point
    // into `items`, so it must not grow or shrink during one.
    std::erase_if(items, [](const Item& item) { return !item.target; });
    for (Item& item : items) item.canvasGroup = &item.target->Object().GetOrAddComponent<CanvasGroup>();
    // Has to precede FullReset, which moves each target to its stored place; the other way round,
    // all would land at the default of 0, 0.
    RecalculateFinalPositions();
    FullReset();
}

void ScreenAnimator::OnEnabled() {
    FullReset();
    enabled.push_back(this);
    if (playWhenEnabled) PlayAsync(PlayMode::UseItemActions).Forget();
    if (DEVELOPER_BUILD)
        Listen(
            DebugAction("Play Current Screen's Animation", "SCREEN ANIMATOR", Key('r'), HotkeyModifier::Alt),
            [this] {
                if (_hasPlayed) TestReplay();  // the screen may have others, for other occasions
            });
}

void ScreenAnimator::OnDisabled() {
    // Leaves the list before the reset, whose completion actions then no longer find this animator
    // by its id.
    std::erase(enabled, this);
    FullReset();
}

void ScreenAnimator::RecalculateFinalPositions() {
    for (Item& item : items) item.finalAnchoredPos = item.target->AnchoredPosition();
}

void ScreenAnimator::FullReset() {
    CancelCurrent();
    _hasPlayed = false;
    for (const Item& item : items) {
        if (!item.target || !item.canvasGroup) continue;  // the screen is being destroyed
        // Whoever moves them.
        Tween::KillAll(item.target);
        Tween::KillAll(item.canvasGroup);
        item.target->SetAnchoredPosition(item.finalAnchoredPos);
        // Holds for each reset, on enabling, disabling and replay, and not just at creation.
        item.canvasGroup->SetAlpha(forceInvisibleAtCreation ? 0 : 1);
        item.canvasGroup->SetBlocksRaycasts(!forceInvisibleAtCreation);  // nobody presses what he can't see
    }
}

void ScreenAnimator::TestReplay() {
    if (!testMode) return;
    FullReset();
    PlayAsync(PlayMode::UseItemActions).Forget();
}

// Items that have begun still get their completion actions; those whose start wasn't reached get
// none.
void ScreenAnimator::CancelCurrent() {
    _cts.Cancel();
    _play.Kill();
    // The list is emptied before the first action runs. An action that starts another play comes
    // back here, finds nothing and so sets nothing off twice.
    for (const Item* item : std::exchange(_running, {})) MethodCall::All(item->onCompleteAction, *this);
}

Task<> ScreenAnimator::ShowAsync(CancelToken token) {
    const bool hides = std::ranges::count(items, ItemAction::Hide, &Item::action) > 0;
    return PlayAsync(hides ? PlayMode::UseItemActions : PlayMode::ForceShow, std::move(token));
}
// An item's action is `Show` by default, so a list left as it is shows here too. `ForceHide` is
// taken only if all items say `Hide`; to hide the others as well, call PlayAsync with it.
Task<> ScreenAnimator::HideAsync(CancelToken token) {
    const bool shows = std::ranges::count(items, ItemAction::Show, &Item::action) > 0;
    return PlayAsync(shows ? PlayMode::UseItemActions : PlayMode::ForceHide, std::move(token));
}

Task<> ScreenAnimator::PlayAsync(PlayMode mode, CancelToken token) {
    // Comes before the check for items, so that playing an empty list still ends the play before.
    CancelCurrent();
    if (items.empty()) co_return;
    _hasPlayed = true;
    _cts = CancelSource({std::move(token)});
    const Sequence play;
    play.Unscaled();
    _play = play;
    // With the default times, a sliding first item takes 0.4 s and 0.05 s of delay, so `end` is
    // 0.45. A second one `WithPrevious` that only fades also starts at 0 and would end at 0.35,
    // which leaves 0.45. A third `AfterPrevious` starts at 0.45.
    float start = 0, end = 0;  // of the items that go together
    for (Item& item : items) {
        if (item.startMode == ItemStartMode::AfterPrevious) start = end;
        // Sets `end` back too: the next `AfterPrevious` follows this item, even if earlier ones
        // still run.
        if (item.startMode == ItemStartMode::AtOffset) start = end = std::max(0.0f, item.startOffset);
        const bool shows =
            mode == PlayMode::UseItemActions ? item.action == ItemAction::Show : mode == PlayMode::ForceShow;
        end = std::max(end, start + AddStep(play, item, start, shows) + item.delayAfter);
    }
    co_await play.Wait(_cts.Token());
}

// `slideOutOnHide` overrules an item's `FadeOnly`. To fade in place, an item with a direction
// needs both set.
bool ScreenAnimator::SlidesOut(const Item& item) const {
    return item.direction != SlideDirection::None &&
           (slideOutOnHide || item.hideBehavior == HideBehavior::SlideOut);
}

float ScreenAnimator::AddStep(const Sequence& play, Item& item, float start, bool shows) {
    const bool moves = shows ? item.direction != SlideDirection::None : SlidesOut(item);
    // With the default times, showing slides and fades at once and takes 0.4 s, while hiding
    // slides for 0.4 s, then fades for 0.3 s, and takes 0.7 s.
    const float fadeStart = !shows && moves ? moveDuration : 0;  // first out, then dark
    const float length = std::max(fadeStart + fadeDuration, moves ? moveDuration : 0);
    const glm::vec2 rest = item.finalAnchoredPos;
    const glm::vec2 away = moves && (!shows || spawnOffscreenOnShow) ? Offscreen(item) : rest;
    // Runs when the item's turn comes, not while the sequence is built, so until then the item
    // stays as it was. One about to hide is first put at rest and made fully visible.
    const auto begin = [this, &item, place = shows ? away : rest, shows] {
        _running.push_back(&item);
        item.target->Object().SetActive(true);
        item.target->SetAnchoredPosition(place);
        item.canvasGroup->SetAlpha(shows ? 0 : 1);
        item.canvasGroup->SetBlocksRaycasts(false);  // nor what still moves
    };
    const auto end = [this, &item, shows] { EndStep(item, shows); };
    // An empty tween as long as the whole step carries both callbacks, so they belong to the step
    // and not to its slide or its fade.
    play.Insert(start, Tween::After(length).OnStart(this, begin).OnComplete(this, end));
    if (moves) {
        play.Insert(start, Tween::Value(item.target, &RectTransform::SetAnchoredPosition, shows ? away : rest,
                                        shows ? rest : away, moveDuration)
                               .Ease(moveEase));
    }
    play.Insert(start + fadeStart, Tween::Value(item.canvasGroup, &CanvasGroup::SetAlpha, shows ? 0 : 1,
                                                shows ? 1 : 0, fadeDuration)
                                       .Ease(fadeEase));
    return length;
}

void ScreenAnimator::EndStep(Item& item, bool shows) {
    // Out of the list before its actions run, or an action that starts a new play would have
    // CancelCurrent call them again.
    std::erase(_running, &item);
    item.canvasGroup->SetBlocksRaycasts(shows);
    for (Selectable* button : item.target->Object().GetComponentsInChildren<Selectable>()) button->ReadAnew();
    MethodCall::All(item.onCompleteAction, *this);
}

glm::vec2 ScreenAnimator::Offscreen(const Item& item) const {
    const RectTransform* screen = &RectTransform::On(Object());
    while (const RectTransform* above = screen->ParentRect()) screen = above;
    // Measured on the topmost rectangle above this object. With a width of 1000 and a factor of
    // 1.2, an item resting at x = 100 comes `FromLeft` from -1100.
    const glm::vec2 far = screen->Size() * overshootScreenFactor;
    switch (item.direction) {
        case SlideDirection::FromLeft:
            return item.finalAnchoredPos - glm::vec2(far.x, 0);
        case SlideDirection::FromRight:
            return item.finalAnchoredPos + glm::vec2(far.x, 0);
        case SlideDirection::FromTop:
            return item.finalAnchoredPos + glm::vec2(0, far.y);
        case SlideDirection::FromBottom:
            return item.finalAnchoredPos - glm::vec2(0, far.y);
        default:
            return item.finalAnchoredPos;
    }
}

}  // namespace UI::Screens
