/*
 * Shows the ladder as pages in a carousel and enters a race with the car chosen on a page. The
 * popup fills the pages from the race data and has the carousel start at the first available race.
 * When a page gets the focus, it clears its own choice and has the popup forget the car and switch
 * off the enter button. A tap on the car card goes the other way: the card tells its page, the
 * page tells the popup, and the popup keeps the car and switches the button on. Entering needs
 * that stored car.
 */
#include <algorithm>

#include "core/data/levels/RivalRaces.h"
#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/screens/IInitializable.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/text/Format.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "races/entry/RivalRaces.h"
#include "races/ladder/CarCardData.h"
#include "races/ladder/ScrollSnapCarousel.h"
#include "races/result/RaceRewardUIItem.h"

namespace Hub = Managers::EventManager;
using Race::RivalFunnel::RivalFunnelUIData;
using enum RacePopupUIItemState;

namespace {
// Takes an unset reference, so a page can do without some of its optional objects.
void Show(const Ref<SceneObject>& object, bool isShown) {
    if (object) object->SetActive(isShown);
}
}  // namespace

/// A car that the player can choose for the race.
class RivalFunnelPlayerCarUIItem final : public Component {
public:
    Ref<Label> carLabel, tierLabel, playerRatingLabel;
    Ref<Image> tierImage, carImage;
    Ref<CanvasGroup> carSelectionCanvasGroup;
    Ref<Button> carSelectionButton;
    Colour availableColor{0.2f, 0.8f, 0.2f, 1}, hardColor{0.8f, 0.2f, 0.2f, 1};
    FIELDS(carLabel, tierLabel, playerRatingLabel, tierImage, carImage, carSelectionCanvasGroup,
           carSelectionButton, availableColor, hardColor)

    Event<RivalFunnelPlayerCarUIItem*> OnSelected;

    void Initialize(const CarCardData& item, const Scriptables::CarSpriteHolderSO& sprites, int raceRating) {
        _carCardData = item;
        carLabel->SetText(Text::Format("CAR{0}", item.Id));
        tierLabel->SetText(NameOf(item.Tier));
        tierImage->SetColour(sprites.GetCarTierColor(item.Tier));
        playerRatingLabel->SetText(Text::Format("{0}", item.CarRating));
        // An equal rating is enough: against a race of 300, a car of 300 gets the available colour
        // and one of 299 the hard one.
        playerRatingLabel->SetColour(item.CarRating < raceRating ? hardColor : availableColor);
        carImage->SetSprite(sprites.GetCarSprite(item.CarType));
        // A card filled again starts unchosen, whatever was chosen for the race before.
        Reset();
    }
    const LevelData* GetLevelData() const { return _carCardData.LevelData; }

    /// Not chosen, from now on.
    void Reset() {
        // The fade has to stop first, or it would go on raising the alpha that is set to 0 below.
        _fadeTween.Kill();
        _isSelected = false;
        carSelectionCanvasGroup->SetAlpha(0);
    }

private:
    void OnEnabled() override { Listen(carSelectionButton->onClick, &RivalFunnelPlayerCarUIItem::Choose); }
    void OnDisabled() override { _fadeTween.Kill(); }

    void Choose() {
        // Sets the flag and reads its old value in one step, so a second tap neither restarts the
        // fade nor raises the event again.
        if (std::exchange(_isSelected, true)) return;
        _fadeTween.Kill();
        // Starts from the present alpha and not from a fixed 0.
        _fadeTween =
            Tween::Value(carSelectionCanvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 1, 0.2f)
                .Ease(Ease::OutQuad);
        OnSelected(this);
    }

    CarCardData _carCardData;
    bool _isSelected = false;
    Tween _fadeTween;
};
REGISTER(RivalFunnelPlayerCarUIItem)

