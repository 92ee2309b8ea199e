/*
 * Builds the popup that shows the ladder of rival races and starts the next one. Initialize takes
 * the races from rivalFunnel, makes enough cards for them and sets cards, reward, button, bars,
 * separators and scroll position, in an order that later steps rely on. The next race's card, its
 * car and the rating are shared state, read by the click handler, the bars and the answers to
 * other screens. An upgrade while it is open redraws just the rating and the bars.
 */
#include "races/ladder/RaceRivalPopupBSimple.h"

#include <DeveloperBuild.h>

#include <algorithm>

#include "core/data/looks/GenericSpriteMappingSo.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/DebugAction.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/screens/CanvasUtilities.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/objects/Copy.h"
#include "platform/text/Format.h"
#include "platform/ui/ScrollView.h"
#include "races/entry/RivalRaces.h"
#include "races/ladder/CentredRow.h"
#include "races/ladder/RivalRaceRewards.h"

namespace Hub = Managers::EventManager;
using Race::RivalFunnel::RivalFunnelUIData;
using Utilities::CanvasUtilities;
using enum RacePopupUIItemState;

REGISTER(RaceRivalPopupBSimple)

namespace {
constexpr int customerTiers = 3;  // the leagues of the customers' garage come after the garages

// all_of is true for no races at all, so an empty ladder is ruled out first; otherwise it would
// count as won.
bool AreAllWon(const std::vector<RivalFunnelUIData>& races) {
    return !races.empty() &&
           std::ranges::all_of(races, [](const auto& race) { return race.ItemState == Completed; });
}
void Show(const Ref<SceneObject>& object, bool isShown) {
    if (object) object->SetActive(isShown);
}
}  // namespace

void RaceRivalPopupBSimple::OnEnabled() {
    if (raceEnterButton) Listen(raceEnterButton->onClick, &RaceRivalPopupBSimple::OnRaceEnterButtonClicked);
    if (closeButton) Listen(closeButton->onClick, [] { Hub::HidePopupScreen(ScreenType::RaceRivalPopup); });
    Listen(Hub::OnUpgraded, &RaceRivalPopupBSimple::OnCarUpgraded);
    Listen(Hub::EnterRivalRace, &RaceRivalPopupBSimple::OnRaceEnterButtonClicked);
    Listen(Hub::GetCarRating, &RaceRivalPopupBSimple::GetRaceCarRating);
    // Reads the card at the time of the question, so the answer follows the latest ShowCards and
    // is null while no race is available.
    Listen(Hub::GetAvailableRaceCard, [this] { return _availableCard.Get(); });
    if (DEVELOPER_BUILD)
        Listen(DebugAction("Raise Power", "RACE"), &RaceRivalPopupBSimple::DebugIncreasePower);
}

void RaceRivalPopupBSimple::OnCarUpgraded() {
    _raceCarRating = rivalRaces->Power();
    RefreshAllProgress();
}

void RaceRivalPopupBSimple::DebugIncreasePower() {
    // rivalRaces is not told, but the raise counts in OnRaceEnterButtonClicked, which takes the
    // larger rating. The next upgrade replaces it.
    _raceCarRating += debugIncreaseAmount;
    RefreshAllProgress();
}

// The races.

void RaceRivalPopupBSimple::LoadItems(size_t races) {
    if (_clanCards.empty()) {
        // Children come from the top down and the first race is the lowest, so each is put in
        // front: _clanCards[0] becomes the card of the first race.
        for (ClanCarCardUIItemASimple* card :
             content->Object().GetComponentsInChildren<ClanCarCardUIItemASimple>(true))
            _clanCards.insert(_clanCards.begin(), card);
    }
    // A table can have more races than content has cards. Without its card a race could not be driven.
    while (!_clanCards.empty() && _clanCards.size() < races) {
        const SceneObject& top = _clanCards.back()->Object();
        SceneObject& card = Copy(top, top.Parent());
        // The copy takes the place of the top card, which moves one down, so the newest card is
        // the highest and the last in _clanCards. With 10 cards and 12 races this happens twice.
        card.SetSiblingIndex(top.SiblingIndex());
        _clanCards.emplace_back(&card.Need<ClanCarCardUIItemASimple>());
    }
}

void RaceRivalPopupBSimple::Initialize() {
    const Races races = rivalFunnel->GetRivalFunnelUIData();
    if (races.empty()) return Log::Warning("[RaceRivalPopupBSimple] No funnel data available.");
    LoadItems(races.size());
    // Both must be known before ShowCards, which hands them to the cards, and the button needs the
    // card that ShowCards finds.
    _playerRaceCarLevelData = rivalRaces->RaceCar();
    _raceCarRating = rivalRaces->Power();
    ShowCards(races);
    ShowReward(races);
    UpdateRaceEnterButton();
    RefreshAllProgress();
    SetupSeparators(races);
    SetupScreenStroke();
    // Reads which cards and separators are active, so it has to follow ShowCards and
    // SetupSeparators.
    ApplySeparatorStates();
    Show(allRacesCompletedObject, AreAllWon(races));
    Show(bottomArea, !AreAllWon(races));
    CanvasUtilities::LayoutArranger(&Object());
    // Comes after the layout, since the position is worked out from where the card lies.
    ScrollToAvailableCardOrTop();
}

