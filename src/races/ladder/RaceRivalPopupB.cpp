/*
 * Runs the ladder as one scrolling list of cards, with an arrow that follows the card that
 * matters. Initialize collects the cards and starts Build, which fills them, finds the player's
 * car and scrolls to the next race. After a win Build starts at the won card instead and slides on
 * while the two cards play their own animations, with scrolling and their race buttons off until
 * that is done. The arrow reads activeCard on each late frame, so PointAt is enough to send it
 * elsewhere. RaceEnter is where the presses end: it checks race, car and rating before entering.
 */
#include "races/ladder/RaceRivalPopupB.h"

#include <algorithm>

#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/time/Clock.h"
#include "platform/ui/ScrollView.h"
#include "races/entry/RivalRaces.h"
#include "races/ladder/CentredRow.h"

namespace Hub = Managers::EventManager;

REGISTER(ClanCarCard)
REGISTER(ClanCarCardSimple)  // spare
REGISTER(RivalUIArrowFollower)
REGISTER(RaceRivalPopupB)

// The player's car.

void ClanCarCard::OnEnabled() {
    Listen(carSelectionButton->onClick, [this] {
        if (_isSelected) return;
        SetSelected(true);
        // The card marks itself first, so it works without a popup above it. The popup then
        // unmarks the others.
        if (auto* popup = Object().GetComponentInParent<RaceRivalPopupB>()) popup->NewCarSelected(*this);
    });
}

void ClanCarCard::Initialize(const CarCardData& item, const Scriptables::CarSpriteHolderSO& carSpriteHolder,
                             int raceRating) {
    _carCardData = item;
    carLabel->SetText(Text::Format("CAR{0}", item.Id));
    tierBadgeImage->SetSprite(carSpriteHolder.GetCarTierBadgeSprite(item.Tier));
    carImage->SetSprite(carSpriteHolder.GetCarSprite(item.CarType));
    // One of the two rating objects is shown, and an equal rating counts as available.
    availableRatingObject->SetActive(item.CarRating >= raceRating);
    hardLevelRatingObject->SetActive(item.CarRating < raceRating);
    for (const Ref<Label>& label : playerRatingLabel) label->SetText(Text::Format("{0}", item.CarRating));
    SetSelected(false);
}

void ClanCarCard::SetSelected(bool isSelected) {
    _isSelected = isSelected;
    selectedObject->SetActive(isSelected);
    selectedFlagObject->SetActive(isSelected);
    defaultObject->SetActive(!isSelected);
}

// The arrow.

void RivalUIArrowFollower::OnLateFrame() {
    if (!arrow || !viewport || !activeCard) return;
    const auto seconds = static_cast<float>(Clock::Delta());
    // Covers a share of the remaining way that grows with the frame's length. At 60 frames a
    // second a speed of 10 gives about 0.17, and 100 gives 1.67, cut to 1, which is a jump
    // straight to the goal. A speed of 0 leaves the arrow where it is.
    const auto share = [&](float speed) { return std::clamp(seconds * speed, 0.f, 1.f); };
    const auto corners = activeCard->WorldCorners(), view = viewport->WorldCorners();
    // The corners 0 and 2 lie opposite each other, so their mean is the centre of the card.
    const glm::vec3 middle = (corners[0] + corners[2]) / 2.0f;
    glm::vec3 place = arrow->Place().LocalPosition();
    // Only the height follows the card; x and z keep their values.
    place.y = std::lerp(place.y, viewport->Place().ToLocal(middle).y, share(moveSmoothSpeed));
    arrow->Place().SetLocalPosition(place);

    // A tenth of the view's height at each end counts as out of sight. In a view from 0 to 1000
    // the arrow shows while the card's middle is between 100 and 900.
    const float margin = (view[2].y - view[0].y) / 10;
    const float shown = middle.y >= view[0].y + margin && middle.y <= view[2].y - margin ? 1 : 0;
    arrow->Place().SetLocalScale(std::lerp(arrow->Place().LocalScale().x, shown, share(scaleFadeSpeed)));
    canvasGroup->SetAlpha(std::lerp(canvasGroup->Alpha(), shown, share(alphaFadeSpeed)));
}

