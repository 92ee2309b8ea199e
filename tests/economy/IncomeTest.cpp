/*
 * These tests check the sums behind the player's earnings: what generators yield and cost, how
 * bonuses combine in one payment, how rewards follow upgrade prices, and how generators are saved
 * and loaded. Most take the real services from the container and change parameters or hub events
 * around them. The small functions below stand in for cards, items and attributes with fixed
 * answers, so that expected amounts can be worked out by hand.
 */
#include <limits>

#include "core/DataTest.h"
#include "core/data/levels/F1BoostSettings.h"
#include "core/data/levels/UpgradeQuest.h"
#include "core/hub/AttributesTriggerManager.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/interfaces/ICarUpgrades.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "core/interfaces/IMetaAttributesValueDataProvider.h"
#include "economy/income/BoostManager.h"
#include "economy/income/IncomePayment.h"
#include "inventory/autopilot/AutopilotUpgradeManager.h"

using InventorySystem::StaticAttributeType;
namespace Hub = Managers::EventManager;

namespace {

// Holds the latest amount that Note was given. It is overwritten and not summed, so a test reads
// it right after the payment it means.
double paid = 0;
void Note(double amount) { paid = amount; }
bool HasCard(CardUpgradeType) { return true; }
float CardEffect(CardUpgradeType) { return 10; }
float ItemBonus() { return 5; }
// Answers with the very type it was asked about, so the attribute that is triggered is the one
// being paid.
InventorySystem::StaticAttributeTriggerResponse Fire(StaticAttributeType type,
                                                     InventorySystem::StaticAttributeTriggerCondition) {
    return {.AttributeType = type};
}

}  // namespace

using IncomeTest = DataTest;

TEST_F(IncomeTest, AGeneratorEarnsMoreWithEachLevelAndDoubles) {
    UpgradeQuest_A quest{.IsUnlocked = true,
                         .MaxLevel = 500,
                         .BaseCost = 100,
                         .CostMultiplier = 1.5f,
                         .BaseIncome = 10,
                         .IncomeIncreaseRate = 2,
                         .DoubleIncomeInterval = 5};
    // Income is base plus rate per level above the first, doubled once for every full interval.
    // Level 4 gives 10 + 3 * 2 = 16, level 5 gives (10 + 4 * 2) * 2 = 36, level 10 gives (10 + 9 *
    // 2) * 4 = 112.
    for (const auto& [level, income] : {std::pair(1, 10.0), {4, 16.0}, {5, 36.0}, {10, 112.0}}) {
        quest.Level = level;
        EXPECT_EQ(quest.CurrentIncome(), income) << level;
    }
    quest.Level = 3;
    // The price grows from the second level on: 100 * 1.5 * 1.5 at level 3.
    EXPECT_EQ(quest.UpgradeCost(), 225);
    quest.Level = 400;  // far beyond what a whole number could double
    EXPECT_GT(quest.CurrentIncome(), 1e20);
    // An interval of zero means no doubling and must not be divided by: 10 + 399 * 2 = 808.
    quest.DoubleIncomeInterval = 0;
    EXPECT_EQ(quest.CurrentIncome(), 808);
}

TEST_F(IncomeTest, TheFirstCustomersCarEarnsMoneyThoughNothingWasDrawnForIt) {
    // The garage is joined before the quests are loaded, since the load takes the level that is
    // current at that moment.
    Get<Interfaces::ICustomerGarageDataProvider>().JoinCustomerGarage();
    auto& generators = Get<Interfaces::ICarUpgradeQuestHolderProvider>();
    generators.LoadCurrentLevelQuestData();
    EXPECT_GT(generators.GetUpgradeValues().DriftIncome, 0);
}