void RaceRivalPopupBSimple::ShowCards(const Races& races) {
    // Cleared first, or the card of an earlier opening would stay the next one when the ladder is
    // won.
    _availableCard = nullptr;
    for (size_t i = 0; i < _clanCards.size(); i++) {
        _clanCards[i]->Object().SetActive(i < races.size());
        if (i >= races.size()) continue;
        // The last race has none after it and is paired with itself: of 10 races, index 9 gets
        // next 9. The check of next != i below allows for that.
        const size_t next = std::min(i + 1, races.size() - 1);
        _clanCards[i]->Initialize(races[i], _raceCarRating, races[i].RivalRating, races[next].RivalRating,
                                  _playerRaceCarLevelData, Tier());
        _clanCards[i]->UpdateBeforeAvailableState(next != i && races[next].ItemState == Available);
        if (races[i].ItemState == Available) _availableCard = _clanCards[i];
    }
}

void RaceRivalPopupBSimple::RefreshAllProgress() const {
    const Races races = rivalFunnel->GetRivalFunnelUIData();
    constexpr int beyondAll = 99999;
    // With all races won the bars are drawn for 99999 instead of the car's rating, so a weaker car
    // does not empty them again; the label keeps the real rating.
    const int power = AreAllWon(races) ? beyondAll : _raceCarRating;
    if (yourPowerLabel) yourPowerLabel->SetText(Text::Format("{0}", _raceCarRating));
    for (const Ref<ClanCarCardUIItemASimple>& card : _clanCards) card->RefreshProgress(power);
    if (races.empty()) return;

    const int first = races.front().RivalRating;
    // A rating of 150 against a first rival of 200 fills 0.75, and 300 fills 1. A rival rated
    // below 1 gives 0, which also avoids dividing by zero.
    const float fill =
        first < 1 ? 0 : std::clamp(static_cast<float>(power) / static_cast<float>(first), 0.f, 1.f);
    for (const auto* bar : {&firstSegmentMainProgressBarFill, &firstSegmentAvailableProgressBarFill})
        if (*bar) (*bar)->SetFillAmount(fill);
    const bool isNext = races.front().ItemState == Available;
    Show(firstSegmentAvailableProgressBg, isNext);
    Show(firstSegmentMainProgressBg, !isNext);
}

void RaceRivalPopupBSimple::UpdateRaceEnterButton() const {
    const auto* race = rivalFunnel->GetAvailableFunnelData();
    // Three cases: a race, card and car with the race open enable the button; the same with the
    // race still closed shows the hint; if one of them is missing, there is neither.
    const bool isReady = _availableCard && race && _playerRaceCarLevelData;
    const bool isUnlocked = race && rivalRaces->IsOpen(*race);
    if (raceEnterButton) raceEnterButton->SetInteractable(isReady && isUnlocked);
    Show(lockedRaceInfoObject, isReady && !isUnlocked);
    CanvasUtilities::LayoutArranger(lockedRaceInfoParent.Get());
}

void RaceRivalPopupBSimple::ScrollToAvailableCardOrTop() const {
    if (!scrollRect || _clanCards.empty()) return;
    scrollRect->StopMovement();
    const float top = 1;
    scrollRect->SetNormalisedPosition(
        {0,
         _availableCard ? PositionToCentre(*scrollRect, RectTransform::On(_availableCard->Object())) : top});
}

void RaceRivalPopupBSimple::OnRaceEnterButtonClicked() {
    if (!_availableCard || !_playerRaceCarLevelData) return;
    const bool isWarned = Hub::RecentPopupScreen == ScreenType::RivalRaceRatingWarning;
    // A new car is weaker at first than the one that has this race.
    const int power = std::max(_raceCarRating, GetRaceCarRating());
    // An equal rating is enough: against 300, a car of 299 brings up the warning and one of 300
    // races. Coming from that warning, the check is skipped, or the player could not get past it.
    if (!isWarned && power < _availableCard->GetRaceDifficulty())
        return Hub::ChangeScreen(ScreenType::RivalRaceRatingWarning);
    rivalRaces->Enter(*_playerRaceCarLevelData);
}

int RaceRivalPopupBSimple::GetRaceCarRating() const {
    return _playerRaceCarLevelData ? rivalRaces->PowerOf(*_playerRaceCarLevelData) : _raceCarRating;
}

// What the whole ladder gives.

