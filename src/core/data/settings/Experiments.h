#pragma once
#include <string_view>

/// Which variant of an experiment the remote configuration gives this player. None of them while it has no
/// value.
namespace AB {

class ChestTierAb {
public:
    bool ChestTierDef() const { return Is("CHESTTIER_DEF"); }
    bool ChestTierA() const { return Is("CHESTTIER_A"); }
    bool ChestTierB() const { return Is("CHESTTIER_B"); }
    bool ChestTierC() const { return Is("CHESTTIER_C"); }

private:
    static bool Is(std::string_view variant);
};

class InvestorMoneyAmountAb {
public:
    bool InvestorMoneyAmountDef() const { return Is("INVESTORMONEYAMOUNT_DEF"); }  // spare
    bool InvestorMoneyAmountA() const { return Is("INVESTORMONEYAMOUNT_A"); }
    bool InvestorMoneyAmountB() const { return Is("INVESTORMONEYAMOUNT_B"); }
    bool InvestorMoneyAmountC() const { return Is("INVESTORMONEYAMOUNT_C"); }
    bool InvestorMoneyAmountD() const { return Is("INVESTORMONEYAMOUNT_D"); }
    bool InvestorMoneyAmountE() const { return Is("INVESTORMONEYAMOUNT_E"); }

private:
    static bool Is(std::string_view variant);
};

}  // namespace AB
