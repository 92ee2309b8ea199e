/*
 * Checks the clock that takes its time from a service and the timers that are built on such a
 * time. A local server plays the service, Frame::Run moves time forward, and Preferences keep the
 * clock's shift and the timers from one start to the next. The service has to exist before a clock
 * or timer component is created, and the first frame has to run before its answer counts. When the
 * service fails, both fall back to the device's time.
 */
#include <gtest/gtest.h>

#include <limits>
#include <stdexcept>

#include "LocalServer.h"
#include "core/time/Orrick.h"
#include "core/time/OrrickMono.h"
#include "core/time/Stopwatch.h"
#include "platform/app/Frame.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "platform/storage/Preferences.h"
#include "platform/storage/Settings.h"
#include "platform/time/Clock.h"

using namespace OrrickSDK;
using namespace StopwatchLib;

namespace {
// The device and the service disagree on purpose, so a check can tell which of the two was used.
const DateTime deviceTime(2024, 3, 5, 7, 8, 9);
const DateTime serverTime(2024, 3, 6);
constexpr auto timersKey = "Quillmere-Stopwatch";

/// A time service on this machine, which sends the same body each time.
class TimeService : public LocalServer {
public:
    // The reply is built once and captured. The address goes into the settings only in the body,
    // because the base class has to be running before its url is known.
    explicit TimeService(std::string body, std::string_view status = "200 OK")
        : LocalServer([reply = Reply(status, body)](const std::string& request) {
              return request.starts_with("GET /general/time ") ? reply : Reply("404 Not Found", "");
          }) {
        Settings::Read(Text::Format(R"({ "service": { "address": "{0}" } })", url), "test");
    }
};

std::string Stamp(DateTime time) {
    return Text::Format(R"({"state":true,"timestamp":{0}})", time.ToUnixMilliseconds());
}

// Returns the object so that a test can destroy the clock and start another one.
SceneObject& StartClock() {
    SceneObject& object = SceneObject::New("Clock");
    object.AddComponent<OrrickMono>();
    return object;
}

// The text of one stored timer, keyed by its name. Tests compare the whole stored text, so the
// order of the members matters.
std::string Saved(std::string_view key, int64_t creation, int64_t end) {
    const auto name = Text::Format("\"{0}\"", key);
    return name + ":{\"Identifier\":" + name +
           Text::Format(",\"CreationDate\":{0},\"EndDate\":{1}", creation, end) + "}";
}

/// As at the start of the program, whose first frame is over when this returns.
void StartTimers() {
    SceneObject::New("Timers").AddComponent<Stopwatch>();
    // A frame of zero length lets the service's answer be taken in without moving the time.
    Frame::Run(0);
}

class Time : public testing::Test {
protected:
    // Runs before each test's body, so each one starts from the same device time.
    Time() { Clock::SetUtcNow(deviceTime); }
    LogCapture log;
};
}  // namespace

TEST_F(Time, ClockStartsWithTheServiceAndRunsOnInTheBackground) {
    const TimeService service(Stamp(serverTime));
    StartClock();
    EXPECT_FALSE(Orrick::IsInitialized());
    EXPECT_EQ(Orrick::GetTime(), DateTime());
    Frame::Run(0);
    ASSERT_TRUE(Orrick::IsInitialized());
    EXPECT_TRUE(Orrick::TimeFetchedFromServer());
    EXPECT_EQ(Orrick::GetTime(), serverTime);
    // The clock shows whole seconds but doesn't lose the rest: after 1.75 seconds it shows 1, and
    // eight hours later 28,801.75 seconds have passed and it shows 28,801.
    Frame::Run(1.75);
    EXPECT_EQ(Orrick::GetTime(), serverTime.AddSeconds(1));
    Frame::Run(8 * 3600);  // the device slept
    EXPECT_EQ(Orrick::GetTime(), serverTime.AddSeconds(8 * 3600 + 1));
}

