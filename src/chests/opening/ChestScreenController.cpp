/*
 * Runs the opening of queued chests as one loop that draws a chest's cards, hands them to the
 * reward panel and then waits for a flag. Listeners for the panel and for two animations set that
 * flag, so control passes between the loop and the events. A chest that triggers a second opening
 * stays in the queue, and the following pass draws it anew and removes it. The run ends when the
 * queue is empty, the panel has closed or a single chest is done, and the screen then picks where
 * to go. Disabling the screen cancels the run.
 */
#include <algorithm>

#include "chests/ChestOpener.h"
#include "chests/ChestTables.h"
#include "chests/opening/ChestRewardPanelController.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/screens/IInitializable.h"
#include "core/screens/UIScreen.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Screens.h"
#include "garage/catalogue/CustomizationItems.h"
#include "garage/tuning/CarTuningSO.h"
#include "platform/data/Registry.h"
#include "platform/motion/Animator.h"
#include "platform/random/Random.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace ChestSystem {

/// Opens the chests of the queue, one after another. What a chest holds is the player's in the frame in which
/// it leaves the queue; all that follows only shows it.
class ChestScreenController final : public Component, public Interfaces::IInitializable {
public:
    Ref<ChestRewardPanelController> rewardPanel;
    FIELDS(rewardPanel)

    void Initialize() override;

private:
    using Cards = ChestOpener::Cards;

    void OnEnabled() override;
    void OnDisabled() override;

    Task<> OpenAll(CancelToken token);
    /// Its place in the queue.
    void OpenChest(size_t place);
    void OpenAllAtOnce();
    Cards Draw(const ChestBase* chest, bool isScripted);
    void NotifyTabs(const Cards& cards) const;
    bool CheckDoubleChestChance();

    void HandleClaim();
    void DoubleChestAnimationCompleted();
    void Leave();

