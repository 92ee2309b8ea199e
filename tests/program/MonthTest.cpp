/*
 * Lets the calendar run on day by day and checks that what is due daily comes once: a welcome,
 * dungeon keys, a member's gift. Both tests run twice, as the bool parameter decides whether the
 * game is closed for the night or put in the background. SleepTillTomorrow hides that choice from
 * them. Welcomes plays in steps of a second and clears away the popups that come.
 */
#include <map>

#include "SeasonedPlayer.h"
#include "core/data/rewards/PremiumSerializedData.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Container.h"

namespace Hub = Managers::EventManager;

namespace {

/// A month in which the player comes once a day. Between his visits the game is closed, or in the background.
struct MonthTest : SeasonedPlayerTest, testing::WithParamInterface<bool> {
    void SleepTillTomorrow() {
        if (GetParam()) {
            // The date moves before the restart, so that the new program starts on the next day.
            date = date.AddDays(1);
            Restart();
            PlayToTheRoad();
        } else {
            PutAway(24 * 3600);
        }
    }
    /// How often he is welcomed back in so many seconds.
    int Welcomes(int seconds) {
        int welcomes = 0;
        for (int second = 0; second < seconds; second++) {
            // In steps of a second, as a popup is looked for between them. It is counted once
            // because the change to Idle below closes it before the next step.
            Play(1);
            if (Hub::RecentPopupScreen == ScreenType::None) continue;
            if (Hub::RecentPopupScreen == ScreenType::OfflineEarning) {
                welcomes++;
                EXPECT_TRUE(Taps::Press("OfflineEarning/Panel/noButton"));
            }
            Hub::ChangeScreen(ScreenType::Idle);  // whatever else has come
        }
        return welcomes;
    }
};

TEST_P(MonthTest, EachDayBringsWhatIsDueOnce) {
    // Clears what comes at the start. The result is dropped, since no night has passed yet.
    Welcomes(45);
    std::map<EventTypes, int> events;
    for (int day = 0; day < 28; day++) {
        SCOPED_TRACE(testing::Message() << "day " << day);
        SleepTillTomorrow();
        EXPECT_EQ(Welcomes(12), 1);
        EXPECT_EQ(Hub::GetDungeonKeyAmount(), 2);
        // One key is spent and one is left over. The next morning has to show 2 again, not 3, so
        // keys are filled up rather than added.
        Hub::SpendDungeonKey(1);
        EXPECT_EQ(Hub::GetDungeonKeyAmount(), 1);
        events[Container::Root().Find<Events::Interface::ICurrentEventProvider>()->GetCurrentEventType()]++;
    }
    // In 28 days each weekday comes four times, so the counts don't depend on the first day. These
    // three kinds take 16 days, the other 12 have other events, and no day is without one.
    EXPECT_EQ(events[EventTypes::BlackMarket], 4);
    EXPECT_EQ(events[EventTypes::Challenge], 4);
    EXPECT_EQ(events[EventTypes::Milestone], 8);
    EXPECT_EQ(events[EventTypes::None], 0);
}

/// Also if he looks around, as people do. `DAYS=14` tries more.
TEST_P(MonthTest, AMemberGetsHisGiftEachDay) {
    Managers::SaveSystem::Save("premium", PremiumSerializedData());
    const char* wanted = std::getenv("DAYS");
    const int days = wanted ? std::atoi(wanted) : 3;
    int gifts = 0;
    for (int day = 0; day < days; day++) {
        SleepTillTomorrow();
        // Five visits of eight looks, 15 seconds each, make ten minutes a day, in which a second
        // gift would have time to show up.
        for (int visit = 0; visit < 5; visit++) {
            for (int look = 0; look < 8; look++) {
                Play(13);
                // The press adds one if it succeeds, so a popup that can't be claimed doesn't
                // count as a gift.
                if (Hub::RecentPopupScreen == ScreenType::PremiumPlusDailyRewardPopup)
                    gifts += Taps::Press("PremiumPlusDailyRewardPopup/Panel/Claim");
                Hub::ChangeScreen(ScreenType::CardUpgradeScreen);
                Play(2);
                Hub::ChangeScreen(ScreenType::Idle);
            }
            if (GetParam()) {
                Restart();
                PlayToTheRoad();
            }
        }
    }
    EXPECT_EQ(gifts, days);
}

INSTANTIATE_TEST_SUITE_P(Nights, MonthTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "Closed" : "InTheBackground"; });

}  // namespace