/// A race of the ladder, a page of its own. The next one asks the player to choose his car.
class RivalFunnelUIItem final : public Component, public ICarouselStateProvider {
public:
    Ref<Label> raceLabel, tierLabel, playerRatingLabel, garageTier;
    Ref<Image> tierImage, carImage, bossImage;
    std::vector<Ref<RaceRewardUIItem>> rewardUIItems;
    Ref<SceneObject> completedStateObject, lockedStateObject, noCarInfoObject;
    Ref<SceneObject> chooseYourCardLabel;
    Ref<RivalFunnelPlayerCarUIItem> carCardFirst;
    FIELDS(raceLabel, tierLabel, playerRatingLabel, garageTier, tierImage, carImage, bossImage, rewardUIItems,
           completedStateObject, lockedStateObject, noCarInfoObject, chooseYourCardLabel, carCardFirst)

    void Initialize(const RivalFunnelUIData& item) {
        // Kept for OnFocused, which needs the state of the race long after this call.
        _funnelData = item;
        const bool isBoss = item.Boss != BossType::None;
        const Colour& colour = carSpriteHolder->GetCarTierColor(item.Tier);
        // A boss race is titled with the boss's name, another one with its number, such as "RACE
        // 3".
        raceLabel->SetText(isBoss ? std::string(NameOf(item.Boss)) : Text::Format("RACE {0}", item.FunnelId));
        tierLabel->SetText(NameOf(item.Tier));
        playerRatingLabel->SetText(Text::Format("{0}", item.RivalRating));
        tierImage->SetColour(colour);
        carImage->SetSprite(carSpriteHolder->GetRivalSprite(item.RivalType));
        bossImage->Object().SetActive(isBoss);
        if (isBoss) bossImage->SetSprite(carSpriteHolder->GetBossSprite(item.Boss));
        RaceRewardUIItem::Show(rewardUIItems, item.RewardProvider->GetRaceRewardPacks());

        const RaceRivalData* next = rivalFunnel->GetAvailableFunnelData();  // none once all are won
        // The car depends on the next race of the ladder and not on the race of this page, so each
        // page finds the same one. It is null if no race is left or the next one is not open.
        const LevelData* car = next && rivalRaces->IsOpen(*next) ? rivalRaces->RaceCar() : nullptr;
        const bool hasCar = car && item.ItemState != Lock;
        // The missing car is mentioned on the available page alone; a locked or completed page
        // stays silent about it.
        Show(noCarInfoObject, !car && item.ItemState == Available);
        garageTier->SetText(Text::Format("{0} Tier", NameOf(item.Tier)));
        garageTier->SetColour(colour);
        Show(lockedStateObject, item.ItemState == Lock);
        Show(completedStateObject, item.ItemState == Completed);
        Show(chooseYourCardLabel, hasCar);
        carCardFirst->Object().SetActive(hasCar);
        // The 1 is the card's number and gives the label "CAR1". The car's power is compared with
        // this page's rival, so its colour can differ from page to page.
        if (hasCar)
            carCardFirst->Initialize({1, car->CarTier, car->CarType, rivalRaces->PowerOf(*car), car},
                                     *carSpriteHolder, item.RivalRating);
    }

    // Defined below RaceRivalPopup, as it calls that class and needs its full definition. The same
    // goes for CardSelect.
    void OnFocused() override;
    void OnUnfocused() override {
        _scaleTween.Kill();
        carCardFirst->Reset();
    }

private:
    void OnEnabled() override { Listen(carCardFirst->OnSelected, &RivalFunnelUIItem::CardSelect); }
    void OnDisabled() override { _scaleTween.Kill(); }
    void CardSelect(RivalFunnelPlayerCarUIItem* selected);

    Inject<Scriptables::CarSpriteHolderSO> carSpriteHolder{this};
    Inject<Race::RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    Inject<Race::Rival::RivalRaces> rivalRaces{this};
    RivalFunnelUIData _funnelData;
    // Holds either the pulse of the label or its return to normal size; each start kills the one
    // before, so that two tweens don't pull at the same scale.
    Tween _scaleTween;
};
REGISTER(RivalFunnelUIItem)

/// The ladder as pages to leaf through. It asks for the car, and warns of nobody.
class RaceRivalPopup final : public Component, public Interfaces::IInitializable {
public:
    Ref<Button> enterButton, closeButton;
    std::vector<Ref<RivalFunnelUIItem>> funnelUIItems;
    FIELDS(enterButton, closeButton, funnelUIItems)