// The ladder.

void RaceRivalPopupB::OnEnabled() {
    Listen(Hub::EnterRivalRace, &RaceRivalPopupB::RaceEnter);
    // Answers with the chosen card, or null if there is no car.
    Listen(Hub::GetSelectedCarCard, [this] { return _selectedCarCard.Get(); });
    Listen(closeButton->onClick, [] { Hub::ChangeScreen(Hub::RecentMainScreen); });
}

void RaceRivalPopupB::OnDisabled() {
    _arrowParentTween.Kill();
    _building.Cancel();
}

void RaceRivalPopupB::Initialize() {
    // Collected at the first opening only. Each card goes in at the front, which turns the order
    // of the list round: children for races 3, 2, 1 become 1, 2, 3, so that an index here matches
    // one in the race data.
    if (_clanCards.empty())
        for (auto* card : content->Object().GetComponentsInChildren<IClanCardInitializer>(true))
            _clanCards.insert(_clanCards.begin(), card);
    const bool hasWon = rivalRaceCompleteAnimation->Value();
    // Cleared as soon as it is read, so the next opening doesn't play the same win again.
    rivalRaceCompleteAnimation->SetValue(false);
    // Ends a Build still waiting from an earlier call before a new one touches the same cards.
    _building.Renew();
    Build(hasWon, _building.Token()).Forget();

    auto& arrow = RectTransform::On(arrowFollower->Object());
    const auto move = [&arrow](float x) { arrow.SetAnchoredPosition({x, arrow.AnchoredPosition().y}); };
    // Set at once, because the tween waits 0.1 s and the arrow would otherwise stand at its old
    // place until then.
    move(-100);
    _arrowParentTween.Kill();
    _arrowParentTween = Tween::Value(&arrow, move, -100, 80, 0.4f).Delay(0.1f).Ease(Ease::OutCubic);
}

Task<> RaceRivalPopupB::Build(bool hasWon, CancelToken token) {
    using enum ClanCardAnimationType;
    const auto races = rivalFunnel->GetRivalFunnelUIData();
    // Races without a card are left out, and cards without a race are hidden.
    const size_t count = std::min(races.size(), _clanCards.size());
    const size_t next = std::ranges::find(races, RacePopupUIItemState::Available,
                                          &Race::RivalFunnel::RivalFunnelUIData::ItemState) -
                        races.begin();
    // Needs a won card before the next one and a card for the next one itself. If the last race
    // was won, next equals races.size() and the list is shown at rest.
    const bool isAnimated = hasWon && next > 0 && next < count;
    for (size_t i = 0; i < _clanCards.size(); i++) {
        _clanCards[i]->GetGameObject().SetActive(i < count);
        // With next at 2, card 1 gets Completed and card 2 gets Unlocked; the rest stay at None.
        const auto animation = !isAnimated ? None : i + 1 == next ? Completed : i == next ? Unlocked : None;
        if (i < count)
            _clanCards[i]->Initialize(
                races[i], [this] { RaceEnter(); }, animation);
    }
    // Has to come before the missing car is reported, as it sets _selectedCarCard.
    ShowCar();
    completedInfoObject->SetActive(next == races.size());
    noCarInfoObject->SetActive(next < races.size() && !_selectedCarCard);
    SetScrolling(!isAnimated);
    if (count == 0) co_return;

    // With all ten of ten races won, next is 10 and the last card, 9, is shown.
    const size_t shown = std::min(next, count - 1);
    // Subtracting one can't go below zero, since an animated ladder has next above 0.
    PointAt(isAnimated ? shown - 1 : shown);
    co_await Frames(2, token);  // until they are laid out
    scrollRect->SetNormalisedPosition({0, PositionToCentre(*scrollRect, *arrowFollower->activeCard)});
    if (isAnimated) co_await SlideTo(shown, token);
    // Overrides what Initialize set on the buttons. Without a car they all go off, including those
    // of cards that had no animation.
    for (const auto& card : _clanCards) card->SetCarSelected(_selectedCarCard != nullptr);
    // Slide and wait end at 1.9 + 0.5 + 0.5 = 2.9 s, which is when the unlocked card has faded in:
    // 2.55 + 0.1 + 0.25.
    if (isAnimated) co_await Seconds(0.5, token);
    // From here on the player scrolls himself, and the arrow keeps to its card without lagging
    // behind.
    arrowFollower->moveSmoothSpeed = 100;
    SetScrolling(true);
}

