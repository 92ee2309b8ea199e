/*
 * Lets the kit talk to a TestService and checks what reaches it: bug reports, requests for user
 * tags and for analytics settings. The fixture points both addresses at that service and queues an
 * answer for reports; a test adds further answers if it needs them, starts the kit, plays time on
 * and reads the recorded requests. What analytics receive is checked through the partner doubles
 * instead.
 */
#include <filesystem>
#include <regex>

#include "KitTest.h"
#include "TestService.h"
#include "platform/data/Json.h"
#include "platform/device/Device.h"
#include "platform/input/Input.h"
#include "platform/log/Log.h"
#include "platform/storage/Files.h"
#include "platform/storage/Preferences.h"
#include "platform/storage/Settings.h"
#include "platform/ui/Taps.h"
#include "publishing/KitFiles.h"
#include "publishing/debug/BugReportPanel.h"

namespace {
constexpr const char* reports = "POST /general/error-log";
}  // namespace

class SupportTest : public KitTest {
protected:
    // The settings are read here because the tests call StartKit themselves, later. The member
    // service is already built, as members come before the constructor's body.
    SupportTest() {
        Settings::Read(
            R"({"service": {"address": ")" + service.url + R"(", "tagAddress": ")" + service.url + R"("}})",
            "test");
        service.On(reports, {{}});
    }
    static BugReportPanel* Panel() { return World::Find<BugReportPanel>(); }

    TestService service;
};

TEST_F(SupportTest, APlayerReportsABug) {
    const std::string damaged = std::filesystem::temp_directory_path() / "preferences.damaged-1";
    Files::Write(damaged, "?");
    {
        LogCapture quiet;
        // Logged before the kit starts, yet the report must contain it.
        Log::Warning("Some progress may be lost; the damaged file is now {}", damaged);
    }
    StartKit();
    PipwhistleAPI::StartLogStoring();
    {
        LogCapture quiet;
        Log::Info("The road starts");
        PipwhistleAPI::StopLogStoring();
        Log::Info("Nobody listens");
        PipwhistleAPI::StartLogStoring();
        Log::Warning("Session 3f2b8c1e-5d4a-4f6b-9a7c-0e1d2c3b4a59 goes on");
        // The report masks the session's id as *** but must keep this name, a stored preference's
        // key that also mixes letters and digits.
        Preferences::Set("SoftCurrency14EC_J001_Variant1", "?");
        Log::Warning("SoftCurrency14EC_J001_Variant1 can't be read");
        for (int i = 0; i < 1002; i++) Log::Error("Error {}", i);
    }
    for (int i = 0; i < 2; i++) {
        // Asking twice must open one panel. The first round ends in cancel, the second leaves the
        // panel open for the report.
        PipwhistleAPI::ShowBugReportPanel();
        PipwhistleAPI::ShowBugReportPanel();
        Play(0.2);
        EXPECT_EQ(World::FindAll<BugReportPanel>().size(), 1u);
        Panel()->submit->onClick();  // nothing is filled in
        EXPECT_TRUE(Panel()->subjectError->Object().IsActive());
        if (i == 0) Panel()->cancel->onClick();
        Play(0.2);
    }
    Panel()->subject->SetText("Road");
    Panel()->comment->SetText("It ends");
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {  // with both thumbs
        // Both fingers go down on the button before either is lifted; still just one report may be
        // sent.
        for (const int finger : {1, 2})
            Input::TouchChanged(finger, phase, *Taps::MiddleOf(Panel()->submit->Object()));
        Play(0.1);
    }
    Play(0.5);
    EXPECT_EQ(Panel(), nullptr);

    ASSERT_EQ(service.Bodies(reports).size(), 1u);
    const Json report = Json::Parse(service.Bodies(reports)[0]);
    EXPECT_EQ(*report.Find("errorMessage")->AsText(), "It ends");
    EXPECT_EQ(*report.Find("abGroup")->AsText(), "No Experiments Found");
    std::string lines;
    for (const Json& line : report.Find("stackTrace")->Items()) lines += *line.AsText() + "\n";
    EXPECT_NE(lines.find("the damaged file is now " + damaged), lines.npos);
    EXPECT_TRUE(std::regex_search(
        lines, std::regex(R"(\[LogType: Log\] \[StackTrace: (0x\w+ )+0x\w+\] Log: The road starts)")));
    EXPECT_EQ(lines.find("Nobody listens"), lines.npos);
    EXPECT_NE(lines.find("Log: Session *** goes on"), lines.npos);
    EXPECT_NE(lines.find("Log: SoftCurrency14EC_J001_Variant1 can't be read"), lines.npos);
    // The search also matches 50 to 59 and 500 to 599, so none of those may remain either.
    EXPECT_EQ(lines.find("Error 5"), lines.npos);  // the stack was full, and starts anew
}

