/*
 * Drives the garage through its buttons and checks what the player owns, pays and sees: first
 * gifts, upgrades, car offers, item rewards and videos. Tests press a button, let the screens
 * change and then compare the catalogues, the balance and the opacity of screens. Reopening the
 * game in the middle of a test shows what has been stored. The last two tests look for breakdowns
 * instead of fixed results, one by pressing random buttons and one by filling the store with
 * unusable values.
 */
#include "Damager.h"
#include "ReachableButtons.h"
#include "WorkshopGame.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/SoundManager.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Races.h"
#include "platform/injection/Container.h"
#include "platform/partners/standins/TestCards.h"
#include "platform/random/Random.h"
#include "platform/storage/Preferences.h"
#include "platform/ui/CanvasGroup.h"
#include "races/rival/flow/RaceManager.h"
#include "races/workshop/data/CarDataSO.h"
#include "races/workshop/data/CurrencyDataSO.h"
#include "races/workshop/data/ItemProgressDataSO.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;
using RaceMechanics::Scripts::RaceManager;
using RaceMechanics::Scripts::UIScreenType;
using namespace RaceMechanics::Scripts::Scriptables;

namespace {

struct WorkshopTest : WorkshopGame {
    // The half second lets the pressed button take effect before the next step; slower changes
    // need a further Play in the test.
    void Tap(const std::string& path) {
        EXPECT_TRUE(Taps::Press("Garage/" + path)) << path;
        Play(0.5);
    }
    // Lists the unlocked items as cars, colors, wheels and neons, with a star after those
    // equipped. "Car_1 Car_2* " means that both are owned and the second is in use, so one
    // comparison covers owning and equipping.
    static std::string OwnedNames() {
        std::string names;
        const auto add = [&](auto& catalogue) {
            for (auto& item : catalogue.items)
                if (item.Unlocked()) names += item.SaveName + (item.Equiped() ? "* " : " ");
        };
        add(CarDataSO::Instance());
        add(CarColorDataSO::Instance());
        add(WheelDataSo::Instance());
        add(NeonDataSO::Instance());
        return names;
    }
    // Tells whether a screen shows: 1 is fully visible and 0 hidden.
    static float AlphaOf(const std::string& screen) {
        return Find("Garage/" + screen).GetComponent<CanvasGroup>()->Alpha();
    }

