/*
 * Shows perks to the player: reels to choose one from, the list of those learned, the progress
 * bar, a flash on the numbers they change, and a list for developers. The selection screen asks
 * PerkManager for an offer, starts a reel for each perk in it and turns up the cards together once
 * the last reel has stopped. A click goes to PerkManager::Learn, whose ApplyPerk event then
 * reaches the bar and the flashes. The screens keep pointers to the database's perks, so a level
 * is read as it stands at that moment.
 */
#include <algorithm>
#include <cmath>

#include "assets/PooledItems.h"
#include "core/hub/SoundManager.h"
#include "core/hub/UntilPress.h"
#include "core/hub/events/DeveloperTools.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Perks.h"
#include "core/hub/events/Screens.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Screens.h"
#include "perks/PerkManager.h"
#include "platform/data/Registry.h"
#include "platform/motion/MethodCall.h"
#include "platform/motion/Sequence.h"
#include "platform/random/Random.h"
#include "platform/text/Format.h"
#include "platform/time/Clock.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/ScrollView.h"

namespace Hub = Managers::EventManager;

namespace PerkSystem {

/// What a perk is and does: on its card, and in the list of those that are learned.
class PerkDetailsItem final : public Component {
public:
    Ref<Label> perkName, perkShortName, perkDescription, perkTier;
    Ref<Image> perkIcon, perkTierVisual;
    std::vector<Ref<SceneObject>> stars;
    FIELDS(perkName, perkShortName, perkDescription, perkTier, perkIcon, perkTierVisual, stars)

    void Initialize(const PerkItem& perk, int level) {
        perkName->SetText(perk.perkName);
        perkShortName->SetText(perk.perkShortName);
        // Levels count from 1, and `at` throws for one that the perk doesn't have. Callers pass
        // `level + 1` for a perk on offer and `level` for a learned one.
        perkDescription->SetText(perk.perkLevels.at(level - 1).Description(mph->Value()));
        perkTier->SetText(NameOf(perk.perkTierType));
        perkIcon->SetSprite(looks->icons.Get(perk.perkType));
        perkTierVisual->SetSprite(looks->frames.Get(perk.perkTierType));
        // Level 2 lights the first two stars and turns off the rest. These are set both ways
        // because the same item is filled again for other perks.
        for (size_t i = 0; i < stars.size(); i++) stars[i]->SetActive(i < static_cast<size_t>(level));
    }

private:
    Inject<PerkVisualMappingSO> looks{this};
    Inject<GenericParameter<bool>> mph{this, "Mph"};
};
REGISTER(PerkDetailsItem)

/// A reel of pictures that stops at a perk, and then shows its card.
class PerkSpinner final : public Component {
public:
    std::vector<Ref<Image>> spinners;  // rows, each a picture, that come by in a window
    Ref<Image> resultIcon;
    Ref<Label> headerText;  // what it has stopped at
    Ref<CanvasGroup> card;
    Ref<PerkDetailsItem> details;
    Ref<Button> button;
    float spacing = 200;                  // between rows
    float spinSpeed = 2600;               // a second
    float resultSpinnerMoveTime = 0.25f;  // seconds in which its picture comes to stand
    Ease resultSpinnerMoveEase = Ease::OutBack;
    FIELDS(spinners, resultIcon, headerText, card, details, button, spacing, spinSpeed, resultSpinnerMoveTime,
           resultSpinnerMoveEase)

    Event<> onStopped;

