/*
 * Opens hand-made chests and checks which cards come out and what they leave behind in the
 * catalogue, the experience and the currency. Card effects are answered from a map that the
 * fixture resets for each test, so extras come when a test asks for them. The fixture's variant
 * decides which table of a chest is drawn from: shared tier ranges, or a count for each tier.
 */
#include "chests/ChestOpener.h"

#include <map>

#include "chests/ChestTest.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Currencies.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Cars.h"
#include "garage/catalogue/CarCustomizationSO.h"

using ChestSystem::ChestCardType;
using ChestSystem::ChestOpener;
using ChestSystem::CustomizationCardData;
using enum CustomizationTierType;

namespace {

// Lives outside the fixture because the hub is given a plain function, which has no fixture to
// look in. A card missing here reads as 0.
std::map<CardUpgradeType, float> cardValues;
float CardValue(CardUpgradeType card) { return cardValues[card]; }

struct ChestOpenerTest : ChestTest {
    explicit ChestOpenerTest(const char* variant = "CHESTTIER_DEF") : ChestTest(variant) {
        Hub::GetCardEffectValue.Add(CardValue);
        cardValues = {{CardUpgradeType::DropCount, -1}};
    }
    ChestOpener::Cards Open(const ChestBase& chest, bool isScripted = false) {
        return Get<ChestOpener>().GetRewards(chest, isScripted, isExtra);
    }
    std::vector<CustomizationTierType> Tiers(const ChestBase& chest, bool isScripted = false) {
        std::vector<CustomizationTierType> tiers;
        for (const auto& card : Open(chest, isScripted)) tiers.push_back(card.Item->CustomizationTierType);
        return tiers;
    }
    static CarCustomizationSO& Car() {
        return *Get<Interfaces::ICarModificationProvider>().GetSelectedCarCustomization(CarType::L001);
    }
    static size_t Unlocked() {
        size_t count = 0;
        for (CustomizationType type : Car().GetAllCustomizationTypes())
            count += Car().GetUnlockedItemsByType(type).size();
        return count;
    }
    // GetRewards writes here whether the last opening brought the extra card.
    bool isExtra = false;
};
struct EachTierByItself : ChestOpenerTest {
    EachTierByItself() : ChestOpenerTest("CHESTTIER_A") {}
};

}  // namespace

TEST_F(ChestOpenerTest, TiersComeAsOftenAsTheirRangesAreWide) {
    // The counts fit a draw from the 101 whole numbers 0 to 100 in which a shared bound belongs to
    // the earlier range. Common takes 0 to 60, and 61/101 of 4000 is about 2416; Rare takes 61 to
    // 85, and 25/101 is about 990.
    const ChestBase chest{
        .rewardCount = 4000,
        .rewardDatas = {{Common, 0, 60}, {Rare, 60, 85}, {Epic, 85, 97}, {Legendary, 97, 100}}};
    std::map<CustomizationTierType, int> counts;
    for (auto tier : Tiers(chest)) counts[tier]++;
    EXPECT_NEAR(counts[Common], 2420, 120);
    EXPECT_NEAR(counts[Rare], 990, 90);
    EXPECT_NEAR(counts[Epic], 475, 70);
    EXPECT_NEAR(counts[Legendary], 120, 40);
}

TEST_F(ChestOpenerTest, AScriptRulesTheFirstCardAndAChestWithNothingToGiveEnds) {
    // Epic's range of 200 to 200 lies beyond the draw, so an Epic card can come from the script
    // alone. It is expected last because the lists run from lower to higher tiers.
    const ChestBase chest{.rewardDatas = {{Common, 0, 100}, {Epic, 200, 200}},
                          .manipulatedDatas = {{Epic, 0, 100}}};
    EXPECT_EQ(Tiers(chest, true), (std::vector{Common, Common, Epic}));
    EXPECT_EQ(Tiers(chest, false), (std::vector{Common, Common, Common}));

    // No item has tier 9. The chest must fill up from Rare, and must end with an empty result when
    // the table offers nothing else.
    const auto unknown = static_cast<CustomizationTierType>(9);
    EXPECT_EQ(Tiers({.rewardDatas = {{unknown, 0, 90}, {Rare, 90, 100}}}), (std::vector{Rare, Rare, Rare}));
    EXPECT_EQ(
        Tiers({.rewardDatas = {{unknown, 0, 100}}, .manipulatedDatas = {{unknown, 0, 100}}}, true).size(),
        0u);
    EXPECT_EQ(Tiers({}).size(), 0u);
}

