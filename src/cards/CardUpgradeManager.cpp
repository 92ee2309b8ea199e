/*
 * Keeps the player's cards and the level of the collection, and answers for them on the hub.
 * OnCreated copies the levels from the database and lays the saved progress over them; OnEnabled
 * connects the handlers. A draw picks a tier, then a card in it, adds one to its progress and to
 * the collection, saves, and at the end shows the whole batch. Levelling up is a separate step
 * that moves a card's pointer to its next entry. Two collection counts exist: the true one, and
 * one that trails behind while the reveal plays.
 */
#include <algorithm>
#include <numeric>

#include "cards/CardUpgradeDatabaseSO.h"
#include "cards/CardUpgradeMappingSO.h"
#include "cards/CardUpgradeScreenController.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/DeveloperTools.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/random/Random.h"
#include "platform/storage/Preferences.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace CardUpgradeSystem {

// As they are saved.
struct SerializableCardUpgradeData {
    // Only the level a card has reached is saved; the levels below it are implied.
    int typeId = 0, Level = 1, CurrentProgress = 0;
    bool hasNotif = false;
    FIELDS(typeId, Level, CurrentProgress, hasNotif)
    SAVED_AS("CardUpgradeSystem::SerializableCardUpgradeData")
};
struct SerializableCardCollectionData {
    int Level = 1, Progress = 0;
    FIELDS(Level, Progress)
    SAVED_AS("CardUpgradeSystem::SerializableCardCollectionData")
};

/// Owns the player's boost cards: draws them and brings them to the next level.
class CardUpgradeManager final : public Component {
    using Cards = std::vector<CardUpgradeData*>;
    using Card = CardUpgradeType;

    void OnCreated() override;
    void OnEnabled() override;

    void UnlockCards(int amount);
    void UnlockAllCards();
    CardUpgradeType DrawCard() const;
    /// Those that can still be drawn.
    std::vector<Card> DrawableCards(CardTierType tier) const;
    bool IsTierMaxed(CardTierType tier) const { return DrawableCards(tier).empty(); }
    /// `Common` when all are maxed.
    CardTierType GetLowestAvailableTier() const;
    // Compares with the lowest tier that can still be drawn, so the answer shifts as lower tiers
    // fill up.
    bool IsTierHigher(CardTierType tier) { return tier > GetLowestAvailableTier(); }
    /// One card more of a kind. It is saved at once.
    void IncreaseProgress(Card type);
    void ShowDrawn(const Cards& drawn);
    /// So many more cards of the collection. Each level that they complete leaves the rest to the next.
    void Count(SerializableCardCollectionData& in, int cards = 1) const;
    // Moves the shown collection on by one revealed card, until it has caught up with what
    // UnlockCards already counted.
    void AnimatedCardUnlocked() { Count(_latestCollection); }

    void LevelUp(Card type);
    void InfoPanelRequested(CardUpgradeData* card);
    void Save() const;
    void TellAnalytics(const CardUpgradeData& card);

    bool HasUpgrade(Card type) const { return currentUpgrades.Contains(type); }
    /// How many cards the kind can still take.
    int RoomOf(Card type) const;
    bool CanOpenCards(int amount);
    bool IsCardUnlocked(Card type);
    bool CardUpgradeMaxed(Card type);
    int GetTotalUnlockedCards();
    int GetUnlockedCardCountByTier(CardTierType tier);
    int GetHighestCardLevel();
    // Counts every card ever drawn, repeats included, whereas GetTotalUnlockedCards counts kinds.
    int GetTotalUnlockedCardCount() { return Sound(Preferences::GetInt("TotalCardUnlocked")); }
    /// Nobody has more cards than this, or fewer than none: such a saved count is damaged.
    static int Sound(int cards) { return std::clamp(cards, 0, 100'000'000); }

    Inject<CardUpgradeDatabaseSO> cardUpgradeDatabase{this};
    Inject<CardUpgradeMappingSO> cardUpgradeMapping{this};
    Inject<Random> random{this};
    Inject<GenericParameter<int>> bsUnlCardCount{this, "bsUnlCardCount"};
    Inject<GenericParameter<int>> bsCardNewLvl{this, "bsCardNewLvl"};
    Inject<GenericParameter<std::string>> bsCardName{this, "bsCardName"};
    // The manager's own copy, which holds the player's progress. `currentUpgrades` points into
    // these vectors, so they must not be resized or replaced after OnCreated.
    OrderedMap<Card, std::vector<CardUpgradeData>> upgrades;
    OrderedMap<Card, CardUpgradeData*> currentUpgrades;  // the level of each that the player has reached
    SerializableCardCollectionData _collection;
    SerializableCardCollectionData _latestCollection;  // as far as the player has seen it grow
};
REGISTER(CardUpgradeManager)