    // Starts a spin, also in the middle of another one. The old motions have to go first: their
    // ends would report a stop or free the button for a reel that is turning again.
    void Initialize(PerkItem& perk, int rows) {
        Tween::KillAll(this);  // of the perk that is swapped
        Tween::KillAll(card);
        Tween::KillAll(headerText);
        perkItem = &perk;
        // The card shows the level that he would get, so the perk must not be at its highest one.
        details->Initialize(perk, perk.level + 1);
        resultIcon->SetSprite(looks->icons.Get(perk.perkType));
        headerText->SetText(perk.perkName);
        headerText->Place().SetLocalScale(0);
        for (const Ref<Image>& row : spinners) row->SetSprite(RandomIcon());
        button->SetInteractable(false);
        card->SetAlpha(0);
        resultIcon->Object().SetActive(false);
        _way = 0;
        // With the default spacing and speed, 10 rows are a way of 2000, which takes about 0.77
        // seconds.
        _end = static_cast<float>(rows) * spacing;
        _isSpinning = true;
        // Puts the rows in place at once, so the reel doesn't show where the last spin left them
        // until the next frame.
        Turn();
    }
    /// All reels stand: one may choose.
    void Reveal() {
        Tween::Value(card, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 1, 0.15f);
        card->Place().SetLocalScale(0.5f);
        // The button answers only when the card has its full size, so a hasty tap can't choose a
        // perk that he hasn't seen yet.
        Tween::Scale(card, 1, 0.2f).Ease(Ease::OutBack).OnComplete(this, [this] {
            button->SetInteractable(true);
        });
    }
    PerkItem& Perk() const { return *Ref(perkItem); }

private:
    void OnFrame() override {
        if (!_isSpinning) return;
        // Unscaled time, because the selection screen pauses the game while the reels turn.
        _way += spinSpeed * Clock::UnscaledDelta();
        if (_way < _end) return Turn();
        _isSpinning = false;
        // The rows give way to a single picture, which slides down from one row above the middle.
        // Turn shows the rows again at the next spin.
        for (const Ref<Image>& row : spinners) row->Object().SetActive(false);
        resultIcon->Object().SetActive(true);
        Tween::Value(
            this,
            [this](float y) {
                resultIcon->Rect().SetAnchoredPosition({0, y});
            },
            spacing, 0, resultSpinnerMoveTime)
            .Ease(resultSpinnerMoveEase)
            .OnComplete(this, [this] { onStopped(); });
        Tween::Scale(headerText, 1, resultSpinnerMoveTime);
        Managers::SoundManager::PlaySound(SoundType::CardFlip);
    }
    /// Rows that have left below come again from above, with another picture.
    void Turn() {
        // The rows form a loop of this length, centred on the window.
        const float length = spacing * static_cast<float>(spinners.size());
        for (size_t i = 0; i < spinners.size(); i++) {
            spinners[i]->Object().SetActive(true);
            const float before = spinners[i]->Rect().AnchoredPosition().y;
            // With five rows 200 apart the loop is 1000 long, and at the start they stand at 500,
            // 300, 100, -100 and -300. After a way of 200 each has moved down by one place, and
            // the last is back at 500.
            const float y = length / 2 - std::fmod(_way + spacing * static_cast<float>(i), length);
            // Rows only move down, so one that is higher than before has come round and can change
            // its picture unseen. At the start of a spin the old positions mean nothing, hence the
            // test of `_way`.
            if (y > before && _way > 0) spinners[i]->SetSprite(RandomIcon());
            spinners[i]->Rect().SetAnchoredPosition({0, y});
        }
    }
    Sprite RandomIcon() const {
        // Counts down while walking through the map: a draw of 2 passes two icons and takes the
        // third.
        int rest = random->Range(0, static_cast<int>(looks->icons.Count()));
        for (const auto& [perk, icon] : looks->icons)
            if (rest-- == 0) return icon;
        return {};
    }

    Inject<PerkVisualMappingSO> looks{this};
    Inject<Random> random{this};
    PerkItem* perkItem = nullptr;
    float _way = 0, _end = 0;
    bool _isSpinning = false;
};
REGISTER(PerkSpinner)

/// The bar is full: the player chooses the next perk. He can't leave without one.
class PerkSelectionScreenController final : public Component, public Interfaces::IInitializable {
public:
    Ref<SceneObject> perkSpinnerParent;
    std::vector<Ref<PerkSpinner>> perkSpinners;
    Ref<Button> learnedPerksButton, refreshButton;
    FIELDS(perkSpinnerParent, perkSpinners, learnedPerksButton, refreshButton)

