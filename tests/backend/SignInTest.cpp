/*
 * Boots VessikAuth against a scripted service and a scripted platform sign-in, and checks who the
 * player is afterwards. A test seeds Preferences and Credentials, sets the service's answers and
 * the platform's choice, and then runs a boot to its end. The outcome is read from Asked(), which
 * names the requests in their order, and from the stored token and provider. Asked() is expected
 * to hold just what came since it was last read, so a test that boots twice must read it after
 * each boot. The last test needs no service and checks the log text made of exceptions.
 */
#include "BackendTest.h"
#include "backend/client/ApiException.h"
#include "backend/game/VessikLogger.h"
#include "backend/records/Status.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"

using namespace VessikFramework;

namespace {

constexpr auto tokenKey = "vessik.framework.refresh_token";
constexpr auto deviceKey = "vessik.framework.device_id";
constexpr auto providerKey = "vessik.framework.auth_provider";
constexpr auto linkedKey = "vessik.framework.social_linked";

// Boot() runs the asynchronous boot to its end inside an ordinary function: Note() awaits the task
// and stores its result, while the frames that let it go on are run here. It may be called
// repeatedly on one VessikAuth, which is a retry within the same run of the game.
struct SignIn : BackendTest {
    // The task is taken by value, so it lives as long as this coroutine does. The result is a
    // reference and must outlive the wait. It stays empty until the boot has finished.
    static Task<> Note(Task<bool> boot, std::optional<bool>& result) { result = co_await boot; }
    static bool Boot(VessikAuth& auth) {
        std::optional<bool> result;
        Note(auth.BootAsync(), result).Forget();
        Frame::RunFor(30, 0.1);
        // Throws if the boot hasn't finished by now, so a boot that hangs fails the test and isn't
        // mistaken for one that returned false.
        return result.value();
    }
};

// A stored token makes the boot begin with a refresh. A 200 ends it there, except for a guest who
// isn't linked: he is offered playgames too, hence "refresh playgames". After 401 or 404 the
// platform is asked, and if the player declines he gets a device session, yet his provider stays
// "playgames".
TEST_F(SignIn, EachPlayerComesInByHisWay) {
    VessikLogger::Enabled = true;
    const struct {
        const char *what, *provider, *device, *token;
        bool isLinked;
        int refresh;
        const char *choice, *asked, *newProvider;
    } cases[] = {
        {"new", "", "", "", false, 200, TestSignIn::accept, "playgames", "playgames"},
        {"new, declines", "", "", "", false, 200, TestSignIn::decline, "device", "device"},
        {"new, can't", "", "", "", false, 200, TestSignIn::fail, "device", "device"},
        {"guest who never came in", "", "d", "", false, 200, TestSignIn::accept, "device playgames",
         "device"},
        {"guest", "device", "d", "t", false, 200, TestSignIn::accept, "refresh playgames", "device"},
        {"linked guest", "device", "d", "t", true, 200, TestSignIn::accept, "refresh", "device"},
        {"user", "playgames", "", "t", false, 200, TestSignIn::accept, "refresh", "playgames"},
        {"forgotten user", "playgames", "", "t", false, 401, TestSignIn::accept, "refresh playgames",
         "playgames"},
        {"forgotten user, declines", "playgames", "", "t", false, 404, TestSignIn::decline, "refresh device",
         "playgames"},
    };
    for (const auto& player : cases) {
        // Preferences start empty for each row. The token is kept in Credentials, so it is
        // overwritten below, even with an empty text, lest the row before leave its own.
        Preferences::DeleteAll();
        Preferences::Set(providerKey, player.provider);
        // Set only when the row has one, so that a new player has no id at all and not an empty
        // one.
        if (*player.device) Preferences::Set(deviceKey, player.device);
        if (player.isLinked) Preferences::Set(linkedKey, 1);
        Credentials::Set(tokenKey, player.token);
        service.On("POST /v1/account/session/refresh",
                   {{.status = player.refresh, .body = player.refresh == 200 ? Session("old") : "{}"}});
        // Hides the fixture's partners, so that each row has its own and no choice is carried
        // over.
        TestPartners partners;
        partners.cards.Choose(player.choice);
        VessikAuth auth(client, partners.signIn);
        EXPECT_TRUE(Boot(auth)) << player.what;
        EXPECT_TRUE(auth.IsReady());
        EXPECT_EQ(auth.LastFailure, "");
        EXPECT_EQ(Asked(), player.asked) << player.what;
        EXPECT_EQ(VessikAuth::Provider(), player.newProvider) << player.what;

        // Whatever way he came in by, the player must now hold a refresh token: once the access is
        // invalidated, a refresh alone brings him back.
        service.On("POST /v1/account/session/refresh", {{.body = Session("again")}});
        auth.InvalidateAccess();
        EXPECT_TRUE(Boot(auth));
        EXPECT_EQ(Asked(), "refresh") << player.what;
    }
    // The device id must not get into the log. The last row seeds none, so this looks for the one
    // stored since.
    EXPECT_EQ(log.Count(Preferences::GetText(deviceKey)), 0);
}

// Tells trouble on the way from a refusal. Server errors, redirects, a foreign page, a cut or a
// silent connection leave the token alone and the boot fails. A 400, a 403, an answer without a
// session or an access token with a line break in it ends the session, and the player is signed in
// anew.
TEST_F(SignIn, OnlyTheBackendEndsASession) {
    VessikAuth auth(client, partners.signIn);
    // The token is stored again each time, since a rejection in the round before has replaced it
    // with the guest's.
    const auto boot = [&](const TestService::Answer& answer) {
        Credentials::Set(tokenKey, "t");
        service.On("POST /v1/account/session/refresh", {answer});
        const bool isSignedIn = Boot(auth);
        EXPECT_EQ(auth.IsReady(), isSignedIn);
        return isSignedIn;
    };
    Preferences::Set(providerKey, "playgames");
    Preferences::Set(linkedKey, 1);
    for (const TestService::Answer& trouble :
         std::initializer_list<TestService::Answer>{{.status = 500},
                                                    {.status = 302},
                                                    {.body = "<html>Welcome to our Wi-Fi"},
                                                    {.isCut = true},
                                                    {.isSilent = true}}) {
        EXPECT_FALSE(boot(trouble));
        EXPECT_EQ(Asked(), "refresh") << trouble.status << trouble.body;
        // The token is still there, so a later boot can take up the same session.
        EXPECT_EQ(Credentials::Get(tokenKey), "t");
        EXPECT_THAT(auth.LastFailure, testing::StartsWith("kind="));
    }
    for (const TestService::Answer& rejection : std::initializer_list<TestService::Answer>{
             {.status = 400}, {.status = 403}, {}, {.body = R"({"access_token":"a\r\nEvil: 1"})"}}) {
        partners.cards.Choose(TestSignIn::decline);
        EXPECT_TRUE(boot(rejection));
        EXPECT_EQ(Asked(), "refresh device") << rejection.status;
        EXPECT_EQ(Credentials::Get(tokenKey), "guest-refresh");
    }
}

TEST_F(SignIn, APlayerWithAnAccountDoesNotBecomeAGuestBecauseOfAPassingTrouble) {
    Preferences::Set(providerKey, "playgames");
    Credentials::Set(tokenKey, "t");
    service.On("POST /v1/account/session/refresh", {{.status = 401}});
    // The answers are given in turn: the first boot meets the 500, the second gets the session.
    service.On("POST /v1/account/authenticate/playgames", {{.status = 500}, {.body = Session("mine")}});
    VessikAuth auth(client, partners.signIn);
    EXPECT_FALSE(Boot(auth));
    EXPECT_EQ(Asked(), "refresh playgames");
    EXPECT_TRUE(Boot(auth));
    // There is no refresh this time: the token refused with 401 was dropped in the first boot,
    // though that boot failed.
    EXPECT_EQ(Asked(), "playgames");
    EXPECT_EQ(auth.UserId, "mine");
}

TEST_F(SignIn, ParallelCallsShareOneRun) {
    Credentials::Set(tokenKey, "t");
    VessikAuth auth(client, partners.signIn);
    std::optional<bool> first, second;
    Note(auth.BootAsync(), first).Forget();
    // Called before any frame has run, so the first boot is still under way and the second call
    // must join it. Two separate runs would show as "refresh refresh".
    Note(auth.BootAsync(), second).Forget();
    Frame::Run(0.1);
    EXPECT_EQ(first, true);
    EXPECT_EQ(second, true);
    EXPECT_EQ(Asked(), "refresh");
    EXPECT_EQ(service.Requests().front().body, R"({"token":"t"})");
}

TEST_F(SignIn, PlayersDoNotShareTheTestPlayersAccount) {
    // With the platform sign-in closed the boot goes straight to a device account and doesn't ask
    // for playgames.
    partners.signIn.isClosed = true;
    VessikAuth auth(client, partners.signIn);
    EXPECT_TRUE(Boot(auth));
    EXPECT_EQ(Asked(), "device");
}

/// Is slow to answer the first question, and the second.
struct SleepySignIn : TestSignIn {
    using TestSignIn::TestSignIn;
    // Seconds of real time for each of the two steps. They are read when a step begins, so a test
    // may change them between boots. Both steps succeed in the end, whatever the cards say.
    double signInTime = 0, codeTime = 0;
    Task<SignInStatus> SignIn() override {
        co_await RealSeconds(signInTime);
        co_return SignInStatus::Success;
    }
    Task<std::string> GetServerCode() override {
        co_await RealSeconds(codeTime);
        co_return serverCode;
    }
};

TEST_F(SignIn, NobodyWaitsForTheDeviceForEver) {
    SleepySignIn sleepy(partners.cards);
    sleepy.signInTime = 25;
    VessikAuth auth(client, sleepy);
    EXPECT_TRUE(Boot(auth));
    EXPECT_EQ(Asked(), "device");
    EXPECT_EQ(log.Count("Social step timed out."), 1);
    // A timeout is written to the log but not sent as an event, unlike the refusal in
    // TellsWhatWentWrong.
    EXPECT_TRUE(events.empty());
}

TEST_F(SignIn, WhoTakesTimeToChooseHisAccountGetsIt) {
    SleepySignIn sleepy(partners.cards);
    sleepy.signInTime = 61;
    VessikAuth auth(client, sleepy);
    // Begun before the clock jumps, so that the jump falls into the sign-in. Of its 61 seconds one
    // is left afterwards, and Boot() below joins this same run. A limit that counted the 60
    // seconds of the pause would have made him a guest.
    const Task<bool> boot = auth.BootAsync();
    Clock::Advance(60);  // the device's window pauses the game
    EXPECT_TRUE(Boot(auth));
    EXPECT_EQ(Asked(), "playgames");
}

TEST_F(SignIn, APlayerWithAnAccountDoesNotBecomeAGuestBecauseHisDeviceIsSlow) {
    Preferences::Set(providerKey, "playgames");
    SleepySignIn sleepy(partners.cards);
    // Makes first the server code slow and then the sign-in itself. Either way no request is sent,
    // and the next boot on the same object succeeds.
    for (double* time : {&sleepy.codeTime, &sleepy.signInTime}) {
        *time = 25;
        VessikAuth auth(client, sleepy);
        EXPECT_FALSE(Boot(auth));
        EXPECT_EQ(Asked(), "");
        *time = 0;
        EXPECT_TRUE(Boot(auth));
        EXPECT_EQ(Asked(), "playgames");
        // Otherwise the next round would begin with a refresh and never come to the slow step.
        Credentials::Delete(tokenKey);
    }
    partners.cards.Choose(TestSignIn::fail);
    VessikAuth failing(client, partners.signIn);
    EXPECT_FALSE(Boot(failing));
    EXPECT_EQ(VessikAuth::Provider(), "playgames");
}

// Each new VessikAuth stands for a start of the game. The first failure leaves him out, the
// following ones let him in as a guest, and his provider stays "playgames" throughout.
TEST_F(SignIn, WhoseDeviceFailsAtEachStartComesInAsAGuestFromTheSecondOn) {
    Preferences::Set(providerKey, "playgames");
    for (const auto& [choice, isIn, asked] : {std::tuple(TestSignIn::fail, false, ""),
                                              {TestSignIn::fail, true, "device"},
                                              {TestSignIn::fail, true, "device"},
                                              {TestSignIn::accept, true, "playgames"}}) {
        TestPartners partners;
        partners.cards.Choose(choice);
        VessikAuth auth(client, partners.signIn);
        EXPECT_EQ(Boot(auth), isIn);
        EXPECT_EQ(Asked(), asked);
        EXPECT_EQ(VessikAuth::Provider(), "playgames");
        // A guest session given for want of the device isn't stored. That is why the next start
        // asks the platform again, and finds his account once it answers.
        EXPECT_EQ(Credentials::Get(tokenKey).empty(), choice == TestSignIn::fail);
    }
    Credentials::Delete(tokenKey);

    // In one run he is asked again.
    partners.cards.Choose(TestSignIn::fail);
    VessikAuth auth(client, partners.signIn);
    // False once more, though earlier starts had failed: the accepted one has ended that series.
    // The retry below then succeeds within the same run.
    EXPECT_FALSE(Boot(auth));
    partners.cards.Choose(TestSignIn::accept);
    EXPECT_TRUE(Boot(auth));
    EXPECT_EQ(Asked(), "playgames");
}

// LastFailure tells of the last step that failed: here the device's 403 and not the 500 of
// playgames before it. The second boot replaces it.
TEST_F(SignIn, TellsWhatWentWrong) {
    service.On("POST /v1/account/authenticate/playgames", {{.status = 500}});
    service.On("POST /v1/account/authenticate/device",
               {{.status = 403, .body = R"({"details":[{"reason":300}]})"}, {}});
    VessikAuth auth(client, partners.signIn);
    EXPECT_FALSE(Boot(auth));
    EXPECT_THAT(auth.LastFailure,
                testing::StartsWith("kind=http type=ApiException status=403 reason=USER_BANNED"));
    EXPECT_THAT(events, testing::ElementsAre("vessik_social_auth False"));
    EXPECT_FALSE(Boot(auth));
    EXPECT_EQ(auth.LastFailure, "empty session");
}

TEST(VessikLogger, TellsErrorsInFields) {
    const auto format = [](const auto& error) {
        return VessikLogger::Format(std::make_exception_ptr(error));
    };
    // The message is 300 letters long, so it is cut to 256 and marked with dots. The first detail
    // carries no reason and is passed over; of the other two only the first is told.
    const Status status{.Code = 16,
                        .Message = std::string(300, 'm'),
                        .Details = {{{}, {ErrorReason::GUILD_FULL}, {ErrorReason::USER_BANNED}}}};
    EXPECT_EQ(format(ApiException("Refused", {.status = 401}, status)),
              "kind=http type=ApiException status=401 code=16 statusMsg=" + std::string(256, 'm') +
                  "... reason=GUILD_FULL msg=Refused\n\nStatus: 401\nResponse: \n");
    // A reason that has no name in the enum is written as its number.
    const Status newer{.Details = {{{static_cast<ErrorReason>(302)}}}};
    EXPECT_THAT(format(ApiException("Refused", {.status = 403}, newer)), testing::HasSubstr(" reason=302 "));
    EXPECT_EQ(format(RequestError("NoConnection")), "kind=network type=RequestError msg=NoConnection");
    EXPECT_EQ(format(std::runtime_error("é")), "kind=other type=runtime_error msg=é");
    EXPECT_EQ(format(Cancelled()), "kind=timeout type=Cancelled");
    EXPECT_EQ(VessikLogger::Format(nullptr), "kind=other msg=null");
    try {
        try {
            throw RequestError("inner");
        } catch (...) {
            // Must be thrown inside the handler, for that is where the inner exception is picked
            // up. The kind then comes from the inner error and the message from the outer one. The
            // name of the combined type depends on the standard library, so only the beginning and
            // the end of the text are compared.
            std::throw_with_nested(std::runtime_error("outer"));
        }
    } catch (...) {
        EXPECT_THAT(VessikLogger::Format(std::current_exception()),
                    testing::StartsWith("kind=network type="));
        EXPECT_THAT(VessikLogger::Format(std::current_exception()),
                    testing::EndsWith("/RequestError msg=outer"));
    }
}

}  // namespace