TEST_F(IncomeTest, AllThatAddsToTheIncomeComesTogetherInAPayment) {
    auto& autopilot = Get<AutopilotUpgradeManager>();
    while (autopilot.GetCurrentIncomeBonus() < 5) autopilot.TryUpgrade(true);
    Hub::AddSoftCurrency.Add(&Note);
    Hub::IsCardUnlocked.Add(&HasCard);
    Hub::GetCardEffectValue.Add(&CardEffect);
    InventorySystem::InventoryEventManager::GetOverallDynamicAttribute.Add(&ItemBonus);
    Boosters::BoostManager::TotalMutiplier = 2;
    Set("StaminaUpgradeLevel", 10);  // twice doubled

    const IncomePayment& payment = Get<IncomePayment>();
    // The percents are added before anything is multiplied: card 10, item 5 and autopilot 5 turn
    // 100 into 120, then the booster's 2 and the stamina's 4 make 960. Multiplying the percents
    // one by one would give 970.2.
    EXPECT_DOUBLE_EQ(payment.Pay(100, StaticAttributeType::DriftIncome).amount, 960);
    EXPECT_DOUBLE_EQ(paid, 960);

    InventorySystem::AttributesTriggerManager::TriggerAttribute.Add(&Fire);
    Hub::FormulaActive = true;
    const auto boosted = payment.Pay(100, StaticAttributeType::DriftIncome);
    EXPECT_TRUE(boosted.isBoosted);
    // The attribute and the formula car multiply the whole payment. Both factors are read from the
    // game's data, so changed tables don't break the test.
    EXPECT_DOUBLE_EQ(boosted.amount,
                     960.0 *
                         Get<Interfaces::IMetaAttributesValueDataProvider>().GetAttributeValue(
                             StaticAttributeType::DriftIncome) *
                         Get<F1::F1BoostSettings>().f1IncomeMultiplier);
}

TEST_F(IncomeTest, RewardsAreMeasuredByWhatTheCarsUpgradesCostNow) {
    Get<Interfaces::ICurrentLevelProvider>().UpdateLevelSettings();
    const auto& money = Get<Interfaces::ILevelMoneySettingsProvider>();
    const auto& upgrades = Get<Interfaces::ICarUpgrades>();
    const float before = money.GetInvestorLevelMoney();
    EXPECT_GT(before, 0);
    // At level 6 acceleration becomes the dearest upgrade, and the rewards that are measured by
    // the highest cost must rise with it.
    Set("AccelerationUpgradeLevel", 6);
    EXPECT_EQ(upgrades.GetHighestCost(), upgrades.GetCost(CarUpgradeCondition_A::ACCELERATION));
    EXPECT_GT(money.GetInvestorLevelMoney(), before);
    EXPECT_FLOAT_EQ(money.GetMoneyRaceMoney(), 2 * upgrades.GetHighestCost());
    EXPECT_LT(money.GetDividedShopLevelMoney(), upgrades.GetHighestCost());
}

TEST_F(IncomeTest, GeneratorsAreKeptByCarAndDamagedOnesDoNoHarm) {
    auto& holder = Get<Interfaces::ICarUpgradeQuestHolderProvider>();
    holder.LoadCurrentLevelQuestData();
    // This reference is read again after each load, so loading has to refill the same vector.
    std::vector<UpgradeQuest_A>& quests = holder.GetCurrentLevelQuests();
    ASSERT_EQ(quests.size(), 3u);
    EXPECT_EQ(holder.GetUpgradeValues().ShiftIncome, 0);  // only drifting earns from the start
    EXPECT_GT(holder.GetUpgradeValues().DriftIncome, 0);

    UpgradeQuest_A& locked = *holder.GetFirstAvailableQuest();
    locked.IsUnlocked = true;
    locked.Level = 4;
    // The id is copied before the reload, because a reference to an element may not outlive the
    // refilling of its vector. Ids start at 1, so quest 2 sits at index 1.
    const int id = locked.QuestID;
    holder.SaveCurrentLevelQuestData();
    holder.LoadCurrentLevelQuestData();
    EXPECT_EQ(quests[static_cast<size_t>(id) - 1].Level, 4);

    // Two kinds of damage go into the save: a level far below 1, which loads as 1, and an id that
    // belongs to no quest. The id is put right in memory before the load, so that only the saved
    // record stays wrong.
    quests[0].Level = std::numeric_limits<int>::min();
    quests[1].QuestID = -7;
    holder.SaveCurrentLevelQuestData();
    quests[1].QuestID = 2;
    holder.LoadCurrentLevelQuestData();
    EXPECT_EQ(quests[0].Level, 1);
}
