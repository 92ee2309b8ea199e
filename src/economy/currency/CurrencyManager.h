#pragma once
#include "core/parameters/GenericParameter.h"
#include "platform/objects/Component.h"

namespace Interfaces {
class ICarModificationProvider;
class ILevelUpgradeSettingsProvider;
}  // namespace Interfaces

namespace Managers {

/// Owns every balance of the player. While it is enabled it does what the hub's events of each currency ask,
/// and keeps the result at once. It takes what it is asked to take: who spends looks at the balance first.
class CurrencyManager : public Component {
public:
    CurrencyManager();
    /// The wrenches that the player may hold now. With those that his upgrades will still pay, they are just
    /// enough for the steps of tuning that are left.
    double GetWrenchCap() const;

private:
    struct Balance {
        Balance(CurrencyManager* owner, const char* parameter, Event<>* changed = nullptr)
            : amount(owner, parameter), changed(changed) {}
        Inject<GenericParameter<double>> amount;
        Event<>* changed;  // the hub's, if it has one
    };

    void OnEnabled() override;
    template <Balance CurrencyManager::*balance>
    void Serve(Event<double>& add, Event<double>& remove, Provider<double()>& get);
    template <Balance CurrencyManager::*balance>
    void Add(double value) {
        Set(this->*balance, (this->*balance).amount->Value() + value);
    }
    template <Balance CurrencyManager::*balance>
    void Remove(double value) {
        Set(this->*balance, (this->*balance).amount->Value() - value);
    }
    template <Balance CurrencyManager::*balance>
    double Get() {
        return (this->*balance).amount->Value();
    }
    void Set(const Balance& balance, double value);
    void AddWrench(double value);
    void SetDungeonKey(double value) { Set(dungeonKeys, value); }
    void SpendDungeonKey(double value);
    double GetTotalDungeonKeyAmount();

    void Initialize();
    void SecureWrenchCount();

    Balance soft, hard, wrenches, arcadeWrenches, upgrade, pitStop, raceEvent, dungeonKeys, boughtDungeonKeys,
        driverTokens;
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::ILevelUpgradeSettingsProvider> levelUpgradeSettings{this};
};

}  // namespace Managers
