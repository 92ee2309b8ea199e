/*
 * Brings up the offer of a car chest during idle play and starts the opening of chests that wait.
 * ChestRewardIdleTimer counts the time and switches to the popup; ChestOfferPopup picks two chests
 * and lets a ChestOfferItem show each. A claim puts the chest in the queue and moves on to the
 * chest screen. The timer and the popup don't call each other: they meet through EventManager's
 * screens and events.
 */
#include <fmt/format.h>

#include "chests/ChestTables.h"
#include "core/hub/EventManager.h"
#include "core/hub/QXButton.h"
#include "core/hub/SoundManager.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ITierMappingProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "core/time/Stopwatch.h"
#include "core/util/GameUtilities.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

using Managers::EventManager;
using StopwatchLib::Stopwatch;
using Utilities::GameUtilities;

namespace Chest {

/// One of the two chests of an offer, and what it can hold.
class ChestOfferItem final : public Component {
public:
    Ref<Image> chestImage, chestButtonImage;
    Ref<Label> nameLabel, itemCountLabel, chancesLabel;
    Ref<QXButton> chestClaimButton;
    FIELDS(chestImage, chestButtonImage, nameLabel, itemCountLabel, chancesLabel, chestClaimButton)

    void Initialize(ChestType type) {
        // RewardedChestClaim turns its button off, and the same item serves later offers, so it
        // must be turned on again here.
        chestClaimButton->SetInteractable(true);
        const ChestSystem::ChestBase* chest =
            chestCollection->GetChest(ChestContentType::Customization, type);
        // A kind without an entry in the collection hides this half of the offer and leaves the
        // other alone.
        if (!chest) return Object().SetActive(false);
        Object().SetActive(true);
        const int count = chest->GetCurrentRewardCount();
        chestImage->SetSprite(chest->chestSprite);
        chestButtonImage->SetSprite(tierMapping->GetButtonSprite(type));
        nameLabel->SetText(GameUtilities::GetChestName(type));
        itemCountLabel->SetText(fmt::format("{} {}", count, count == 1 ? "Item" : "Items"));
        std::string chances;
        using enum CustomizationTierType;
        for (CustomizationTierType tier : {Common, Rare, Epic, Legendary}) {
            const float percent = chest->GetTierPercentageFloat(tier);
            // Tiers below 0.01 percent get no line. The line break goes in front of each line but
            // the first, so none trails at the end; 12.6 is shown as 13%.
            if (percent >= 0.01f)
                chances += fmt::format("{}{} {:.0f}%", chances.empty() ? "" : "\n", NameOf(tier), percent);
        }
        chancesLabel->SetText(chances);
    }

private:
    Inject<ChestSystem::ChestCollectionSO> chestCollection{this};
    Inject<ITierMappingProvider> tierMapping{this};
};
REGISTER(ChestOfferItem)

/// Offers a chest for nothing, or a better one for an ad.
class ChestOfferPopup final : public Component, public Interfaces::IInitializable {
public:
    Ref<ChestOfferItem> freeChestItem, rewardedChestItem;
    FIELDS(freeChestItem, rewardedChestItem)

    void Initialize() override;

private:
    void OnEnabled() override;
    // Dropping the open offer makes the next Initialize pick chests anew, and sends an ad that
    // ends later down the other branch of its callback.
    void OnDisabled() override { EventManager::ChestOfferPopUpStatus = isOffering = false; }
    void FreeChestClaim();
    void RewardedChestClaim();
    void Give(ChestType type);
    Task<> OpenIt();

