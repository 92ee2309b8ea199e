/*
 * Answers the Hub's questions about boost cards: their multiplier now and at the next level, the
 * value of their effect, and the sign that goes with it. The answers combine the player's card
 * level, asked from the Hub each time, with the database's multipliers and default values, so no
 * result is stored here. EffectText stands outside the class and turns a value into text, asking
 * for the sign through the same Hub.
 */
#include <cmath>

#include "cards/CardUpgradeDatabaseSO.h"
#include "cards/EffectText.h"
#include "core/hub/events/Cards.h"
#include "core/util/CurrencyFormatter.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"
#include "platform/text/NumberFormat.h"

namespace Hub = Managers::EventManager;

namespace CardUpgradeSystem {

/// Tells the game what the boost cards are worth.
class CardStatsController final : public Component {
    void OnEnabled() override;

    float GetMultiplierByLevel(CardUpgradeType type, int level) const;
    float GetMultiplier(CardUpgradeType type) { return GetMultiplierByLevel(type, LevelOf(type)); }
    float GetNextMultiplier(CardUpgradeType type) { return GetMultiplierByLevel(type, LevelOf(type) + 1); }
    float GetExactValue(CardUpgradeType type);
    float GetCardValue(CardUpgradeType type);
    std::string GetCardEffectSign(CardUpgradeType type);
    bool IsCardEffectSignSideLeft(const std::string& sign) { return sign == "+" || sign == "x"; }

    static int LevelOf(CardUpgradeType type) {
        const auto* cards = Hub::GetCardUpgrades();
        const CardUpgradeData* card = cards ? cards->Get(type) : nullptr;
        // Level 0 stands for a card that is not found, and also for the case where there is no
        // card list at all.
        return card ? card->level : 0;
    }

    Inject<CardUpgradeDatabaseSO> cardUpgradeDatabase{this};
};
REGISTER(CardStatsController)

void CardStatsController::OnEnabled() {
    using Me = CardStatsController;
    Listen(Hub::GetCardUpgradeMultiplier, &Me::GetMultiplier);
    Listen(Hub::GetNextCardUpgradeMultiplier, &Me::GetNextMultiplier);
    Listen(Hub::GetCardEffectValue, &Me::GetCardValue);
    Listen(Hub::GetCardExactEffectValue, &Me::GetExactValue);
    Listen(Hub::GetCardEffectSign, &Me::GetCardEffectSign);
    Listen(Hub::IsCardEffectSignSideLeft, &Me::IsCardEffectSignSideLeft);
}

float CardStatsController::GetMultiplierByLevel(CardUpgradeType type, int level) const {
    for (const CardUpgradeData& card : cardUpgradeDatabase->GetUpgrades().Get(type)) {
        // The entry is found by its level, not by its place in the list, so the order of entries
        // does not matter.
        if (card.level == level) return card.multiplier;
    }
    // A factor of 1 changes nothing. It is also the answer for a next level that has no entry, so
    // callers cannot take it as proof that a level exists.
    return 1;
}

float CardStatsController::GetExactValue(CardUpgradeType type) {
    // Being locked is asked separately, because GetMultiplier would answer 1 for a missing card
    // instead of the default.
    return Hub::IsCardUnlocked(type) ? GetMultiplier(type) : cardUpgradeDatabase->GetDefaultValue(type);
}

float CardStatsController::GetCardValue(CardUpgradeType type) {
    const bool isUnlocked = Hub::IsCardUnlocked(type);
    const float usual = cardUpgradeDatabase->GetDefaultValue(type);
    switch (type) {
        case CardUpgradeType::AdBoostMultiplier:
            // While locked this is a fixed 2, whatever default the database holds.
            return isUnlocked ? GetMultiplier(type) : 2;
        case CardUpgradeType::AdBoostDuration:
        case CardUpgradeType::OfflineEarningTime:
            // Here the multiplier stretches the default instead of replacing it: a default of 2
            // with a multiplier of 1.5 gives 3.
            return isUnlocked ? usual * GetMultiplier(type) : usual;
        case CardUpgradeType::OfflineEarningMultiplier:
            return usual * GetExactValue(type);
        default:
            // For the other types the multiplier itself is the value, or the default while locked.
            return GetExactValue(type);
    }
}

std::string CardStatsController::GetCardEffectSign(CardUpgradeType type) {
    switch (type) {
        case CardUpgradeType::DoubleChest:
        case CardUpgradeType::DropCount:
        case CardUpgradeType::GoldOffer:
        case CardUpgradeType::OverallIncome:
            return "%";
        case CardUpgradeType::OpeningBonus:
            return "$";
        case CardUpgradeType::StaminaReload:
            return "s";
        default:
            return "x";
    }
}

std::string EffectText(CardUpgradeType type, float multiplier) {
    // Whole values lose their decimals: 2 becomes "2", while 1.5 gets two, as in 1.50.
    const bool isWhole = multiplier == std::trunc(multiplier);
    const std::string number = type == CardUpgradeType::OpeningBonus
                                   ? Utilities::CurrencyFormatter::Format(multiplier)
                                   : ToLocalText(multiplier, isWhole ? "F0" : "F2");
    // Asked through the Hub, as this free function has no controller at hand; the listeners are
    // set in OnEnabled.
    const std::string sign = Hub::GetCardEffectSign(type);
    // A sign of "x" goes in front, as in x2, and "%" or "s" behind, as in 25%.
    return Hub::IsCardEffectSignSideLeft(sign) ? sign + number : number + sign;
}

}  // namespace CardUpgradeSystem
