#include <algorithm>
#include <numeric>

#include "cards/CardTables.h"
#include "core/hub/EventManager.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/objects/Component.h"
#include "platform/random/Random.h"
#include "platform/storage/Preferences.h"

using Managers::EventManager;
using Managers::SaveSystem;

namespace CardUpgradeSystem {

// As they are saved.
struct SerializableCardUpgradeData {
    int typeId = 0, Level = 1, CurrentProgress = 0;
    bool hasNotif = false;
    FIELDS(typeId, Level, CurrentProgress, hasNotif)
};
struct SerializableCardCollectionData {
    int Level = 1, Progress = 0;
    FIELDS(Level, Progress)
};

/// Owns the player's boost cards: draws them, brings them to the next level, and tells what they are worth.
class CardUpgradeManager final : public Component {
    using Cards = std::vector<CardUpgradeData*>;
    using Card = CardUpgradeType;

    void OnCreated() override;
    void OnEnabled() override;

    void UnlockCards(int amount);
    void UnlockAllCards();
    /// One card more of a kind. It is saved at once.
    void IncreaseProgress(Card type);
    void Finish(const Cards& drawn);
    void LevelUp(Card type);
    void InfoPanelRequested(CardUpgradeData* card);
    void Save() const;

    /// How many cards the kind can still take.
    int RoomOf(Card type) const;
    bool CanOpenCards(int amount);
    bool IsCardUnlocked(Card type);
    bool CardUpgradeMaxed(Card type);
    int GetUnlockedCardCountByTier(CardTierType tier);
    int GetHighestCardLevel();
    const OrderedMap<Card, CardUpgradeData*>* GetCardUpgrades() { return &currentUpgrades; }
    int GetCollectionLevel() { return collection.Level; }
    int GetCollectionProgress() { return collection.Progress; }
    int GetTotalUnlockedCardCount() { return Preferences::GetInt("TotalCardUnlocked"); }

    // What cards are worth.
    float GetMultiplierByLevel(Card type, int level) const;
    float GetMultiplier(Card type);
    float GetNextMultiplier(Card type);
    float GetExactValue(Card type) {
        return IsCardUnlocked(type) ? GetMultiplier(type) : database->GetDefaultValue(type);
    }
    float GetCardValue(Card type);
    std::string GetCardEffectSign(Card type);
    bool IsCardEffectSignSideLeft(const std::string& sign) { return sign == "+" || sign == "x"; }