    void Initialize() override {
        // Clears the choice of an earlier opening before the pages are filled.
        OnNewRivalCardFocused();
        const auto races = rivalFunnel->GetRivalFunnelUIData();
        for (size_t i = 0; i < funnelUIItems.size(); i++) {
            // Pages beyond the number of races are hidden and not filled. Races beyond the number
            // of pages are not shown.
            funnelUIItems[i]->Object().SetActive(i < races.size());
            if (i < races.size()) funnelUIItems[i]->Initialize(races[i]);
        }
        auto* carousel = Object().GetComponentInChildren<ScrollSnapCarousel>();
        if (!carousel) return;
        // Once all are won, the last one.
        const auto next = std::ranges::find(races, Available, &RivalFunnelUIData::ItemState);
        // With two races won and the third available this is 2. If none is available, the search
        // ends behind the last race and the index equals the number of races.
        carousel->defaultStartIndex = static_cast<int>(next - races.begin());
        carousel->SelectDefaultItem();
    }

    // Puts the popup back to having no car. A page calls this when it gets the focus, so a car
    // chosen on one page can't be used from another without a new tap.
    void OnNewRivalCardFocused() {
        // Killed before the scale is set, or a running tween would overwrite the 1.
        _scaleTween.Kill();
        _car = nullptr;
        enterButton->SetInteractable(false);
        enterButton->Place().SetLocalScale(1);
    }
    void OnCarCardSelected(const RivalFunnelPlayerCarUIItem& selected) {
        _car = selected.GetLevelData();
        // The car is already replaced at this point; only the button's little jump is left out if
        // it is on.
        if (enterButton->IsInteractable()) return;
        enterButton->SetInteractable(true);
        _scaleTween.Kill();
        // Grows to 1.04 in 0.33 s, waits 0.1 s and shrinks back in 0.16 s. The second tween is
        // stored in the same member, so a kill reaches whichever half is running.
        _scaleTween = Tween::Scale(enterButton, 1.04f, 0.33f).Ease(Ease::OutQuad).OnComplete(this, [this] {
            _scaleTween = Tween::Scale(enterButton, 1, 0.16f).Delay(0.1f).Ease(Ease::InQuad);
        });
    }

private:
    void OnEnabled() override {
        Listen(enterButton->onClick, [this] {
            if (_car) rivalRaces->Enter(*_car);
        });
        Listen(closeButton->onClick, [] { Hub::ChangeScreen(Hub::RecentMainScreen); });
    }
    void OnDisabled() override { _scaleTween.Kill(); }

    Inject<Race::RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    Inject<Race::Rival::RivalRaces> rivalRaces{this};
    // Null until a card is tapped and again after each change of page. The enter button is on only
    // while it is set.
    Ref<const LevelData> _car;  // the chosen one
    Tween _scaleTween;
};
REGISTER(RaceRivalPopup)

void RivalFunnelUIItem::OnFocused() {
    _scaleTween.Kill();
    chooseYourCardLabel->transform.SetLocalScale(1);
    // The label pulses between 1 and 1.13 after a second's rest, and only on the race that can be
    // run next. On other pages it stays at 1.
    if (_funnelData.ItemState == Available)
        _scaleTween =
            Tween::Scale(chooseYourCardLabel, 1.13f, 1.1f).Delay(1).Ease(Ease::OutSine).BackAndForth();
    // Goes together with the popup forgetting the car. If the card stayed chosen, it would ignore
    // the next tap and the enter button could not be switched on.
    carCardFirst->Reset();
    if (auto* popup = Object().GetComponentInParent<RaceRivalPopup>()) popup->OnNewRivalCardFocused();
}

void RivalFunnelUIItem::CardSelect(RivalFunnelPlayerCarUIItem* selected) {
    if (auto* popup = Object().GetComponentInParent<RaceRivalPopup>()) popup->OnCarCardSelected(*selected);
    _scaleTween.Kill();
    // Replaces the endless pulse with one slow return to normal size, since the player has now
    // chosen.
    _scaleTween = Tween::Scale(chooseYourCardLabel, 1, 1.1f).Ease(Ease::OutSine);
}