    Inject<ChestSystem::ChestFunnelSO> chestFunnel{this};
    Inject<ChestSystem::IChestManager> chestManager{this};
    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<CustomizationChestOpenType>> _customizationChestOpenType{
        this, "CustomizationChestOpenType"};
    Inject<GenericParameter<std::string>> _chestRewardedWatched{this, "chestRewardedWatched"};
    Inject<GenericParameter<std::string>> _adName{this, "adName"};
    ChestType _freeChestType{}, _rwChestType{};
    bool isOffering = false;  // nothing was taken yet
};
REGISTER(ChestOfferPopup)

void ChestOfferPopup::OnEnabled() {
    EventManager::ChestOfferPopUpStatus = true;
    Listen(freeChestItem->chestClaimButton->onClick, &ChestOfferPopup::FreeChestClaim);
    Listen(rewardedChestItem->chestClaimButton->onClick, &ChestOfferPopup::RewardedChestClaim);
}

void ChestOfferPopup::Initialize() {
    if (std::exchange(isOffering, true)) return;  // the same offer shows again
    const std::optional<ChestType> next = chestFunnel->GetNextChestType();
    // With no next chest there is nothing to offer, so the popup gives way to the idle screen.
    if (!next) return EventManager::ChangeScreen(ScreenType::Idle);
    _freeChestType = *next;
    // One step up in the enum, held at MYTHICAL: a free MYTHICAL is paired with another MYTHICAL.
    // This relies on the kinds being numbered in order of tier.
    _rwChestType = std::min(ChestType::MYTHICAL, static_cast<ChestType>(static_cast<int>(*next) + 1));
    freeChestItem->Initialize(_freeChestType);
    rewardedChestItem->Initialize(_rwChestType);
}

void ChestOfferPopup::FreeChestClaim() {
    _chestRewardedWatched->SetValue("no");
    Give(_freeChestType);
}

void ChestOfferPopup::RewardedChestClaim() {
    // Keeps a second tap from asking for another ad while this one is under way.
    rewardedChestItem->chestClaimButton->SetInteractable(false);
    _chestRewardedWatched->SetValue("yes");
    _adName->SetValue("rw" + GameUtilities::GetChestName(_rwChestType) + "CarChest");
    // Once the ad was seen the chest is his, whatever he has closed meanwhile.
    adManager->ShowReward({.onSuccess = [me = Ref(this), manager = chestManager.Get(), type = _rwChestType] {
        // The popup may be gone by now, so the manager and the kind travel in the callback itself.
        // While the offer is open, Give also leads to the chest screen; otherwise, say when the
        // free chest was taken meanwhile, this one just joins the queue.
        if (me && me->isOffering) {
            me->Give(type);
        } else {
            manager->AddChest(type, ChestDropType::idle, true);
        }
    }});
}

void ChestOfferPopup::Give(ChestType type) {
    // Only the first claim gets through, so a tap on the other button during the short wait in
    // OpenIt gives nothing.
    if (!std::exchange(isOffering, false)) return;
    chestManager->AddChest(type, ChestDropType::idle, true);
    Managers::SoundManager::PlaySound(SoundType::Success);
    OpenIt().Forget();
}

// Goes by way of Idle, since ChestRewardIdleTimer answers a change to that screen by making it the
// one to return to after the chests.
Task<> ChestOfferPopup::OpenIt() {
    co_await Seconds(0.25);
    EventManager::ChangeScreen(ScreenType::Idle);
    _customizationChestOpenType->SetValue(CustomizationChestOpenType::SingleRewarded);
    EventManager::ChangeScreen(ScreenType::Chest);
}

/// Offers a chest after some time on the idle screen, and opens those that wait when the player comes back to
/// it.
class ChestRewardIdleTimer final : public Component {
    void OnEnabled() override {
        Listen(EventManager::OnScreenChanged, &ChestRewardIdleTimer::ScreenChanged);
        Listen(EventManager::OnChestRewardGranted, &ChestRewardIdleTimer::GrantReward);
        Listen(EventManager::IsFirstChestOpened, &ChestRewardIdleTimer::IsFirstChestOpened);
    }
    void OnStarted() override {
        // With either of these settings no offers come, but the listeners above still work, so
        // waiting chests open there too.
        if (!gameSettings->ChestTierA() && !gameSettings->ChestTierC()) Offer().Forget();
    }
    void GrantReward() { _running = true; }
    bool IsFirstChestOpened() { return EventManager::FirstChestOpened(); }

    static bool IsOnTheRoad() {
        return !EventManager::IsGarageOpened && EventManager::RecentMainScreen == ScreenType::Idle &&
               EventManager::RecentPopupScreen == ScreenType::None;
    }
    static bool IsClear() {
        return IsOnTheRoad() && !EventManager::IsTutorialRunning &&
               EventManager::CurrentPanelType != PanelType::Tuning && !EventManager::DungeonModeActive;
    }

    /// Time elsewhere doesn't count.
    Task<> Offer() {
        while (true) {
            while (!featureData->IsFeatureUnlocked(FeatureType::Garage)) co_await Seconds(1);
            // The bool counts as 1 or 0, so a second on the road takes one off and a second
            // elsewhere takes nothing. From 90, a minute on the road and 40 seconds in the garage
            // leave 30.
            for (float left = gameSettings->GetChestOfferPopupTime(); left > 0; left -= IsOnTheRoad())
                co_await Seconds(1);
            // Looks again five seconds after the first clear moment, so the offer doesn't come up
            // just as the player gets back. If something is in the way by then, the wait starts
            // over.
            do {
                co_await Until(IsClear);
                co_await Seconds(5);
            } while (!IsClear());
            // Must be lowered before the popup opens. Done later, it could wipe out a grant that
            // GrantReward had already noted, and the wait below would miss it.
            _running = false;
            EventManager::ChangeScreen(ScreenType::ChestOfferPopup);
            // Who declines gets the next offer as late as who takes it.
            co_await Until([this] { return _running || IsClear(); });
        }
    }

    void ScreenChanged(ScreenType screen) {
        if (screen != ScreenType::Idle) return;
        // Rewards given in the shop set this same parameter to Shop. Without putting it back,
        // chests opened from here would lead the player to the shop.
        _chestReturnScreen->SetValue(ScreenType::Idle);
        returning.Renew();
        OpenWaiting(returning.Token()).Forget();
    }
    // The second gives other screens and popups time to come up, which is why the state is looked
    // at only after it.
    Task<> OpenWaiting(CancelToken token) {
        co_await Seconds(1, token);
        if (IsClear() && chestManager->GetChestCount() > 0) EventManager::ChangeScreen(ScreenType::Chest);
    }

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    Inject<ChestSystem::IChestManager> chestManager{this};
    Inject<GenericParameter<ScreenType>> _chestReturnScreen{this, "ChestReturnScreen"};
    CancelSource returning;
    // Offer lowers this when a popup goes up, and GrantReward raises it once the queue has been
    // opened.
    bool _running = true;
};
REGISTER(ChestRewardIdleTimer)

}  // namespace Chest
