/*
 * Keeps the workshop's money in a stored value that reading and writing share, with a mirror in
 * CurrentMoneyAmount.
 */
#include "races/workshop/data/CurrencyDataSO.h"

#include "core/hub/RaceEventManager.h"
#include "races/workshop/data/WorkshopAsset.h"

namespace RaceMechanics::Scripts::Scriptables {

namespace {
Stored<double> StoredMoney(double& mirror) { return {"CurrentMoneyAmount", 0, &mirror}; }
}  // namespace

CurrencyDataSO& CurrencyDataSO::Instance() {
    static CurrencyDataSO instance;
    return instance;
}

double CurrencyDataSO::MoneyAmount() { return StoredMoney(CurrentMoneyAmount); }

void CurrencyDataSO::SetMoneyAmount(double amount) {
    // Stored before the event, so that listeners who ask for MoneyAmount get the new sum.
    StoredMoney(CurrentMoneyAmount) = amount;
    Managers::EventManager::MoneyAmountChanged();
}

}  // namespace RaceMechanics::Scripts::Scriptables
