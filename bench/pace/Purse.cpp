#include "Purse.h"

#include <cmath>

#include "core/data/levels/LevelUpgradeData.h"
#include "core/data/tables/GameData.h"
#include "core/hub/EventManager.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/ILevelUpgradeSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/assets/Assets.h"
#include "platform/injection/Container.h"

using Managers::EventManager;

namespace {

template <class T>
T& Get(const char* id = "") {
    return *Container::Root().Find<T>(id);
}

GenericParameter<int>& LevelOf(int upgrade) {
    constexpr const char* names[] = {"StaminaUpgradeLevel", "TopSpeedUpgradeLevel",
                                     "AccelerationUpgradeLevel"};
    return Get<GenericParameter<int>>(names[upgrade]);
}

}  // namespace

Purse::Purse() : level(Get<Interfaces::ILevelSettingsProvider>()) {
    const int id = Get<Interfaces::ILevelDatabaseProvider>().GetRealLevelID();
    const AssetRef tables(Assets::Load<GameData>("tables/GameData"));
    for (const CarQuestUpgradeData& row : tables->QuestUpgradeData) {
        if (row.LevelID == id) generators.push_back({row, row.QuestType == CarUpgradeQuestType::Drift});
    }
    const LevelUpgradeData& limits =
        *Get<Interfaces::ILevelUpgradeSettingsProvider>().GetLevelUpgradeSettings(id);
    levelsForWrench = limits.RequiredUpgradeForWrench;
    maxLevel = limits.MaxUpgradeAmount;
    EventManager::OnGearShiftUp.Add(this, &Purse::OnShiftUp);
    EventManager::OnOvertake.Add(this, &Purse::OnOvertake);
}

Purse::~Purse() {
    EventManager::OnGearShiftUp.Remove(this, &Purse::OnShiftUp);
    EventManager::OnOvertake.Remove(this, &Purse::OnOvertake);
}

// Income.

double Purse::Generator::Income(int atLevel) const {
    if (atLevel == 0) return 0;
    return (row.BaseIncome + row.IncomeIncreaseRate * (atLevel - 1)) *
           std::exp2(atLevel / row.DoubleIncomeInterval);
}

double Purse::Multiplier() const {
    int wrenches = 0;
    for (int i = 0; i < upgradeCount; i++) wrenches += LevelOf(i).Value() / levelsForWrench;
    return std::exp2(wrenches);
}

void Purse::Frame(double delta, bool throttle) {
    constexpr double interval = 0.5;
    seconds += delta;
    sincePayment = throttle ? sincePayment + delta : 0;
    if (sincePayment < interval) return;
    sincePayment = 0;
    Pay(CarUpgradeQuestType::Drift);
}

void Purse::Pay(CarUpgradeQuestType type) {
    for (Generator& generator : generators) {
        if (generator.row.QuestType != type) continue;
        const double income = generator.Income(generator.level) * Multiplier();
        generator.payments++;
        money += income;
        earned += income;
    }
}

double Purse::IncomePerSecond() const {
    double income = 0;
    for (const Generator& generator : generators)
        income += generator.Income(generator.level) * generator.payments;
    return income * Multiplier() / seconds;
}

// Prices.

double Purse::UpgradePrice(int upgrade, int atLevel) const {
    const auto [base, factor] = level.GetCurrencyValues(static_cast<CarUpgradeCondition_A>(upgrade));
    return base * std::pow(factor, atLevel - 1);
}

std::vector<Purse::Offer> Purse::Offers() const {
    std::vector<Offer> offers;
    for (int i = 0; i < upgradeCount; i++) {
        const int now = LevelOf(i).Value();
        if (now >= maxLevel) continue;
        // The next wrench doubles the income.
        double toWrench = 0;
        for (int each = now; each == now || each % levelsForWrench != 0; each++)
            toWrench += UpgradePrice(i, each);
        offers.push_back({i, UpgradePrice(i, now), IncomePerSecond() / toWrench});
    }
    for (size_t i = 0; i < generators.size(); i++) {
        const auto& [row, now, payments] = generators[i];
        if (now >= row.MaxLevel) continue;
        const double price = now == 0 ? row.UnlockCost : row.BaseCost * std::pow(row.CostMultiplier, now - 1);
        const double more = generators[i].Income(now + 1) - generators[i].Income(now);
        offers.push_back(
            {upgradeCount + static_cast<int>(i), price, more * payments * Multiplier() / seconds / price});
    }
    return offers;
}

void Purse::Buy(const Offer& offer) {
    money -= offer.price;
    if (offer.index >= upgradeCount) {
        generators[offer.index - upgradeCount].level++;
        return;
    }
    LevelOf(offer.index).Add(1);
    EventManager::CalculateReachableSpeed();
}

bool Purse::IsCarComplete() const {
    for (int i = 0; i < upgradeCount; i++) {
        if (LevelOf(i).Value() < maxLevel) return false;
    }
    return true;
}

double Purse::HighestPrice() const {
    double highest = 0;
    for (int i = 0; i < upgradeCount; i++) highest = std::max(highest, UpgradePrice(i, LevelOf(i).Value()));
    return highest;
}

double Purse::MeanPrice() const {
    double sum = 0;
    for (int i = 0; i < upgradeCount; i++) sum += UpgradePrice(i, LevelOf(i).Value());
    return sum / upgradeCount;
}
