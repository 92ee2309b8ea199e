#pragma once
#include <cmath>

#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Upgrades.h"
#include "platform/injection/Container.h"

// What the player has of the first upgrade, and what it costs: designers change the tables.

inline int StaminaLevel() {
    return Container::Root().Find<GenericParameter<int>>("StaminaUpgradeLevel")->Value();
}

inline double StaminaPrice(int level = StaminaLevel()) {
    const auto [base, growth] =
        Container::Root().Find<Interfaces::ILevelSettingsProvider>()->GetCurrencyValues(
            CarUpgradeCondition_A::STAMINA);
    return base * std::pow(double{growth}, level - 1);
}