    void Begin() override { MakeOffer(); }

private:
    void MakeOffer() {
        const PerkDatabaseSO::Perks offer = manager->Offer(perkSpinners.size());
        // He can't close this screen himself, so with nothing to offer it has to leave on its own.
        if (offer.empty()) return Hub::ChangeScreen(ScreenType::Idle);
        // Counting begins anew with each offer, also when a refresh comes while reels are still
        // turning.
        _completedSpins = 0;
        _offered = offer.size();
        for (size_t i = 0; i < perkSpinners.size(); i++) {
            perkSpinners[i]->Object().SetActive(i < offer.size());
            // Each reel runs three rows longer than the one before, 10, 13, 16 and so on, so they
            // stop one after another. Reels without a perk are hidden and don't count.
            if (i < offer.size()) perkSpinners[i]->Initialize(*offer[i], 10 + 3 * static_cast<int>(i));
        }
    }

    void OnEnabled() override {
        Hub::PauseGame();
        for (const Ref<PerkSpinner>& spinner : perkSpinners) {
            Listen(spinner->onStopped, &PerkSelectionScreenController::SpinCompleted);
            // The perk is asked for at the click, not here, so after a refresh the button chooses
            // the new one.
            Listen(spinner->button->onClick, [this, chosen = &*spinner] { Choose(chosen->Perk()); });
        }
        Listen(learnedPerksButton->onClick, [] { Hub::ChangeScreen(ScreenType::LearnedPerks); });
        Listen(refreshButton->onClick, &PerkSelectionScreenController::MakeOffer);
    }
    void OnDisabled() override { Hub::ResumeGame(); }

    void SpinCompleted() {
        // With three perks the first two stops end here, and the third turns up all the cards.
        if (++_completedSpins < _offered) return;
        for (size_t i = 0; i < _offered; i++) perkSpinners[i]->Reveal();
        // They settle under the weight of the cards.
        Tween::Punch(perkSpinnerParent, Moved::Position, {0, -20, 0}, 0.15f, {.perSecond = 0}).Delay(0.2f);
    }
    void Choose(PerkItem& perk) {
        // Learning comes before the change of screen: it measures the bar anew, and with the old
        // full share PerkManager would open this screen again.
        manager->Learn(perk);
        Managers::SoundManager::PlaySound(SoundType::PowerUp);
        Hub::ChangeScreen(ScreenType::Idle);
    }

    Inject<PerkManager> manager{this};
    size_t _completedSpins = 0, _offered = 0;
};
REGISTER(PerkSelectionScreenController)

/// A learned perk in the list. A tap tells more.
class MiniPerk final : public Component {
public:
    Ref<Image> tierImage, iconImage;
    Ref<Button> button;
    FIELDS(tierImage, iconImage, button)

    void Initialize(const PerkItem& perk) {
        tierImage->SetSprite(looks->frames.Get(perk.perkTierType));
        iconImage->SetSprite(looks->icons.Get(perk.perkType));
    }

private:
    Inject<PerkVisualMappingSO> looks{this};
};
REGISTER(MiniPerk)

class LearnedPerksScreenController final : public Component, public Interfaces::IInitializable {
public:
    Ref<SceneObject> miniPerksParent;
    Ref<SceneObject> nothingYet;
    Ref<PerkDetailsItem> perkDetailsItem;  // comes to the perk that was tapped
    Ref<Button> closeButton;
    FIELDS(miniPerksParent, nothingYet, perkDetailsItem, closeButton)

