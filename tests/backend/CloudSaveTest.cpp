/*
 * Plays the real game against a local service that stands for both the remote configuration and
 * the backend. The address has to reach the game through its environment before it starts.
 * Configure decides whether the cloud save is on, and Asked then tells what the backend was sent.
 */
#include <gmock/gmock.h>

#include <regex>

#include "GameTest.h"
#include "TestService.h"
#include "core/save/SaveSystem.h"

namespace {

/// All our services, of which the game hears before it starts.
struct Services {
    Services() {
        service.On("", {{}});
        service.On("POST /v1/account/authenticate/playgames",
                   {{.body = R"({"access_token":"a","refresh_token":"r","user_id":"u"})"}});
        // The search minds the case, so both values are replaced while the name BaseUrl stays.
        const std::string settings =
            R"({ "service": { "configurationAddress": "URL" }, "backend": { "BaseUrl": "URL" } })";
        setenv("GAME_SETTINGS", std::regex_replace(settings, std::regex("URL"), service.url).c_str(), 1);
    }
    /// What the remote configuration says.
    void Configure(const std::string& values) {
        service.On("POST /config/parameters",
                   {{.body = R"({"state":1,"message":"","experiments":[],"config":)" + values + "}"}});
    }
    /// What came to the backend.
    std::vector<std::string> Asked() {
        std::vector<std::string> routes;
        for (const TestService::Request& request : service.Requests()) {
            // The configuration comes from the same service and has to be left out.
            if (request.route.find("/v1/") != std::string::npos) routes.push_back(request.route);
        }
        return routes;
    }
    TestService service;
};

// Bases are built in this order, so the environment is set before GameTest is built, and the
// service goes away after it.
struct CloudSave : Services, GameTest {};

TEST_F(CloudSave, SendsNothingUnlessItIsAskedFor) {
    Configure(R"({"chestTierAb":"A"})");
    PlayToTheRoad();
    Play(300);
    // Shows that the configuration was fetched, so the silence below is the game's answer to it.
    EXPECT_THAT(service.Requests("POST /config/parameters"), testing::SizeIs(testing::Ge(1)));
    EXPECT_THAT(Asked(), testing::IsEmpty());
}

TEST_F(CloudSave, FollowsWhatTheGameSaves) {
    // The parameter is itself a string that holds JSON, hence the escaped quotes.
    Configure(R"({"experiment_name":"cloud","cloud":"{\"vessik_settings\":{\"cloud_save_settings\":)"
              R"({\"enabled\":true,\"flush_interval\":5}}}"})");
    PlayToTheRoad();
    Play(10);
    Managers::SaveSystem::SaveCommonParameterAssets();
    // Gives the flush time to go out before the requests are read.
    Play(10);
    const std::vector<std::string> asked = Asked();
    ASSERT_GE(asked.size(), 3u);
    EXPECT_EQ(asked[0], "POST /v1/account/authenticate/playgames");
    EXPECT_EQ(asked[1], "POST /v1/storage/list");
    EXPECT_EQ(asked[2], "PUT /v1/storage");
    EXPECT_THAT(service.Bodies("PUT /v1/storage").back(), testing::HasSubstr("sessionCount"));
}

}  // namespace