void CardUpgradeManager::OnCreated() {
    upgrades = cardUpgradeDatabase->GetUpgrades();
    // Everyone starts at the first level; the saved cards then move their pointers on.
    for (auto& [type, levels] : upgrades)
        if (!levels.empty()) currentUpgrades[type] = &levels.front();
    for (const auto& saved : SaveSystem::Load<std::vector<SerializableCardUpgradeData>>("CardUpgradeData")) {
        const Card type{saved.typeId};
        std::vector<CardUpgradeData>* levels = upgrades.Find(type);
        // A kind that has gone, or a level the table no longer has, is passed over, and that card
        // stays at level 1 with nothing.
        if (!levels || saved.Level < 1 || saved.Level > static_cast<int>(levels->size())) continue;
        CardUpgradeData& current = (*levels)[saved.Level - 1];
        current.currentProgress = Sound(saved.CurrentProgress);
        current.hasNotif = saved.hasNotif;
        currentUpgrades[type] = &current;
    }
    _collection = SaveSystem::Load<SerializableCardCollectionData>("CardCollectionData");
    // Has to precede Count, which looks up the target of this level.
    _collection.Level = std::clamp(_collection.Level, 1, cardUpgradeDatabase->GetMaxCollectionLevel());
    _collection.Progress = Sound(_collection.Progress);
    Count(_collection, 0);  // levels may ask for less than when it was saved
    // Nothing is waiting to be revealed after loading, so both counts start equal.
    _latestCollection = _collection;
    bsUnlCardCount->SetValue(GetTotalUnlockedCards());
}

void CardUpgradeManager::OnEnabled() {
    using Me = CardUpgradeManager;
    Listen(Hub::UnlockCards, &Me::UnlockCards);
    Listen(Hub::UnlockAllCards, &Me::UnlockAllCards);
    Listen(Hub::AnimatedCardUnlocked, &Me::AnimatedCardUnlocked);
    Listen(Hub::LevelUpCardUpgrade, &Me::LevelUp);
    Listen(Hub::CardUpgradeInfoPanelRequested, &Me::InfoPanelRequested);
    // Most handlers from here on answer questions: what they return is the result of the hub call.
    Listen(Hub::CardUpgradeMaxed, &Me::CardUpgradeMaxed);
    Listen(Hub::CanOpenCards, &Me::CanOpenCards);
    Listen(Hub::IsCardUnlocked, &Me::IsCardUnlocked);
    Listen(Hub::GetUnlockedCardCoutByTier, &Me::GetUnlockedCardCountByTier);
    Listen(Hub::IsCardTierHigher, &Me::IsTierHigher);
    Listen(Hub::GetHighestCardLevel, &Me::GetHighestCardLevel);
    Listen(Hub::GetTotalUnlockedCardCount, &Me::GetTotalUnlockedCardCount);
    // Hands out the live map, not a copy, so whoever reads it sees later draws and level-ups.
    Listen(Hub::GetCardUpgrades, [this] { return &currentUpgrades; });
    Listen(Hub::GetCollectionLevel, [this] { return _collection.Level; });
    Listen(Hub::GetCollectionProgress, [this] { return _collection.Progress; });
    Listen(Hub::GetLatestCollectionLevel, [this] { return _latestCollection.Level; });
    Listen(Hub::GetLatestCollectionProgress, [this] { return _latestCollection.Progress; });
}

// Drawing.

void CardUpgradeManager::UnlockCards(int amount) {
    // Puts the shown count at the state before this draw, so the reveal can count up from there.
    _latestCollection = _collection;
    Cards drawn;
    // Each card is booked before the next is drawn, as it can fill a kind or raise the collection
    // level and so change the rates. If 10 are asked for and 6 fit, the 6 are shown.
    while (static_cast<int>(drawn.size()) < amount) {
        const Card type = DrawCard();
        if (type == Card::None) {
            Log::Warning("There is no card left to draw");
            break;
        }
        // The same kind can be drawn more than once and then appears as the same pointer each
        // time.
        drawn.push_back(currentUpgrades[type]);
        IncreaseProgress(type);
    }
    ShowDrawn(drawn);
}

