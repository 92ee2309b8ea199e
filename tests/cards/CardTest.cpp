#include "GameTest.h"
#include "cards/CardTables.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Container.h"
#include "platform/storage/Preferences.h"

using Hub = Managers::EventManager;

namespace {

struct CardTest : GameTest {
    CardTest() { PlayToTheRoad(); }

    static const CardUpgradeData& Card(CardUpgradeType type) { return **Hub::GetCardUpgrades()->Find(type); }
    static int Drawn() {
        int cards = 0;
        for (const auto& [type, card] : *Hub::GetCardUpgrades()) cards += card->currentProgress;
        return cards;
    }
    static GenericParameter<double>& Balance(const char* id) {
        return *Container::Root().Find<GenericParameter<double>>(id);
    }
};

}  // namespace

TEST_F(CardTest, TheFirstCardIsFreeTheNextCostsBoltsAndAllAreKept) {
    Balance("UpgradeCurrency").SetValue(15);
    Hub::ChangeScreen(ScreenType::CardUpgradeScreen);
    Play(0.5);
    EXPECT_TRUE(Taps::Press("CardUpgradeScreen/Panel/Open1"));
    EXPECT_EQ(Balance("UpgradeCurrency").Value(), 15);
    EXPECT_TRUE(Taps::Press("CardUpgradeScreen/Panel/Open1"));
    Taps::Press("CardUpgradeScreen/Panel/Open1");  // there are not enough bolts for another
    EXPECT_EQ(Balance("UpgradeCurrency").Value(), 5);
    EXPECT_EQ(Drawn(), 2);
    Play(1.0 / 60);
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Drawn(), 2);
    EXPECT_EQ(Balance("UpgradeCurrency").Value(), 5);
    EXPECT_EQ(Hub::GetTotalUnlockedCardCount(), 2);
}

TEST_F(CardTest, ACardIsWorthItsLevelAndSurplusCardsGoOnToTheNext) {
    using enum CardUpgradeType;
    EXPECT_EQ(Hub::GetCardEffectValue(AdBoostMultiplier), 2);
    EXPECT_EQ(Hub::GetCardEffectValue(OfflineEarningTime), 120);
    EXPECT_FALSE(Hub::IsCardUnlocked(OverallIncome));
    Hub::UnlockAllCards();
    EXPECT_EQ(Drawn(), 12);
    EXPECT_TRUE(Hub::IsCardUnlocked(OverallIncome));
    EXPECT_NEAR(Hub::GetCardEffectValue(OfflineEarningTime), 120 * Card(OfflineEarningTime).multiplier, 0.01);

    Hub::UnlockCards(60);
    EXPECT_EQ(Drawn(), 72);
    const CardUpgradeData before = Card(StaminaReload);
    ASSERT_GT(before.currentProgress, before.targetProgress);
    Hub::LevelUpCardUpgrade(StaminaReload);
    EXPECT_EQ(Card(StaminaReload).level, 2);
    EXPECT_EQ(Card(StaminaReload).currentProgress, before.currentProgress - before.targetProgress);
    EXPECT_LT(Hub::GetCardEffectValue(StaminaReload), before.multiplier);
}

TEST_F(CardTest, DrawingEndsWhenEveryCardIsFull) {
    LogCapture log;
    Hub::UnlockCards(5000);
    EXPECT_EQ(log.Count("no card left"), 1);
    EXPECT_FALSE(Hub::CanOpenCards(1));
    const int full = Drawn();
    Hub::UnlockCards(1);
    EXPECT_EQ(Drawn(), full);
}
