/*
 * Checks how driver tokens, experience, tiers and milestone gold move together when the autopilot
 * is upgraded. The tests call the live manager from the root container and read the balances back
 * through the event hub. TryUpgrade(false) pays from the token balance, while TryUpgrade(true)
 * leaves it alone, so the loops use the latter to climb without tokens.
 */
#include "GameTest.h"
#include "core/hub/events/Currencies.h"
#include "core/interfaces/IAutopilotUpgradeManager.h"
#include "core/save/SaveSystem.h"
#include "inventory/autopilot/AutopilotUpgradeManager.h"
#include "platform/injection/Container.h"

namespace Hub = Managers::EventManager;

namespace {

struct AutopilotUpgradeTest : GameTest {
    AutopilotUpgradeTest() { PlayToTheRoad(); }
    static AutopilotUpgradeManager& Manager() { return *Container::Root().Find<AutopilotUpgradeManager>(); }
    static std::pair<AutopilotTierType, int> Place() {
        return {Manager().GetCurrentTier(), Manager().GetCurrentSubTier()};
    }
};

TEST_F(AutopilotUpgradeTest, AnUpgradeCostsTokensAndBringsExperience) {
    // Of the 20 tokens the first upgrade takes 10. The next costs 11 and is refused with 10 left,
    // then the free one adds those 11, which makes 10 + 11 = 21 experience.
    Hub::AddDriverToken(20);
    EXPECT_EQ(Manager().GetCurrentUpgradeCost(), 10);
    // False does not mean refused here: the tokens go and the experience comes all the same.
    EXPECT_FALSE(Manager().TryUpgrade(false));  // no milestone yet
    EXPECT_EQ(Hub::GetDriverToken(), 10);
    EXPECT_EQ(Manager().GetCurrentXp(), 10);
    EXPECT_EQ(Manager().GetCurrentUpgradeCost(), 11);

    Manager().TryUpgrade(false);  // one token short
    EXPECT_EQ(Hub::GetDriverToken(), 10);
    EXPECT_EQ(Manager().GetCurrentXp(), 10);
    Manager().TryUpgrade(true);
    EXPECT_EQ(Hub::GetDriverToken(), 10);
    EXPECT_EQ(Manager().GetCurrentXp(), 21);
}

TEST_F(AutopilotUpgradeTest, EachMilestonePaysOnceAndAtOnce) {
    // Taken before the climb, so that a second payment after the restart would show as more than
    // 10 above it.
    const double gold = Hub::GetHardCurrency();
    while (Place() == std::pair(AutopilotTierType::COMMON, 1)) Manager().TryUpgrade(true);
    EXPECT_EQ(Place(), std::pair(AutopilotTierType::COMMON, 2));
    EXPECT_EQ(Hub::GetHardCurrency(), gold + 10);

    Restart();  // before anything was shown
    PlayToTheRoad();
    EXPECT_EQ(Place(), std::pair(AutopilotTierType::COMMON, 2));
    EXPECT_EQ(Hub::GetHardCurrency(), gold + 10);
    EXPECT_EQ(Container::Root().Find<IAutopilotUpgradeManager>()->GetCurrentIncomeBonus(), 2);
}

TEST_F(AutopilotUpgradeTest, ItLearnsNoMoreThanThereIs) {
    while (!Manager().IsMaxXpReached()) Manager().TryUpgrade(true);
    EXPECT_EQ(Place(), std::pair(AutopilotTierType::MYTHIC, 5));
    EXPECT_EQ(Manager().GetCurrentXp(), Manager().GetMaxXp());
    EXPECT_EQ(Manager().GetCurrentUpgradeCost(), 0);
    Hub::AddDriverToken(1000);
    EXPECT_FALSE(Manager().TryUpgrade(false));
    EXPECT_EQ(Hub::GetDriverToken(), 1000);
}

}  // namespace