TEST_F(Time, ClockTakesTheDeviceTimeWhenTheServiceFails) {
    // Milliseconds are accepted as a quoted number too. Zero, a value in seconds, one that is far
    // too large, an unexpected further member and a missing timestamp all count as failure.
    const struct {
        const char* body;
        bool works = false;
    } cases[] = {
        {R"({"timestamp":"1709683200000"})", true},
        {R"({"timestamp":"abc"})"},
        {R"({"timestamp":99999999999999999})"},
        {R"({"timestamp":0})"},
        {R"({"timestamp":1709683200})"},
        {R"({"timestamp":1709683200000,"more":[]})"},
        {R"({"time":1709683200000})"},
        {"<html>"},
    };
    for (const auto& [body, works] : cases) {
        const TimeService service(body);
        SceneObject& clock = StartClock();
        Frame::Run(0);
        EXPECT_EQ(Orrick::TimeFetchedFromServer(), works) << body;
        EXPECT_EQ(Orrick::GetTime(), works ? serverTime : deviceTime) << body;
        // Without this the next round would meet a clock that is already running.
        World::DestroyNow(&clock);
    }
    StartClock();  // now nobody answers
    Frame::Run(0);
    EXPECT_TRUE(Orrick::IsInitialized());
    EXPECT_EQ(Orrick::GetTime(), deviceTime);
    // Falling back to the device's time is expected behaviour, so the clock logs nothing about it.
    EXPECT_TRUE(log.lines.empty());
}

TEST_F(Time, ClockStaysShiftedInAnyLanguage) {
    Culture::Current() = Culture::Named("de-DE");
    SceneObject& clock = StartClock();
    EXPECT_TRUE(Orrick::IsInitialized());  // at once, for no service is set
    Orrick::AddWeek(1);
    Orrick::AddHour(-2);
    // A week less two hours is 604,800 - 7,200 = 597,600 seconds. The point has to stay under a
    // German culture, or the text could be misread at the next start.
    EXPECT_EQ(Preferences::GetText("Orrick_TestDifference"), "597600.00");
    World::DestroyNow(&clock);

    SceneObject& next = StartClock();
    SceneObject& second = StartClock();
    Frame::Run(0);
    EXPECT_EQ(Orrick::GetTime(), deviceTime.AddDays(7).AddHours(-2));
    // Only the first of the two clocks is left after a frame, and it has read the stored shift
    // back.
    EXPECT_EQ(World::FindAll<OrrickMono>(true), std::vector{next.GetComponent<OrrickMono>()});
    (void)second;
}

TEST_F(Time, TimersRunOnWhileTheGameIsClosed) {
    const TimeService service(Stamp(serverTime));
    const int64_t now = serverTime.ToUnixMilliseconds();
    const std::string saved = Saved("IncomeBoost", now - 30'000, now + 30'000);
    // Stored before StartTimers, because the timers are read during their first frame.
    Preferences::Set(timersKey, "{" + saved + "}");
    StartTimers();
    ASSERT_TRUE(Stopwatch::IsInitialized());
    const auto boost = Stopwatch::Get("IncomeBoost");
    EXPECT_EQ(boost->RemainingTime(), TimeSpan::FromSeconds(30));
    Frame::Run(30);
    // At exactly its end a timer still counts as running; one millisecond later it has expired. It
    // stays in the list until it is deleted.
    EXPECT_FALSE(boost->IsExpired());
    Frame::Run(0.001);
    EXPECT_TRUE(boost->IsExpired());
    EXPECT_TRUE(Stopwatch::Has("IncomeBoost"));

    Stopwatch::Create("FreeChest", TimeSpan::FromMinutes(1));
    // 30 seconds and 1 millisecond have passed, so the new timer begins at 30,001 and ends a
    // minute later at 90,001. The expired one is written along with it.
    EXPECT_EQ(Preferences::GetText(timersKey),
              "{" + saved + "," + Saved("FreeChest", now + 30'001, now + 90'001) + "}");
    EXPECT_TRUE(Stopwatch::TryDelete("IncomeBoost"));
    EXPECT_FALSE(Stopwatch::TryDelete("IncomeBoost"));
    EXPECT_THROW(Stopwatch::Delete("IncomeBoost"), std::out_of_range);
    EXPECT_THROW(Stopwatch::Get("IncomeBoost"), std::out_of_range);
    EXPECT_EQ(boost->GetId(), "IncomeBoost");  // whoever holds it may go on showing it

    EXPECT_EQ(log.Count("[Stopwatch] Synced server time: 1709683200000"), 1);
    // A second component reports an error and leaves the existing timers alone.
    StartTimers();
    EXPECT_EQ(log.Count("[Stopwatch] Already initialized.", LogLevel::Error), 1);
    EXPECT_TRUE(Stopwatch::Has("FreeChest"));
}

