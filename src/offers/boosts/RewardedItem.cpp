/*
 * Runs the boosts that the player gets for an ad, and the panel that offers them. A click shows
 * the ad; once watched, the boost is saved and announced by its key, and the item with that key
 * starts its countdown. The remaining time lives both in the save and on a stopwatch that runs on
 * without the item, and Resume settles the two when the item is first enabled. Switch tells the
 * rest of the game that an effect begins or ends, upon which LeftRewardedPanel decides anew which
 * items to show.
 */
#include "offers/boosts/RewardedItem.h"

#include <algorithm>
#include <cmath>

#include "core/hub/events/Cards.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/save/SaveSystem.h"
#include "core/util/FormatTime.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "offers/cycle/IncomeBoost.h"
#include "offers/cycle/TimedEffects.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/text/NumberFormat.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;
using StopwatchLib::Stopwatch;

namespace RewardedSystem {

namespace {
/// An ad was watched for the boost with this key. The panel that shows it may be another one by now.
Event<const std::string&> Watched;

// F1 would end in the default, so Effect deals with it before asking here.
OfferType GetOfferType(OfferRewardedType type) {
    switch (type) {
        case OfferRewardedType::IncomeBoost:
            return OfferType::IncomeBoost;
        case OfferRewardedType::PerformanceBoost:
            return OfferType::PerformanceBoost;
        case OfferRewardedType::DoubleStamina:
            return OfferType::DoubleStamina;
        default:
            return OfferType::Cash;
    }
}
}  // namespace

REGISTER(F1BoostEndsWarning)
REGISTER(RewardedItem)
REGISTER(LeftRewardedPanel)

void F1BoostEndsWarning::Show(TimeSpan remainingTime) const {
    canvasGroup->SetAlpha(1);
    // Rounded up: 4.2 seconds read as 5, and 0 doesn't appear while there is time left.
    rewardedDurationLabel->SetText(
        Text::Format("ENDS IN {0}", static_cast<int>(std::ceil(remainingTime.TotalSeconds()))));
}

// The value of the card effect, or 60 seconds if there is none to ask.
TimeSpan RewardedItem::RewardedDuration() {
    constexpr float withoutCards = 60;  // seconds
    return TimeSpan::FromSeconds(Hub::GetCardEffectValue.Or(withoutCards, CardUpgradeType::AdBoostDuration));
}

bool RewardedItem::RewardedActive() const {
    // The stopwatch is asked, too, because the panel needs the answer for hidden items, which may
    // not have loaded their data yet.
    return !_rewardedData.IsExpired() || TimedEffects::Remaining(rewardedTimerKey) > TimeSpan();
}

// Listens from creation and not from enabling, as the ad may end while the item is hidden.
void RewardedItem::OnCreated() {
    Listen(Watched, [this](const std::string& key) {
        if (key == rewardedTimerKey) OnRewardedSuccessfullyCompleted();
    });
}

void RewardedItem::OnEnabled() {
    Listen(rewardButton->onClick, &RewardedItem::OnRewardedButtonClicked);
    Listen(Hub::RewardedOfferCounterExpired, &RewardedItem::OnEffectExpired);
    rewardedMultiplierLabel->SetText(MultiplierText());
    // Each enabling gets a new token, so that a wait from the last time doesn't go on beside this
    // one.
    _countdown.Renew();
    Resume(_countdown.Token()).Forget();
}

Task<> RewardedItem::Resume(CancelToken token) {
    // Done once per item. Later on the data in memory is the newer one, and loading would only
    // bring back the last save.
    if (!_isLoaded) {
        // The offer shows in its default state for as long as the stopwatch isn't ready.
        ShowState(false);
        if (!Stopwatch::IsInitialized()) co_await Until(&Stopwatch::IsInitialized, token);
        _isLoaded = true;
        // The save tells what was left when it was written. If there is a stopwatch it has the
        // last word: with 40 seconds saved and 25 on the stopwatch, the boost goes on with 25.
        _rewardedData = SaveSystem::Load<RewardedSerializedData>(rewardedTimerKey);
        // It ran on while the game was closed, or the screen gone.
        if (Stopwatch::Has(rewardedTimerKey))
            _rewardedData.RemainingTime = TimedEffects::Remaining(rewardedTimerKey);
        ForgetCountdown();
    }
    // The boost was on and ran out in the meantime. It has to be ended properly, so that its
    // effect is switched off and the others hear of it.
    if (_rewardedData.rwActive && _rewardedData.IsExpired()) co_return FinalizeBooster();
    _rewardedData.rwActive = !_rewardedData.IsExpired();
    Save();
    ShowState(_rewardedData.rwActive);
    if (_rewardedData.rwActive) Start();
}

void RewardedItem::OnDestroyed() {
    // Hands the time over to the stopwatch, which goes on without the item. Before loading, the
    // data here says nothing about the boost and must not be handed over.
    if (_isLoaded && !_rewardedData.IsExpired() && Stopwatch::IsInitialized())
        TimedEffects::Lengthen(rewardedTimerKey, _rewardedData.RemainingTime);
}

/// An old one would take new time away at the next start. That of the income boost belongs to others, too.
void RewardedItem::ForgetCountdown() const {
    if (Effect() != OfferType::IncomeBoost) Stopwatch::TryDelete(rewardedTimerKey);
}

void RewardedItem::Save() const { SaveSystem::Save(rewardedTimerKey, _rewardedData); }

void RewardedItem::ShowState(bool isActive) const {
    activeRewardedState->SetActive(isActive);
    defaultRewardedState->SetActive(!isActive);
    if (f1BoostEndsWarning && !isActive) f1BoostEndsWarning->Hide();
}

std::string RewardedItem::MultiplierText() const {
    switch (offerRewardedType) {
        case OfferRewardedType::IncomeBoost:
            return "x" + ToLocalText(IncomeBoost::Multiplier());
        case OfferRewardedType::PerformanceBoost:
            return "x2";
        case OfferRewardedType::DoubleStamina:
            return "x" + ToLocalText(gameSettings->GetStaminaBoostMultiplier());
        case OfferRewardedType::F1:
            return "Race car";
        default:
            return "x1";
    }
}

void RewardedItem::OnRewardedButtonClicked() {
    // By type; the first two have no ad of their own.
    constexpr const char* ads[] = {
        "null", "null", "rwIdleIncomex2", "rwIdlePerformanceBoost", "rwIdleStaminax2", "rwIdleFormula"};
    if (IsFormula()) Hub::OnPanelChanged(PanelType::Upgrade);
    // The type is the index, so the list has to keep the order of the enum and needs an entry for
    // each new type. Index 2, for example, gives "rwIdleIncomex2".
    adName->SetValue(ads[static_cast<size_t>(offerRewardedType)]);
    // Captures a copy of the key and not the item, which may be destroyed before the ad ends.
    adManager->ShowReward([key = rewardedTimerKey](bool isWatched) {
        if (!isWatched) return;
        // While another event or garage begins there is no panel; the next one finds it.
        SaveSystem::Save(key, RewardedSerializedData{.rwActive = true, .RemainingTime = RewardedDuration()});
        Watched(key);
    });
}

void RewardedItem::OnRewardedSuccessfullyCompleted() {
    rwAdDuration->SetValue(static_cast<float>(RewardedDuration().TotalSeconds()));
    // Sets the time instead of adding to it: with 20 seconds left and a duration of 60, the item
    // counts down from 60, not 80.
    _rewardedData = {.rwActive = true, .RemainingTime = RewardedDuration()};
    _isLoaded = true;  // what was there before is over
    Save();
    ForgetCountdown();
    ShowState(true);
    // A hidden item only keeps the data; Resume starts the countdown when it is enabled.
    if (IsRunning()) Start();
}

void RewardedItem::Start() {
    // With an earlier countdown still running, two loops would each take off a second, and the
    // boost would end in half the time.
    _countdown.Renew();
    RewardedAsyncTimer(_countdown.Token()).Forget();
}

Task<> RewardedItem::RewardedAsyncTimer(CancelToken token) {
    if (!Stopwatch::IsInitialized()) co_await Until(&Stopwatch::IsInitialized, token);
    // Also after a Resume: the effect has to be announced again when the item comes back with time
    // left.
    Switch(true);
    // It runs on though the phone may end the game at any moment.
    TimedEffects::Lengthen(rewardedTimerKey, _rewardedData.RemainingTime);
    while (!_rewardedData.IsExpired()) {
        const TimeSpan left = _rewardedData.RemainingTime;
        // Shown as minutes and seconds, so 90 seconds read 01:30.
        rewardedDurationLabel->SetText(Text::Format("{0:D2}:{1:D2}", left.Minutes(), left.Seconds()));
        // For the last five seconds the warning shows as well, where the item has one.
        if (f1BoostEndsWarning && left <= TimeSpan::FromSeconds(5)) f1BoostEndsWarning->Show(left);
        co_await Seconds(1, token);
        // While a popup is open the countdown stands still. The second already waited for is taken
        // off when it closes.
        if (Hub::RecentPopupScreen != ScreenType::None)
            co_await Until([] { return Hub::RecentPopupScreen == ScreenType::None; }, token);
        _rewardedData.RemainingTime -= TimeSpan::FromSeconds(1);
        // Saved at each step, so the record follows the countdown to the second.
        Save();
    }
    FinalizeBooster();
}

void RewardedItem::CheckAndFinalizeBooster() {
    // A boost that is not the formula car's ends when the formula car is active. Without the last
    // check, items that have nothing running would report an end as well.
    if (!IsFormula() && Hub::FormulaActive && RewardedActive()) FinalizeBooster();
}

void RewardedItem::FinalizeBooster() {
    // This may be called from outside the countdown, which must not go on and save old time over
    // the cleared data.
    _countdown.Cancel();
    // Cleared before Switch, whose events come back here: OnEffectExpired would see rwActive still
    // set and switch the effect on again, and the panel would count the boost as active.
    _rewardedData = {};
    Save();
    ForgetCountdown();
    Switch(false);
    ShowState(false);
}

/// Another offer of the same effect has ended, this one has not.
void RewardedItem::OnEffectExpired(OfferType type) const {
    if (type == Effect() && _rewardedData.rwActive) Switch(true);
}

OfferType RewardedItem::Effect() const {
    return IsFormula() ? OfferType::F1 : GetOfferType(offerRewardedType);
}

void RewardedItem::Switch(bool on) const {
    const OfferType type = Effect();
    if (IsFormula()) {
        // Being in the wanted state already, the car is not built again and no events are sent.
        // This happens when a countdown is resumed while the formula car is still active.
        if (Hub::FormulaActive == on) return;
        Hub::FormulaActive = on;
    }
    (on ? Hub::RewardedEffectActivated : Hub::RewardedOfferCounterExpired)(type);
    if (type == OfferType::PerformanceBoost) Hub::CalculateReachableSpeed();
    if (IsFormula()) {
        Hub::FreshBuildForF1();
        Hub::ChangeFormulaSoundStatus(on);
    }
    // Comes last, so that LeftRewardedPanel arranges its items by the finished state.
    Hub::RewardedEffectStatusChanged();
}

void LeftRewardedPanel::OnEnabled() {
    // Done before arranging, so that boosts ended here no longer count, and before listening, so
    // that their ending doesn't arrange the panel too early.
    for (const auto& item : rewardedItems) item->CheckAndFinalizeBooster();
    ShowFeatures(featureData->IsFeatureUnlocked(FeatureType::Garage));
    if (durationValueLabel)
        durationValueLabel->SetText(Utilities::FormatTime(RewardedItem::RewardedDuration()));
    Arrange();
    Listen(Hub::FeatureUnlocked, &LeftRewardedPanel::OnFeatureUnlocked);
    Listen(Hub::RewardedEffectStatusChanged, &LeftRewardedPanel::Arrange);
    Listen(Hub::IsAnyOfferActive, &LeftRewardedPanel::IsAnyOfferActive);
}

void LeftRewardedPanel::OnFeatureUnlocked(FeatureType feature) {
    if (feature == FeatureType::Garage) ShowFeatures(true);
}
void LeftRewardedPanel::ShowFeatures(bool isUnlocked) const {
    // Stays hidden in the dungeon even if the feature is unlocked.
    for (const Ref<SceneObject>& object : features) object->SetActive(isUnlocked && !Hub::DungeonModeActive);
}

// Asks either the formula items or the others, as told by the parameter; one active item is
// enough.
bool LeftRewardedPanel::IsActive(bool formula) const {
    return std::ranges::any_of(rewardedItems, [formula](const Ref<RewardedItem>& item) {
        return item->IsFormula() == formula && item->RewardedActive();
    });
}
/// Not the income boost of the other offers: who keeps it running would never be offered a chest.
bool LeftRewardedPanel::IsOtherBoostActive() const {
    return IsActive(false) || Hub::GetOfferStatus(OfferType::PerformanceBoost) ||
           Hub::GetOfferStatus(OfferType::DoubleStamina);
}
bool LeftRewardedPanel::IsAnyOfferActive() { return IsActive(true) || IsOtherBoostActive(); }

void LeftRewardedPanel::Arrange() {
    // Both are read before the loop, since showing an item runs its OnEnabled, which may change
    // the answers halfway. With nothing active every item shows, with the formula car on only the
    // formula items, and with another boost on only the others. If both are on, the formula items
    // win.
    const bool isFormulaOn = IsActive(true), isOtherOn = IsOtherBoostActive();
    for (const auto& item : rewardedItems)
        item->Object().SetActive(item->IsFormula() ? isFormulaOn || !isOtherOn : !isFormulaOn);
}

}  // namespace RewardedSystem