TEST_F(ChestOpenerTest, WhatThePlayerHasComesAgainOnceNothingIsNewAndStillBringsExperience) {
    const ChestBase chest{.rewardCount = 60, .rewardDatas = {{Legendary, 0, 100}}};
    const size_t before = Unlocked();
    size_t added = 0;
    for (const auto& card : Open(chest)) added += !card.isDuplicate;
    EXPECT_GT(added, 0u);
    EXPECT_EQ(Unlocked(), before + added);
    const auto& experience = Get<GenericParameter<float>>("CarCustomizationExperience");
    // Read after the first opening, which may already have paid for duplicates. The second one
    // brings 60 duplicates at 100 each, so exactly 6000 is added.
    const float had = experience.Value();
    EXPECT_TRUE(Open(chest).front().isDuplicate);
    EXPECT_EQ(experience.Value(), had + 60 * 100);
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Unlocked(), before + added);
    EXPECT_EQ(Get<GenericParameter<float>>("CarCustomizationExperience").Value(), had + 60 * 100);
}

TEST_F(ChestOpenerTest, BoltsComeLastFromTheThirdCarOn) {
    const ChestBase chest{.rewardDatas = {{Common, 0, 100}}};
    // The bolts fit a base of 2 times the boost, with halves rounded to the even number: 2.5 gives
    // 2 and 3.5 gives 4.
    const struct {
        float boost;
        int level;
        double bolts;
    } cases[] = {{1.25f, 3, 2}, {1.75f, 3, 4}, {1.75f, 2, 0}, {0, 3, 0}};
    for (const auto& each : cases) {
        cardValues[CardUpgradeType::BoltBoost] = each.boost;
        Get<GenericParameter<int>>("ReachedMaxLevelID").SetValue(each.level);
        const double before = Hub::GetUpgradeCurrency();
        const ChestOpener::Cards cards = Open(chest);
        EXPECT_EQ(Hub::GetUpgradeCurrency() - before, each.bolts);
        ASSERT_EQ(cards.size(), each.bolts > 0 ? 4u : 3u);
        EXPECT_EQ(cards.back().amount, each.bolts);
        EXPECT_EQ(cards.back().CardType,
                  each.bolts > 0 ? ChestCardType::Currency : ChestCardType::Customization);
    }
}

TEST_F(EachTierByItself, HasItsOwnNumberOfCards) {
    // Each inner row is a count with its range. Common gives 2 and Epic 1 for any draw, Rare gives
    // 0 from 0 to 99, and rewardDatas is ignored in this variant.
    const ChestBase chest{
        .rewardDatas = {{Rare, 0, 100}},
        .rewardDatasChestTierA = {
            {Common, {{2, 0, 100}}}, {Rare, {{0, 0, 99}, {5, 100, 100}}}, {Epic, {{1, -10, 150}}}}};
    EXPECT_EQ(Tiers(chest), (std::vector{Common, Common, Epic}));
    cardValues[CardUpgradeType::DropCount] = 99;
    EXPECT_EQ(Tiers(chest), (std::vector{Common, Common, Common, Epic}));
    EXPECT_TRUE(isExtra);
    EXPECT_EQ(chest.GetTierPercentage(Common), "100");
    EXPECT_EQ(chest.GetTierPercentageFloat(Epic), 100);
    EXPECT_EQ(chest.GetTierAmount(Rare), 5);
    EXPECT_FALSE(chest.HasPercentage(Rare));
}

TEST_F(ChestOpenerTest, WhatACarsPlanNamesComesInPlaceOfTheNextCards) {
    Car().manipulateChest = true;
    // One chest uses up both steps, so the id ends at 2, and it must still hold three cards
    // whatever becomes of hood 99.
    Car().manipulations = {{CustomizationType::Hood, Common, 3}, {CustomizationType::Hood, Common, 99}};
    const auto cards = Open({.rewardDatas = {{Common, 0, 100}}});
    EXPECT_EQ(
        std::ranges::count(cards, Car().GetItem(CustomizationType::Hood, 3), &CustomizationCardData::Item),
        1);
    EXPECT_EQ(cards.size(), 3u);
    EXPECT_EQ(Car().ManipulationId(), 2);
}

TEST_F(EachTierByItself, TheFirstChestBringsACarsWholePlan) {
    Car().manipulateChest = true;
    // The first opening gives the two named parts and nothing for the empty step, in spite of the
    // damaged id. With the plan used up, the second follows the table and gives 4.
    Car().manipulationsChestTierA = {
        {CustomizationType::Hood, Common, 2}, {}, {CustomizationType::AirIntake, Common, 2}};
    Car().SetManipulationId(-7);  // damaged
    const ChestBase chest{.rewardDatasChestTierA = {{Common, {{4, 0, 100}}}}};
    EXPECT_EQ(Open(chest).size(), 2u);
    EXPECT_TRUE(Car().GetItem(CustomizationType::AirIntake, 2)->IsUnlocked);
    EXPECT_EQ(Open(chest).size(), 4u);
}
