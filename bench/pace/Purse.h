#pragma once
#include <vector>

struct UpgradeQuest_A;
namespace Interfaces {
class ICarUpgradeQuestHolderProvider;
class ILevelSettingsProvider;
}  // namespace Interfaces
namespace Mechanic::Traffic {
class TrafficSlot;
}

/// What the player has for the current car, what it earns, and what can be bought for it.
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

    /// Looks once a frame who earns how often.
    void Frame(double delta, bool throttle);
    std::vector<Offer> Offers() const;
    void Buy(const Offer& offer);
    double Money() const;
    double IncomePerSecond() const;

    /// All upgrades are at their maximum. They have then paid the wrenches that the car's tuning costs.
    bool IsCarComplete() const;
    /// For the car's upgrades, as those who are paid by them reckon.
    double HighestPrice() const;
    double MeanPrice() const;

    double earned = 0;

private:
    static constexpr int upgradeCount = 3;

    void OnEarned(double money) { earned += money; }
    void OnShiftUp() { shifts++; }
    void OnOvertake(Mechanic::Traffic::TrafficSlot*) { overtakes++; }
    /// How often a generator pays in a second.
    double RateOf(const UpgradeQuest_A& generator) const;
    double UpgradePrice(int upgrade, int level) const;

    const Interfaces::ILevelSettingsProvider& level;
    Interfaces::ICarUpgradeQuestHolderProvider& generators;
    int levelsForWrench = 0, maxLevel = 0;
    double seconds = 0, heldSeconds = 0;
    int shifts = 0, overtakes = 0;
};
