/*
 * Runs the opening of the waiting chests. Initialize starts Open, which draws the cards, settles
 * the queue and hands over to Reveal; the claim button hurries the reveal or, once it is over,
 * leads through Claimed to the next chest or off the screen. The cards are the player's before the
 * first one shows, so cancelling the token stops only the show. The flags carry the state between
 * the running task and the button.
 */
#include "chests/ChestOpener.h"
#include "chests/ChestTables.h"
#include "chests/ItemCardView.h"
#include "core/hub/EventManager.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/QXButton.h"
#include "core/hub/SoundManager.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/IChestManager.h"
#include "core/screens/IInitializable.h"
#include "core/screens/UIScreen.h"
#include "core/util/GameUtilities.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Driving.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Screens.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Copy.h"
#include "platform/random/Random.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Label.h"

using Managers::EventManager;
using Managers::SoundManager;

namespace ChestSystem {

/// Opens the chests of the queue, one after another. Their cards come one by one; a tap shows the rest, the
/// next one goes on.
class ChestScreenController final : public Component, public Interfaces::IInitializable {
public:
    AssetRef<Template> card;
    Ref<SceneObject> cards, doubleMark;
    Ref<Image> chestImage;
    Ref<Label> title;
    Ref<QXButton> claimButton;
    FIELDS(card, cards, doubleMark, chestImage, title, claimButton)

    void Initialize() override;

private:
    void OnEnabled() override;
    void OnDisabled() override;

    Task<> Open(CancelToken token);
    Task<> Reveal(ChestOpener::Cards drawn, int extra, CancelToken token);
    void ShowCard(const CustomizationCardData& data, size_t index, bool isExtra);
    void OnClaimClicked();
    void Claimed();
    void Leave();

