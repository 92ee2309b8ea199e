/*
 * Checks that buying a handling step in the workshop and paying for it belong together when the
 * game is killed.
 */
#include <fmt/format.h>

#include "KilledAnywhere.h"
#include "WorkshopGame.h"
#include "races/workshop/data/CarDataSO.h"
#include "races/workshop/data/CurrencyDataSO.h"

using namespace RaceMechanics::Scripts::Scriptables;
using KilledWorkshop = KilledAnywhere<WorkshopGame>;

TEST_F(KilledWorkshop, WhatIsBoughtIsThereOrItsMoney) {
    CurrencyDataSO::Instance().SetMoneyAmount(1000);
    EXPECT_TRUE(Taps::Press("Garage/Start/Upgrades"));
    Begin();
    EXPECT_TRUE(Taps::Press("Garage/Upgrades/Buttons/Handling/Buy"));
    PlayOn(5);
    // Both values go into one text, so money gone without the step differs from either proper
    // outcome.
    ExpectAllOrNothing([] {
        const int bought = CarDataSO::Instance().Cars[0].GetCurrentTotalHandlingLevel();
        return fmt::format("{} money, {} steps", CurrencyDataSO::Instance().MoneyAmount(), bought);
    });
}
