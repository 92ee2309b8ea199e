/*
 * Shows the collection level and the progress towards the next, either at once or as an animation.
 * Take stores the values to show; ShowPresent then draws them directly, while CardUnlocked
 * animates from what the bar has shown so far. The animation runs in steps, through ShowReached
 * and ShowNewLevel, and each step records what has been shown, so that an interrupted one can be
 * caught up. The last level is drawn by Take itself and is not animated.
 */
#include "cards/CardUpgradeDatabaseSO.h"
#include "cards/CardUpgradeScreenController.h"
#include "core/hub/events/Cards.h"
#include "platform/data/Registry.h"
#include "platform/math/Normalize.h"
#include "platform/motion/Sequence.h"
#include "platform/text/Format.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace CardUpgradeSystem {

/// The bar with the level of the collection. While cards are revealed it stands above them and grows with
/// each.
class CardCollectionUIController final : public Component {
public:
    Ref<Label> levelText, nextLevelText, progressText;
    Ref<Image> progressBar;
    Ref<SceneObject> levelTransform, nextLevelTransform;
    Ref<QXButton> infoButton;
    Ref<SceneObject> defaultParent, openedParent;
    int defaultIndex = 0, openedIndex = 0;  // among their children
    FIELDS(levelText, nextLevelText, progressText, progressBar, levelTransform, nextLevelTransform,
           infoButton, defaultParent, openedParent, defaultIndex, openedIndex)

private:
    void OnEnabled() override;
    void PanelChanged(CardPanelType type);

    void ShowPresent();
    void CardUnlocked(bool skipAll);
    /// Takes what to show. Answers false when that is the last level, which has a look of its own.
    bool Take(int level, int progress);
    bool TakePresent() { return Take(Hub::GetCollectionLevel(), Hub::GetCollectionProgress()); }
    void ShowLevel();
    void ShowProgress();

    void Animate();
    void ShowReached();
    void ShowNewLevel();
    void StopMotion();
    static Tween Bounce(SceneObject& part, float seconds) {
        return Tween::Punch(part, Moved::Scale, glm::vec3(0.5f), seconds, {.perSecond = 0})
            .Ease(Ease::Linear);
    }

    int Target(int level) const { return cardUpgradeDatabase->GetTargetProgress(level); }
    // The filled part of the bar: 3 of a target of 10 gives 0.3.
    float Share() const { return Normalize<float>(_progress, 0, Target(bsBarLvl->Value()), 0, 1); }

    Inject<CardUpgradeDatabaseSO> cardUpgradeDatabase{this};
    Inject<GenericParameter<int>> bsBarLvl{this, "bsBarLvl"};
    int _progress = 0;                              // on that level
    // Updated at different steps of the animation. If it is cut off between them, the level still
    // differs and the next CardUnlocked animates again.
    int _animatedLevel = 0, _animatedProgress = 0;  // as the bar shows them by now
    Tween _progressSequence;
};
REGISTER(CardCollectionUIController)

void CardCollectionUIController::OnEnabled() {
    using Me = CardCollectionUIController;
    Listen(Hub::CardUnlockCompleted, &Me::ShowPresent);
    Listen(Hub::AnimatedCardUnlocked, &Me::CardUnlocked);
    Listen(CardUpgradeScreenController::ChangePanel, &Me::PanelChanged);
    Listen(infoButton->onClick, [] { CardUpgradeScreenController::ChangePanel(CardPanelType::Collection); });
    // Events are heard only from here on, so the bar has to catch up with the present state.
    ShowPresent();
}

void CardCollectionUIController::PanelChanged(CardPanelType type) {
    const bool isOpened = type == CardPanelType::Opened;
    infoButton->Object().SetActive(!isOpened);
    if (isOpened) {
        // Takes the latest values the Hub gives rather than the present ones, since the cards are
        // still to be revealed.
        CardUnlocked(false);
    } else {
        ShowPresent();
    }
    Object().SetParent(isOpened ? openedParent : defaultParent, false);
    // Has to follow SetParent, because the index counts among the children of the new parent.
    Object().SetSiblingIndex(isOpened ? openedIndex : defaultIndex);
}

