/*
 * Puts the effects of worn items to the test inside the running game. The fixture plays up to the
 * road, answers the hub's question about worn attributes from one shared list and counts what is
 * triggered and what expires. A test then changes the list, rolls or forces an attribute, and
 * reads the outcome from payments, from named parameters or from the widget that shows the time
 * left.
 */
#include "GameTest.h"
#include "core/data/items/BaseInventoryItem.h"
#include "core/hub/AttributesTriggerManager.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/parameters/GenericParameter.h"
#include "economy/income/IncomePayment.h"
#include "inventory/effects/DurationAttributeDisplay.h"
#include "platform/injection/Container.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;
using namespace InventorySystem;
using InventoryHub = InventoryEventManager;
using enum StaticAttributeType;
using enum StaticAttributeTriggerCondition;

namespace {

// The hub's handlers below are lambdas without captures, turned into plain function pointers by
// the plus sign, so whatever they read or write has to live outside the fixture. The list survives
// from test to test until Wear replaces it; the counters start at zero with each fixture.
std::vector<StaticAttribute> worn;
int fired, ended;

/// A driver who wears whatever a test likes.
struct ItemEffectsTest : GameTest {
    ItemEffectsTest() {
        PlayToTheRoad();
        InventoryHub::GetPlayerEquipedItemsStaticAttributes.Add(+[] { return worn; });
        AttributesTriggerManager::OnAttributeTriggered.Add(
            +[](const StaticAttributeTriggerResponse&) { fired++; });
        AttributesTriggerManager::OnAttributeExpired.Add(+[](StaticAttributeType) { ended++; });
        fired = ended = 0;
    }
    static void Wear(std::vector<StaticAttribute> attributes) {
        // The list has to be in place before the hub is told, since a listener that asks for the
        // attributes during that call gets whatever it holds then.
        worn = std::move(attributes);
        InventoryHub::OnAttributesUpdated();
    }
    template <class T>
    static GenericParameter<T>& Parameter(const char* name) {
        // Name and type must both match a registered parameter, because the result is dereferenced
        // unchecked.
        return *Container::Root().Find<GenericParameter<T>>(name);
    }
};

TEST_F(ItemEffectsTest, ChancesOfOneKindAddUp) {
    Wear({{DriftIncome, 30}, {ShiftIncome, 100}, {DriftIncome, 25}});
    // 30 and 25 make 55 percent, and the 100 of another kind must not leak in. Over 4000 rolls the
    // standard deviation is about 0.8 points, so a margin of 3 hardly fails by chance.
    constexpr int rolls = 4000;
    for (int i = 0; i < rolls; i++) AttributesTriggerManager::TriggerAttribute(DriftIncome, MoneySpawn);
    EXPECT_NEAR(fired * 100.0 / rolls, 55, 3);
    EXPECT_EQ(AttributesTriggerManager::TriggerAttribute(OvertakeIncome, MoneySpawn).AttributeType, None);
}

TEST_F(ItemEffectsTest, WhatDriverAndCoPilotWearRaisesEachPayment) {
    const IncomePayment& payment = *Container::Root().Find<IncomePayment>();
    Wear({});
    InventoryHub::GetPlayerEquipedItemsDynamicAttribute.Add(+[] { return 0.f; });
    const double before = payment.Pay(100, DriftIncome).amount;
    InventoryHub::GetPlayerEquipedItemsDynamicAttribute.Add(+[] { return 30.f; });
    InventoryHub::GetInvitedCoPilotEquipedItemsDynamicAttribute.Add(+[] { return 25.f; });
    // The two shares are added, not multiplied: 100 + 30 + 25 gives 1.55, whereas 1.30 * 1.25
    // would give 1.625 and fall outside the margin.
    EXPECT_NEAR(payment.Pay(100, DriftIncome).amount, before * 1.55, 0.01 * before);

    // His handler still answers 25, but with no time left it must not count, so the driver's 30
    // remain.
    InventoryHub::GetCoPilotTimes.Add(
        +[] { return CoPilotTimes{.extraTime = TimeSpan()}; });  // he has left the car
    EXPECT_NEAR(payment.Pay(100, DriftIncome).amount, before * 1.30, 0.01 * before);
}

TEST_F(ItemEffectsTest, AKindOfHelpLivesOnWhenItsThingIsSwapped) {
    const auto roll = [] { InventoryHub::TriggerStaticAttribute(Duration); };
    Wear({{FreezeStamina, 100, 8}});
    roll();
    EXPECT_EQ(fired, 1);
    EXPECT_TRUE(Parameter<bool>("FreezeStamina").Value());
    Play(4);
    Wear({{FreezeStamina, 100, 10}});
    // At 4 s the first help has 4 s left; this roll moves the end to 14 s, and the next one, which
    // would end at 6 s, changes nothing. At 13 s the flag still stands, at 14.5 s it has fallen.
    roll();  // lasts 10 s from now on
    Wear({{FreezeStamina, 100, 2}});
    roll();  // would be shorter
    Play(9);
    EXPECT_EQ(ended, 0);
    EXPECT_TRUE(Parameter<bool>("FreezeStamina").Value());
    Play(1.5);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(Parameter<bool>("FreezeStamina").Value());
    roll();
    // Two, not four: the rolls made while the help was running prolonged it without being reported
    // as triggered.
    EXPECT_EQ(fired, 2);
}

TEST_F(ItemEffectsTest, NothingLastsLongerThanTheScene) {
    for (const StaticAttributeType type : {FreezeStamina, TopSpeedBoost, AccelerationBoost})
        InventoryHub::ForceTriggerStaticAttribute(type);
    for (const char* flag : {"FreezeStamina", "TopSpeedBoost", "AccelerationBoost"})
        EXPECT_TRUE(Parameter<bool>(flag).Value()) << flag;
    // With no listener left for an expiry, the flags can fall only through what switching off
    // DriverItems does itself.
    AttributesTriggerManager::OnAttributeExpired.RemoveAll();  // the car has gone first
    Find("DriverItems").SetActive(false);
    for (const char* flag : {"FreezeStamina", "TopSpeedBoost", "AccelerationBoost"})
        EXPECT_FALSE(Parameter<bool>(flag).Value()) << flag;
}

TEST_F(ItemEffectsTest, ABarDrainsWhileHelpLasts) {
    SceneObject& widget = SceneObject::New("Help", &Find("Idle/Panel"));
    auto& display = widget.AddComponent<DurationAttributeDisplay>();
    display.fillBar = &widget.AddComponent<Image>();
    display.attributeNameText = &widget.AddComponent<Label>();
    display.SetAttribute({AccelerationBoost, 4});
    EXPECT_EQ(TextOf("Idle/Panel/Help"), "Acceleration Boost");
    Play(2);
    EXPECT_NEAR(display.fillBar->FillAmount(), 0.5, 0.02);
    // An update starts the bar afresh with the new duration: 2 s later 6 of 8 s are left, so 0.75.
    // Had the first 2 s been carried over, it would be 0.5.
    display.AttributeUpdated({AccelerationBoost, 8});
    Play(2);
    EXPECT_NEAR(display.fillBar->FillAmount(), 0.75, 0.02);
    display.AttributeExpired();
    Play(0.1);
    EXPECT_FALSE(World::FindObject("Idle/Panel/Help"));
}

TEST_F(ItemEffectsTest, GoldAndMoneyAreFoundOnTheRoadButNoMoneyInARace) {
    const double gold = Hub::GetHardCurrency(), money = Hub::GetSoftCurrency();
    Wear({{BulkGold, 100}, {BulkMoney, 100}});
    Parameter<bool>("RaceActive").SetValue(true);
    InventoryHub::TriggerStaticAttribute(Duration);
    const double found = Hub::GetHardCurrency() - gold;
    EXPECT_GT(found, 0);
    EXPECT_EQ(Hub::GetSoftCurrency(), money);
    Parameter<bool>("RaceActive").SetValue(false);
    InventoryHub::TriggerStaticAttribute(Duration);
    // A chance of 100 hits on every roll, and the amount of gold is the same inside and outside a
    // race.
    EXPECT_EQ(Hub::GetHardCurrency(), gold + 2 * found);
    EXPECT_GT(Hub::GetSoftCurrency(), money);
}

}  // namespace
