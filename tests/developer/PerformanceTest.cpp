/*
 * Frame rates are measured, written to a local file and posted to a test server that stands in for
 * the real address. The fixture replaces the running game by one whose remote value and settings
 * are in place before the first scene, since measuring is decided at the start. The tests then
 * play for minutes and count the requests.
 */
#include "GameTest.h"
#include "TestService.h"
#include "core/util/FrameRates.h"
#include "platform/injection/Container.h"
#include "platform/log/Log.h"
#include "platform/storage/KeyFiles.h"
#include "platform/storage/Settings.h"
#include "publishing/RemoteValues.h"

namespace {

struct PerformanceTest : GameTest {
    /// Before the first scene asks for it.
    void Begin(const char* wanted) {
        // The fixture's own game is ended before another is created; the container is asked
        // afterwards, so it gives the new game's remote values.
        End();
        game = std::make_unique<Program>(Options{.seed = 1, .date = date, .data = folder});
        Container::Root().Find<PipwhistleRemoteConfigs>()->baseConfigs["performanceLogger"] = wanted;
        Settings::Read(R"({"performance": {"host": ")" + service.url + R"(", "deployment": "a-b_1"}})",
                       "test");
    }
    TestService service;
};

}  // namespace

TEST(FrameRates, AFrameWithoutTimeTellsNothing) {
    FrameRates rates;
    EXPECT_EQ(rates.Average(), 0);
    for (const float seconds : {0.0f, 0.1f, 0.0f, 0.05f, -1.0f}) rates.Add(seconds);
    // Only 0.1 s and 0.05 s count, giving rates of 10 and 20. The average is the mean of the
    // rates, 15, not two frames over 0.15 s, which would be 13.3.
    EXPECT_FLOAT_EQ(static_cast<float>(rates.Average()), 15);
    EXPECT_FLOAT_EQ(rates.slowest, 10);
    EXPECT_FLOAT_EQ(rates.fastest, 20);
}

TEST_F(PerformanceTest, EachMinuteIsReportedTenTimes) {
    service.On("POST /macros/s/a-b_1/exec", {{}});
    Begin("1");
    LogCapture log;
    Play(90);
    EXPECT_NE(KeyFiles("perf_log").Get("", "").find("\n    \"avgFPS\":59.99"), std::string::npos);
    const std::vector<std::string> sent = service.Bodies("POST /macros/s/a-b_1/exec");
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0].find("device="), 0u);
    EXPECT_NE(sent[0].find("&avg_fps=60.00&"), std::string::npos);
    EXPECT_NE(sent[0].find("&memory=0.00&"), std::string::npos);
    Play(700);
    // 790 s hold 13 full minutes, yet the reports stop at ten.
    EXPECT_EQ(service.Bodies("POST /macros/s/a-b_1/exec").size(), 10u);
}

TEST_F(PerformanceTest, WhereNobodyAskedNothingIsMeasured) {
    Begin("0");
    LogCapture log;
    Play(130);
    // The start message appears even with the value 0, so it does not show that anything is
    // measured.
    EXPECT_EQ(log.Count("Performance logging started"), 1);
    EXPECT_FALSE(KeyFiles("perf_log").Get(""));
    EXPECT_TRUE(service.Requests().empty());
}