void RaceRivalPopupBSimple::ShowReward(const Races& races) const {
    if (!rewardDisplay) return Log::Error("[RewardDisplay] rewardDisplay is null!");
    const Race::RivalFunnel::RivalRaceCompletionReward* reward = nullptr;
    if (Hub::WeekendEventLoaded) {
        reward = rivalFunnel->GetWeekendEventCompletionReward();
    } else {
        // Garages are numbered from 1 with league -1, leagues from 0 with garage -1, so exactly
        // one of the two is set. The third league is looked up as garage -1, league 2.
        const int garage = IsCustomerLadder() ? -1 : Tier();
        const int league = IsCustomerLadder() ? rivalFunnel->GetCustomerGarageLeagueIndex() : -1;
        constexpr int lastID = 20;
        for (int id = 1; id <= lastID && !reward; id++) {
            const auto* each = rivalFunnel->GetRewardByID(id);
            const bool isOwn =
                each && !each->IsWeekendEvent && each->GarageID == garage && each->LeagueIndex == league;
            if (isOwn) reward = each;
        }
    }
    rewardDisplay->Initialize(reward, AreAllWon(races));
}

// Garages and leagues.

bool RaceRivalPopupBSimple::IsCustomerLadder() const {
    return !Hub::WeekendEventLoaded && rivalFunnel->GetCustomerGarageLeagueIndex() >= 0;
}

int RaceRivalPopupBSimple::Tier() const {
    const auto* race = rivalFunnel->GetAvailableFunnelData();
    // In a finished ladder there is no next race; the last one then keeps the popup on its garage.
    if (!race)
        if (const auto races = rivalFunnel->GetCurrentFunnelDataList(); !races.empty()) race = races.back();
    const int garage = race ? rivalFunnel->GetVisualGarageIDForCustomerGarage(race->PlayerCarID) : 1;
    // Leagues 1 to 3 become tiers 4 to 6, so one number is enough to choose sprite, text and
    // colour.
    return IsCustomerLadder() ? garage + customerTiers : garage;
}

void RaceRivalPopupBSimple::ShowGarage(ClanCarSeparatorMarker& marker, int tier) const {
    const bool isCustomers = tier > customerTiers;
    marker.Show(genericSpriteMapping->GetGarageTierSprite(tier),
                genericSpriteMapping->GetRivalRaceLeagueTierText(tier),
                Text::Format(isCustomers ? "CONTRACT GARAGE {0}" : "GARAGE {0}",
                             isCustomers ? tier - customerTiers : tier));
}

/// The lowest one says where the player races, the others where that leads.
void RaceRivalPopupBSimple::SetupSeparators(const Races& races) const {
    const auto markers = content->Object().GetComponentsInChildren<ClanCarSeparatorMarker>(true);
    if (markers.empty()) return;
    for (const Ref<ClanCarSeparatorMarker> marker : markers) marker->Object().SetActive(false);
    if (Hub::WeekendEventLoaded) {
        using Sprites = Scriptables::GenericSpriteMappingSo;
        const EventTypes event = currentEvent->GetCurrentEventType();
        return markers.back()->Show(Sprites::GetGarageTierSpriteForWeekendEvent(event),
                                    Sprites::GetRivalRaceLeagueTierTextForWeekendEvent(event),
                                    "EVENT GARAGE");
    }
    const int tier = Tier();
    ShowGarage(*markers.back(), tier);
    constexpr int highest = 6;
    if (tier == highest || races.empty()) return;
    // The lowest is left out. From garage 3 the others get tier 4, which reads CONTRACT GARAGE 1;
    // after tier 6 nothing follows.
    for (size_t i = 0; i + 1 < markers.size(); i++) ShowGarage(*markers[i], tier + 1);
}

void RaceRivalPopupBSimple::SetupScreenStroke() const {
    if (!screenStrokeImage || !headerStrokeImage) return;
    const Colour colour =
        Hub::WeekendEventLoaded
            ? Scriptables::GenericSpriteMappingSo::GetRivalRaceLeagueTierStrokeColorForWeekendEvent(
                  currentEvent->GetCurrentEventType())
            : genericSpriteMapping->GetRivalRaceLeagueTierStrokeColor(Tier());
    screenStrokeImage->SetColour(colour);
    headerStrokeImage->SetColour(colour);
}

/// The line of the race below a separator leads to that.
void RaceRivalPopupBSimple::ApplySeparatorStates() const {
    const ClanCarSeparatorMarker* above = nullptr;
    for (SceneObject* child : content->Object().Children()) {
        if (const auto* marker = child->GetComponent<ClanCarSeparatorMarker>()) {
            above = marker;
        } else if (auto* card = child->GetComponent<ClanCarCardUIItemASimple>();
                   card && child->IsActiveSelf()) {
            const bool isShown = above && above->Object().IsActiveSelf();
            // Three cases: below an active separator (true, false), below a hidden one (false,
            // true), and below another card (false, false). A hidden card is passed over, so the
            // separator counts for the next visible one.
            card->SetSeparatorState(isShown, above && !isShown);
            above = nullptr;
        }
    }
}