void RaceRivalPopupB::PointAt(size_t card) {
    arrowFollower->activeCard = &RectTransform::On(_clanCards[card]->GetGameObject());
}

Task<> RaceRivalPopupB::SlideTo(size_t card, CancelToken token) {
    co_await Seconds(1.9, token);  // the won race is ticked off
    // Measured before PointAt, because both positions are taken from whatever activeCard is at the
    // time.
    const float from = PositionToCentre(*scrollRect, *arrowFollower->activeCard);
    PointAt(card);
    // From 0.3 to 0.45 the arrow stands still while the list moves; from 0 to 0.1 it glides at
    // 3.5, as the list is at its end.
    const float to = PositionToCentre(*scrollRect, *arrowFollower->activeCard);
    // The list moves below the arrow; only the first and last cards can't come to it.
    arrowFollower->moveSmoothSpeed = std::min(from, to) > 0 && std::max(from, to) < 1 ? 0 : 3.5f;
    co_await Tween::Value(
        this,
        [this](float position) {
            scrollRect->SetNormalisedPosition({0, position});
        },
        from, to, 0.5f)
        .Ease(Ease::InOutQuad)
        .Wait(token);
}

/// The guide wants the next race to be seen first.
void RaceRivalPopupB::SetScrolling(bool isOn) const {
    scrollRect->SetEnabled(isOn && (gameSettings->IsTutorialSkipped() ||
                                    Hub::IsTutorialCompleted(TutorialType::RivalRaceButton)));
}

void RaceRivalPopupB::ShowCar() {
    // Dropped first, so each early return below leaves no car chosen.
    _selectedCarCard = nullptr;
    for (const Ref<ClanCarCard>& card : clanCarCards) card->Object().SetActive(false);
    const RaceRivalData* race = rivalFunnel->GetAvailableFunnelData();
    playerCarTierInfoLabel->SetText(race ? Text::Format("{0} Tier", NameOf(race->RaceTier)) : "");
    const LevelData* car = race && rivalRaces->IsOpen(*race) ? rivalRaces->RaceCar() : nullptr;
    if (!car || clanCarCards.empty()) return;
    clanCarCards[0]->Object().SetActive(true);
    // Filled before it is selected, because Initialize unmarks the card.
    clanCarCards[0]->Initialize({1, car->CarTier, car->CarType, rivalRaces->PowerOf(*car), car},
                                *carSpriteHolder, race->RaceDifficulty);
    NewCarSelected(*clanCarCards[0]);
}

void RaceRivalPopupB::NewCarSelected(ClanCarCard& selected) {
    _selectedCarCard = &selected;
    for (const Ref<ClanCarCard>& card : clanCarCards) card->SetSelected(card == &selected);
}

void RaceRivalPopupB::RaceEnter() {
    const RaceRivalData* race = rivalFunnel->GetAvailableFunnelData();
    if (!race || !_selectedCarCard) return;
    // A car rated 280 for a race of 300 first brings up the warning. If this is called again while
    // the warning is the recent popup, the race is entered in spite of the rating.
    const bool isWarned = Hub::RecentPopupScreen == ScreenType::RivalRaceRatingWarning;
    if (!isWarned && _selectedCarCard->GetCarRating() < race->RaceDifficulty)
        return Hub::ChangeScreen(ScreenType::RivalRaceRatingWarning);
    rivalRaces->Enter(*_selectedCarCard->GetLevelData());
}
