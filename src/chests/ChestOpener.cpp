/*
 * Draws what a car chest holds and hands it over in the same call. GetRewards fills the list in
 * one of three ways: the whole rest of the car's script, set amounts for each tier, or a roll for
 * each card. Then it adds bolts, sorts and saves. Items pass through Give, which unlocks them, so
 * one card already counts as owned when the next is drawn. The level and the customization are
 * fetched anew for each chest, and the drawing methods rely on both being set.
 */
#include "chests/ChestOpener.h"

#include <algorithm>
#include <cmath>

#include "chests/ChestTables.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Garages.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Levels.h"
#include "garage/catalogue/CarCustomizationSO.h"
#include "platform/log/Log.h"
#include "platform/random/Random.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace ChestSystem {

namespace {

/// Which tier each roll gives.
std::vector<CustomizationTierType> TiersByRoll(const std::vector<TierRandomizationData>& ranges) {
    std::vector<CustomizationTierType> tiers;
    // One entry for each whole roll from 0 to 100, so that a plain random pick from the list has
    // the weights of the ranges. If 70 to 100 belong to Rare, Rare has 31 of 101 entries. The
    // first range that holds a roll wins, and a roll in no range counts as Common.
    for (int roll = 0; roll <= 100; roll++) {
        const auto range = std::ranges::find_if(
            ranges, [roll](auto& each) { return each.IsInRange(static_cast<float>(roll)); });
        tiers.push_back(range == ranges.end() ? CustomizationTierType::Common : range->tierType);
    }
    return tiers;
}

// The sort key for the row: items by the number of their tier, those of tier 0 at 5, and cards
// without an item, such as bolts, at 6.
int PlaceInRow(const CustomizationCardData& card) {
    if (!card.Item) return 6;
    const int tier = static_cast<int>(card.Item->CustomizationTierType);
    return tier > 0 ? tier : 5;  // basic items come out of scripts only
}

}  // namespace

ChestOpener::Cards ChestOpener::GetRewards(const ChestBase& chest, bool manipulationStatuses,
                                           bool& isExtraItem) {
    // The comparison is kept as a number, so it is 0 or 1: at most one extra card for a chest.
    const int extraItemCount = Hub::GetCardEffectValue(CardUpgradeType::DropCount) >= random->Range(0, 100);
    isExtraItem = extraItemCount > 0;

    Cards cards;
    _level = currentLevel->GetCurrentLevelData();
    // Without a level or a customization no items are drawn, though bolts can still come.
    _currentCustomization = _level ? carModification->GetSelectedCarCustomization(_level->CarType) : nullptr;
    if (_currentCustomization) {
        if (gameSettings->ChestTierA() || gameSettings->ChestTierC()) {
            // There the first chest brings all that the car's script still holds.
            while (Item* item = TakeScripted()) cards.push_back(Give(*item));
        }
        // The rest of the script takes the place of the usual draw, extra card included, so the
        // flag is taken back.
        if (!cards.empty()) {
            isExtraItem = false;
        } else if (chest.DrawsEachTier()) {
            GenerateRewardsForChestTierA(chest, extraItemCount, cards);
        } else {
            GenerateRewardsDefault(chest, manipulationStatuses, extraItemCount, cards);
        }
    }
    AddBolts(chest, cards);
    // Being stable, the sort keeps cards of the same place in the order they were drawn.
    std::ranges::stable_sort(cards, {}, PlaceInRow);
    SaveProgress();
    return cards;
}

void ChestOpener::GenerateRewardsDefault(const ChestBase& chest, bool isScripted, int extraItemCount,
                                         Cards& cards) {
    std::vector<CustomizationTierType> tiers;  // that can still give a card
    for (const TierRandomizationData& range : chest.GetCurrentRewardDatas()) tiers.push_back(range.tierType);

    const auto usual = TiersByRoll(chest.GetCurrentRewardDatas());
    const auto scripted = TiersByRoll(chest.manipulatedDatas);
    // Without ranges, TiersByRoll would make each roll Common, so an empty script is switched off
    // and the usual ranges apply.
    isScripted = isScripted && !chest.manipulatedDatas.empty();
    const int count = chest.GetCurrentRewardCount() + extraItemCount;
    // Each round adds a card, strikes a tier off the list or drops the script, so the loop ends
    // even if the car has nothing to give.
    while (static_cast<int>(cards.size()) < count) {
        // Rolls that can't give a card would only be rolled again.
        std::vector<CustomizationTierType> rolls = isScripted ? scripted : usual;
        std::erase_if(rolls, [&](auto tier) { return std::ranges::find(tiers, tier) == tiers.end(); });
        if (rolls.empty()) {
            // When the scripted ranges run dry, the usual ones get their turn before the chest
            // gives up short of its count.
            if (std::exchange(isScripted, false)) continue;
            return Log::Warning("A {} chest has nothing more to give", NameOf(chest.chestType));
        }
        const CustomizationTierType tier = random->Pick(rolls);
        if (Item* item = DrawItem(tier)) {
            cards.push_back(Give(*item));
            // The scripted ranges hold until they have given one card; the rest are rolled as
            // usual.
            isScripted = false;
        } else {
            std::erase(tiers, tier);
        }
    }
}

