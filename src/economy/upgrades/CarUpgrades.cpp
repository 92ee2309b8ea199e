/*
 * Works out price, limit and income factor of the three car upgrades and carries out their
 * purchase. Levels sit in injected parameters, while prices and limits are asked anew for each
 * call, so a change of car or level needs no refresh here. Upgrade is the one path that changes
 * anything: it checks, raises the level, charges, saves, pays a milestone and then tells the
 * listeners, who thus find level and money already settled.
 */
#include "economy/upgrades/CarUpgrades.h"

#include <algorithm>
#include <cmath>

#include "core/data/levels/LevelUpgradeData.h"
#include "core/data/rewards/IAPRewardMap.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/ILevelUpgradeSettingsProvider.h"
#include "core/interfaces/IRewardProvider.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Tutorials.h"
#include "core/vocabulary/Upgrades.h"

namespace Hub = Managers::EventManager;

namespace {
constexpr CarUpgradeCondition_A all[] = {CarUpgradeCondition_A::STAMINA, CarUpgradeCondition_A::TOPSPEED,
                                         CarUpgradeCondition_A::ACCELERATION};
}

// The enum's number is the index, so the order of this table must follow the enum. The first star
// reads the table's pointer, the second goes through the Inject to the parameter.
GenericParameter<int>& CarUpgrades::Level(CarUpgradeCondition_A upgrade) const {
    const Inject<GenericParameter<int>>* levels[] = {&staminaUpgradeLevel, &topSpeedUpgradeLevel,
                                                     &accelerationUpgradeLevel};
    return **levels[static_cast<size_t>(upgrade)];
}

const LevelUpgradeData* CarUpgrades::Limits() const {
    return levelUpgradeSettings->GetLevelUpgradeSettings(currentLevel->GetRealLevelID());
}

bool CarUpgrades::IsMaximized(CarUpgradeCondition_A upgrade) const {
    const LevelUpgradeData* limits = Limits();
    // A level without limits counts as maximized. Upgrade relies on that: it refuses there, before
    // PayMilestone reads the limits unchecked.
    return !limits || GetLevel(upgrade) >= limits->MaxUpgradeAmount;
}

double CarUpgrades::GetCost(CarUpgradeCondition_A upgrade) const {
    const auto [base, growth] = levelSettings->GetCurrencyValues(upgrade);
    // The price grows by a fixed factor from level 1. With base 10 and growth 1.5, level 1 costs
    // 10 and level 3 costs 10 * 1.5^2 = 22.5.
    return base * std::pow(double{growth}, GetLevel(upgrade) - 1);
}

double CarUpgrades::GetHighestCost() const {
    double highest = 0;
    for (const CarUpgradeCondition_A upgrade : all) highest = std::max(highest, GetCost(upgrade));
    return highest;
}

double CarUpgrades::GetAverageCost() const {
    double sum = 0;
    for (const CarUpgradeCondition_A upgrade : all) sum += GetCost(upgrade);
    return sum / std::size(all);
}

float CarUpgrades::GetIncomeMultiplier(CarUpgradeCondition_A upgrade) const {
    const LevelUpgradeData* limits = Limits();
    if (!limits || limits->RequiredUpgradeForWrench <= 0) return 1;
    // Levels beyond the maximum earn no further doublings. The inner max keeps the upper bound
    // from falling below 0, for which std::clamp is undefined.
    const int level = std::clamp(GetLevel(upgrade), 0, std::max(0, limits->MaxUpgradeAmount));
    // The integer division counts full intervals, and each doubles the income: level 25 with an
    // interval of 10 gives 2, so a factor of 4.
    return std::exp2(static_cast<float>(level / limits->RequiredUpgradeForWrench));
}

// The factors multiply: 4, 2 and 1 make 8.
float CarUpgrades::GetIncomeMultiplier() const {
    float product = 1;
    for (const CarUpgradeCondition_A upgrade : all) product *= GetIncomeMultiplier(upgrade);
    return product;
}

bool CarUpgrades::Upgrade(CarUpgradeCondition_A upgrade, bool free) {
    // Taken before the level rises, since GetCost would then give the price of the next level.
    const double cost = GetCost(upgrade);
    if (IsMaximized(upgrade) || (!free && Hub::GetSoftCurrency() < cost)) return false;
    // The level first: what is saved with the money below then holds both.
    Level(upgrade).Add(1);
    if (!free) Hub::RemoveSoftCurrency(cost);
    Managers::SaveSystem::SaveLevelParameterAssets();
    PayMilestone(upgrade);
    Hub::OnUpgraded();
    Hub::OnUpgradedWithType(upgrade);
    Hub::CalculateReachableSpeed();
    return true;
}

void CarUpgrades::PayMilestone(CarUpgradeCondition_A upgrade) const {
    const int interval = Limits()->RequiredUpgradeForWrench;
    // The level is already the new one here. With an interval of 10, going from 9 to 10 pays and
    // going from 10 to 11 doesn't.
    if (interval <= 0 || GetLevel(upgrade) % interval != 0) return;
    using enum RewardType;
    for (const RewardType reward : {Wrench, Gold, PitStopCurrency, RaceEventCurrency}) {
        if (!IsPaid(reward)) continue;
        bool isTaken = false;
        // A listener that hands out the reward itself sets isTaken. Otherwise one unit is granted
        // here, so a milestone still pays when no button shows it.
        Hub::UpgradeMilestoneReached(upgrade, reward, isTaken);
        if (!isTaken) rewards->PurchaseComplete({.rewardType = reward, .quantity = 1});
    }
}

bool CarUpgrades::IsPaid(RewardType reward) const {
    switch (reward) {
        case RewardType::Gold:
            return !Hub::DungeonModeActive;
        case RewardType::PitStopCurrency:
            return currentEvent->GetCurrentEventType() == EventTypes::BlackMarket &&
                   featureData->IsFeatureUnlocked(FeatureType::Events) && !Hub::DungeonModeActive;
        case RewardType::RaceEventCurrency:
            return currentEvent->GetCurrentEventType() == EventTypes::Milestone;
        default:
            // Wrenches come with every milestone; a reward not named in this switch is not paid.
            return reward == RewardType::Wrench;
    }
}