CardUpgradeType CardUpgradeManager::DrawCard() const {
    // The tiers that can still give something keep their share; the lowest also has that of the others.
    const CardTierType lowest = GetLowestAvailableTier();
    // The lowest tier falls back to common when all are full, so this one test tells that nothing
    // is left.
    if (IsTierMaxed(lowest)) return Card::None;
    OrderedMap<CardTierType, float> shares;
    float all = 0;
    for (const auto& [tier, range] : cardUpgradeDatabase->GetDropRates(_collection.Level)) {
        const float share = std::max(0.0f, range.max - range.min);
        // With 60, 25, 10 and 5 for the four tiers and rare full, common gets 85, while epic and
        // legendary keep 10 and 5. With common full instead, rare is the lowest and gets the 85.
        shares[IsTierMaxed(tier) ? lowest : tier] += share;
        all += share;
    }
    // With no share at all, no roll could ever win and the loop below would not end.
    if (all <= 0) return Card::None;

    // 100 belongs to nobody and is rolled again.
    for (;;) {
        // The roll is reduced by each share it passes. With 60, 25, 10 and 5, a 72 passes common,
        // leaves 12 and falls within the 25 of rare.
        auto roll = static_cast<float>(random->Range(0, 101));
        for (const auto& [tier, share] : shares) {
            // Never empty for a tier in `shares`, because the share of a full tier went to the
            // lowest one.
            const std::vector<Card> cards = DrawableCards(tier);
            if (roll < share) return random->Pick(cards);
            roll -= share;
        }
    }
}

std::vector<CardUpgradeType> CardUpgradeManager::DrawableCards(CardTierType tier) const {
    // A copy, since the kinds that are full get erased from it.
    std::vector<Card> cards = cardUpgradeDatabase->GetUpgradesByTierType(tier);
    std::erase_if(cards, [this](Card type) { return RoomOf(type) <= 0; });
    return cards;
}

CardTierType CardUpgradeManager::GetLowestAvailableTier() const {
    // The rates are listed from common to legendary, so the first tier with room is the lowest.
    for (const auto& [tier, range] : cardUpgradeDatabase->GetDropRates(_collection.Level))
        if (!IsTierMaxed(tier)) return tier;
    return CardTierType::Common;
}

// Gives one card of each kind the player lacks and leaves the others alone. IncreaseProgress adds
// no entry to the map, which keeps this loop valid.
void CardUpgradeManager::UnlockAllCards() {
    Cards drawn;
    for (const auto& [type, current] : currentUpgrades) {
        if (IsCardUnlocked(type)) continue;
        drawn.push_back(current);
        IncreaseProgress(type);
    }
    if (!drawn.empty()) ShowDrawn(drawn);
}

void CardUpgradeManager::IncreaseProgress(Card type) {
    CardUpgradeData& card = *currentUpgrades[type];
    card.hasNotif = true;
    // May go past the target: a card never levels up by itself, and the surplus waits for LevelUp.
    card.currentProgress++;
    Count(_collection);
    // Stored before the event, so that listeners who ask for the total get the new one.
    Preferences::Set("TotalCardUnlocked", GetTotalUnlockedCardCount() + 1);
    Hub::TotalUnlockedCardCountChanged();
    // Comes after Count, because it writes the collection along with the cards.
    Save();
}

void CardUpgradeManager::Count(SerializableCardCollectionData& in, int cards) const {
    // Say level 1 takes 5 and level 2 takes 10: 3 cards on top of 4 make 7, which gives level 2
    // with 2 left over. One call can complete several levels. On the last level the loop doesn't
    // run and the progress just goes on growing. With 0 cards this only checks the stored progress
    // against the targets.
    in.Progress += cards;
    while (in.Level < cardUpgradeDatabase->GetMaxCollectionLevel()) {
        const int target = cardUpgradeDatabase->GetTargetProgress(in.Level);
        if (in.Progress < target) return;
        in = {.Level = in.Level + 1, .Progress = in.Progress - target};
    }
}

void CardUpgradeManager::ShowDrawn(const Cards& drawn) {
    // The cards are announced before the panel changes, so they are known by the time it opens.
    Hub::CardUnlockRequested(drawn);
    CardUpgradeScreenController::ChangePanel(CardPanelType::Opened);
    Hub::OnCardUnlocked();
    bsUnlCardCount->SetValue(GetTotalUnlockedCards());
    for (const CardUpgradeData* card : drawn) {
        // Fills the parameters first, so that they describe this card when its event is tracked.
        TellAnalytics(*card);
        PipwhistleAPI::TrackEvent("bsCardOpen");
    }
}

