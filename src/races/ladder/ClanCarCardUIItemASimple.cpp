/*
 * Shows one race of the rival ladder and its part of the power line. `Initialize` stores the race
 * and fills the views of the locked, available and completed states alike, of which `ShowState`
 * leaves one visible. The power and the card's place in the list can change later through
 * `RefreshProgress`, `SetSeparatorState` and `UpdateBeforeAvailableState`; each stores its value
 * and ends in `PlaceProgress`, so they may come in any order. Many of the references are optional
 * and are skipped when empty.
 */
#include "races/ladder/ClanCarCardUIItemASimple.h"

#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/data/looks/GenericSpriteMappingSo.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/LiveEvents.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "platform/data/Registry.h"
#include "platform/math/Normalize.h"
#include "platform/text/Format.h"
#include "races/entry/RivalRaces.h"

using enum RacePopupUIItemState;
using Scriptables::GenericSpriteMappingSo;

REGISTER(ClanCarCardUIItemASimple)
REGISTER(ClanCarSeparatorMarker)

void ClanCarCardUIItemASimple::Initialize(const Race::RivalFunnel::RivalFunnelUIData& item, int raceCarRating,
                                          int segmentMin, int segmentMax, const LevelData* car, int tier) {
    // Stored before the rest, since the `Show` methods and `RefreshProgress` read the race from
    // here and not from an argument.
    _funnelData = item;
    _segmentMin = segmentMin;
    _segmentMax = segmentMax;
    if (pinPointPowerLabel) pinPointPowerLabel->SetText(Text::Format("{0}", item.RivalRating));
    ShowTier(tier);
    ShowRival();
    ShowState();
    // Without a car its picture and power stay as they are, so a card used again keeps those of
    // the race before.
    if (car) ShowCar(*car);
    if (item.RewardProvider) {
        const auto packs = item.RewardProvider->GetRaceRewardPacks();
        // The cells of the three states get the same packs, whichever state is on view.
        for (const auto* cells : {&lockedRewardItems, &availableRewardItems, &completedRewardItems})
            RaceRewardUIItem::Show(*cells, packs);
    }
    // Comes after the race and the segment are stored, because the colour and the fill are worked
    // out from them.
    RefreshProgress(raceCarRating);
}

void ClanCarCardUIItemASimple::ShowTier(int tier) const {
    const Sprite& badge = carSpriteHolder->GetCarTierBadgeSprite(_funnelData.Tier);
    for (const auto* image : {&lockedTierBadgeImage, &availableTierBadgeImage, &completedTierBadgeImage})
        if (*image) (*image)->SetSprite(badge);

    // In a weekend event the strokes go by the type of event, and `tier` is not used.
    const bool isWeekend = Managers::EventManager::WeekendEventLoaded;
    const EventTypes event = currentEvent->GetCurrentEventType();
    const auto show = [](const Ref<Image>& stroke, const Sprite& sprite) {
        // An empty sprite leaves the stroke the card already has, instead of blanking it.
        if (stroke && !sprite.IsEmpty()) stroke->SetSprite(sprite);
    };
    show(lockedStrokeImage,
         isWeekend ? GenericSpriteMappingSo::GetGarageLockedStateStrokeSpriteForWeekendEvent(event)
                   : genericSpriteMapping->GetGarageLockedStateStrokeSprite(tier));
    show(availableStrokeImage,
         isWeekend ? GenericSpriteMappingSo::GetGarageAvailableStateStrokeSpriteForWeekendEvent(event)
                   : genericSpriteMapping->GetGarageAvailableStateStrokeSprite(tier));
    show(completedStrokeImage, completedStateStrokeSprite);
}

void ClanCarCardUIItemASimple::ShowRival() const {
    const auto rival = rivalRaces->Opponent(_funnelData.Tier, _funnelData.FunnelId, _funnelData.Boss);
    if (rivalCarImage) {
        Sprite car = carSpriteHolder->GetRivalSprite(_funnelData.RivalType);
        // The paint is added to a copy, so the holder's sprite stays unchanged. Only a portrait
        // takes it, and only when an opponent was found.
        if (rival && car.IsPortrait()) car.icon += ToText(rival->carPaint);
        rivalCarImage->SetSprite(car);
    }
    // When no opponent is found, the car above is still set, but the portraits and names keep what
    // they had.
    if (!rival) return;
    for (const Ref<Image>& image : rivalImages) image->SetSprite(rival->memberSprite);
    for (const Ref<Label>& name : rivalNameLabels) name->SetText(rival->memberName);
}

