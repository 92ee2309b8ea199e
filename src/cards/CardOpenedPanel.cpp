/*
 * Plays the reveal of drawn cards as a cancellable sequence. CardUnlockRequested prepares the
 * cards and starts CardOpenSequence, which shows them singly and then hands over to CreateCards
 * for the view of all; SkipAll jumps there directly. AnimatedCardUnlocked is raised with false
 * after each single card and with true once all are laid out. Close reports the cards through
 * CardUnlockCompleted. Whatever restarts or ends the reveal renews the one shared token, so two
 * sequences do not run side by side.
 */
#include <algorithm>

#include "assets/PooledItems.h"
#include "cards/CardPanelBase.h"
#include "cards/CardUnlockedItem.h"
#include "cards/CardUpgradeDatabaseSO.h"
#include "core/hub/events/Cards.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace CardUpgradeSystem {

/// Reveals the cards that were drawn, one after another and the rarest last, then all together. They are the
/// player's already.
class CardOpenedPanel final : public CardPanelBase {
public:
    Ref<SceneObject> singleParent, multipleParent;
    Ref<CardUnlockedItem> singleItem;  // the large one
    Ref<SceneObject> content;          // for all of them
    Ref<QXButton> singleSkipButton, skipAllButton;
    FIELDS_AFTER(CardPanelBase, singleParent, multipleParent, singleItem, content, singleSkipButton,
                 skipAllButton)

private:
    using Cards = std::vector<CardUpgradeData*>;

    void OnEnabled() override;
    void OnDisabled() override { ResetItems(); }
    void Hidden() override { ResetItems(); }
    void ResetItems();

    void CardUnlockRequested(const Cards& cards);
    std::vector<CardUnlockedData> ConvertCardData(const Cards& cards) const;
    Task<> CardOpenSequence(CancelToken token);
    Task<> CreateCards(CancelToken token);
    void SingleSkip();
    void SkipAll();
    void Close() override;

    Inject<CardUpgradeDatabaseSO> cardUpgradeDatabase{this};
    Cards _unlockedDatas;
    std::vector<CardUnlockedData> _unlockedCards;
    PooledItems<CardUnlockedItem> _unlockedItems{"CardUnlockedItem"};
    bool _singleSkip = false;
    CancelSource _openSequenceToken;
};
REGISTER(CardOpenedPanel)

void CardOpenedPanel::OnEnabled() {
    CardPanelBase::OnEnabled();
    Listen(Hub::CardUnlockRequested, &CardOpenedPanel::CardUnlockRequested);
    Listen(singleSkipButton->onClick, &CardOpenedPanel::SingleSkip);
    Listen(skipAllButton->onClick, &CardOpenedPanel::SkipAll);
}

void CardOpenedPanel::ResetItems() {
    // Without this, a CreateCards still under way would go on adding items after the release.
    _openSequenceToken.Renew();
    _unlockedItems.Release();
}

void CardOpenedPanel::CardUnlockRequested(const Cards& cards) {
    ResetItems();
    _unlockedDatas = cards;
    _unlockedCards = ConvertCardData(cards);
    singleParent->SetActive(true);
    multipleParent->SetActive(false);
    // A single card can be closed at once; with more, the button waits until CreateCards has laid
    // them all out.
    closeButton->Object().SetActive(cards.size() == 1);
    skipAllButton->Object().SetActive(cards.size() > 1);
    CardOpenSequence(_openSequenceToken.Token()).Forget();
}

std::vector<CardUnlockedData> CardOpenedPanel::ConvertCardData(const Cards& cards) const {
    std::vector<CardUnlockedData> converted;
    for (const CardUpgradeData* card : cards) {
        const CardUpgradeType type = card->upgradeType;
        const auto drawn = std::ranges::count(cards, type, &CardUpgradeData::upgradeType);
        // The draw is already counted in the progress, so a type is new only if the draw accounts
        // for all of it. Two copies drawn and a progress of 2 means new; a progress of 7 means
        // five were there before.
        const bool hadNone = card->level == 1 && card->currentProgress == drawn;
        // Of several copies of a new type, only the first is marked.
        const bool isFirst = std::ranges::count(converted, type, &CardUnlockedData::upgradeType) == 0;
        converted.push_back({.upgradeType = type, .isNew = hadNone && isFirst});
    }
    // Sorting by type within a tier puts copies side by side, and a stable sort keeps the one
    // marked new ahead of the others.
    std::ranges::stable_sort(converted, {}, [this](const CardUnlockedData& card) {
        return std::pair(cardUpgradeDatabase->GetTierByType(card.upgradeType), card.upgradeType);
    });
    return converted;
}

Task<> CardOpenedPanel::CardOpenSequence(CancelToken token) {
    for (const CardUnlockedData& card : _unlockedCards) {
        // Cleared for each card, so that a skip counts for one card only.
        _singleSkip = false;
        singleItem->Initialize(card);
        co_await singleItem->Show().Wait(token);
        Hub::AnimatedCardUnlocked(false);
        if (_unlockedCards.size() == 1) co_return;  // it stays until the player takes it
        co_await Seconds(0.5, token);
        // The flag is read only now, so a skip pressed during Show or the half second still
        // reaches Hide.
        co_await singleItem->Hide(_singleSkip).Wait(token);
    }
    co_await CreateCards(std::move(token));
}

Task<> CardOpenedPanel::CreateCards(CancelToken token) {
    // Hidden first, so that SkipAll cannot be pressed again while the cards are being laid out.
    skipAllButton->Object().SetActive(false);
    singleParent->SetActive(false);
    multipleParent->SetActive(true);
    for (const CardUnlockedData& card : _unlockedCards) {
        _unlockedItems.Add(*content).Initialize(card);
        // Spreads the copies over frames, one card each, and gives a cancelled token a place to
        // stop the loop.
        co_await NextFrame(token);
    }
    Hub::AnimatedCardUnlocked(true);
    closeButton->Object().SetActive(true);
}

void CardOpenedPanel::SingleSkip() {
    _singleSkip = true;
    singleItem->Hurry();
}

void CardOpenedPanel::SkipAll() {
    // Stops the single reveal before the other view is built. There are no items to release yet,
    // because the button disappears as soon as CreateCards starts.
    _openSequenceToken.Renew();
    CreateCards(_openSequenceToken.Token()).Forget();
}

void CardOpenedPanel::Close() {
    CardPanelBase::Close();
    // ResetItems leaves _unlockedDatas alone, so the list is still whole here even if the panel
    // change has already run Hidden.
    Hub::CardUnlockCompleted(_unlockedDatas);
}

}  // namespace CardUpgradeSystem
