/*
 * Asks the remote configuration anew on each call and compares its answer with the variant's exact
 * name, so no result is kept here.
 */
#include "core/data/settings/Experiments.h"

#include "core/hub/PipwhistleAPI.h"

namespace AB {

bool ChestTierAb::Is(std::string_view variant) {
    return PipwhistleAPI::GetRemoteValue("chestTierAb") == variant;
}

bool InvestorMoneyAmountAb::Is(std::string_view variant) {
    return PipwhistleAPI::GetRemoteValue("investorMoneyAmountAb") == variant;
}

}  // namespace AB
