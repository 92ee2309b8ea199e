/*
 * Checks that a popup which opens and closes above a screen leaves no trace there. For each row of
 * a table the same visit is played twice in a fresh game, once with the connection popup coming
 * and going at several moments and once without it. Both games end in a sorted list of text lines
 * that describe what can be seen and what the player owns, and the two lists must be equal.
 */
#include <fmt/format.h>

#include "SeasonedPlayer.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "dungeon/DungeonRewards.h"
#include "platform/time/Clock.h"
#include "platform/ui/Button.h"
#include "platform/ui/RectTransform.h"
#include "races/result/RaceResults.h"

namespace Hub = Managers::EventManager;

namespace {

/// A screen, and what the player does there first.
struct Visit {
    const char* name;
    void (*open)();
    // Null means that nothing is pressed and the screen is only opened.
    const char* press = nullptr;
};
std::ostream& operator<<(std::ostream& out, const Visit& visit) { return out << visit.name; }

// Makes a function without parameters for each screen, so that its address fits into Visit::open.
template <ScreenType screen>
void Open() {
    Hub::ChangeScreen(screen);
}
void WinForMoney() { Get<Race::RaceResults>().WinForMoney(); }
void WinAgainstRival() {
    Get<GenericParameter<RaceMode>>("RaceMode").SetValue(RaceMode::Rivalry);
    Hub::CachedLevelData = Get<Interfaces::ICurrentLevelProvider>().GetCurrentLevelData();
    const auto& ladder = Get<Race::RivalFunnel::Interface::IRivalFunnelDataProvider>();
    Get<Race::RaceResults>().WinAgainstRival(ladder.GetAvailableFunnelData());
}
void SkipDungeonLevel() {
    OpenDungeonRewards(Get<Interfaces::IDungeonDataProvider>(), UI::Dungeon::GivenRewardType::Menu);
}

const Visit visits[] = {
    {"MoneyRace", &WinForMoney},
    {"MoneyRaceWithoutAd", &WinForMoney, "RaceWinScreen/Panel/NoThanks"},
    {"RivalRaceWithAd", &WinAgainstRival, "RaceWinScreen/Panel/Multiply"},
    {"LostRace", &Open<ScreenType::RaceFailScreen>, "RaceFailScreen/Panel/Back"},
    {"DungeonRewards", &SkipDungeonLevel},
    {"PerkSelection", &Open<ScreenType::PerkSelection>},
    {"ChosenPerk", &Open<ScreenType::PerkSelection>, "PerkSelection/Panel/Reels/1"},
    {"Order", &Open<ScreenType::Order>},
    {"Delivery", &Open<ScreenType::Delivery>, "Delivery/Panel/Skip"},
    {"CarComplete", &Open<ScreenType::CarComplete>},
    {"ChestOffer", &Open<ScreenType::ChestOfferPopup>, "ChestOfferPopup/Panel/Offers/Free/Claim"},
    {"SkillsForChests", &Open<ScreenType::PlayerUpgrade>, "PlayerUpgrade/Panel/Tabs/Chest"},
    {"LessonsInfo", &Open<ScreenType::DriverUpgrade>, "DriverUpgrade/Panel/Info"},
    {"GarageTab", &Open<ScreenType::Garage>, "Garage/Panel/Tabs/Content/Hood"},
    {"Shop", &Open<ScreenType::Shop>},
    {"Driver", &Open<ScreenType::DriverScreen>},
};

struct CoveredTest : testing::TestWithParam<Visit> {
    // Walks down the tree and adds a line for each label and for each button that is switched off.
    // An inactive object ends the walk, so nothing below it is listed. Paths begin with a slash,
    // since roots are called with an empty text above them.
    static void Tell(const SceneObject& object, const std::string& above, std::vector<std::string>& lines) {
        if (!object.IsActiveSelf()) return;
        const std::string path = above + "/" + object.name;
        if (const auto* label = object.GetComponent<Label>()) lines.push_back(path + ": " + label->Text());
        const auto* button = object.GetComponent<Button>();
        if (button && !button->IsInteractable()) lines.push_back(path + " is off");
        for (const SceneObject* child : object.Children()) Tell(*child, path, lines);
    }
    static std::vector<std::string> All() {
        std::vector<std::string> lines{
            fmt::format("{} over {}, time {}, money {}, gold {}, bolts {}", NameOf(Hub::RecentPopupScreen),
                        NameOf(Hub::RecentMainScreen), Clock::TimeScale(), Hub::GetSoftCurrency(),
                        Hub::GetHardCurrency(), Hub::GetUpgradeCurrency())};
        // Starts from the roots only, because Tell() reaches the children itself and would
        // otherwise list them several times.
        for (const auto* rect : World::FindAll<RectTransform>())
            if (!rect->Object().Parent()) Tell(rect->Object(), "", lines);
        // The order in which objects are found must not matter, and set_difference needs both
        // lists sorted.
        std::ranges::sort(lines);
        return lines;
    }
    /// The network is lost, and back.
    static void Cover() {
        const ScreenType popup = Hub::RecentPopupScreen;
        Hub::ChangeScreen(ScreenType::Connection);
        Hub::HidePopupScreen(ScreenType::Connection);
        // Hiding the connection popup may leave another value here, so the former popup is put
        // back, but only if it is still open.
        if (Hub::IsScreenActive(popup)) Hub::RecentPopupScreen = popup;
    }
    /// What there is in the end.
    std::vector<std::string> Spend(bool isCovered) {
        // A fixture used as a plain object: TestBody() is pure virtual and needs a body, and
        // Play() is made public. The game lasts until Spend() returns, so All() is still read from
        // the living game.
        struct Game : SeasonedPlayerTest {
            void TestBody() override {}
            using SeasonedPlayerTest::Play;
        } game;
        Get<Interfaces::IGameSettingsProvider>().DisableTutorial();
        game.Play(6);
        // Done in both runs, so whatever this changes on the road is no difference between them.
        Cover();  // the road shows what an experienced player sees there
        GetParam().open();
        if (GetParam().press) {
            game.Play(5);
            EXPECT_TRUE(Taps::Press(GetParam().press));
        }
        // The popup comes 0.05, 0.65 and 2.15 seconds after the visit has begun, to meet the
        // screen at different stages. The plain run plays the same pauses, so both have spent
        // equal time.
        for (const double pause : {0.05, 0.6, 1.5}) {
            game.Play(pause);
            if (isCovered) Cover();
        }
        game.Play(8);
        return All();
    }
};

TEST_P(CoveredTest, APopupThatClosesAboveItLeavesItAsItWas) {
    const auto covered = Spend(true), plain = Spend(false);
    std::vector<std::string> added, missing;
    std::ranges::set_difference(covered, plain, std::back_inserter(added));
    std::ranges::set_difference(plain, covered, std::back_inserter(missing));
    // No line can be left over on both sides, so the two are equal only if both are empty.
    // Compared like this, a failure prints the lines that differ.
    EXPECT_EQ(added, missing);
}

INSTANTIATE_TEST_SUITE_P(Of, CoveredTest, testing::ValuesIn(visits),
                         [](const auto& info) { return std::string(info.param.name); });

}  // namespace