    // Members are initialized after the base constructor, so the game is already open when these
    // are bound. Tests go on using them after Open.
    CarDataSO& cars = CarDataSO::Instance();
    CurrencyDataSO& money = CurrencyDataSO::Instance();
};

TEST_F(WorkshopTest, TheFirstStartGivesACarWithItsItemsAndTheSecondNothing) {
    EXPECT_EQ(OwnedNames(), "Car_1* Color_1* Tire_1* Neon_1* ");
    // A car brings its own color, tire and neon, and the whole set is equipped in place of the old
    // one.
    RaceHub::UnlockCar("Car_2");
    EXPECT_EQ(OwnedNames(), "Car_1 Car_2* Color_1 Color_2* Tire_1 Tire_2* Neon_1 Neon_2* ");
    // This name adds nothing to the list. The restart after it must neither repeat the first gifts
    // nor change what is equipped.
    RaceHub::UnlockCar("Car_20");
    Open();
    EXPECT_EQ(OwnedNames(), "Car_1 Car_2* Color_1 Color_2* Tire_1 Tire_2* Neon_1 Neon_2* ");
}

TEST_F(WorkshopTest, UpgradesLeadToAnOfferThatWaitsUntilACarIsBought) {
    money.SetMoneyAmount(600);  // just what the first car takes
    Tap("Start/Upgrades");
    Play(1);
    int taps = 0;
    for (int level = 1; level <= 3; level++) {
        EXPECT_EQ(TextOf("Garage/Upgrades/Tier/Now"), "TIER " + std::to_string(level));
        // Each stat is bought as often as the tier asks. Over three tiers and three stats that
        // makes 15 purchases, which use up the 600 exactly.
        for (const char* stat : {"Handling", "TopSpeed", "Acceleration"})
            for (int i = 0; i < cars.FirstCarUpgradeAmountsPerLevel[level - 1]; i++, taps++)
                Tap(std::string("Upgrades/Buttons/") + stat + "/Buy");
        if (level < 3) EXPECT_EQ(AlphaOf("Upgrades"), 0);  // the new parts come
        Play(9);
    }
    EXPECT_EQ(taps, 15);
    EXPECT_EQ(money.MoneyAmount(), 0);
    EXPECT_EQ(AlphaOf("Offer"), 1);
    EXPECT_EQ(TextOf("Garage/Offer/Cars/First/Name"), "Magnolia");

    // The balance is 0 here, so the button can be pressed but the list of owned items stays as it
    // was.
    Tap("Offer/Cars/First/Buy");  // for nothing
    EXPECT_EQ(OwnedNames(), "Car_1* Color_1* Tire_1* Neon_1* ");
    Tap("Offer/Continue");
    EXPECT_EQ(AlphaOf("Start"), 1);
    // The declined offer has to survive a restart: going to the upgrades brings it back in their
    // place.
    Open();
    money.SetMoneyAmount(300);
    Tap("Start/Upgrades");
    Play(3);
    EXPECT_EQ(AlphaOf("Offer"), 1);

    // The 300 are just the price of this car. Buying it ends the offer, shows the Unlocked screen
    // and leads to the upgrades of the new car.
    Tap("Offer/Cars/Second/Buy");
    EXPECT_EQ(money.MoneyAmount(), 0);
    EXPECT_FALSE(cars.OfferActive());
    Play(6);
    EXPECT_EQ(AlphaOf("Unlocked"), 1);
    EXPECT_NE(TextOf("Garage/Unlocked/Name").find("Badger</color>\nUNLOCKED"), std::string::npos);
    Tap("Unlocked/Continue");
    EXPECT_EQ(AlphaOf("Upgrades"), 1);
    EXPECT_EQ(TextOf("Garage/Upgrades/Stats/Card/Name"), "Badger");
}

TEST_F(WorkshopTest, AnUpgradeIsHeardOnceIfItIsBought) {
    // Static, because the handler below is turned into a plain function pointer and can't capture
    // a local variable.
    static int heard = 0;
    ::Managers::SoundManager::PlayUISound.Add(+[](SoundType type) { heard += type == SoundType::Upgrade; });
    Tap("Start/Upgrades");
    Play(1);
    // First without money, then with 1000. The count runs on over both passes, so 0 and then 1
    // means that the refused purchase was silent and the paid one heard once.
    for (const int bought : {0, 1}) {
        money.SetMoneyAmount(bought * 1000);
        Tap("Upgrades/Buttons/Acceleration/Buy");
        EXPECT_EQ(heard, bought);
    }
}

TEST_F(WorkshopTest, WhoHasAllCarsGoesOnWithTheNext) {
    for (CarData& car : cars.Cars) cars.Unlock(car);
    CarData& first = cars.Cars.front();
    first.CarLevel() = 3;
    const int full = first.GetUpgradeAmount();
    first.CurrentHandlingLevel() = full;
    first.CurrentTopSpeedLevel() = full;
    // One purchase short of completing the last tier, so the single tap below finishes the car. As
    // no car is left to offer, the upgrades move on to another car at tier 1.
    first.CurrentAccelerationLevel() = full - 1;
    money.SetMoneyAmount(1000);
    Tap("Start/Upgrades");
    Play(1);
    Tap("Upgrades/Buttons/Acceleration/Buy");
    EXPECT_EQ(TextOf("Garage/Upgrades/Stats/Card/Name"), "Magnolia");
    EXPECT_EQ(TextOf("Garage/Upgrades/Tier/Now"), "TIER 1");
    EXPECT_EQ(AlphaOf("Upgrades"), 1);
    EXPECT_TRUE(Find("Garage/Upgrades/Buttons/Handling/Buy").GetComponent<Button>()->IsInteractable());
}

TEST_F(WorkshopTest, TheGarageListsWhatIsOwnedAndMarksWhatIsNew) {
    auto& colors = CarColorDataSO::Instance();
    // Unlocked directly in the data, so the screen change that follows is what gives the start
    // screen a chance to show its mark.
    colors.Unlock(colors.Colors[4]);
    RaceHub::OnChangeScreen(UIScreenType::TUTORIAL);
    EXPECT_TRUE(Find("Garage/Start/Garage/New").IsActive());
    Tap("Start/Garage");
    EXPECT_TRUE(Find("Garage/Garage/Tabs/Colors/New").IsActive());
    // The marks go out step by step: opening the tab clears the one on the tab, pressing the color
    // clears its own, and the one on the start screen is gone after closing.
    Tap("Garage/Tabs/Colors");
    EXPECT_EQ(AlphaOf("Cars"), 0);
    EXPECT_EQ(AlphaOf("Colors"), 1);
    EXPECT_FALSE(World::FindObject("Garage/Garage/Tabs/Colors/New"));

    const auto& buttons = Find("Garage/Colors/List/Content").Children();
    // One button for the color owned from the start and one for the color just unlocked; the
    // others aren't listed.
    ASSERT_EQ(buttons.size(), 2u);
    const auto shows = [&](int button, const char* mark) { return buttons[button]->Find(mark)->IsActive(); };
    EXPECT_TRUE(shows(0, "Equiped") && !shows(0, "New"));
    EXPECT_TRUE(!shows(1, "Equiped") && shows(1, "New"));
    EXPECT_TRUE(Taps::Press(*buttons[1]));
    EXPECT_TRUE(!shows(0, "Equiped") && shows(1, "Equiped") && !shows(1, "New"));
    EXPECT_EQ(colors.GetCurrentEquipedCarColor(), &colors.Colors[4]);
    Tap("Garage/Close");
    EXPECT_FALSE(World::FindObject("Garage/Start/Garage/New"));
}

TEST_F(WorkshopTest, AnItemComesAfterAsManyWinsAsContentSays) {
    auto& items = ItemProgressDataSO::Instance();
    for (const int wins : {3, 4}) {
        items.LevelAmountToUnlockItem = wins;
        // With 3 the reward must stay away after the first and second win and appear after the
        // third; with 4 it comes one win later.
        for (int won = 1; won <= wins; won++) {
            RaceHub::OnChangeScreen(UIScreenType::ITEMPROGRESSPANEL);
            Play(3);
            EXPECT_EQ(AlphaOf("ItemReward"), won == wins) << won << " of " << wins;
        }
        Open();  // the game ends before he has chosen
        // The unclaimed reward must come up again after the restart. Turning it down resets the
        // progress to 0, which the next pass relies on.
        RaceHub::OnChangeScreen(UIScreenType::ITEMPROGRESSPANEL);
        Play(3);
        Tap("ItemReward/Lose");
        EXPECT_EQ(items.GetCurrentProgress(), 0);
        Play(2);
        EXPECT_EQ(AlphaOf("Upgrades"), 1);
    }
}

TEST_F(WorkshopTest, VideosGiveTheItemAndMoneyOnce) {
    Play(6);  // until there are some
    auto& cards = *Container::Root().Find<TestCards>();
    // The answer has to be chosen before the button starts the video; the 8 seconds leave time for
    // it to end and the screens to follow.
    const auto watch = [&](const char* answer, const char* button) {
        cards.Choose(answer);
        EXPECT_TRUE(Taps::Press(button)) << button;
        Play(8);
    };
    const std::string owned = OwnedNames();
    // The early close comes first, so that the list is still the one saved above when the
    // completed video adds to it.
    for (const char* answer : {TestCards::closeEarly, TestCards::close}) {
        RaceHub::OnChangeScreen(UIScreenType::ITEMREWARDPANEL);
        Play(0.5);
        watch(answer, "Garage/ItemReward/Claim");
        EXPECT_EQ(AlphaOf("Upgrades"), 1);
        EXPECT_EQ(OwnedNames().size() > owned.size(), answer == TestCards::close);
    }
    EXPECT_EQ(money.MoneyAmount(), 0);
    watch(TestCards::close, "Garage/Upgrades/Money");
    EXPECT_EQ(money.MoneyAmount(), 200);
    EXPECT_FALSE(
        Find("Garage/Upgrades/Money").GetComponent<Button>()->IsInteractable());  // until he comes back

    RaceManager::Instance()->PlayerRank = 1;
    // First place is worth 100. A video closed early leaves it at that, and a completed one
    // doubles it to 200.
    for (const auto& [answer, paid] : {std::pair(TestCards::closeEarly, 100), {TestCards::close, 200}}) {
        money.SetMoneyAmount(0);
        RaceHub::OnChangeScreen(UIScreenType::WIN);
        Play(0.5);
        cards.Choose(answer);
        EXPECT_TRUE(Taps::Press("Win/Bonus"));
        // Repeats the tap until money arrives, which is why the balance was set to 0. The exact
        // amount below shows that the extra taps paid nothing more.
        for (; money.MoneyAmount() == 0; Play(0.2)) Taps::Tap({540, 560});  // on "Continue"
        Play(2);
        EXPECT_EQ(money.MoneyAmount(), paid);
    }
}

// Each seed starts a new player: the game ends, its folder is removed and it opens again, in that
// order. At least 150 random deeds follow, then more until the start screen shows, with 400 as the
// limit. Fresh money every 30 deeds keeps purchases possible.
TEST_F(WorkshopTest, WhoeverPressesAnythingComesBackToTheRoad) {
    for (const int seed : Damager::Seeds(4)) {
        Random random(seed);
        End();
        std::filesystem::remove_all(folder);
        Open();
        bool isBack = false;
        for (int deed = 0; (deed < 150 || !isBack) && deed < 400; deed++) {
            if (deed % 30 == 0) money.SetMoneyAmount(1000);
            // Developers stop the time with it.
            if (SceneObject* tuning = World::FindObject("Tuning")) World::DestroyNow(tuning);
            const std::vector<Button*> buttons = ReachableButtons();
            if (buttons.empty() || random.Range(0, 20) == 0) {
                constexpr glm::vec2 road{540, 1000};
                Taps::Drag(road, road + glm::vec2(random.Range(-300, 300), 10), random.Range(2, 200));
                for (int tap = 0; tap < 2; tap++) Taps::Tap(road);
            } else {
                Taps::Press(*random.Pick(buttons));
            }
            Play(random.Range(0.0f, 2.0f));
            isBack = AlphaOf("Start") == 1;
        }
        EXPECT_TRUE(isBack);
        // Stops at the first seed that fails and names it, so the same run can be repeated.
        ASSERT_FALSE(HasFailure()) << "with seed " << seed;
    }
}

TEST_F(WorkshopTest, ADamagedStoreCostsOnlyItself) {
    Random random(1);
    // Empty, not a number, negative, at both ends of the int range, far beyond it, and zero.
    const std::vector<std::string> damages{"", "x", "-7", "2147483647", "-2147483648", "1e30", "nan", "0"};
    std::vector<std::string> keys{"OfferActive", "CurrentMoneyAmount",   "CurrentItemProgress",
                                  "LevelID",     "LastRewardedItemName", "LastUnlockedColorAmount"};
    for (const char* item : {"Car_1", "Car_2", "Color_1", "Tire_1", "Neon_1"})
        for (const char* what : {"UnlockState", "EquipState", "OrderIndex", "ItemSeen", "CarLevel",
                                 "CurrentHandlingLevel", "TotalHandlingLevel", "TotalAccelerationLevel"})
            keys.push_back(std::string(item) + what);
    // No values are expected here; the screens just have to open and run. Nothing is reset between
    // rounds, so damage can pile up, and the fixed seed repeats the same choices.
    for (int round = 0; round < 40; round++) {
        for (const std::string& key : keys)
            if (random.Range(0, 3) == 0) Preferences::Set(key, random.Pick(damages));
        Open();
        RaceHub::OpenUpgradeArea();
        Play(2);
        RaceHub::OnChangeScreen(UIScreenType::UPGRADEAREA);
        RaceHub::OnChangeScreen(UIScreenType::GARAGE);
        RaceHub::OnChangeScreen(UIScreenType::ITEMPROGRESSPANEL);
        Play(3);
    }
}

}  // namespace
