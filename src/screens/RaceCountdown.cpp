/*
 * Runs the countdown before a race and raises the event that launches it. UIDragCounter is started
 * by either of two events and runs one coroutine, which hands the words in turn to two
 * UITextEffects, so that one can leave while the other arrives. Each text keeps its own loops for
 * scale and colour besides the slides it is told to make. The launch is a step inside the
 * coroutine, so a countdown that is cancelled before it launches nothing.
 */
#include "core/hub/RaceEventManager.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Races.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Presentation.h"
#include "platform/data/Registry.h"
#include "platform/motion/Sequence.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"

namespace Hub = Managers::EventManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

/// A text that beats, blinks, and slides in and out.
class UITextEffects final : public Component {
public:
    bool scaleAnimation = false;
    bool colorAnimation = false;
    float initialScale = 1, endScale = 0.9f;
    Colour defaultColor, animationColor;
    float scaleTime = 0.12f;  // of the way down
    FIELDS(scaleAnimation, colorAnimation, initialScale, endScale, defaultColor, animationColor, scaleTime)

    void Initialize() {
        // Each finished round starts the next one, so loops left from an earlier countdown have to
        // end before new ones begin.
        _beat.Kill();
        _slide.Kill();
        _blink.Kill();
        ScaleAnimation();
        ColorAnimation();
    }
    void SetText(const char* text) const { Need<Label>().SetText(text); }
    /// Out of sight.
    void PlaceText(glm::vec2 place) const {
        RectTransform::On(Object()).SetAnchoredPosition(place);
        Need<CanvasGroup>().SetAlpha(0);
    }
    void AnimatePos(glm::vec2 to, float time, Ease easing, float fade);
    // Takes effect when the next round of the beat is built, so a running loop changes its pace
    // without a restart.
    void SetScaleTime(float time) { scaleTime = time; }

private:
    // Builds one round and names itself as what follows it, which makes the loop. The flag and the
    // times are read anew each round. With 0.12 the way down takes 0.12 s and the way back 0.0792
    // s, about 0.2 s in all.
    void ScaleAnimation() {
        if (!scaleAnimation) return;
        _beat = Sequence()
                    .Append(Tween::Scale(this, endScale, scaleTime).Ease(Ease::Linear))
                    .Append(Tween::Scale(this, initialScale, scaleTime * 0.66f).Ease(Ease::Linear))
                    .OnComplete(this, &UITextEffects::ScaleAnimation);
    }
    // Loops like the beat. Its 0.125 s and 0.075 s also make 0.2 s, so at a scale time of 0.12 the
    // two run nearly in step.
    void ColorAnimation() {
        if (!colorAnimation) return;
        auto* label = &Need<Label>();
        const auto blink = [label](const Colour& to, float time) {
            return Tween::Value(label, &Label::GetColour, &Label::SetColour, to, time).Ease(Ease::Linear);
        };
        _blink = Sequence()
                     .Append(blink(animationColor, 0.125f))
                     .Append(blink(defaultColor, 0.075f))
                     .OnComplete(this, &UITextEffects::ColorAnimation);
    }

    Tween _beat, _blink, _slide;
};
REGISTER(UITextEffects)

void UITextEffects::AnimatePos(glm::vec2 to, float time, Ease easing, float fade) {
    auto* group = GetComponent<CanvasGroup>();
    // The target decides where the fade begins: a text that comes (1) starts at 0.4, one that
    // leaves (0.33) starts fully visible. Targets from 0.4 to 0.9 go on from the alpha it has.
    if (fade > 0.9f) group->SetAlpha(0.4f);
    if (fade < 0.4f) group->SetAlpha(1);
    auto* place = &RectTransform::On(Object());
    _slide =
        Sequence()
            .Append(Tween::Value(place, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition,
                                 to, time)
                        .Ease(easing))
            .Join(Tween::Value(group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, fade, time).Ease(easing));
}

