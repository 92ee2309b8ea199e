/*
 * Works out what a generator's income comes to and credits it. Pay starts from Base, adds the
 * percentages as one sum, then multiplies by the item, the perk and the formula car where these
 * apply.
 */
#include "economy/income/IncomePayment.h"

#include "core/data/levels/F1BoostSettings.h"
#include "core/hub/AttributesTriggerManager.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/PerkStats.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/FormulaCar.h"
#include "core/interfaces/IAutopilotUpgradeManager.h"
#include "core/interfaces/ICarUpgrades.h"
#include "core/interfaces/IMetaAttributesValueDataProvider.h"
#include "core/vocabulary/Cards.h"
#include "economy/income/BoostManager.h"

using InventorySystem::AttributesTriggerManager;
using InventorySystem::InventoryEventManager;
using InventorySystem::StaticAttributeTriggerCondition;
using InventorySystem::StaticAttributeType;
namespace Hub = Managers::EventManager;

double IncomePayment::Base(double generatorIncome) const {
    return generatorIncome * Boosters::BoostManager::TotalMutiplier * carUpgrades->GetIncomeMultiplier();
}

float IncomePayment::BonusPercent() const {
    const bool hasCard = Hub::IsCardUnlocked(CardUpgradeType::OverallIncome);
    const float card = hasCard ? Hub::GetCardEffectValue(CardUpgradeType::OverallIncome) : 0;
    // Percentages are added up before use: a card of 10, items of 5 and an autopilot of 20 give
    // 35.
    return card + InventoryEventManager::GetOverallDynamicAttribute() + autopilot->GetCurrentIncomeBonus();
}

float IncomePayment::PerkFactor(StaticAttributeType attribute) {
    using PerkSystem::EffectType;
    switch (attribute) {
        case StaticAttributeType::DriftIncome:
            return PerkStats::Get(EffectType::DriftIncome);
        case StaticAttributeType::ShiftIncome:
            return PerkStats::Get(EffectType::ShiftIncome);
        case StaticAttributeType::OvertakeIncome:
            return PerkStats::Get(EffectType::OvertakeIncome);
        default:
            // Neutral, as the result is a factor.
            return 1;
    }
}

IncomePayment::Paid IncomePayment::Pay(double generatorIncome, StaticAttributeType attribute) const {
    // Fired once per payment, before the amount is worked out; the answer decides whether the
    // item's factor applies.
    const auto fired =
        AttributesTriggerManager::TriggerAttribute(attribute, StaticAttributeTriggerCondition::MoneySpawn);
    Paid paid{.amount = Base(generatorIncome), .isBoosted = fired.AttributeType == attribute};
    // With a base of 200 and 35 percent this gives 270; an item factor of 2 makes it 540, a perk
    // of 1.5 then 810.
    paid.amount += paid.amount * BonusPercent() / 100;
    if (paid.isBoosted) paid.amount *= metaAttributesValueData->GetAttributeValue(attribute);
    paid.amount *= PerkFactor(attribute);
    if (Hub::FormulaActive) paid.amount *= formula->f1IncomeMultiplier;
    // Credited here already, so callers only have to show the amount.
    Hub::AddSoftCurrency(paid.amount);
    return paid;
}