    void Initialize() override {
        perkDetailsItem->Object().SetActive(false);
        // Hands back the badges of the last visit, as the list is built from nothing each time.
        _miniPerks.Release();
        miniPerksParent->SetActive(!manager->Learned().empty());
        nothingYet->SetActive(manager->Learned().empty());
        for (const PerkItem* perk : manager->Learned()) {
            MiniPerk& badge = _miniPerks.Add(*miniPerksParent);
            badge.Initialize(*perk);
            // A badge from the pool may still listen for the perk it showed before, and a tap
            // would then answer for both.
            Unlisten(badge.button->onClick);
            Listen(badge.button->onClick, [this, perk, &badge] {
                perkDetailsItem->Place().SetPosition(badge.Place().Position());
                // The level is read at the tap, so the details match what he has learned by then.
                perkDetailsItem->Initialize(*perk, perk->level);
                UntilPress::Show(perkDetailsItem->Object(), &SceneObject::SetActive);
            });
        }
    }

private:
    void OnEnabled() override {
        Listen(closeButton->onClick, [] { Hub::HidePopupScreen(ScreenType::LearnedPerks); });
    }
    Inject<PerkManager> manager{this};
    PooledItems<MiniPerk> _miniPerks{"MiniPerk"};
};
REGISTER(LearnedPerksScreenController)

/// How much of the way to the next perk the money has come.
class PerkProgressView final : public Component {
public:
    Ref<Image> fillImage;
    Ref<Label> progressText;
    FIELDS(fillImage, progressText)

private:
    void OnEnabled() override {
        Listen(manager->onShareChanged, &PerkProgressView::Show);
        Listen(Hub::ApplyPerk, [this] {
            // The level has already changed when this event comes, so Target speaks of the next
            // perk. Without a next one the bar isn't emptied, as it stays full beside "MAX".
            if (manager->Target()) _shown = 0;  // the next one begins with an empty bar
        });
        // The share may have been measured while this view was off, so it can't wait for the next
        // change.
        Show();
    }
    void Show() {
        const std::optional<double> share = manager->Share();
        // The fraction is cut off, not rounded: 0.999 reads "99%", and 100% appears only when the
        // bar is really full.
        progressText->SetText(share ? Text::Format("{0}%", static_cast<int>(*share * 100)) : "MAX");
    }
    void OnFrame() override {
        const auto share = static_cast<float>(manager->Share().value_or(1));
        // Closes a part of the gap with each frame, about 13% at 60 frames a second, so it runs
        // fast at first and then slows down. The limit of 1 keeps a frame longer than 1/8 second
        // from shooting past the goal.
        _shown += (share - _shown) * std::min(1.0f, Clock::Delta() * 8);
        fillImage->SetFillAmount(_shown);
    }

    Inject<PerkManager> manager{this};
    float _shown = 0;
};
REGISTER(PerkProgressView)

/// A number that learned perks change. It says so once.
class PerkFlash final : public Component {
public:
    std::vector<EffectType> effects;
    FIELDS(effects)

private:
    void OnEnabled() override {
        Listen(Hub::ApplyPerk, [this](PerkItem* perk) {
            // The event also comes when a level is forgotten. At level 0 there is no current
            // level, and asking for it would throw.
            if (!perk->IsLearned()) return;
            // Only the effects of the level now reached are looked at, not those of the levels
            // below it.
            const auto& all = perk->CurrentLevel().perkEffects;
            const bool isMine = std::ranges::any_of(all, [this](const PerkEffect& effect) {
                return std::ranges::find(effects, effect.effectType) != effects.end();
            });
            // One flash is enough, however many of the effects fit. It lasts a second: 0.4 of
            // waiting, 0.25 to grow and 0.35 to shrink back.
            if (isMine)
                Sequence()
                    .Append(Tween::Scale(this, 1.35f, 0.25f).Delay(0.4f).Ease(Ease::OutBack))
                    .Append(Tween::Scale(this, 1, 0.35f).Ease(Ease::InOutSine));
        });
    }
};
REGISTER(PerkFlash)

}  // namespace PerkSystem