    Inject<IChestManager> chestManager{this};
    Inject<ChestCollectionSO> chestCollection{this};
    Inject<ChestOpener> rewardProvider{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Random> random{this};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    Inject<GenericParameter<std::string>> chestTier{this, "chestTier"};
    Inject<GenericParameter<std::string>> chestType{this, "chestType"};
    Inject<GenericParameter<ScreenType>> chestReturnScreen{this, "ChestReturnScreen"};
    Inject<GenericParameter<CustomizationChestOpenType>> customizationChestOpenType{
        this, "CustomizationChestOpenType"};

    CancelSource _chestTokenSource;
    // Cleared only in OnDisabled, so a repeated Initialize in between starts no second loop over
    // the same queue.
    bool _isOpen = false;
    // What the loop waits for. HandleClaim sets it for a plain chest, the end of the second
    // animation for one that opens once more.
    bool _openingCompleted = false;
    bool _doubleChestTriggered = false;  // the chest stays in the queue and opens once more
    // Looked at only between openings: closing the panel does not cut the current wait short, it
    // keeps the next chest from opening.
    bool _rewardPanelClosed = false;
};
REGISTER(ChestScreenController)

void ChestScreenController::OnEnabled() {
    Listen(rewardPanel->OnClaim, &ChestScreenController::HandleClaim);
    Listen(rewardPanel->OnClose, [this] { _rewardPanelClosed = true; });
    // These two events carry a doubled chest along in place of the claim: the first swaps the
    // cards for the reminder, the second lets the loop go on.
    Listen(Hub::DoubleChestTriggerAnimationCompleted, &ChestScreenController::DoubleChestAnimationCompleted);
    Listen(Hub::DoubleStateChangedAnimationCompleted, [this] { _openingCompleted = true; });
    Hub::ChestOpenedPopUpStatus = true;
}

void ChestScreenController::OnDisabled() {
    _chestTokenSource.Cancel();
    _isOpen = false;
    Hub::ChestOpenedPopUpStatus = false;
}

void ChestScreenController::Initialize() {
    if (std::exchange(_isOpen, true)) return;  // a popup above it has closed
    _rewardPanelClosed = false;
    rewardPanel->doubleChestStateObject->SetActive(false);
    // front() needs a queue that is not empty; without a chest the parameter keeps its former
    // value.
    if (chestManager->GetChestCount() > 0)
        chestTier->SetValue(GetChestName(chestManager->GetNextChests().front(), false));
    chestType->SetValue("carChest");
    PipwhistleAPI::TrackEvent("chestUnl");
    _chestTokenSource.Renew();
    OpenAll(_chestTokenSource.Token()).Forget();
}

// Mode and stack setting are read once here and hold for the whole run, while OpenChest reads both
// again to decide about a next chest.
Task<> ChestScreenController::OpenAll(CancelToken token) {
    const bool stacks = gameSettings->CustomizationChestStack();
    const CustomizationChestOpenType how = customizationChestOpenType->Value();
    const bool isSingle = stacks && how == CustomizationChestOpenType::SingleRewarded;
    while (chestManager->GetChestCount() > 0 && !_rewardPanelClosed) {
        // Must be cleared before the chest opens, or the value left by the chest before would end
        // the wait below at once.
        _openingCompleted = false;
        // No chest opens three times: after a pass with true, this gives false without a roll. The
        // pass after that rolls again.
        _doubleChestTriggered = !_doubleChestTriggered && CheckDoubleChestChance();
        if (stacks && how == CustomizationChestOpenType::AllAtOnce) {
            OpenAllAtOnce();
        } else {
            // A gift opens as it comes.
            OpenChest(isSingle ? chestManager->GetChestCount() - 1 : chestManager->GetNextPlace());
        }
        co_await Until([this] { return _openingCompleted; }, token);
        if (_doubleChestTriggered) {
            // The same chest is still queued here, so the next pass opens it again after this
            // pause.
            co_await Seconds(1, token);
        } else if (isSingle) {
            // Ends the run even if other chests are queued. A doubled chest takes the branch above
            // first and gets here after its second opening.
            break;
        }
    }
    Leave();
}

// Needs a place inside the queue, since the type is read from it unchecked. The list of scripted
// flags may be shorter, and a missing flag counts as false.
void ChestScreenController::OpenChest(size_t place) {
    const ChestType type = chestManager->GetNextChests()[place];
    const std::vector<bool> isScripted = chestManager->GetNextManipulations();
    // Counted before this chest is removed, so more than one means that another follows: with 2
    // queued it is true, with 1 false.
    const bool isNextChestAvailable =
        customizationChestOpenType->Value() == CustomizationChestOpenType::OneByOne &&
        gameSettings->CustomizationChestStack() && chestManager->GetChestCount() > 1;
    rewardPanel->Initialize(type, isNextChestAvailable, false);
    Cards cards = Draw(chestCollection->GetChest(ChestContentType::Customization, type),
                       place < isScripted.size() && isScripted[place]);
    // Comes after the draw because the place refers to the queue as it stood above. A doubled
    // chest is left in for its second opening.
    if (!_doubleChestTriggered) chestManager->RemoveChest(place);
    rewardPanel->ShowRewardsAsync(std::move(cards), _doubleChestTriggered).Forget();
}

// Merges the draws of all queued chests into one list of cards, with the currency amounts added up
// in a single card at its end.
void ChestScreenController::OpenAllAtOnce() {
    const auto chests =
        chestCollection->GetChests(ChestContentType::Customization, chestManager->GetNextChests());
    std::vector<bool> isScripted = chestManager->GetNextManipulations();
    // Brings the flags to one per chest, as the loop below indexes both lists together; missing
    // ones become false.
    isScripted.resize(chests.size());
    // The highest tier has to be read while the queue is still full, before ClearChests.
    rewardPanel->Initialize(chestManager->GetHighestTierInQueue(), false, true);
    Cards cards;
    CustomizationCardData bolts{.CardType = ChestCardType::Currency};
    for (size_t i = 0; i < chests.size(); i++) {
        for (const CustomizationCardData& card : Draw(chests[i], isScripted[i])) {
            if (card.Item) cards.push_back(card);
            bolts.amount += card.amount;
        }
    }
    // Highest tier first; cards of the same tier keep the order in which they were drawn. The sort
    // reads Item of each card, so only cards with an item may be in the list by now.
    std::ranges::stable_sort(cards, std::greater(),
                             [](const auto& card) { return card.Item->CustomizationTierType; });
    // Added after the sort because this card has no Item to compare. Amounts of 50 and 30 from two
    // chests show as one card of 80, and a sum of 0 adds none.
    if (bolts.amount > 0) cards.push_back(bolts);
    if (!_doubleChestTriggered) chestManager->ClearChests();
    rewardPanel->ShowRewardsAsync(std::move(cards), _doubleChestTriggered).Forget();
}

// Gets the cards of one chest, marks the tabs they concern and flags at most one card as the extra
// item. A null chest gives an empty list.
ChestOpener::Cards ChestScreenController::Draw(const ChestBase* chest, bool isScripted) {
    if (!chest) return {};
    bool isExtraItem = false;
    Cards cards = rewardProvider->GetRewards(*chest, isScripted, isExtraItem);
    NotifyTabs(cards);
    const auto items = static_cast<int>(std::ranges::count_if(cards, [](auto& card) { return card.Item; }));
    if (isExtraItem && items > 0) {
        const bool isSecond = gameSettings->ChestTierA() || gameSettings->ChestTierC();
        // Index 1 lies past the end if just one card was drawn; the check below then leaves every
        // card unmarked.
        const size_t extra = isSecond ? 1 : random->Range(0, items);
        if (extra < cards.size()) cards[extra].isExtraItem = true;
    }
    return cards;
}

/// Marks what the hall has to show as new. Only main cars stand there.
void ChestScreenController::NotifyTabs(const Cards& cards) const {
    if (!HasMainCars(currentLevel->GetWorld())) return;
    const std::string level = std::to_string(currentLevelID->Value());
    const LevelData* data = carModification->GetCurrentLevelData();
    for (const CustomizationCardData& card : cards) {
        if (!card.Item) continue;
        const CustomizationType type = card.Item->CustomizationType;
        // The key joins level and type name: level 7 gives "NotifyTabArcade7" followed by the
        // name. It is set even if there is no level data, which only the two marks further down
        // need.
        Preferences::Set("NotifyTabArcade" + level + std::string(NameOf(type)), 1);
        if (!data) continue;
        for (const TuningItem* tuning : carModification->GetSelectedCarCompletedTuningItems(*data)) {
            if (tuning->Type != type || !tuning->UnlockTab) continue;
            Preferences::Set("TuningButtonNotify" + level, 1);
            Preferences::Set("NotifyCustomizationTab" + level, 1);
        }
    }
}

bool ChestScreenController::CheckDoubleChestChance() {
    const auto roll = static_cast<float>(random->Range(0, 101));
    return Hub::GetCardEffectValue(CardUpgradeType::DoubleChest) >= roll;
}

// A claim during the first of two openings must not end the wait, or the loop would go on before
// the animations have played.
void ChestScreenController::HandleClaim() {
    if (_doubleChestTriggered) return;
    rewardPanel->doubleChestStateObject->SetActive(false);
    _openingCompleted = true;
}

// Activating the reminder leads on to the second animation, whose end sets the flag that the loop
// waits for.
void ChestScreenController::DoubleChestAnimationCompleted() {
    rewardPanel->Hide(false);
    rewardPanel->doubleChestStateObject->SetActive(true);
}

void ChestScreenController::Leave() {
    rewardPanel->Hide(true);
    Hub::LoadParameterAssets();
    Hub::OnChestRewardGranted();
    // Read before it is reset on the next line, as the choice of screen at the end still needs it.
    const ScreenType back = chestReturnScreen->Value();
    chestReturnScreen->SetValue(ScreenType::None);  // the next chest may open elsewhere
    const bool isOverRace = Hub::RecentMainScreen == ScreenType::RaceWinScreen;
    if (isOverRace) Hub::ChestQueueFinished();
    Hub::HideScreen(GetComponent<UI::Screens::UIScreen>(), isOverRace);
    // After a race no screen is chosen here: ChestQueueFinished has been raised instead, and the
    // return screen goes unused although it was reset.
    if (isOverRace) return;
    Hub::ChangeScreen(back == ScreenType::None ? ScreenType::Idle : back);
}

/// Stands on what tells of a chest that opens once more. Its motion calls these at its end.
class DoubleChestTriggerController final : public Component {
public:
    // Runs on every activation, so switching the object off and on again plays its motion anew.
    void OnEnabled() override { Need<Animator>().SetTrigger("Show"); }
    void TriggerAnimationCompleted() { Hub::DoubleChestTriggerAnimationCompleted(); }
    void StateChangeAnimationCompleted() { Hub::DoubleStateChangedAnimationCompleted(); }
};
REGISTER(DoubleChestTriggerController)
CALLABLE(DoubleChestTriggerController, TriggerAnimationCompleted)
CALLABLE(DoubleChestTriggerController, StateChangeAnimationCompleted)

}  // namespace ChestSystem
