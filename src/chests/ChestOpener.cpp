#include "chests/ChestOpener.h"

#include <algorithm>
#include <cmath>

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/EventManager.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Levels.h"
#include "platform/random/Random.h"

using Managers::EventManager;

namespace ChestSystem {

namespace {

constexpr float experience[] = {0, 5, 15, 40, 100};  // by tier

}  // namespace

ChestOpener::Cards ChestOpener::GetRewards(const ChestBase& chest, bool manipulated, bool& isExtraItem) {
    const LevelData* level = levelDatabase->GetCurrentLevelData();
    _currentCustomization = level ? carModification->GetSelectedCarCustomization(level->CarType) : nullptr;
    if (!_currentCustomization) return {};
    variant = level->CarVariantType;

    isExtraItem = EventManager::GetCardEffectValue(CardUpgradeType::DropCount) >= random->Range(0, 100);
    const int count = chestCollection->GetCurrentRewardCount(chest) + isExtraItem;
    std::vector<TierRandomizationData> ranges = chestCollection->GetCurrentRewardDatas(chest);
    Cards cards;
    while (static_cast<int>(cards.size()) < count && !ranges.empty()) {
        const bool isScripted = manipulated && cards.empty() && !chest.manipulatedDatas.empty();
        const CustomizationTierType tier = SelectTier(isScripted ? chest.manipulatedDatas : ranges);
        CustomizationItemBase* item = TakeScripted();
        if (!item) item = DrawItem(tier);
        if (item) {
            cards.push_back(Give(*item));
        } else if (isScripted) {
            manipulated = false;
        } else if (!std::erase_if(ranges, [tier](auto& range) { return range.tierType == tier; })) {
            break;  // nobody has an item of the usual tier
        }
    }
    AddBolts(chest, cards);
    std::ranges::stable_sort(cards, {}, [](const CustomizationCardData& card) {
        return card.Item ? static_cast<int>(card.Item->CustomizationTierType) : 5;
    });
    carModification->SaveCustomizationData(*level);
    return cards;
}

CustomizationTierType ChestOpener::SelectTier(const std::vector<TierRandomizationData>& ranges) const {
    const auto roll = static_cast<float>(random->Range(0, 101));
    for (const TierRandomizationData& range : ranges)
        if (range.minRange <= roll && roll <= range.maxRange) return range.tierType;
    return ranges.front().tierType;
}

CustomizationItemBase* ChestOpener::TakeScripted() {
    const auto& script = _currentCustomization->GetCurrentManipulations(*gameSettings);
    const int next = _currentCustomization->ManipulationId();
    if (!_currentCustomization->manipulateChest || next < 0 || next >= static_cast<int>(script.size()))
        return nullptr;
    _currentCustomization->SetManipulationId(next + 1);
    return _currentCustomization->GetItem(script[next].CustomizationType, script[next].ObjectID);
}

CustomizationItemBase* ChestOpener::DrawItem(CustomizationTierType tier) {
    for (const bool isNew : {true, false}) {
        CarCustomizationSO::Kinds kinds =
            _currentCustomization->GetAvailableCustomizationTypes(tier, variant);
        while (!kinds.empty()) {
            const CustomizationType type = random->Pick(kinds);
            CustomizationBase& kind = *_currentCustomization->GetCustomizationByType(type);
            CustomizationItemBase* item = isNew ? kind.GetRandomLockedItemByTier(tier, *random)
                                                : kind.GetRandomItemByTier(tier, variant, *random);
            if (item) return item;
            std::erase(kinds, type);
        }
    }
    return nullptr;
}

CustomizationCardData ChestOpener::Give(CustomizationItemBase& item) {
    const bool isDuplicate = std::exchange(item.IsUnlocked, true);
    if (!isDuplicate) {
        item.SetNotification(true);
        if (carModification->IsTuningCompleted(item.CustomizationType)) {
            const LevelMode mode = levelDatabase->GetCurrentLevelMode();
            EventManager::NotifyGarageButton(levelDatabase->GetCurrentLevelID(), mode);
            EventManager::NotifyTab(item.CustomizationType, _currentLevelID->Value(),
                                    levelDatabase->GetCurrentLevelData()->CarType, mode,
                                    levelDatabase->GetCustomerGarageLevelID());
        }
    }
    _experience->Add(experience[static_cast<size_t>(item.CustomizationTierType)]);
    return {.Item = &item, .isDuplicate = isDuplicate};
}

void ChestOpener::AddBolts(const ChestBase& chest, Cards& cards) const {
    if (_maxLevelID->Value() <= 2) return;
    const float bolts = EventManager::GetCardEffectValue(CardUpgradeType::BoltBoost) *
                        static_cast<float>(chest.upgradeAmount);
    if (!(bolts > 0)) return;
    const double amount = std::nearbyint(bolts);
    cards.push_back({.amount = amount});
    EventManager::AddUpgradeCurrency(amount);
}

}  // namespace ChestSystem
