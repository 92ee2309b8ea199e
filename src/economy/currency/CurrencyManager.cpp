/*
 * Answers the hub's requests to add, remove and read currencies by changing the parameters that
 * hold the balances. Every change made here ends in `Set`, which stores the value, announces it
 * and saves, in that order. Wrenches have a path of their own, because their number is tied to the
 * tuning that is still to be paid. Dungeon keys are two balances that are spent one after the
 * other and can be read as a sum.
 */
#include "economy/currency/CurrencyManager.h"

#include <algorithm>
#include <cmath>

#include "core/hub/events/Currencies.h"
#include "core/hub/events/GameFlow.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ILevelUpgradeSettingsProvider.h"
#include "core/save/SaveSystem.h"
#include "platform/data/Registry.h"

namespace Managers {

REGISTER(CurrencyManager)

namespace Hub = Managers::EventManager;

// A balance without a hub event is changed silently as far as the hub goes; `Set` skips the
// announcement for it.
CurrencyManager::CurrencyManager()
    : soft(this, "SoftCurrency", &Hub::OnSoftCurrencyChanged),
      hard(this, "HardCurrency", &Hub::OnHardCurrencyChanged),
      wrenches(this, "WrenchCount", &Hub::OnWrenchCountChanged),
      arcadeWrenches(this, "ArcadeWrenchCount"),
      upgrade(this, "UpgradeCurrency", &Hub::OnUpgradeCurrencyChanged),
      pitStop(this, "MerchantCurrency"),
      raceEvent(this, "RaceEventCurrency"),
      dungeonKeys(this, "DungeonKey", &Hub::OnDungeonKeyAmountChanged),
      boughtDungeonKeys(this, "DungeonKeyShop", &Hub::OnDungeonKeyShopAmountChanged),
      driverTokens(this, "DriverToken", &Hub::OnDriverTokenChanged) {}

// The balance is a template argument, so each currency gets its own `Add`, `Remove` and `Get`,
// which `Listen` can take as ordinary methods.
template <CurrencyManager::Balance CurrencyManager::*balance>
void CurrencyManager::Serve(Event<double>& add, Event<double>& remove, Provider<double()>& get) {
    Listen(add, &CurrencyManager::Add<balance>);
    Listen(remove, &CurrencyManager::Remove<balance>);
    Listen(get, &CurrencyManager::Get<balance>);
}

void CurrencyManager::OnEnabled() {
    using Me = CurrencyManager;
    Serve<&Me::soft>(Hub::AddSoftCurrency, Hub::RemoveSoftCurrency, Hub::GetSoftCurrency);
    Serve<&Me::hard>(Hub::AddHardCurrency, Hub::RemoveHardCurrency, Hub::GetHardCurrency);
    Serve<&Me::arcadeWrenches>(Hub::AddArcadeWrench, Hub::RemoveArcadeWrench, Hub::GetArcadeWrenchCount);
    Serve<&Me::upgrade>(Hub::AddUpgradeCurrency, Hub::RemoveUpgradeCurrency, Hub::GetUpgradeCurrency);
    Serve<&Me::pitStop>(Hub::AddPitStopCurrency, Hub::RemovePitStopCurrency, Hub::GetPitStopCurrency);
    Serve<&Me::raceEvent>(Hub::AddRaceEventCurrency, Hub::RemoveRaceEventCurrency, Hub::GetRaceEventCurrency);
    Serve<&Me::dungeonKeys>(Hub::AddDungeonKey, Hub::RemoveDungeonKey, Hub::GetDungeonKeyAmount);
    Serve<&Me::boughtDungeonKeys>(Hub::AddDungeonKeyShop, Hub::RemoveDungeonKeyShop,
                                  Hub::GetDungeonKeyShopAmount);
    Serve<&Me::driverTokens>(Hub::AddDriverToken, Hub::RemoveDriverToken, Hub::GetDriverToken);

    // `Serve` would add without a limit, so wrenches are wired by hand: adding is capped, removing
    // and reading are the common ones.
    Listen(Hub::AddWrench, &Me::AddWrench);
    Listen(Hub::RemoveWrench, &Me::Remove<&Me::wrenches>);
    Listen(Hub::GetWrenchCount, &Me::Get<&Me::wrenches>);
    Listen(Hub::SetDungeonKey, &Me::SetDungeonKey);
    Listen(Hub::SpendDungeonKey, &Me::SpendDungeonKey);
    Listen(Hub::GetTotalDungeonKeyAmount, &Me::GetTotalDungeonKeyAmount);
    Listen(Hub::StartGame, &Me::Initialize);
}

void CurrencyManager::Set(const Balance& balance, double value) {
    balance.amount->SetValue(value);
    // The value is stored before this, because listeners such as the wrench counter ask for the
    // balance again during the event.
    if (balance.changed) (*balance.changed)();
    if (balance.amount->SaveByLevel()) {
        SaveSystem::SaveLevelParameterAssets();
    } else {
        SaveSystem::SaveCommonParameterAssets();
    }
}

// If the tuning left costs 100 and upgrades will still bring 30, the cap is 70; if they bring 120,
// it is 0. Negative inputs count as 0.
double CurrencyManager::GetWrenchCap() const {
    const double needed = std::max(0.0, carModification->GetAvailableTuningItemsTotalCost());
    const double coming = std::max(0.0, levelUpgradeSettings->GetRemainingWrenchAmountFromUpgrades());
    return std::max(0.0, needed - coming);
}

void CurrencyManager::AddWrench(double value) {
    // With 50 held, 30 added and a cap of 70, the result is 70. A negative value counts as 0.
    Set(wrenches, std::min(wrenches.amount->Value() + std::max(0.0, value), GetWrenchCap()));
}

void CurrencyManager::SpendDungeonKey(double value) {
    // The bought keys are touched only when the others have run out. One call draws on a single
    // balance, and with both empty it does nothing.
    if (dungeonKeys.amount->Value() > 0) {
        Hub::RemoveDungeonKey(value);
    } else if (boughtDungeonKeys.amount->Value() > 0) {
        Hub::RemoveDungeonKeyShop(value);
    }
}

double CurrencyManager::GetTotalDungeonKeyAmount() {
    return dungeonKeys.amount->Value() + boughtDungeonKeys.amount->Value();
}

void CurrencyManager::Initialize() {
    // The pointers are followed without a check, so only balances with a hub event may stand in
    // this list.
    for (const Balance* balance : {&soft, &hard, &wrenches, &upgrade}) (*balance->changed)();
    SecureWrenchCount();
}

void CurrencyManager::SecureWrenchCount() {
    const double cap = GetWrenchCap();
    // This works in both directions: with a cap of 70, both 60 and 85 held become 70. The
    // tolerance spares an announcement and a save for mere rounding differences.
    if (std::abs(cap - wrenches.amount->Value()) > 0.0001) Set(wrenches, cap);
}

}  // namespace Managers
