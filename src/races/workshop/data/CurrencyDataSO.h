#pragma once

namespace RaceMechanics::Scripts::Scriptables {

/// The money of the workshop, apart from that of the road.
class CurrencyDataSO {
public:
    static CurrencyDataSO& Instance();

    double CurrentMoneyAmount = 0;  // as last read

    double MoneyAmount();
    /// Tells it everybody, by `MoneyAmountChanged`. Who buys looks first whether there is enough.
    void SetMoneyAmount(double amount);
};

}  // namespace RaceMechanics::Scripts::Scriptables
