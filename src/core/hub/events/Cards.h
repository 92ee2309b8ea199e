#pragma once
#include <string>
#include <vector>

#include "platform/data/OrderedMap.h"
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

enum class CardTierType;
enum class CardUpgradeType;
struct CardUpgradeData;

/// The cards of the boost station. What a card is worth: `GetCardEffectValue` and its kin.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<CardUpgradeType> LevelUpCardUpgrade;
inline Event<const std::vector<CardUpgradeData*>&> CardUnlockRequested;
inline Event<CardUpgradeData*> CardUpgradeLevelUpCompleted;
inline Event<CardUpgradeData*> CardUpgradeInfoPanelRequested;
inline Event<> CardUpgradeStatsPanelRequested;  // spare
inline Event<int> UnlockCards;                  // how many to draw
inline Event<const std::vector<CardUpgradeData*>&> CardUnlockCompleted;
inline Event<> OnCardUnlocked;
inline Event<> OnCardUpgraded;
inline Event<> TotalUnlockedCardCountChanged;
inline Event<bool> AnimatedCardUnlocked;  // whether the rest is skipped

// The current level of each card.
inline Provider<const OrderedMap<CardUpgradeType, CardUpgradeData*>*()> GetCardUpgrades;
inline Provider<float(CardUpgradeType)> GetCardEffectValue;
inline Provider<float(CardUpgradeType)> GetCardExactEffectValue;
inline Provider<std::string(CardUpgradeType)> GetCardEffectSign;
inline Provider<bool(const std::string&)> IsCardEffectSignSideLeft;
inline Provider<float(CardUpgradeType)> GetCardUpgradeMultiplier{1};
inline Provider<float(CardUpgradeType)> GetNextCardUpgradeMultiplier{1};
inline Provider<bool(CardUpgradeType)> CardUpgradeMaxed;
inline Provider<bool(int)> CanOpenCards;
inline Provider<bool()> IsCardRewardsUpdated;
inline Provider<int()> GetCollectionLevel;
inline Provider<int()> GetCollectionProgress;
inline Provider<int()> GetLatestCollectionLevel;
inline Provider<int()> GetLatestCollectionProgress;
inline Provider<int()> GetTotalUnlockedCardCount;  // spare
inline Provider<bool(CardUpgradeType)> IsCardUnlocked;
inline Provider<int(CardTierType)> GetUnlockedCardCoutByTier;
inline Provider<bool(CardTierType)> IsCardTierHigher;  // spare; than the lowest that can still be drawn
inline Provider<int()> GetHighestCardLevel;

PER_GAME_END

}  // namespace Managers::EventManager