TEST_F(SupportTest, TheWorthOfTheFirstAdGivesANewPlayerTags) {
    // The 503 leaves the player without tags; the next request, made when the ad loads, gets them.
    service.On("POST /config/tags", {{.status = 503}, {.body = R"({"tags": {"spender": "high"}})"}});
    StartKit();
    Play(6);
    EXPECT_TRUE(PipwhistleAPI::GetUserTags().IsEmpty());
    partners.mediation.rewarded.OnLoaded({.unit = "test-rewarded", .revenue = 0.05});
    Play(1);
    EXPECT_EQ(PipwhistleAPI::GetUserTags().Get("spender"), "high");
    const Json asked = Json::Parse(service.Bodies("POST /config/tags").back());
    // The ad's revenue is sent multiplied by 1000: 0.05 becomes 50.
    EXPECT_EQ(asked.Find("tags")->Items()[0].Find("value")->AsNumber(), 50);
    partners.mediation.rewarded.OnLoaded({.unit = "test-rewarded", .revenue = 0.01});
    Play(1);
    EXPECT_EQ(service.Requests("POST /config/tags").size(), 2u);
}

TEST_F(SupportTest, TheDevicesIdGoesToNobodyWhomOthersCouldOverhear) {
    // Keeps the colon, so a url ending in :8080 gives :8080. With the port unchanged, a request
    // sent despite the new host could still reach the service and be noticed.
    const std::string port = service.url.substr(service.url.rfind(':'));
    Settings::Read(R"({"service": {"tagAddress": "http://0.0.0.0)" + port + R"("}})", "test");
    StartKit();
    Play(6);
    partners.mediation.rewarded.OnLoaded({.unit = "test-rewarded", .revenue = 0.05});
    Play(1);
    EXPECT_TRUE(service.Requests().empty());
}

TEST_F(SupportTest, AnalyticsWorkAsTheirServiceWishes) {
    const auto answer = [](int queue) {
        return TestService::Answer{
            .body = Text::Format(
                R"({{"initializationParameters": {{"queueSize": {0}, "baseAPI": "GATEWAY", "remoteConfigTtlSeconds": 60}}}})",
                queue)};
    };
    service.On("GET /general/batchConfig?appId=game&version=3",
               {answer(3), answer(3), answer(4), {.body = "<html>"}});
    StartKit();
    Play(250);
    // 10 is in no answer and comes first. The second 3 is no change and sets nothing, and the page
    // of HTML leaves 4 in force.
    EXPECT_EQ(partners.events.queueSizes, (std::vector{10, 3, 4}));
}

TEST_F(SupportTest, AnalyticsLearnHowFastTheGameRuns) {
    StartKit();
    // Even frames run at 80 and odd ones at 40 a second. The average is that of the rates, (3600 *
    // 80 + 3599 * 40 + 20) / 7200 = 59.997, printed as 60.00; frames divided by time would give
    // 53.32. The report comes with the 7200th frame, whose 0.05 seconds are the minimum of 20.
    for (int i = 0; i < 7199; i++) Frame::Run(i % 2 ? 1 / 40.f : 1 / 80.f);
    EXPECT_EQ(PartnerLog::Count("analytics: devicePerformance"), 0);
    Frame::Run(0.05);
    EXPECT_EQ(PartnerLog::Count("analytics: devicePerformance averageFPS=60.00 minFPS=20.00 maxFPS=60.00"),
              1);
}