/// A perk in the developers' list, with the level that a tap teaches or takes away.
class TestPerkItem final : public Component {
public:
    Ref<PerkSystem::PerkDetailsItem> details;
    Ref<Button> button;
    FIELDS(details, button)

    void Initialize(PerkSystem::PerkItem& perk, bool remove) {
        // Shows the level that the tap would take away or teach. The caller has to make sure that
        // there is one.
        details->Initialize(perk, remove ? perk.level : perk.level + 1);
        _perk = &perk;
        _remove = remove;
    }

private:
    void OnEnabled() override {
        // Reads the perk and the mode at the click, so a row that is filled again needs no new
        // listener.
        Listen(button->onClick, [this] { Hub::PerkTestItemSelected(this, _perk, _remove); });
    }
    PerkSystem::PerkItem* _perk = nullptr;
    bool _remove = false;
};
REGISTER(TestPerkItem)

namespace PerkSystem {

/// For developers: teaches perks, or takes them away, a level with each tap.
class PerkTestScreenController final : public Component, public Interfaces::IInitializable {
public:
    Ref<SceneObject> itemContainer;
    Ref<Button> closeButton;
    Ref<ScrollView> scrollRect;
    FIELDS(itemContainer, closeButton, scrollRect)

    void Initialize() override {
        _perkItems.Release();
        // PerkManager's debug actions set this before they open the screen.
        const bool remove = Hub::PerkTestModeRemoveState;
        // Both lists leave out perks for which a tap could do nothing, and for which the row would
        // ask for a level that doesn't exist.
        for (PerkItem* perk : remove ? manager->Learned() : manager->All())
            if (remove || !perk->ReachedMaxLevel()) _perkItems.Add(*itemContainer).Initialize(*perk, remove);
        scrollRect->SetNormalisedPosition({0, 1});
    }

private:
    void OnEnabled() override {
        Hub::PauseGame();
        Listen(Hub::PerkTestItemSelected, &PerkTestScreenController::OnSelected);
        Listen(closeButton->onClick, [] { Hub::ChangeScreen(ScreenType::Idle); });
    }
    void OnDisabled() override { Hub::ResumeGame(); }
    // Teaching is the mode to fall back to, so a removal doesn't carry over to the next time.
    void OnDestroyed() override { Hub::PerkTestModeRemoveState = false; }

    void OnSelected(TestPerkItem* row, PerkItem* perk, bool remove) {
        if (remove)
            manager->Forget(*perk);
        else
            manager->Teach(*perk);
        // The row stays while another tap has something to do, and then shows the next level. With
        // three levels, teaching the third hides it, and so does taking away the first.
        if (remove ? perk->IsLearned() : !perk->ReachedMaxLevel())
            row->Initialize(*perk, remove);
        else
            row->Object().SetActive(false);
    }

    Inject<PerkManager> manager{this};
    PooledItems<TestPerkItem> _perkItems{"TestPerkItem"};
};
REGISTER(PerkTestScreenController)

/// Hides an effect, whose motion calls it at its end.
class PerkFxAnimationEvent final : public Component {
public:
    std::vector<MethodCall> OnPerkFxAnimationEndAction;
    bool closeParent = false;  // and all beside it
    FIELDS(OnPerkFxAnimationEndAction, closeParent)

    void OnPerkFxAnimationEnd() {
        // The calls run before anything is hidden, so they still find the object active. With
        // `closeParent` the parent is switched off instead, which takes this object with it.
        MethodCall::All(OnPerkFxAnimationEndAction, *this);
        (closeParent ? Object().Parent() : &Object())->SetActive(false);
    }
};
REGISTER(PerkFxAnimationEvent)  // spare
CALLABLE(PerkFxAnimationEvent, OnPerkFxAnimationEnd)

}  // namespace PerkSystem