    Inject<IChestManager> chestManager{this};
    Inject<ChestCollectionSO> chestCollection{this};
    Inject<ChestOpener> rewardProvider{this};
    Inject<Managers::IAdManager> adManager{this};
    Inject<Random> random{this};
    Inject<GenericParameter<ScreenType>> _chestReturnScreen{this, "ChestReturnScreen"};
    Inject<GenericParameter<std::string>> _adName{this, "adName"};
    CancelSource opening;
    // Grows to the largest number of cards shown so far and is reused for later chests.
    std::vector<Ref<ItemCardView>> views;
    bool isOpen = false, isRevealing = false, hurries = false, isClaiming = false;
    bool _doubleChestTriggered = false;  // this chest opens once more
};
REGISTER(ChestScreenController)

void ChestScreenController::OnEnabled() {
    Listen(claimButton->onClick, &ChestScreenController::OnClaimClicked);
    EventManager::ChestOpenedPopUpStatus = true;
}

void ChestScreenController::OnDisabled() {
    opening.Cancel();
    // Lets the next Initialize start anew instead of taking it for a return from a popup.
    isOpen = false;
    EventManager::ChestOpenedPopUpStatus = false;
}

void ChestScreenController::Initialize() {
    if (isOpen) return;  // it shows once more, for a popup above it has closed
    if (chestManager->GetChestCount() == 0) return Leave();
    isOpen = true;
    // A flag left from an earlier visit would keep the first chest of this one from its chance to
    // double.
    _doubleChestTriggered = false;
    PipwhistleAPI::TrackEvent("chestUnl");
    opening.Renew();
    Open(opening.Token()).Forget();
}

Task<> ChestScreenController::Open(CancelToken token) {
    // There must be a chest in the queue: Initialize and Claimed both check the count before they
    // call this.
    const ChestType type = chestManager->GetNextChests().front();
    const std::vector<bool> manipulations = chestManager->GetNextManipulations();
    const ChestBase* chest = chestCollection->GetChest(ChestContentType::Customization, type);
    const float chance = EventManager::GetCardEffectValue(CardUpgradeType::DoubleChest);
    // If the flag is already set, this is the second opening: no roll is made and the flag falls.
    // So a chest opens twice at most, and the next one rolls again.
    _doubleChestTriggered = !_doubleChestTriggered && chance >= static_cast<float>(random->Range(0, 101));

    // The chest is gone in the frame that gives what it holds.
    bool isExtraItem = false;
    ChestOpener::Cards drawn;
    // A kind that the collection doesn't know gives no cards but still leaves the queue, so it
    // can't block those behind it.
    if (chest) {
        drawn = rewardProvider->GetRewards(*chest, !manipulations.empty() && manipulations[0], isExtraItem);
        chestImage->SetSprite(chest->chestSprite);
    }
    // A doubled chest stays in front, where Claimed finds it and opens it the second time.
    if (!_doubleChestTriggered) chestManager->RemoveChest();

    title->SetText(Utilities::GameUtilities::GetChestName(type) + " Chest");
    doubleMark->SetActive(_doubleChestTriggered);
    for (ItemCardView* view : views) view->Object().SetActive(false);
    isClaiming = hurries = false;
    // The cards don't tell which of them was the extra one, so one is marked at random. With -1 no
    // index matches and none is marked.
    const int extra = isExtraItem && !drawn.empty() ? random->Range(0, static_cast<int>(drawn.size())) : -1;
    co_await Reveal(std::move(drawn), extra, std::move(token));
}

Task<> ChestScreenController::Reveal(ChestOpener::Cards drawn, int extra, CancelToken token) {
    isRevealing = true;
    Tween::Shake(chestImage, Moved::Position, glm::vec3(14, 8, 0), 0.6f);
    co_await UnscaledSeconds(0.6, token);
    for (size_t i = 0; i < drawn.size(); i++) {
        ShowCard(drawn[i], i, static_cast<int>(i) == extra);
        // A tap during a wait doesn't cut that wait short, but the cards after it come without
        // any. Untouched, five cards take 0.6 + 5 × 0.3 = 2.1 seconds.
        if (!hurries) co_await UnscaledSeconds(0.3, token);
    }
    isRevealing = false;
    EventManager::OnChestOpened(drawn);
}

void ChestScreenController::ShowCard(const CustomizationCardData& data, size_t index, bool isExtra) {
    // Cards come in order from 0, so the index is at most one past the last view, and adding a
    // single one is enough.
    if (index == views.size()) views.emplace_back(Copy(card->Root(), cards).GetComponent<ItemCardView>());
    views[index]->Object().SetActive(true);
    views[index]->Setup(data);
    views[index]->SetExtraItemEffect(isExtra);
    views[index]->HideCard();
    views[index]->ShowCard();
    // Starts small, so that the tween to 1 below has something to grow from.
    views[index]->Place().SetLocalScale(0.4f);
    Tween::Scale(views[index], 1, 0.25f).Ease(Ease::OutBack);
    EventManager::HapticPulse(QX::Haptic::HapticType::Light);
    SoundManager::PlaySound(SoundType::CardFlip);
}

void ChestScreenController::OnClaimClicked() {
    // The first tap during the reveal only hurries it, and further ones do nothing until it is
    // over. After that a tap claims, and isClaiming keeps quick taps from asking for several ads.
    if (std::exchange(hurries, true) || !isRevealing) {
        if (isRevealing || std::exchange(isClaiming, true)) return;
        _adName->SetValue("intIdleCarChest");
        // The ad may end after this screen is gone, hence the check.
        const auto goOn = [me = Ref(this)] {
            if (me) me->Claimed();
        };
        const ScreenType below = EventManager::RecentMainScreen;
        if (below == ScreenType::Shop || below == ScreenType::SevenDayChallenge ||
            below == ScreenType::RaceWinScreen)
            return goOn();
        // All three outcomes go on, so an ad that fails doesn't hold the player here.
        adManager->ShowInterstitial({.onSuccess = goOn, .onFail = goOn, .onDismiss = goOn});
    }
}

void ChestScreenController::Claimed() {
    // An ad may report more than one outcome. Only the first gets through, or two openings would
    // start at once.
    if (!std::exchange(isClaiming, false)) return;
    EventManager::SetFirstChestOpened(true);
    if (chestManager->GetChestCount() > 0) {
        opening.Renew();
        Open(opening.Token()).Forget();
    } else {
        // ChestRewardIdleTimer takes this as the sign to count towards its next offer.
        EventManager::OnChestRewardGranted();
        Leave();
    }
}

void ChestScreenController::Leave() {
    // Over the race win screen this one is only hidden, after the end of the queue was announced;
    // elsewhere the screen is changed, to Idle if no return screen was set.
    if (EventManager::RecentMainScreen == ScreenType::RaceWinScreen) {
        EventManager::ChestQueueFinished();
        EventManager::HideScreen(GetComponent<UI::Screens::UIScreen>(), true);
    } else {
        const ScreenType back = _chestReturnScreen->Value();
        EventManager::ChangeScreen(back == ScreenType::None ? ScreenType::Idle : back);
    }
}

}  // namespace ChestSystem