/// Puts its element at a place and scale of its own as soon as it is made.
class UIPositioner final : public Component {
public:
    glm::vec2 _defaultPos{0};
    glm::vec3 _defaultScale{1};
    FIELDS(_defaultPos, _defaultScale)

private:
    // Overwrites whatever place and scale the element had before, so the two fields decide where
    // it begins.
    void OnCreated() override {
        RectTransform::On(Object()).SetAnchoredPosition(_defaultPos);
        Place().SetLocalScale(_defaultScale);
    }
};
REGISTER(UIPositioner)  // spare

/// Counts a race down: 3, 2, 1, GO! One text comes from the right while the other leaves.
class UIDragCounter final : public Component {
public:
    Ref<RectTransform> timeCounterRect;
    Ref<UITextEffects> textEffectA, textEffectB;
    Ref<SceneObject> timerArea;
    glm::vec2 boundXIn{150, 0}, boundXOut{-250, 0}, mid{0};
    FIELDS(timeCounterRect, textEffectA, textEffectB, timerArea, boundXIn, boundXOut, mid)

private:
    void OnEnabled() override {
        Listen(Hub::RaceStarted, &UIDragCounter::StartTimer);
        Listen(RaceHub::RacePreStarted, &UIDragCounter::StartTimer);
    }
    void OnDisabled() override {
        Stop();
        // The countdown hides the area only in its last step, which a cancelled one doesn't reach.
        if (timerArea) timerArea->SetActive(false);
    }
    void StartTimer() {
        Stop();
        CountDown(_counting.Token()).Forget();
    }
    // Has to come before a new countdown takes its token, which must belong to the renewed source.
    // It also ends the counting sound, which is one clip for all the words and would otherwise
    // outlast them.
    void Stop() {
        _counting.Renew();
        Managers::SoundManager::StopUISound(SoundType::Counter);
    }

    Task<> CountDown(CancelToken token);
    void Prepare(UITextEffects& text, const char* words) const {
        text.SetText(words);
        text.PlaceText(boundXIn);
    }
    void SlideIn(UITextEffects& text) const { text.AnimatePos(mid, 0.1f, Ease::InSine, 1); }
    void SlideOut(UITextEffects& text) const { text.AnimatePos(boundXOut, 0.12f, Ease::InSine, 0.33f); }
    void Launch() const;

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    CancelSource _counting;
};
REGISTER(UIDragCounter)

Task<> UIDragCounter::CountDown(CancelToken token) {
    UITextEffects &a = *textEffectA, &b = *textEffectB;
    co_await Seconds(0.75, token);
    // The end of an earlier countdown shrank it to 0.
    timeCounterRect->Place().SetLocalScale(1);
    timerArea->SetActive(true);
    for (UITextEffects* text : {&a, &b}) {
        // "GO!" leaves the second text with a quicker beat, and Initialize builds its first round
        // from this value.
        text->SetScaleTime(0.12f);
        text->Initialize();
    }
    Prepare(a, "3");
    Prepare(b, "2");
    SlideIn(a);
    Managers::SoundManager::PlaySound(SoundType::Counter);  // of all four words
    co_await Seconds(1, token);
    SlideOut(a);
    SlideIn(b);
    co_await Seconds(1, token);
    // This text left a second ago and its slide took 0.12 s, so it can be moved back to the right
    // and given a new word unseen.
    Prepare(a, "1");
    SlideOut(b);
    SlideIn(a);
    co_await Seconds(1, token);
    b.SetScaleTime(0.08f);
    Prepare(b, "GO!");
    SlideOut(a);
    SlideIn(b);
    co_await Seconds(0.33, token);
    Launch();
    co_await Seconds(1, token);
    co_await Tween::Scale(timeCounterRect, 0, 0.25f).Ease(Ease::InSine).Wait(token);
    timerArea->SetActive(false);
}

// Which hub hears of the launch depends on the game settings. RaceHub::RaceStarted is another
// event than the Hub::RaceStarted that begins the countdown.
void UIDragCounter::Launch() const {
    if (gameSettings->RaceMechanicsWithoutStamina()) {
        RaceHub::RaceStarted();
        RaceHub::RaceStartedBool = true;
    } else {
        Hub::RaceLaunched();
        Hub::RaceLaunch = true;
    }
}