TEST_F(Time, ATimerMadeWhileTheClockWasAheadLastsNoLongerThanItShould) {
    const TimeService service(Stamp(serverTime));
    const int64_t ahead = serverTime.AddHours(1000).ToUnixMilliseconds();
    Preferences::Set(timersKey, "{" + Saved("IncomeBoost", ahead, ahead + 60'000) + "}");
    StartTimers();
    // The end lies 1000 hours and a minute ahead, but the time left is capped at the timer's own
    // length of one minute.
    EXPECT_EQ(Stopwatch::Get("IncomeBoost")->RemainingTime(), TimeSpan::FromMinutes(1));
}

TEST_F(Time, QuittingBeforeTheTimersAreReadyLosesNone) {
    const TimeService service("");
    const std::string saved = "{" + Saved("A", 1, 2) + "}";
    Preferences::Set(timersKey, saved);
    SceneObject::New("Timers").AddComponent<Stopwatch>();
    // Starts the component without running a frame, so the stored timers aren't read yet. Creating
    // one now throws, and quitting must not write an empty list over the stored text.
    World::StartNew();
    EXPECT_FALSE(Stopwatch::Has("A"));
    EXPECT_THROW(Stopwatch::Create("B", TimeSpan()), std::logic_error);
    World::Quit();
    EXPECT_EQ(Preferences::GetText(timersKey), saved);
}

TEST_F(Time, OneUnreadableTimerHarmsOnlyItself) {
    const TimeService service("{}", "500 Internal Server Error");
    const std::string saved = R"({"A":{"Identifier":"A","EndDate":"soon"},)" +
                              Saved("B", 1, std::numeric_limits<int64_t>::max()) + "}";
    Preferences::Set(timersKey, saved);
    StartTimers();
    EXPECT_FALSE(Stopwatch::TimeFetchedFromServer());
    EXPECT_EQ(Stopwatch::Now(), deviceTime.ToUnixMilliseconds());
    EXPECT_EQ(log.Count("[Stopwatch] Failed to fetch server time: status 500 using system time."), 1);
    // A timer whose end can't be read counts as expired, while B, which ends at the largest 64-bit
    // number, must not overflow into the past.
    EXPECT_TRUE(Stopwatch::Get("A")->IsExpired());
    EXPECT_FALSE(Stopwatch::Get("B")->IsExpired());
    EXPECT_EQ(log.Count("A/EndDate: expected a whole number", LogLevel::Error), 1);
    // The whole original text is kept under a second key, not just the broken timer.
    EXPECT_EQ(Preferences::GetText("Quillmere-Stopwatch.unreadable"), saved);
}

TEST_F(Time, ATimerBoughtBeforeTheClockIsReadyBeginsWithItThoughTheGameWasKilled) {
    const TimeService service(Stamp(serverTime));
    Stopwatch::CreateSoon("ProfitX2", TimeSpan::FromMinutes(60));
    Stopwatch::CreateSoon("ProfitX2", TimeSpan::FromMinutes(30));
    EXPECT_FALSE(Stopwatch::Has("ProfitX2"));
    StartTimers();  // only the preferences know of it
    // The second request for the same name replaces the first, so 30 minutes are left and not 60
    // or 90. They count from the moment the clock is ready.
    EXPECT_EQ(Stopwatch::Get("ProfitX2")->RemainingTime(), TimeSpan::FromMinutes(30));
    EXPECT_FALSE(Preferences::Has("Quillmere-Stopwatch.waiting"));  // else it would begin at each start
}