    Inject<CardUpgradeDatabaseSO> database{this};
    Inject<Random> random{this};
    // For analytics.
    Inject<GenericParameter<int>> _unlockedCardCount{this, "bsUnlCardCount"};
    Inject<GenericParameter<int>> _cardNewLevel{this, "bsCardNewLvl"};
    Inject<GenericParameter<std::string>> _cardName{this, "bsCardName"};
    OrderedMap<Card, std::vector<CardUpgradeData>> upgrades;
    OrderedMap<Card, CardUpgradeData*> currentUpgrades;
    SerializableCardCollectionData collection;
};
REGISTER(CardUpgradeManager)

void CardUpgradeManager::OnCreated() {
    upgrades = database->GetUpgrades();
    for (auto& [type, levels] : upgrades)
        if (!levels.empty()) currentUpgrades[type] = &levels.front();
    for (const auto& saved : SaveSystem::Load<std::vector<SerializableCardUpgradeData>>("CardUpgradeData")) {
        const Card type{saved.typeId};
        std::vector<CardUpgradeData>* levels = upgrades.Find(type);
        if (!levels || saved.Level < 1 || saved.Level > static_cast<int>(levels->size())) continue;
        CardUpgradeData& current = (*levels)[saved.Level - 1];
        current.currentProgress = std::max(0, saved.CurrentProgress);
        current.hasNotif = saved.hasNotif;
        currentUpgrades[type] = &current;
    }
    collection = SaveSystem::Load<SerializableCardCollectionData>("CardCollectionData");
    collection.Level = std::clamp(collection.Level, 1, std::max(1, database->GetMaxCollectionLevel()));
}

void CardUpgradeManager::OnEnabled() {
    using Me = CardUpgradeManager;
    Listen(EventManager::UnlockCards, &Me::UnlockCards);
    Listen(EventManager::UnlockAllCards, &Me::UnlockAllCards);
    Listen(EventManager::LevelUpCardUpgrade, &Me::LevelUp);
    Listen(EventManager::CardUpgradeInfoPanelRequested, &Me::InfoPanelRequested);
    Listen(EventManager::GetCardUpgrades, &Me::GetCardUpgrades);
    Listen(EventManager::CardUpgradeMaxed, &Me::CardUpgradeMaxed);
    Listen(EventManager::CanOpenCards, &Me::CanOpenCards);
    Listen(EventManager::GetCollectionLevel, &Me::GetCollectionLevel);
    Listen(EventManager::GetCollectionProgress, &Me::GetCollectionProgress);
    Listen(EventManager::GetTotalUnlockedCardCount, &Me::GetTotalUnlockedCardCount);
    Listen(EventManager::IsCardUnlocked, &Me::IsCardUnlocked);
    Listen(EventManager::GetUnlockedCardCoutByTier, &Me::GetUnlockedCardCountByTier);
    Listen(EventManager::GetHighestCardLevel, &Me::GetHighestCardLevel);
    Listen(EventManager::GetCardUpgradeMultiplier, &Me::GetMultiplier);
    Listen(EventManager::GetNextCardUpgradeMultiplier, &Me::GetNextMultiplier);
    Listen(EventManager::GetCardEffectValue, &Me::GetCardValue);
    Listen(EventManager::GetCardExactEffectValue, &Me::GetExactValue);
    Listen(EventManager::GetCardEffectSign, &Me::GetCardEffectSign);
    Listen(EventManager::IsCardEffectSignSideLeft, &Me::IsCardEffectSignSideLeft);
}

// Drawing.

void CardUpgradeManager::UnlockCards(int amount) {
    Cards drawn;
    while (static_cast<int>(drawn.size()) < amount) {
        // The tiers that can still give something keep their share; the first also has that of the others.
        std::vector<std::pair<float, std::vector<Card>>> tiers;
        float gone = 0;
        for (const auto& [tier, range] : database->GetDropRates(collection.Level)) {
            std::vector<Card> drawable;
            for (const auto& [type, current] : currentUpgrades)
                if (database->GetTierByType(type) == tier && RoomOf(type) > 0) drawable.push_back(type);
            const float width = std::max(0.0f, range.max - range.min);
            if (drawable.empty() || width == 0) {
                gone += width;
            } else {
                tiers.emplace_back(width, std::move(drawable));
            }
        }
        if (tiers.empty()) {
            Log::Warning("There is no card left to draw");
            break;
        }
        tiers.front().first += gone;
        auto roll = static_cast<float>(random->Range(0, 100));
        size_t tier = 0;
        while (tier + 1 < tiers.size() && roll >= tiers[tier].first) roll -= tiers[tier++].first;
        const Card type = random->Pick(tiers[tier].second);
        drawn.push_back(currentUpgrades[type]);
        IncreaseProgress(type);
    }
    Finish(drawn);
}

void CardUpgradeManager::UnlockAllCards() {
    Cards drawn;
    for (const auto& [type, current] : currentUpgrades) {
        if (IsCardUnlocked(type)) continue;
        drawn.push_back(current);
        IncreaseProgress(type);
    }
    if (!drawn.empty()) Finish(drawn);
}

void CardUpgradeManager::IncreaseProgress(Card type) {
    CardUpgradeData& card = *currentUpgrades[type];
    card.hasNotif = true;
    card.currentProgress++;
    collection.Progress++;
    if (collection.Progress >= database->GetTargetProgress(collection.Level) &&
        collection.Level < database->GetMaxCollectionLevel())
        collection = {.Level = collection.Level + 1};
    Preferences::Set("TotalCardUnlocked", GetTotalUnlockedCardCount() + 1);
    EventManager::TotalUnlockedCardCountChanged();
    Save();
}

void CardUpgradeManager::Finish(const Cards& drawn) {
    EventManager::CardUnlockRequested(drawn);
    int unlocked = 0;
    for (const auto& [type, card] : currentUpgrades) unlocked += IsCardUnlocked(type);
    _unlockedCardCount->SetValue(unlocked);
    for (const CardUpgradeData* card : drawn) {
        _cardName->SetValue(database->cards.Get(card->upgradeType).name);
        _cardNewLevel->SetValue(card->level);
        PipwhistleAPI::TrackEvent("bsCardOpen");
    }
}

// Levels.

void CardUpgradeManager::LevelUp(Card type) {
    if (CardUpgradeMaxed(type)) return;
    CardUpgradeData*& current = *currentUpgrades.Find(type);
    const int surplus = std::max(0, current->currentProgress - current->targetProgress);
    current = &upgrades[type][current->level];
    current->currentProgress = surplus;
    Save();
    _cardName->SetValue(database->cards.Get(type).name);
    _cardNewLevel->SetValue(current->level);
    EventManager::CardUpgradeLevelUpCompleted(current);
}

void CardUpgradeManager::InfoPanelRequested(CardUpgradeData* card) {
    CardUpgradeData** current = card ? currentUpgrades.Find(card->upgradeType) : nullptr;
    if (!current || !std::exchange((*current)->hasNotif, false)) return;
    Save();
}

void CardUpgradeManager::Save() const {
    std::vector<SerializableCardUpgradeData> cards;
    for (const auto& [type, card] : currentUpgrades)
        cards.push_back({static_cast<int>(type), card->level, card->currentProgress, card->hasNotif});
    SaveSystem::Save("CardUpgradeData", cards);
    SaveSystem::Save("CardCollectionData", collection);
}

int CardUpgradeManager::RoomOf(Card type) const {
    const std::vector<CardUpgradeData>& levels = upgrades.Get(type);
    const CardUpgradeData* current = currentUpgrades.Get(type);
    if (!current) return 0;
    return std::accumulate(levels.begin() + (current->level - 1), levels.end(), -current->currentProgress,
                           [](int sum, const CardUpgradeData& level) { return sum + level.targetProgress; });
}

bool CardUpgradeManager::CanOpenCards(int amount) {
    int room = 0;
    for (const auto& [type, current] : currentUpgrades) room += std::max(0, RoomOf(type));
    return room >= amount;
}

bool CardUpgradeManager::IsCardUnlocked(Card type) {
    const CardUpgradeData* card = currentUpgrades.Get(type);
    return card && (card->level > 1 || card->currentProgress > 0);
}

bool CardUpgradeManager::CardUpgradeMaxed(Card type) {
    const CardUpgradeData* card = currentUpgrades.Get(type);
    return !card || card->level == static_cast<int>(upgrades.Get(type).size());
}

int CardUpgradeManager::GetUnlockedCardCountByTier(CardTierType tier) {
    int count = 0;
    for (const auto& [type, card] : currentUpgrades)
        count += database->GetTierByType(type) == tier && IsCardUnlocked(type);
    return count;
}

int CardUpgradeManager::GetHighestCardLevel() {
    int highest = 1;
    for (const auto& [type, card] : currentUpgrades) highest = std::max(highest, card->level);
    return highest;
}

// Effects.

float CardUpgradeManager::GetMultiplierByLevel(Card type, int level) const {
    const std::vector<CardUpgradeData>& levels = upgrades.Get(type);
    return level >= 1 && level <= static_cast<int>(levels.size()) ? levels[level - 1].multiplier : 1;
}
float CardUpgradeManager::GetMultiplier(Card type) {
    const CardUpgradeData* card = currentUpgrades.Get(type);
    return card ? card->multiplier : 1;
}
float CardUpgradeManager::GetNextMultiplier(Card type) {
    const CardUpgradeData* card = currentUpgrades.Get(type);
    return card ? GetMultiplierByLevel(type, card->level + 1) : 1;
}

float CardUpgradeManager::GetCardValue(Card type) {
    const bool unlocked = IsCardUnlocked(type);
    const float multiplier = GetMultiplier(type), usual = database->GetDefaultValue(type);
    switch (type) {
        case Card::AdBoostMultiplier:
            return unlocked ? multiplier : 2;
        case Card::AdBoostDuration:
        case Card::OfflineEarningTime:
            return unlocked ? usual * multiplier : usual;
        case Card::OfflineEarningMultiplier:
            return usual * (unlocked ? multiplier : usual);
        default:
            return unlocked ? multiplier : usual;
    }
}

std::string CardUpgradeManager::GetCardEffectSign(Card type) {
    switch (type) {
        case Card::DoubleChest:
        case Card::DropCount:
        case Card::GoldOffer:
        case Card::OverallIncome:
            return "%";
        case Card::OpeningBonus:
            return "$";
        case Card::StaminaReload:
            return "s";
        default:
            return "x";
    }
}

}  // namespace CardUpgradeSystem
