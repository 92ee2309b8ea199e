/*
 * Checks the client against a local service: what each operation sends, and what it makes of the
 * answers. Calls are run through Note, which turns any ending into a string, so that an answer and
 * an error can be compared in the same way. Expect builds on that and also looks at the one
 * request that arrived. The other tests cover headers, packing, refusals before sending, timeouts
 * and cancelling. The last one needs no service and checks how errors become results.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "TestService.h"
#include "backend/client/ApiException.h"
#include "backend/client/ApiResult.h"
#include "backend/client/VessikClient.h"
#include "platform/app/Frame.h"
#include "platform/tasks/Waits.h"

using namespace VessikFramework;

namespace {

/// What comes of a call: the answer as a message again, or the error.
template <class Answer>
Task<> Note(Task<Answer> call, std::string& outcome) {
    // The task is taken by value, so it lives as long as this coroutine. The string is only
    // referred to and has to outlive the call.
    try {
        outcome = WriteMessage(co_await call);
    } catch (const ApiException<Status>& error) {
        // Handlers are tried in order, so this one must stay before the general one. The prefix
        // shows that the error body could be read as a Status; an error without it came through
        // the handler below.
        outcome = "refused: " + WriteMessage(error.Result) + error.what();
    } catch (const std::exception& error) {
        outcome = error.what();
    }
}

struct Client : testing::Test {
    // Every route answers with an empty message, which is why Expect can compare each outcome with
    // "{}".
    Client() { service.On("", {{}}); }

    // Starts the call, runs one frame and returns what Note wrote. An empty string would mean that
    // the call hadn't ended by then.
    template <class Answer>
    std::string OutcomeOf(Task<Answer> call) {
        std::string outcome;
        Note(std::move(call), outcome).Forget();
        Frame::Run(0.1);
        return outcome;
    }
    // Passes only if the call made exactly one request. A body left out means that none may be
    // sent, which is not the same as an empty message, "{}".
    template <class Answer>
    void Expect(Task<Answer> call, const std::string& route, const std::string& body = "") {
        const size_t before = service.Requests().size();
        EXPECT_EQ(OutcomeOf(std::move(call)), "{}");
        // Stops here if nothing arrived, since back() needs at least one request.
        ASSERT_EQ(service.Requests().size(), before + 1) << route;
        EXPECT_EQ(service.Requests().back().route, route);
        EXPECT_EQ(service.Requests().back().body, body) << route;
    }

    TestService service;
    VessikClient client{service.url, WebRequestHandler(5)};
};

TEST_F(Client, EachOperationHasItsRequest) {
    // The fraction of a second tells the two ways of writing a time apart: a query drops it, a
    // body keeps it.
    const Time time = DateTime(2024, 3, 5, 7, 8, 9) + TimeSpan::FromSeconds(0.75);
    // A slash and a space have to be escaped, or the identifier would become two parts of the
    // path.
    const std::string id = "a/b c", in = "a%2Fb%20c";
    const DeleteStorageObject object{.Collection = "save", .Key = "car"};
    const std::string objects = R"({"objects":[{"collection":"save","key":"car"}]})";

    Expect(client.DeleteAccountAsync(), "DELETE /v1/account");
    // Fields that aren't set stay out of the body, and enumerations are sent by name.
    Expect(client.AuthenticateDeviceAsync(
               {.Device = Device{.Id = "d", .Platform = DevicePlatform::PLATFORM_ANDROID}}),
           "POST /v1/account/authenticate/device", R"({"device":{"id":"d","platform":"PLATFORM_ANDROID"}})");
    // A field set to false is still sent; only an unset one is left out.
    Expect(client.AuthenticateGameCenterAsync({.Account = AccountGameCenter{.Salt = "s"}, .Create = false}),
           "POST /v1/account/authenticate/gamecenter", R"({"account":{"salt":"s"},"create":false})");
    Expect(client.AuthenticatePlayGamesAsync({.Account = AccountPlayGames{.Auth_code = "c"}}),
           "POST /v1/account/authenticate/playgames", R"({"account":{"auth_code":"c"}})");
    Expect(client.GetGuildMembershipAsync(), "GET /v1/account/guild-membership");
    Expect(client.LinkGameCenterAsync({.Player_id = "p"}), "POST /v1/account/link/gamecenter",
           R"({"player_id":"p"})");
    Expect(client.LinkPlayGamesAsync({.Auth_code = "c"}), "POST /v1/account/link/playgames",
           R"({"auth_code":"c"})");
    Expect(client.GetProfileAsync(), "GET /v1/account/profile");
    Expect(client.UpdateProfileAsync({}), "PUT /v1/account/profile", "{}");
    Expect(client.SessionRefreshAsync({.Token = "t"}), "POST /v1/account/session/refresh",
           R"({"token":"t"})");
    Expect(client.UnlinkGameCenterAsync({}), "POST /v1/account/unlink/gamecenter", "{}");
    Expect(client.UnlinkPlayGamesAsync({}), "POST /v1/account/unlink/playgames", "{}");

    // No guild at all gives no query, while an empty name gives an empty parameter. The two must
    // not be mixed up.
    Expect(client.GetGuildAsync({}), "GET /v1/guild");
    Expect(client.GetGuildAsync(""), "GET /v1/guild?guild_id=");
    Expect(client.GetGuildAsync(id), "GET /v1/guild?guild_id=" + in);
    Expect(client.CreateGuildAsync({.Name = "n", .Open = true}), "POST /v1/guilds",
           R"({"name":"n","open":true})");
    // This body has no type of its own: the JSON goes out as it was given.
    Expect(client.ListUserGuildApplicationsAsync(Json::Parse(R"({"any":[1]})")),
           "POST /v1/guilds/applications", R"({"any":[1]})");
    Expect(client.JoinGuildAsync({.Guild_id = "g"}), "POST /v1/guilds/join", R"({"guild_id":"g"})");
    Expect(client.KickGuildMembersAsync({.Guild_id = "g", .Member_user_ids = {{"u", "v"}}}),
           "POST /v1/guilds/kick", R"({"guild_id":"g","member_user_ids":["u","v"]})");
    Expect(client.LeaveGuildAsync({}), "POST /v1/guilds/leave", "{}");
    // A limit of 0 was set, so it is sent like any other number.
    Expect(client.ListGuildsAsync({.Limit = 0}), "POST /v1/guilds/list", R"({"limit":0})");
    Expect(client.UpdateGuildProfileAsync({.Open = false}), "PUT /v1/guilds/profile", R"({"open":false})");
    // The time is left unset here, so no query is added; the next call shows it with one.
    Expect(client.AcceptGuildApplicationAsync(id, "u", {}),
           "POST /v1/guilds/" + in + "/applications/u/accept");
    Expect(client.RejectGuildApplicationAsync("g", "u", time),
           "POST /v1/guilds/g/applications/u/reject?application.applied_at=2024-03-05T07%3A08%3A09");
    Expect(client.DeleteGuildAsync(id), "DELETE /v1/guilds/" + in);
    // An empty identifier leaves its place in the path empty, hence the two slashes.
    Expect(client.ListGuildApplicationsAsync("", {.Next_cursor = "c", .Limit = 1}),
           "POST /v1/guilds//applications", R"({"next_cursor":"c","limit":1})");
    Expect(client.ListGuildMembersAsync(id), "POST /v1/guilds/" + in + "/members");
    Expect(client.ChangeGuildRoleAsync("g", id, {.Role = GuildMemberRole::ADMIN}),
           "POST /v1/guilds/g/members/" + in + "/role", R"({"role":"ADMIN"})");
    Expect(client.TransferGuildOwnershipAsync("g", {.User_id = "u"}), "POST /v1/guilds/g/ownership/transfer",
           R"({"user_id":"u"})");

    // The fields go out in the order in which their type declares them. Designated initializers
    // have to keep that order too, so cursor and limit change places between this call and the
    // next.
    Expect(client.ListLeaderboardsAsync({.Cursor = "c", .Limit = 1}), "POST /v1/leaderboards/list",
           R"({"cursor":"c","limit":1})");
    Expect(client.ListLeaderboardRewardsAsync({.Limit = 1, .Cursor = "c"}), "POST /v1/leaderboards/rewards",
           R"({"limit":1,"cursor":"c"})");
    Expect(client.GetLeaderboardAsync(""), "GET /v1/leaderboards/");
    Expect(client.WriteLeaderboardRecordAsync("weekly", {.Score = "12", .Subscore = "7"}),
           "POST /v1/leaderboards/weekly", R"({"score":"12","subscore":"7"})");
    Expect(client.ListLeaderboardRecordsAroundOwnerAsync("l", {.Owner_id = "o"}),
           "POST /v1/leaderboards/l/around", R"({"owner_id":"o"})");
    // The outer braces set the list and the inner ones leave it empty, so it is sent as [] and not
    // left out.
    Expect(client.ListLeaderboardGuildsAsync("l", {.Guild_ids = {{}}}), "POST /v1/leaderboards/l/guilds",
           R"({"guild_ids":[]})");
    Expect(client.ListLeaderboardGuildsAroundAsync("l", {.Guild_id = "g"}),
           "POST /v1/leaderboards/l/guilds/around", R"({"guild_id":"g"})");
    Expect(client.DeleteLeaderboardRecordAsync("l"), "DELETE /v1/leaderboards/l/records");
    Expect(client.ListLeaderboardRecordsAsync("l", {}), "POST /v1/leaderboards/l/records", "{}");
    // In a body the same time keeps its fraction, .75, and ends in Z.
    Expect(client.ClaimLeaderboardRewardAsync("l", {.Period_end = time}),
           "POST /v1/leaderboards/l/rewards/claim", R"({"period_end":"2024-03-05T07:08:09.75Z"})");

    Expect(client.DeleteNotificationsAsync({.Ids = {{"n"}}}), "PUT /v1/notifications/delete",
           R"({"ids":["n"]})");
    Expect(client.GetNotificationsAsync({}), "POST /v1/notifications/get", "{}");
    Expect(client.ListNotificationsAsync({.Before = "b"}), "POST /v1/notifications/list",
           R"({"before":"b"})");
    // The payload is text that happens to hold JSON, so it goes out in quotes and not as an
    // object.
    Expect(client.CallRPCAsync(id, {.Payload = "{}"}), "POST /v1/rpc/" + in, R"({"payload":"{}"})");
    Expect(client.ReadStorageObjectsAsync({.Objects = {{object}}}), "POST /v1/storage", objects);
    Expect(
        client.WriteStorageObjectsAsync({.Objects = {{{.Key = "k", .Value = "{}", .Permission_read = 1}}}}),
        "PUT /v1/storage", R"({"objects":[{"key":"k","value":"{}","permission_read":1}]})");
    Expect(client.DeleteStorageObjectsAsync({.Objects = {{object}}}), "PUT /v1/storage/delete", objects);
    Expect(client.ListStorageObjectsAsync({.Collection = "save", .Limit = 100}), "POST /v1/storage/list",
           R"({"collection":"save","limit":100})");
    Expect(client.GetUsersAsync({.Ids = {{"u", "v"}}}), "POST /v1/users", R"({"ids":["u","v"]})");
}

TEST_F(Client, AnswersAreTakenOrRefused) {
    constexpr auto nothing = "Response was null which was not expected.\n\nStatus: ";
    // Only status 200 counts as an answer; 201 is refused even with a good session in its body. An
    // unknown field such as "new" is ignored. The outcomes are compared as parts, so some of them
    // are cut short.
    const struct {
        int status;
        std::string body, outcome;
    } cases[] = {
        {200, R"({"user_id":"u","new":{}})", R"({"user_id":"u"})"},
        {200, "", nothing + std::string("200\n")},
        {200, " null ", nothing + std::string("200\n")},
        {200, "<html>", "Could not deserialize the response body stream as VessikFramework.Session.\n"},
        {200, R"({"user_id":{}})", "Could not deserialize the response body stream as VessikFramework.Sess"},
        {201, R"({"user_id":"u"})", "refused: {}An unexpected error response.\n\nStatus: 201\nResponse: \n"},
        {204, "", nothing + std::string("204\n")},
        {302, "", nothing + std::string("302\n")},
        {404, R"({"code":5,"details":[{},{"reason":205}]})",
         R"({"code":5,"details":[{},{"reason":"GUILD_NAME_TAKEN"}]}An unexpected)"},
        {500, "<html>", "Could not deserialize the response body stream as VessikFramework.Status.\n"},
    };
    for (const auto& [status, body, outcome] : cases) {
        service.On("POST /v1/account/session/refresh",
                   {{.status = status, .body = body, .headers = "Location: /\r\n"}});
        EXPECT_THAT(OutcomeOf(client.SessionRefreshAsync({})), testing::HasSubstr(outcome)) << status << body;
    }
    // The service still gives the last answer of the table, status 500 with <html>. Read as a
    // string, the body is known when parsing fails and appears in the message; read as a stream,
    // it is missing there.
    client.ReadResponseAsString = true;
    EXPECT_EQ(OutcomeOf(client.SessionRefreshAsync({})),
              "Could not deserialize the response body string as VessikFramework.Status."
              "\n\nStatus: 500\nResponse: \n<html>");
}

TEST_F(Client, SendsTheTokenOnceAndPacksLargeBodies) {
    // Without a token no Authorization header may be sent at all.
    EXPECT_EQ(OutcomeOf(client.GetProfileAsync()), "{}");
    EXPECT_EQ(service.Requests().back().Header("Authorization"), "");
    client.AccessToken = "token";
    // The JSON around the payload takes 14 bytes, so payloads of 4081 and 4082 letters make bodies
    // of 4095 and 4096.
    constexpr size_t frame = std::string_view(R"({"payload":""})").size();
    for (const size_t size : {4095, 4096}) {
        const std::string payload(size - frame, 'a');
        // The service hands over the unpacked body, so the same comparison holds for both sizes.
        Expect(client.CallRPCAsync("r", {.Payload = payload}), "POST /v1/rpc/r",
               R"({"payload":")" + payload + "\"}");
        const TestService::Request request = service.Requests().back();
        // Packing starts at 4096 bytes exactly. Each value of a header is followed by a comma
        // here, so a header that was sent twice would show up as a longer text.
        EXPECT_EQ(request.Header("Content-Encoding"), size < 4096 ? "" : "gzip,");
        EXPECT_EQ(request.Header("Authorization"), "Bearer token,");
        EXPECT_EQ(request.Header("Content-Type"), "application/json,");
        EXPECT_EQ(request.Header("Accept"), "application/json,");
        EXPECT_EQ(request.Header("User-Agent"), "VessikFramework,");
    }
}

TEST_F(Client, RefusesToSendWhatWouldGoAstray) {
    const size_t before = service.Requests().size();
    // Dots aren't changed by escaping, and a path with ".." is shortened on its way: /v1/guilds/..
    // would mean /v1/. The same goes for ".", which would drop out and leave the address of
    // something else.
    EXPECT_EQ(OutcomeOf(client.DeleteGuildAsync("..")), "\"..\" can't be an identifier");
    EXPECT_EQ(OutcomeOf(client.ClaimLeaderboardRewardAsync(".", {})), "\".\" can't be an identifier");
    EXPECT_EQ(OutcomeOf(client.ListUserGuildApplicationsAsync({})), "There is no body to send");
    // All three were turned down before anything left the client.
    EXPECT_EQ(service.Requests().size(), before);
    // Plain http is taken for this machine only, as the local service shows. Another host needs
    // https, and another scheme is refused even for localhost.
    for (const char* address : {"", "http://example.com", "ftp://localhost"}) {
        const VessikClient open(address, WebRequestHandler(5));
        EXPECT_EQ(OutcomeOf(open.GetProfileAsync()), "The backend needs an https address") << address;
    }
}

TEST_F(Client, EndsWhenNobodyAnswersOrWaits) {
    service.On("GET /v1/account/profile", {{.isSilent = true}});
    // The temporary client lives until the end of the whole expression, so it is still there while
    // OutcomeOf runs the call.
    EXPECT_EQ(OutcomeOf(VessikClient(service.url, WebRequestHandler(1)).GetProfileAsync()), "TimedOut");
    EXPECT_EQ(OutcomeOf(VessikClient("http://127.0.0.1:1", WebRequestHandler(1)).GetProfileAsync()),
              "NoConnection");

    CancelSource source;
    // The route is still silent, so only the cancelling can end this call.
    const Task<User> call = client.GetProfileAsync(source.Token());
    EXPECT_TRUE(call.IsRunning());
    source.Cancel();
    // No frame is run in between: the call has to end within Cancel itself.
    EXPECT_FALSE(call.IsRunning());
}

TEST(ApiResult, TakesTheFirstDetailOnly) {
    // Wraps the details in a Status, as a refused call would carry them, and returns the reason
    // that is made of them.
    const auto reasonOf = [](List<ErrorInfo> details) {
        return VessikError::FromApi(ApiException("", {.status = 400}, Status{.Details = details}), "").Reason;
    };
    const ErrorInfo none, taken{ErrorReason::GUILD_NAME_TAKEN};
    EXPECT_EQ(reasonOf({}), ErrorReason::ERROR_REASON_UNSPECIFIED);
    // The first detail has no reason, and the second isn't looked at although it has one.
    EXPECT_EQ(reasonOf({{none, taken}}), ErrorReason::ERROR_REASON_UNSPECIFIED);
    EXPECT_EQ(reasonOf({{taken, none}}), ErrorReason::GUILD_NAME_TAKEN);

    const auto failed =
        ApiResult<int>::FromException(ApiException<>("internal", {.status = 500}), "Try again");
    EXPECT_FALSE(failed.IsSuccess());
    // The message is the text given for the player, not the one inside the exception.
    EXPECT_EQ(failed.Error->Message, "Try again");
    EXPECT_EQ(ApiResult<int>::Ok(5).Data, 5);
    EXPECT_TRUE(ApiResult<>::Ok().IsSuccess());
}

}  // namespace
