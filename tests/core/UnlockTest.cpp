/*
 * Unlocks and driver upgrades are changed through their interfaces and then loaded again, which
 * separates what is saved from what lives only in memory. The first test hangs a listener on the
 * unlock event and compares the names it gathers with the state after Load. The second saves and
 * reloads upgrade records, then checks the cost and value formulas on a record built by hand.
 */
#include "core/DataTest.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/IPlayerUpgradeData.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Tutorials.h"

using namespace Interfaces;
namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace {

using UnlockTest = DataTest;

std::string announced;
void Announce(FeatureType feature) { announced += std::string(NameOf(feature)) + ' '; }

TEST_F(UnlockTest, TutorialsBringFeaturesForGood) {
    auto& features = Get<IFeatureDataProvider>();
    Hub::FeatureUnlocked.Add(Announce);
    EXPECT_TRUE(features.IsFeatureUnlocked(FeatureType::None));
    EXPECT_FALSE(features.IsFeatureUnlocked(TutorialType::TabDependentTuning));
    features.FeatureUnlocked(TutorialType::TabDependentTuning);
    features.FeatureUnlocked(TutorialType::EnergySystem);
    features.FeatureUnlocked(FeatureType::Garage);  // is there already
    features.FeatureUnlocked(TutorialType::CompleteCar);
    // Four calls give three names: the repeated Garage adds none. EnergySystem is announced too,
    // yet reads as locked after the reload below, so an announcement does not mean that the
    // feature stays.
    EXPECT_EQ(announced, "Garage Shop EnergySystem ");
    features.Load();
    EXPECT_TRUE(features.IsFeatureUnlocked(FeatureType::Shop));
    EXPECT_TRUE(features.IsFeatureUnlocked(TutorialType::TabDependentTuning));
    EXPECT_FALSE(features.IsFeatureUnlocked(FeatureType::EnergySystem));
    EXPECT_EQ(SaveSystem::Load<std::vector<FeatureType>>("UnlockedFeatures").size(), 3u);
}

TEST_F(UnlockTest, TheDriversUpgradesAreBoughtLevelByLevel) {
    auto& upgrades = Get<IPlayerUpgradeData>();
    upgrades.LoadUpgradeData();
    EXPECT_TRUE(upgrades.IsAnyUpgradeAvailable());
    EXPECT_FALSE(upgrades.GetUpgrade(PlayerUpgradeType::StaminaReload)->IsUpgradable);
    upgrades.SetAsUpgradable(PlayerUpgradeType::StaminaReload);
    upgrades.SetAsUpgradable(PlayerUpgradeType::ShiftSpeed);  // was so from the first
    upgrades.GetUpgrade(PlayerUpgradeType::ShiftSpeed)->Level = 3;
    upgrades.SaveUpgradeData();
    upgrades.LoadUpgradeData();
    EXPECT_TRUE(upgrades.GetUpgrade(PlayerUpgradeType::StaminaReload)->ReadyToUpgrade);
    // Marking an upgrade that was upgradable already does not make it ready, unlike StaminaReload,
    // which was locked before.
    EXPECT_FALSE(upgrades.GetUpgrade(PlayerUpgradeType::ShiftSpeed)->ReadyToUpgrade);
    EXPECT_EQ(upgrades.GetUpgrade(PlayerUpgradeType::ShiftSpeed)->Level, 3);

    PlayerUpgrade upgrade{.UpgradeType = PlayerUpgradeType::ShiftSpeed,
                          .Level = 3,
                          .BaseCost = 100,
                          .CostMultiplier = 1.5f,
                          .BaseValue = 1,
                          .ValueChangeRate = 0.1f};
    // Level 3 has two steps behind it: 100 * 1.5 * 1.5 = 225.
    EXPECT_EQ(upgrade.UpgradeCost(), 225);
    // Shift speed falls with the level, 1 - 2 * 0.1 = 0.8, while brake deceleration rises: its
    // next value counts three steps, 1 + 3 * 0.1 = 1.3.
    EXPECT_FLOAT_EQ(upgrade.CurrentValue(), 0.8f);
    upgrade.UpgradeType = PlayerUpgradeType::BrakeDeceleration;
    EXPECT_FLOAT_EQ(upgrade.NextValue(), 1.3f);
}

}  // namespace
