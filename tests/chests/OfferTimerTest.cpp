/*
 * Drives the offer timers with a clock moved by hand, so no test waits in real time. The fixture
 * listens to both events and keeps the last progress and the number of endings. Each step advances
 * the clock before it ticks the timers, so that the tick sees the new time.
 */
#include "chests/offers/OfferTimerService.h"

#include <gtest/gtest.h>

#include "chests/ChestTest.h"
#include "platform/time/Clock.h"

using Chest::CustomizationChestStack::OfferTimerService;

namespace {

struct OfferTimerTest : testing::Test {
    OfferTimerTest() {
        timers.OnTick.Add(this, &OfferTimerTest::Ticked);
        timers.OnExpired.Add(this, &OfferTimerTest::Expired);
    }
    void Ticked(const std::string&, float newProgress, float) { progress = newProgress; }
    void Expired(const std::string& key) {
        expired++;
        // Starts the same key again from inside the expiry event, before the timers have finished
        // handling it.
        if (restarts) timers.Restart(key, 5, true);
    }
    void Wait(float seconds) {
        for (int frame = 0; frame < seconds * 10; frame++) {
            Clock::Advance(0.1);
            timers.Tick();
        }
    }
    OfferTimerService timers;
    float progress = -1;
    int expired = 0;
    bool restarts = false;
};

}  // namespace

TEST_F(OfferTimerTest, CountsDownOnceAndTakesItsRecordAlong) {
    timers.StartIfMissing("chest", 5, true);
    timers.SetMetadata("chest", 7);
    Wait(2);
    // After 2 of 5 s, 3/5 remains: progress runs down to 0.
    EXPECT_NEAR(progress, 0.6, 0.01);
    timers.StartIfMissing("chest", 5, true);  // it runs
    timers.Pause("chest");
    Wait(10);
    EXPECT_NEAR(timers.GetRemaining("chest"), 3, 0.01);
    int record = 0;
    EXPECT_TRUE(timers.TryGetMetadata("chest", record));
    EXPECT_EQ(record, 7);
    timers.Resume("chest");
    // Longer than the 3 s left, since the ten seconds of pause did not count.
    Wait(4);
    EXPECT_EQ(progress, 0);
    EXPECT_EQ(expired, 1);
    EXPECT_FALSE(timers.IsRunning("chest"));
    EXPECT_FALSE(timers.TryGetMetadata("chest", record));
    EXPECT_TRUE(timers.ConsumeExpired("chest"));
    EXPECT_FALSE(timers.ConsumeExpired("chest"));
}

TEST_F(OfferTimerTest, OneThatIsStartedAnewAsItEndsGoesOn) {
    restarts = true;
    timers.StartIfMissing("chest", 1, false);
    // The timer ends after 1 s and runs about 0.5 s of its new 5, which leaves roughly 4.5.
    Wait(1.5f);
    EXPECT_EQ(expired, 1);
    EXPECT_TRUE(timers.IsRunning("chest"));
    EXPECT_NEAR(timers.GetRemaining("chest"), 4.6, 0.3);
}