void ChestOpener::GenerateRewardsForChestTierA(const ChestBase& chest, int extraItemCount, Cards& cards) {
    const std::vector<ChestTierRewardData>& table = chest.rewardDatasChestTierA;
    OrderedMap<CustomizationTierType, int> counts;
    // Amounts of the same tier are added up before anything is drawn. A sure entry of 3 Common, 1
    // Rare and an extra card make 4 Common and 1 Rare.
    for (const ChestTierRewardData& entry : table)
        if (const int amount = entry.GetAmount(*random); amount > 0) counts[entry.Tier] += amount;
    const auto sure =
        std::ranges::find_if(table, [](auto& entry) { return entry.GetPossibleDropRate() >= 99.9f; });
    if (extraItemCount > 0 && sure != table.end()) counts[sure->Tier] += extraItemCount;

    for (const auto& [tier, count] : counts) {
        for (int i = 0; i < count; i++) {
            Item* item = DrawItem(tier);
            // DrawItem has by then tried owned items too, so asking again for this tier wouldn't
            // help. Other tiers still get their draws.
            if (!item) break;
            cards.push_back(Give(*item));
        }
    }
}

ChestOpener::Item* ChestOpener::TakeScripted() {
    const auto& script = _currentCustomization->GetCurrentManipulations(*gameSettings);
    if (!_currentCustomization->manipulateChest) return nullptr;
    for (int next; (next = _currentCustomization->ManipulationId()) < static_cast<int>(script.size());) {
        // The position moves on before the lookup, so an entry whose item isn't found is passed
        // over instead of being tried forever.
        _currentCustomization->SetManipulationId(next + 1);
        if (Item* item =
                _currentCustomization->GetItem(script[next].CustomizationType, script[next].ObjectID))
            return item;
    }
    return nullptr;
}

ChestOpener::Item* ChestOpener::DrawItem(CustomizationTierType tier) {
    // A scripted item comes whatever tier was asked for, so the card may be of another tier than
    // the roll.
    if (Item* item = TakeScripted()) return item;
    const CarVariantType variant = _level->CarVariantType;
    // The first pass looks for locked items, the second for any of the tier. In each, a kind that
    // yields nothing is struck off and another picked, until one gives an item or none is left.
    for (const bool isNew : {true, false}) {
        CarCustomizationSO::Kinds kinds =
            isNew ? _currentCustomization->GetAvailableCustomizationTypes(tier, variant)
                  : _currentCustomization->GetCustomizationTypesByTier(tier);
        while (!kinds.empty()) {
            const CustomizationType type = random->Pick(kinds);
            CustomizationBase& kind = *_currentCustomization->GetCustomizationByType(type);
            Item* item = isNew ? kind.GetRandomLockedItemByTier(tier, *random)
                               : kind.GetRandomItemByTier(tier, variant, *random);
            if (item) return item;
            std::erase(kinds, type);
        }
    }
    return nullptr;
}

CustomizationCardData ChestOpener::Give(Item& item) {
    const bool isDuplicate = std::exchange(item.IsUnlocked, true);
    if (!isDuplicate) {
        item.SetNotification(true);
        if (carModification->IsTuningCompleted(item.CustomizationType)) {
            Hub::NotifyGarageButton(currentLevel->GetCurrentLevelID(), currentLevel->GetWorld());
            Hub::NotifyTab(item.CustomizationType, currentLevelID->Value(), _level->CarType,
                           currentLevel->GetCurrentLevelMode(),
                           customerGarageData->GetCustomerGarageLevelID());
        }
    }
    // Experience is added for duplicates too; only the notifications above are kept for new items.
    carCustomizationExperience->Add(customizationTierXpDatabase->GetXPForTier(item.CustomizationTierType));
    return {.CardType = ChestCardType::Customization, .Item = &item, .isDuplicate = isDuplicate};
}

void ChestOpener::AddBolts(const ChestBase& chest, Cards& cards) const {
    // The first bolts come when the reached level ID is 3.
    if (reachedMaxLevelID->Value() <= 2) return;
    const float bolts =
        Hub::GetCardEffectValue(CardUpgradeType::BoltBoost) * static_cast<float>(chest.upgradeAmount);
    // Written this way round, the test also turns away NaN, which isn't greater than 0.
    if (!(bolts > 0)) return;
    // Rounded once, so that the card shows the very amount that is added. In the default rounding
    // mode halves go to the even number: 2.5 gives 2.
    const double amount = std::nearbyint(bolts);
    cards.push_back({.CardType = ChestCardType::Currency, .amount = amount});
    Hub::AddUpgradeCurrency(amount);
}

void ChestOpener::SaveProgress() const {
    if (!_level) return;
    carModification->SaveCustomizationData(*_level);
    SaveSystem::SaveLevelParameterAssets();
}

}  // namespace ChestSystem