void CardUpgradeManager::TellAnalytics(const CardUpgradeData& card) {
    bsCardName->SetValue(cardUpgradeMapping->GetCardUpgradeHeader(card.upgradeType));
    bsCardNewLvl->SetValue(card.level);
}

// Levels.

void CardUpgradeManager::LevelUp(Card type) {
    // Also keeps the index below within the list, as a maxed card has no next entry.
    if (!HasUpgrade(type) || CardUpgradeMaxed(type)) return;
    // A reference to the pointer in the map, so assigning to it moves the card on.
    CardUpgradeData*& current = currentUpgrades[type];
    // Cards beyond the target are carried over: 13 with a target of 10 leave 3. With fewer than
    // the target it is 0.
    const int surplus = std::max(0, current->currentProgress - current->targetProgress);
    // Levels count from 1 and indices from 0, so the present level is the index of the next: level
    // 1 leads to index 1, which is level 2.
    current = &upgrades[type][current->level];
    current->currentProgress = surplus;
    // Saved before anyone is told, so listeners meet a state that is already stored.
    Save();
    Hub::CardUpgradeLevelUpCompleted(current);
    Hub::OnCardUpgraded();
    TellAnalytics(*current);
}

void CardUpgradeManager::InfoPanelRequested(CardUpgradeData* card) {
    CardUpgradeData* current = card ? currentUpgrades.Get(card->upgradeType) : nullptr;
    // The exchange clears the flag and yields its old value, so nothing is saved when the card had
    // been looked at before. It works on the present level's entry, even if the caller passed that
    // of another level.
    if (current && std::exchange(current->hasNotif, false)) Save();
}

void CardUpgradeManager::Save() const {
    std::vector<SerializableCardUpgradeData> cards;
    for (const auto& [type, card] : currentUpgrades)
        cards.push_back({static_cast<int>(type), card->level, card->currentProgress, card->hasNotif});
    // Cards and collection are written together. The shown count isn't saved, so a reveal that was
    // cut short counts as seen after a restart.
    SaveSystem::Save("CardUpgradeData", cards);
    SaveSystem::Save("CardCollectionData", _collection);
}

int CardUpgradeManager::RoomOf(Card type) const {
    const std::vector<CardUpgradeData>& levels = upgrades.Get(type);
    const CardUpgradeData* current = currentUpgrades.Get(type);
    if (!current) return 0;
    // Adds the targets from the present level to the last and takes off the cards already held.
    // With targets 5, 10 and 20, a card at level 2 holding 4 has room for 10 + 20 - 4 = 26. It is
    // negative for a card that holds more than it needs.
    return std::accumulate(levels.begin() + (current->level - 1), levels.end(), -current->currentProgress,
                           [](int sum, const CardUpgradeData& level) { return sum + level.targetProgress; });
}

bool CardUpgradeManager::CanOpenCards(int amount) {
    int room = 0;
    // An overfull kind must not use up the room of others: 4, -2 and 3 make 7, not 5.
    for (const auto& [type, current] : currentUpgrades) room += std::max(0, RoomOf(type));
    return room >= amount;
}

bool CardUpgradeManager::IsCardUnlocked(Card type) {
    const CardUpgradeData* card = currentUpgrades.Get(type);
    // Levelling up can leave the progress at 0, so a level above 1 has to count as well.
    return card && (card->level > 1 || card->currentProgress > 0);
}

bool CardUpgradeManager::CardUpgradeMaxed(Card type) {
    const CardUpgradeData* card = currentUpgrades.Get(type);
    return card && card->level == static_cast<int>(upgrades.Get(type).size());
}

int CardUpgradeManager::GetTotalUnlockedCards() {
    int count = 0;
    // Each kind adds 0 or 1, however many cards of it were drawn.
    for (const auto& [type, card] : currentUpgrades) count += IsCardUnlocked(type);
    return count;
}

int CardUpgradeManager::GetUnlockedCardCountByTier(CardTierType tier) {
    return static_cast<int>(std::ranges::count_if(cardUpgradeDatabase->GetUpgradesByTierType(tier),
                                                  [this](Card type) { return IsCardUnlocked(type); }));
}

int CardUpgradeManager::GetHighestCardLevel() {
    // Also the answer when there are no cards.
    int highest = 1;
    for (const auto& [type, card] : currentUpgrades) highest = std::max(highest, card->level);
    return highest;
}

}  // namespace CardUpgradeSystem