void ClanCarCardUIItemASimple::ShowState() const {
    const auto show = [this](const Ref<SceneObject>& view, RacePopupUIItemState state) {
        if (view) view->SetActive(_funnelData.ItemState == state);
    };
    show(lockedStateObject, Lock);
    show(availableStateObject, Available);
    show(completedStateObject, Completed);
    // The ticks follow the same rule as the three views, so they go off again if the card is given
    // a race that isn't completed.
    for (const Ref<SceneObject>& tick : completedTickObjects) show(tick, Completed);

    const auto write = [](const Ref<Label>& label, std::string_view pattern, int number) {
        if (label) label->SetText(Text::Format(pattern, number));
    };
    for (const auto* label : {&lockedRaceLabel, &availableRaceLabel, &completedRaceLabel})
        write(*label, "RACE {0}", _funnelData.FunnelId);
    write(lockedCarLabel, "CAR {0}", _funnelData.PlayerCarID);
    // All races of the customers' ladder are driven with the current car.
    if (lockedCarLabel) lockedCarLabel->Object().SetActive(rivalFunnel->GetCustomerGarageLeagueIndex() < 0);
    write(lockedRequiredPowerLabel, "{0}", _funnelData.RivalRating);
    write(availableRequiredPowerLabel, "{0}", _funnelData.RivalRating);
}

/// The race is driven with a car of its own, which may be weaker than the best one.
void ClanCarCardUIItemASimple::ShowCar(const LevelData& car) const {
    if (availableCarImage) availableCarImage->SetSprite(carSpriteHolder->GetCarSprite(car.CarType));
    if (!availableCarPowerLabel) return;
    const int power = rivalRaces->PowerOf(car);
    availableCarPowerLabel->SetText(Text::Format("YOU DRIVE <icon=fa-star> {0}", power));
    // Equal power is enough: against a rival of 50, a car of 50 gets the good colour and one of 49
    // the other.
    availableCarPowerLabel->SetColour(power < _funnelData.RivalRating ? notEnoughPowerColor
                                                                      : enoughPowerColor);
}

// The player's power.

void ClanCarCardUIItemASimple::RefreshProgress(int raceCarRating) {
    _raceCarRating = raceCarRating;
    // This colour goes by the rating handed in, while `ShowCar` goes by the power of the car that
    // drives, so the two may differ on one card.
    const Colour& colour = raceCarRating < _funnelData.RivalRating ? notEnoughPowerColor : enoughPowerColor;
    for (const auto* label : {&lockedRequiredPowerLabel, &availableRequiredPowerLabel})
        if (*label) (*label)->SetColour(colour);
    PlaceProgress();
}

void ClanCarCardUIItemASimple::SetSeparatorState(bool isSeparator, bool isLastCardWithoutSeparator) {
    _isSeparator = isSeparator;
    _isLastCardWithoutSeparator = isLastCardWithoutSeparator;
    PlaceProgress();
}

void ClanCarCardUIItemASimple::UpdateBeforeAvailableState(bool isBeforeAvailable) {
    _isBeforeAvailable = isBeforeAvailable;
    PlaceProgress();
}

float ClanCarCardUIItemASimple::Progress() const {
    // A rating below 1 leaves the line empty, even if the segment begins at 0.
    if (_raceCarRating < 1) return 0;
    // A segment without length cannot be divided: from 50 to 50, a rating of 49 leaves it empty
    // and 50 fills it.
    if (_segmentMax <= _segmentMin) return _raceCarRating < _segmentMin ? 0 : 1;
    // On a segment from 40 to 60, a rating of 45 fills a quarter.
    return Normalize(static_cast<float>(_raceCarRating), static_cast<float>(_segmentMin),
                     static_cast<float>(_segmentMax), 0, 1);
}

const ClanCarCardUIItemASimple::ProgressBarLayout& ClanCarCardUIItemASimple::Layout() const {
    const bool isAvailable = GetState() == Available;
    // The order decides when several flags are set: a separator goes before a last card, and both
    // go before the neighbour's state. `_isBeforeAvailable` counts only if this race itself isn't
    // the available one.
    if (_isSeparator) return isAvailable ? separatorAvailableLayout : separatorMainLayout;
    if (_isLastCardWithoutSeparator)
        return isAvailable ? lastCardWithoutSeparatorAvailableLayout : lastCardWithoutSeparatorMainLayout;
    if (isAvailable) return availableLayout;
    return _isBeforeAvailable ? beforeAvailableLayout : mainLayout;
}

void ClanCarCardUIItemASimple::PlaceProgress() const {
    if (progressBar) progressBar->SetFillAmount(Progress());
    // The fill needs only the bar; moving and sizing need the background as well.
    if (!progressBar || !progressBarBg) return;
    const ProgressBarLayout& layout = Layout();
    progressBarBg->SetAnchoredPosition({layout.posX, layout.posY});
    progressBarBg->SetSizeDelta({layout.width, layout.height});
}

void ClanCarSeparatorMarker::Show(const Sprite& tierSprite, std::string_view tierText,
                                  std::string_view garageNumberText) {
    if (nextGarageTierImage) nextGarageTierImage->SetSprite(tierSprite);
    if (tierTextLabel) tierTextLabel->SetText(tierText);
    if (garageNumberTextLabel) garageNumberTextLabel->SetText(garageNumberText);
    // Switched on last, when its texts and picture are already set.
    Object().SetActive(true);
}
