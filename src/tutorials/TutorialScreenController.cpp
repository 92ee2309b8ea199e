/*
 * Plays a triggered tutorial as one coroutine. `Start` resets the widgets and launches `Chat`,
 * which walks through the messages and waits at each for some seconds, for the next button, or for
 * a highlighted button that it reaches through the hub. Taps arrive as events and only set
 * `_isTapped`, which the waits poll, so it is cleared before each wait. The end always passes
 * through `OnDisabled`, which cancels the coroutine and reports the completion.
 */
#include "core/hub/SoundManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Tutorials.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/motion/Sequence.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "tutorials/BaseTutorial.h"
#include "tutorials/TutorialDataSO.h"

namespace Hub = Managers::EventManager;
using Tutorial::Scriptables::TutorialActionType;
using Tutorial::Scriptables::TutorialDataSO;

namespace Tutorial::UI {

/// Runs one tutorial as a chat: a guide says its messages one by one, and waits where a button has to be
/// tapped. Whatever closes the screen completes the tutorial.
class TutorialScreenController : public Component {
public:
    Ref<RectTransform> messageBoxHolder;
    Ref<Image> messageBoxBG;
    Ref<Label> messageText;
    Ref<Button> nextButton;
    Ref<Image> blackBG;
    Ref<CanvasGroup> guide;                    // with what he says
    Ref<CanvasGroup> customerInfoCanvasGroup;  // may be missing
    ::Ease easeType = Ease::OutCubic;
    FIELDS(messageBoxHolder, messageBoxBG, messageText, nextButton, blackBG, guide, customerInfoCanvasGroup,
           easeType)

private:
    void OnEnabled() override {
        Listen(Hub::OnTutorialTriggered, &TutorialScreenController::Start);
        // A tap on a highlighted button can arrive this way and sets the same flag as the next
        // button.
        Listen(Hub::ShowNextTutorialMessage, &TutorialScreenController::Next);
        Listen(nextButton->onClick, &TutorialScreenController::Next);
    }
    void OnDisabled() override {
        chat.Cancel();
        // Emptied before the event goes out, so one start is completed at most once, and a screen
        // disabled without a tutorial reports nothing.
        if (const auto shown = std::exchange(_tutorialData, nullptr))
            Hub::CompleteTutorial(shown->TutorialType);
    }
    /// Who leaves the game in the middle hears it again.
    void OnApplicationQuit() override { _tutorialData = nullptr; }

    void Start(TutorialDataSO* data);
    void Next() { _isTapped = true; }
    void Reset(float height);
    Task<> Chat(const TutorialDataSO& data, CancelToken token);
    Task<> UntilTapped(CancelToken token);
    Task<> SlideOut(CancelToken token);
    void Close();
    bool Highlights(size_t step) const;
    static bool IsSilent(TutorialActionType action) {
        return action == TutorialActionType::Highlight || action == TutorialActionType::HighlightWithoutForce;
    }

    Tween FadeText(float alpha, float seconds) const { return Fade(*messageText, alpha, seconds); }
    // Starts at the present alpha, so a fade that takes over from another doesn't jump.
    static Tween Fade(Graphic& graphic, float alpha, float seconds) {
        return Tween::Value(&graphic, &Graphic::SetAlpha, graphic.GetColour().a, alpha, seconds);
    }
    void FadeCustomerInfo(float alpha, float seconds) const;
    Tween SlideTo(float x) const;
    Tween Fill(float share) const;

    // Where the box stands, from the middle.
    static constexpr float shown = 20;
    // Follows the present width of the background: at 1080 it is -540 - 720 = -1260, left of the
    // middle.
    float Hidden() const { return -blackBG->Rect().Width() / 2 - 720; }
    static constexpr float slow = 0.5f, quick = 0.2f;  // seconds