void CardCollectionUIController::ShowPresent() {
    StopMotion();
    // On the last level Take has already drawn everything, and the lines below would write over
    // it.
    if (!TakePresent()) return;
    _animatedLevel = bsBarLvl->Value();
    _animatedProgress = _progress;
    ShowLevel();
    ShowProgress();
}

void CardCollectionUIController::CardUnlocked(bool skipAll) {
    const bool hasNext =
        skipAll ? TakePresent() : Take(Hub::GetLatestCollectionLevel(), Hub::GetLatestCollectionProgress());
    // Compares with what was shown, not with the previous call, so a card that changes nothing
    // starts no animation.
    if (hasNext && (_progress != _animatedProgress || bsBarLvl->Value() != _animatedLevel)) Animate();
}

bool CardCollectionUIController::Take(int level, int progress) {
    bsBarLvl->SetValue(level);
    _progress = progress;
    if (level < cardUpgradeDatabase->GetMaxCollectionLevel()) return true;
    // A sequence still running would otherwise call ShowReached or ShowProgress later and spoil
    // the look of the last level.
    StopMotion();
    progressText->SetText("10/10");
    progressBar->SetFillAmount(1);
    levelText->SetText(ToLocalText(level));
    nextLevelText->SetText("MAX");
    return false;
}

void CardCollectionUIController::ShowLevel() {
    levelText->SetText(ToLocalText(bsBarLvl->Value()));
    nextLevelText->SetText(ToLocalText(bsBarLvl->Value() + 1));
}

void CardCollectionUIController::ShowProgress() {
    progressText->SetText(Text::FormatLocal("{0}/{1}", _progress, Target(bsBarLvl->Value())));
    progressBar->SetFillAmount(Share());
}

void CardCollectionUIController::Animate() {
    StopMotion();
    // Filling to 1 lets the bar be seen full before ShowProgress empties it for the new level.
    const float share = Share() == 0 ? 1 : Share();  // at 0 a level has just been completed
    const auto fill = [this](float from, float to) {
        return Tween::Value(progressBar, &Image::SetFillAmount, from, to, 0.25f).Ease(Ease::OutCubic);
    };
    float shown = progressBar->FillAmount();
    const Sequence filling;
    // Fills up the old level first, then starts over from 0: from 0.8 to a share of 0.3 the bar
    // goes 0.8 to 1, then 0 to 0.3. The exchange hands out the old value and leaves 0 for the next
    // fill.
    if (share < shown) filling.Append(fill(std::exchange(shown, 0), 1));  // many cards go beyond a level
    _progressSequence = filling.Append(fill(shown, share))
                            .Call(this, &CardCollectionUIController::ShowReached)
                            .Append(Bounce(progressText->Object(), 0.5f))
                            .Call(this, &CardCollectionUIController::ShowNewLevel);
}

void CardCollectionUIController::ShowReached() {
    _animatedProgress = _progress;
    const int level = bsBarLvl->Value();
    // At progress 0 the completed level is the one before. If level 4 has just begun and level 3
    // had a target of 10, the text reads 10/10 rather than 0 of the new target.
    const int target = Target(_progress == 0 ? level - 1 : level);
    progressText->SetText(Text::FormatLocal("{0}/{1}", _progress == 0 ? target : _progress, target));
}

void CardCollectionUIController::ShowNewLevel() {
    // Stores the new level and compares the old one with it in a single step; without a change
    // there is nothing to bounce.
    if (std::exchange(_animatedLevel, bsBarLvl->Value()) == bsBarLvl->Value()) return;
    ShowLevel();
    // This runs as the last step of the former sequence, so replacing it loses nothing.
    // ShowProgress comes at the end and sets the text and bar to the new level's own progress.
    _progressSequence = Sequence()
                            .Append(Bounce(*levelTransform, 0.75f))
                            .Join(Bounce(*nextLevelTransform, 0.75f))
                            .Call(this, &CardCollectionUIController::ShowProgress);
}

void CardCollectionUIController::StopMotion() {
    _progressSequence.Kill();
    // A bounce cut short may leave a part at an odd size, so each goes back to 1, which is taken
    // as its size at rest.
    for (const Ref<SceneObject> part :
         {&progressText->Object(), levelTransform.Get(), nextLevelTransform.Get()})
        part->transform.SetLocalScale(1);
}

}  // namespace CardUpgradeSystem
