#pragma once
#include <vector>

#include "core/data/tables/rows/Upgrades.h"

namespace Interfaces {
class ILevelSettingsProvider;
}
namespace Mechanic::Traffic {
class TrafficSlot;
}

/// What the current car earns, and what can be bought for it: the formulas of the game, on its tables.
class Purse {
public:
    /// The next level of an upgrade or a generator.
    struct Offer {
        int index;
        double price;
        double worth;  // income a second that it adds for each unit of money
    };

    Purse();
    ~Purse();
    Purse(const Purse&) = delete;
    Purse& operator=(const Purse&) = delete;

    void Frame(double seconds, bool throttle);
    std::vector<Offer> Offers() const;
    void Buy(const Offer& offer);
    double IncomePerSecond() const;

    /// All upgrades are at their maximum. They have then paid the wrenches that the car's tuning costs.
    bool IsCarComplete() const;
    /// For the car's upgrades, as those who are paid by them reckon.
    double HighestPrice() const;
    double MeanPrice() const;

    double money = 0;
    double earned = 0;

private:
    static constexpr int upgradeCount = 3;
    struct Generator {
        CarQuestUpgradeData row;
        int level;         // 0 is locked
        int payments = 0;  // so far
        double Income(int atLevel) const;
    };

    void Pay(CarUpgradeQuestType type);
    void OnShiftUp() { Pay(CarUpgradeQuestType::Shift); }
    void OnOvertake(Mechanic::Traffic::TrafficSlot*) { Pay(CarUpgradeQuestType::Overtake); }
    double UpgradePrice(int upgrade, int level) const;
    double Multiplier() const;

    const Interfaces::ILevelSettingsProvider& level;
    std::vector<Generator> generators;
    int levelsForWrench = 0, maxLevel = 0;
    double seconds = 0;
    double sincePayment = 0;
};