    Ref<TutorialDataSO> _tutorialData;
    CancelSource chat;
    bool _isTapped = false;
};
REGISTER(TutorialScreenController)

void TutorialScreenController::Start(TutorialDataSO* data) {
    _tutorialData = data;
    // `OnDisabled` cancels the source, so each chat needs a fresh token.
    chat.Renew();
    Reset(data->AnaYPos);
    Chat(*data, chat.Token()).Forget();
}

void TutorialScreenController::Reset(float height) {
    Tween::KillAll(blackBG);  // the last chat may have ended early
    // It shows only inside `UntilTapped`, so it can't skip a step that waits for another button.
    nextButton->Object().SetActive(false);
    messageBoxHolder->SetAnchoredPosition({Hidden(), height});
    guide->SetAlpha(1);
    messageBoxBG->SetFillAmount(0);
    messageText->SetText("");
    messageText->SetAlpha(0);
    blackBG->SetAlpha(0);
    if (customerInfoCanvasGroup) customerInfoCanvasGroup->SetAlpha(0);
}

// The data is held by reference across all the waits, so the asset has to outlive the chat. Every
// wait takes the token, so that closing the screen ends it at any point.
Task<> TutorialScreenController::Chat(const TutorialDataSO& data, CancelToken token) {
    // What the player has just earned is seen to land before it gets dark.
    co_await NextFrame(token);
    co_await Until([] { return Hub::FlyingRewards == 0; }, token);
    ::Managers::SoundManager::PlaySound(SoundType::Tutorial);
    // Not awaited, so it gets dark while the box slides in. Slide and fill take 0.5 seconds each,
    // so the first text starts about a second after the sound.
    Fade(*blackBG, 242 / 255.0f, slow);
    co_await SlideTo(shown).Wait(token);
    co_await Fill(1).Wait(token);
    bool isSilent = false;
    for (size_t step = 0; step < data.TutorialMessages.size(); step++) {
        const TutorialActionType action = data.ActionOf(step);
        // `Highlights` lifts the button as it answers, and is asked here only for silent actions.
        // If no button shows, the step isn't silent after all: its message is said and waits for
        // the next button.
        isSilent = IsSilent(action) && Highlights(step);
        FadeCustomerInfo(1, slow);
        guide->SetAlpha(isSilent ? 0 : 1);
        if (!isSilent) {
            messageText->SetText(data.TutorialMessages[step]);
            co_await FadeText(1, slow).Wait(token);
        }
        // Ends the chat at once, without sliding out; later steps aren't played. The guide is
        // already invisible here.
        if (action == TutorialActionType::HighlightWithoutForce && isSilent) co_return Close();
        // This step takes no tap and always lasts its 4 seconds. For `HighlightWithGuide` the
        // button is lifted only in the next condition, after the text has faded in.
        if (action == TutorialActionType::AutoProceed) {
            co_await Seconds(4, token);
        } else if (isSilent || (action == TutorialActionType::HighlightWithGuide && Highlights(step))) {
            // Forgets earlier taps. The wait also ends when the button goes away, or the chat
            // would hang on something that can't be tapped.
            _isTapped = false;
            co_await Until([this] { return _isTapped || !Hub::GetActiveTutorial(); }, token);
            co_await NextFrame(token);  // what the tap has opened is there now
            // A silent step hides the guide together with his text, so no fade is needed. After
            // the last step `ActionOf` answers None, and the text fades as usual.
            if (IsSilent(data.ActionOf(step + 1))) continue;
        } else {
            co_await UntilTapped(token);
        }
        co_await FadeText(0, quick).Wait(token);
    }
    // After a silent last step the guide is already invisible, so there is nothing to slide out.
    if (!isSilent) co_await SlideOut(token);
    Close();
}

/// Answers false when there is no such button to tap. Then the step only says its message.
bool TutorialScreenController::Highlights(size_t step) const {
    // The listener picks the current tutorial during this call, and the next line reads it.
    Hub::HighlightButton(_tutorialData, static_cast<int>(step));
    return Hub::GetActiveTutorial();
}

Task<> TutorialScreenController::UntilTapped(CancelToken token) {
    nextButton->Object().SetActive(true);
    _isTapped = false;
    co_await Until([this] { return _isTapped; }, token);
    nextButton->Object().SetActive(false);
}

// The opening in reverse: the box empties first, then the dark fades while the box slides away,
// about a second in all.
Task<> TutorialScreenController::SlideOut(CancelToken token) {
    FadeCustomerInfo(0, quick);
    co_await Fill(0).Wait(token);
    Fade(*blackBG, 0, slow);
    co_await SlideTo(Hidden()).Wait(token);
}

/// Without the screen loader, which hears of it.
void TutorialScreenController::Close() {
    // Deactivating leads to `OnDisabled`, so the tutorial is completed through there and not here.
    Object().SetActive(false);
    Hub::TutorialScreenClosed();
}

void TutorialScreenController::FadeCustomerInfo(float alpha, float seconds) const {
    if (customerInfoCanvasGroup)
        Tween::Value(customerInfoCanvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, alpha, seconds);
}

Tween TutorialScreenController::SlideTo(float x) const {
    // Keeps the height that `Reset` took from the tutorial.
    const float y = messageBoxHolder->AnchoredPosition().y;
    return Tween::Value(messageBoxHolder, &RectTransform::AnchoredPosition,
                        &RectTransform::SetAnchoredPosition, {x, y}, slow)
        .Ease(easeType);
}

Tween TutorialScreenController::Fill(float share) const {
    return Tween::Value(messageBoxBG, &Image::FillAmount, &Image::SetFillAmount, share, slow).Ease(easeType);
}

}  // namespace Tutorial::UI
