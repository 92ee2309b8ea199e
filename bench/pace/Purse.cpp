/*
 * Keeps the books for one car. From hub events and the time passed to Frame it learns how often
 * money comes in, and from that it reckons what each possible purchase is worth. Offers numbers
 * the upgrades first and the generators after them, and Buy turns that number back into the thing
 * to buy. Rates are averages since the Purse was made, so Frame must have run before Offers or
 * IncomePerSecond is asked.
 */
#include "Purse.h"

#include <algorithm>
#include <cmath>

#include "../Get.h"
#include "core/data/levels/LevelUpgradeData.h"
#include "core/data/levels/UpgradeQuest.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/DeveloperTools.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/interfaces/ICarUpgrades.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/ILevelUpgradeSettingsProvider.h"
#include "core/parameters/GenericParameter.h"

namespace Hub = Managers::EventManager;

namespace {

// The position in this table is the upgrade's index everywhere, and UpgradePrice casts it to
// CarUpgradeCondition_A, so the order of the rows must agree with that enum.
constexpr struct {
    const char* level;
    TestUpgradeTypes type;
} upgrades[] = {{"StaminaUpgradeLevel", TestUpgradeTypes::Stamina},
                {"TopSpeedUpgradeLevel", TestUpgradeTypes::TopSpeed},
                {"AccelerationUpgradeLevel", TestUpgradeTypes::Acceleration}};

int LevelOf(int upgrade) { return Get<GenericParameter<int>>(upgrades[upgrade].level).Value(); }

}  // namespace

Purse::Purse()
    : level(Get<Interfaces::ILevelSettingsProvider>()),
      generators(Get<Interfaces::ICarUpgradeQuestHolderProvider>()) {
    // The limits are read once, so a Purse belongs to the level that was current when it was made.
    const LevelUpgradeData& limits =
        *Get<Interfaces::ILevelUpgradeSettingsProvider>().GetLevelUpgradeSettings(
            Get<Interfaces::ICurrentLevelProvider>().GetRealLevelID());
    levelsForWrench = limits.RequiredUpgradeForWrench;
    maxLevel = limits.MaxUpgradeAmount;
    Hub::AddSoftCurrency.Add(this, &Purse::OnEarned);
    Hub::OnGearShiftUp.Add(this, &Purse::OnShiftUp);
    Hub::OnOvertake.Add(this, &Purse::OnOvertake);
}

// Each handler added by the constructor has to be taken off here, or the hub would go on calling a
// Purse that is gone.
Purse::~Purse() {
    Hub::AddSoftCurrency.Remove(this, &Purse::OnEarned);
    Hub::OnGearShiftUp.Remove(this, &Purse::OnShiftUp);
    Hub::OnOvertake.Remove(this, &Purse::OnOvertake);
}

void Purse::Frame(double delta, bool throttle) {
    seconds += delta;
    if (throttle) heldSeconds += delta;
}

double Purse::Money() const { return Hub::GetSoftCurrency(); }

double Purse::RateOf(const UpgradeQuest_A& generator) const {
    // A generator paid by time gets one payment for each interval the throttle was held: 300 s
    // held at an interval of 2 s are 150 payments, and over 600 s in all that makes 0.25 a second.
    const double payments = generator.QuestType == CarUpgradeQuestType::Shift ? shifts
                            : generator.QuestType == CarUpgradeQuestType::Overtake
                                ? overtakes
                                : heldSeconds / Get<Interfaces::IGameSettingsProvider>().MoneyEarnInterval();
    return payments * Get<Interfaces::ICarUpgrades>().GetIncomeMultiplier() / seconds;
}

double Purse::IncomePerSecond() const {
    double income = 0;
    for (const UpgradeQuest_A& generator : generators.GetCurrentLevelQuests()) {
        if (generator.IsUnlocked) income += generator.CurrentIncome() * RateOf(generator);
    }
    return income;
}

double Purse::UpgradePrice(int upgrade, int atLevel) const {
    const auto [base, factor] = level.GetCurrencyValues(static_cast<CarUpgradeCondition_A>(upgrade));
    // Level 1 costs the base itself. With a base of 100 and a factor of 1.5, going on from level 3
    // costs 100 * 1.5 * 1.5 = 225.
    return base * std::pow(factor, atLevel - 1);
}

std::vector<Purse::Offer> Purse::Offers() const {
    std::vector<Offer> offers;
    for (int i = 0; i < upgradeCount; i++) {
        const int now = LevelOf(i);
        if (now >= maxLevel) continue;
        // The next wrench doubles the income.
        double toWrench = 0;
        // Adds up the prices until a multiple of levelsForWrench is reached. With 5 levels for a
        // wrench, level 3 pays for 3 and 4. Level 5 pays for 5 to 9, because the first test lets a
        // multiple through once; without it the sum would be zero and the worth infinite.
        for (int each = now; each == now || each % levelsForWrench != 0; each++)
            toWrench += UpgradePrice(i, each);
        offers.push_back({i, UpgradePrice(i, now), IncomePerSecond() / toWrench});
    }
    // Counts the generators that are not offered too, so that Buy finds the same one by its index.
    int index = upgradeCount;
    for (const UpgradeQuest_A& generator : generators.GetCurrentLevelQuests()) {
        UpgradeQuest_A next = generator;
        // Works on a copy. A locked generator keeps its level, as unlocking buys the first income
        // and not a further level.
        next.Level += generator.IsUnlocked;
        const double price = generator.IsUnlocked ? generator.UpgradeCost() : generator.UnlockCost;
        const double more = next.CurrentIncome() - (generator.IsUnlocked ? generator.CurrentIncome() : 0);
        if (!generator.IsUnlocked || !generator.IsMaximized())
            offers.push_back({index, price, more * RateOf(generator) / price});
        index++;
    }
    return offers;
}

void Purse::Buy(const Offer& offer) {
    if (offer.index < upgradeCount) {
        Hub::ApplyTestUpgrade(upgrades[offer.index].type);
        return;
    }
    UpgradeQuest_A& generator = generators.GetCurrentLevelQuests()[offer.index - upgradeCount];
    Hub::RemoveSoftCurrency(offer.price);
    // The level has to rise before the lock opens, or a generator just unlocked would gain a level
    // that Offers did not reckon with.
    generator.Level += generator.IsUnlocked;
    generator.IsUnlocked = true;
    generators.SaveCurrentLevelQuestData();
}

bool Purse::IsCarComplete() const {
    for (int i = 0; i < upgradeCount; i++) {
        if (LevelOf(i) < maxLevel) return false;
    }
    return true;
}

double Purse::HighestPrice() const {
    double highest = 0;
    for (int i = 0; i < upgradeCount; i++) highest = std::max(highest, UpgradePrice(i, LevelOf(i)));
    return highest;
}

double Purse::MeanPrice() const {
    double sum = 0;
    for (int i = 0; i < upgradeCount; i++) sum += UpgradePrice(i, LevelOf(i));
    return sum / upgradeCount;
}
