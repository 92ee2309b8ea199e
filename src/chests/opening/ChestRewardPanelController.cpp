/*
 * Reveals what a chest held and hands it over. Initialize has to come first, as ShowRewardsAsync
 * builds on the state it sets up: it plays the chest, deals covered cards out of its mouth, turns
 * them one by one and then shows the buttons. Claim leads to CompleteClaim, at once or after an
 * advertisement, and HandOver sends off the currency and the visible cards and pools those left.
 * When a double chest was triggered, HandOver waits until its animation is over.
 */
#include "chests/opening/ChestRewardPanelController.h"

#include <algorithm>

#include "assets/ProjectBuilder.h"
#include "chests/ChestTables.h"
#include "chests/ItemCardView.h"
#include "chests/opening/ChestAnimationPanelController.h"
#include "chests/opening/TurningCard.h"
#include "core/hub/QXButton.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/OpenScreens.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ITierMappingProvider.h"
#include "core/screens/CanvasUtilities.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Rewards.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/motion/MethodCall.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/LayoutGroups.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/ScrollView.h"

namespace Hub = Managers::EventManager;
using Utilities::CanvasUtilities;

namespace ChestSystem {

REGISTER(ChestRewardPanelController)
CALLABLE(ChestRewardPanelController, ChangeDoubleChestState)  // spare

namespace {

Area PlaceOf(const RectTransform& rect) {
    const std::array<glm::vec3, 4> corners = rect.WorldCorners();
    return {corners[0], corners[2]};
}

/// These have no button to which cards could fly, and no advertisement between them and a chest.
bool IsShownOverAnotherShow() {
    const ScreenType below = Hub::RecentMainScreen;
    return below == ScreenType::Shop || below == ScreenType::SevenDayChallenge ||
           below == ScreenType::RaceWinScreen || below == ScreenType::Garage;
}

}  // namespace

void ChestRewardPanelController::OnEnabled() {
    Listen(claimButton->onClick, &ChestRewardPanelController::Claim);
    Listen(closeButton->onClick, [this] {
        // Comes first, since Claim may run straight through to OnClaim.
        OnClose();
        Claim();
    });
    Listen(Hub::DoubleChestTriggerAnimationCompleted,
           &ChestRewardPanelController::DoubleChestAnimationCompleted);
}

void ChestRewardPanelController::OnDisabled() {
    ChestPanelBase::OnDisabled();
    // Both are cancelled before the cards are released, so that neither a reveal nor an
    // advertisement that ends late goes on with them.
    _reveal.Cancel();
    _ad.Cancel();
    _bolts.reset();
    for (ItemCardView* card : std::exchange(cards, {}))
        if (card) Release(*card);
}

void ChestRewardPanelController::Initialize(ChestType chestType, bool isNextChestAvailable, bool allAtOnce) {
    _bolts.emplace(RewardType::UpgradeCurrency, 0);
    _chestType = chestType;
    _isNextChestAvailable = isNextChestAvailable;
    // A chest that is not in the collection leaves the former picture in place.
    if (const ChestBase* chest = chestCollection->GetChest(ChestContentType::Customization, chestType))
        chestImage->SetSprite(chest->chestSprite);
    headerImage->SetSprite(tierMapping->GetNameSprite(chestType));
    bgStrokeImage->SetSprite(tierMapping->GetStrokeOpenSprite(chestType));
    chestNameLabel->SetText(GetChestName(chestType));
    headerImage->Object().SetActive(!allAtOnce);
    chestsOpenedLabel->SetText(allAtOnce ? "CHESTS OPENED!" : "CHEST OPENED!");
    buttonLabel->SetText(isNextChestAvailable ? "NEXT" : "COLLECT");
    // Both buttons stay away until ShowRewardsAsync has turned the last card, so nothing can be
    // claimed halfway through.
    claimButton->Object().SetActive(false);
    closeButton->Object().SetActive(false);
}

Task<> ChestRewardPanelController::ShowRewardsAsync(Cards drawn, bool doubleChestTriggered) {
    _reveal.Renew();
    const CancelToken token = _reveal.Token();
    for (const CustomizationCardData& card : drawn) _bolts->rest += card.amount;
    _doubleChestTriggered = doubleChestTriggered;
    doubleChestTriggeredObject->SetActive(false);
    // At once, so the chest plays without the panel, which fades in when the cards are dealt.
    Hide(true);
    co_await animationPanel->Play(_chestType, token);

    Show(false);
    co_await Deal(drawn, token);
    Pace& pace = animationPanel->pace;
    // Card i shows drawn[i], because Deal adds one card for each draw in the same order. This
    // needs cards to be empty beforehand, which HandOver and OnDisabled see to.
    for (size_t i = 0; i < cards.size(); i++) {
        ScrollTo(*cards[i]);
        co_await cards[i]->Need<TurningCard>().Turn(drawn[i], pace, token);
        co_await pace.Wait(0.15f, token);
    }
    Hub::OnChestOpened(drawn);
    Show(true);  // who skipped all this need not wait for the fade,
    if (pace.IsSkipped()) co_await UnscaledSeconds(0.4f, token);  // but sees what he got
    // Claim has switched it off, and the panel may be used for another chest.
    claimButton->SetInteractable(true);
    claimButton->Object().SetActive(true);
    Tween::Punch(claimButton, Moved::Scale, glm::vec3(0.15f), 0.3f).Unscaled();
    closeButton->Object().SetActive(_isNextChestAvailable && !doubleChestTriggered);
}

Task<> ChestRewardPanelController::Deal(const Cards& drawn, CancelToken token) {
    if (const ChestDropConfigSO* config = dropConfigs->GetConfig(ChestContentType::Customization)) {
        // Kept, because Release gives the cards back under the same key. Without a config the
        // former key and layout stay in force.
        _assetKey = config->assetKey;
        rewardLayoutGroup->cellSize = config->cellSize;
        rewardLayoutGroup->spacing = config->spacing;
        rewardLayoutGroup->padding = config->padding;
    }
    for (size_t i = 0; i < drawn.size(); i++) {
        SceneObject& object =
            ProjectBuilder::GetObjectFromPool(_assetKey, {.parent = &rewardContainer->Object()});
        // The layout goes by the order of siblings, and an object from the pool may come back at
        // another place among them.
        object.SetAsLastSibling();
        auto* card = cards.emplace_back(&object.Need<ItemCardView>()).Get();
        card->Need<TurningCard>().Cover();
        card->canvasGroup->SetAlpha(1);
    }
    scrollRect->SetEnabled(true);
    // Switched on for one pass only; the last deal left it off.
    rewardLayoutGroup->SetEnabled(true);
    rewardContainer->SetAnchoredPosition({0, 0});
    CanvasUtilities::LayoutArranger(rewardContainer.Get());
    rewardLayoutGroup->SetEnabled(false);  // from here on the cards move by themselves

    // Has to be read after the layout pass and before fly moves the first card.
    const std::vector<glm::vec3> homes = Homes();
    const glm::vec3 mouth = rewardContainer->Place().ToLocal(animationPanel->Mouth());
    constexpr float flight = 0.35f, between = 0.07f;
    // Five cards take 0.7 seconds: the last starts at 0.28 and lands at 0.63, so all are home
    // before the end.
    const float length = flight + between * static_cast<float>(cards.size());
    // Captures locals by reference, which holds because this coroutine keeps them alive while it
    // awaits Play.
    const auto fly = [&](float share) {
        for (size_t i = 0; i < cards.size(); i++) {
            // Negative until the card's turn comes. The clamp then keeps it in the mouth at a
            // scale of 0, so it can't be seen.
            const float own = (share * length - between * static_cast<float>(i)) / flight;
            const auto way = static_cast<float>(Eased(Ease::OutCubic, std::clamp(own, 0.0f, 1.0f)));
            cards[i]->Place().SetLocalPosition(glm::mix(mouth, homes[i], way));
            cards[i]->Place().SetLocalScale(way);
        }
    };
    co_await animationPanel->pace.Play(length, fly, token);
}

std::vector<glm::vec3> ChestRewardPanelController::Homes() const {
    std::vector<glm::vec3> homes;
    for (const ItemCardView* card : cards) homes.push_back(card->Place().LocalPosition());
    if (homes.empty()) return homes;
    const float lastRow = homes.back().y;
    // The mean of the first and last x in the bottom row, which is how far that row is off the
    // middle. In columns at -200, 0 and 200, a last row of two has -100 here and moves to -100 and
    // 100; a full row gives 0 and stays.
    const float aside = (homes.back().x + std::ranges::find(homes, lastRow, &glm::vec3::y)->x) / 2;
    for (glm::vec3& home : homes)
        if (home.y == lastRow) home.x -= aside;
    return homes;
}

void ChestRewardPanelController::ScrollTo(const ItemCardView& card) {
    const float window = scrollViewTransform->Height();
    const float bottom = rewardLayoutGroup->cellSize.y / 2 + rewardLayoutGroup->padding.bottom -
                         card.Place().LocalPosition().y;
    // How far the card's lower edge lies below the window. With cells 300 high, a bottom padding
    // of 20, a card at -750 and a window of 600, bottom is 920, so an unscrolled container moves
    // up by 320. Cards already in view give 0 or less, and it never scrolls back.
    const float hidden = bottom - window - rewardContainer->AnchoredPosition().y;
    if (hidden > 1) Tween::LocalPosition(rewardContainer, {0, hidden, 0}, 0.15f).Relative().Unscaled();
}

void ChestRewardPanelController::Claim() {
    // No second press while an advertisement is on.
    claimButton->SetInteractable(false);
    adName->SetValue("intIdleCarChest");
    if (gameSettings->CustomizationChestStack() || IsShownOverAnotherShow()) return CompleteClaim();
    _ad.Renew();
    // The advertisement may end when this panel is already disabled or gone. OnDisabled cancels
    // the token, so nothing is claimed then.
    adManager->ShowInterstitial([me = Ref(this), token = _ad.Token()] {
        if (me && !token.IsCancelled()) me->CompleteClaim();
    });
}

// Runs twice for a double chest. The first time the cards stay and the triggered object appears
// with its sound; DoubleChestAnimationCompleted then clears the flag, and the second run hands
// over.
void ChestRewardPanelController::CompleteClaim() {
    if (!_doubleChestTriggered) HandOver();
    if (!doubleChestStateObject->IsActiveSelf()) Hub::OnChestOpeningCompleted(_chestType);
    OnClaim();
    doubleChestTriggeredObject->SetActive(_doubleChestTriggered);
    if (_doubleChestTriggered) Managers::SoundManager::PlaySound(SoundType::CardLegendary);
    Hub::SetFirstChestOpened(true);
}

void ChestRewardPanelController::DoubleChestAnimationCompleted() {
    _doubleChestTriggered = false;
    CompleteClaim();
}

void ChestRewardPanelController::HandOver() {
    _reveal.Cancel();
    // Needs the currency card, so it comes before the cards are given away.
    FlyCurrency();
    scrollRect->SetEnabled(false);
    const std::vector<RectTransform*> visible = GetVisibleRewardRects();
    Hub::OnChestClaimed(visible, ChestContentType::Customization);
    // Whoever heard OnChestClaimed may have moved the visible cards under another parent, and
    // disposes of those itself. Cards still under this panel were taken by nobody and go back to
    // the pool here.
    for (ItemCardView* card : std::exchange(cards, {}))
        if (card && card->Object().GetComponentInParent<ChestRewardPanelController>()) Release(*card);
}

void ChestRewardPanelController::FlyCurrency() {
    _bolts.reset();
    const auto bolts = std::ranges::find_if(
        cards, [](const ItemCardView* card) { return card->data.CardType == ChestCardType::Currency; });
    if (bolts == cards.end()) return;
    if (chestReturnScreen->Value() == ScreenType::Garage) return;  // it has no counter for them
    currencyFlyActionHandler->SetSource((*bolts)->GetComponent<RectTransform>());
    currencyFlyActionHandler->SetScreenType(chestReturnScreen->Value());
    const double amount = (*bolts)->data.amount;
    // Capped at 8 here, while the full amount is queued below: 250 gives 8 and 250, but 5 gives 5
    // and 5.
    currencyFlyActionHandler->ChangeCurrencyAmount(static_cast<int>(std::min(amount, 8.0)));
    currencyFlyActionHandler->QueueCurrencyFly(amount, false, {.delay = 0.1f, .token = Lifetime()});
}

std::vector<RectTransform*> ChestRewardPanelController::GetVisibleRewardRects() const {
    std::vector<RectTransform*> visible;
    const Area window = PlaceOf(*scrollViewTransform);
    for (const ItemCardView* card : cards) {
        auto* rect = card->GetComponent<RectTransform>();
        // Currency has its own flight in FlyCurrency. Cards scrolled out of the window are left
        // out too, and HandOver releases them without one.
        if (card->data.CardType != ChestCardType::Currency && !PlaceOf(*rect).Within(window).IsEmpty())
            visible.push_back(rect);
    }
    return visible;
}

void ChestRewardPanelController::Release(ItemCardView& card) const {
    card.HideCard();
    ProjectBuilder::ReleaseObjectToPool(_assetKey, card.Object());
}

}  // namespace ChestSystem
