/*
 * Starts the whole backend as the game would and watches it from outside: through the log, the
 * requests that reach the local service, the events and the debug console. The fixture plays the
 * hub, handing out the remote configuration and keeping the debug entries that get registered.
 * Start builds and boots a backend, and each test then runs frames to let it work. The last test
 * needs no service and checks how the settings asset is loaded.
 */
#include <map>

#include "BackendTest.h"
#include "ContentTest.h"
#include "backend/game/VessikBootstrap.h"
#include "backend/game/VessikDebug.h"
#include "backend/game/VessikSaveMirror.h"
#include "backend/game/VessikSettings.h"
#include "core/hub/PipwhistleRecords.h"
#include "core/hub/VessikStaminaLeaderboard.h"
#include "core/save/SaveSystem.h"
#include "platform/injection/Container.h"
#include "platform/objects/World.h"
#include "platform/storage/Settings.h"

namespace {

constexpr auto enabled = R"({"vessik_settings":{"cloud_save_settings":{"enabled":true,"batch_size":2}}})";

// The console entries are kept in maps of the fixture, so a test can still call them after the
// backend has been destroyed.
struct Boot : BackendTest {
    Boot() {
        partners.Bind(Container::Root());
        PipwhistleAPI::TryGetExperiments.Add(this, &Boot::GetExperiments);
        PipwhistleAPI::AddDebugInfo.Add(this, &Boot::AddDebugInfo);
        PipwhistleAPI::AddDebugMethod.Add(this, &Boot::AddDebugMethod);
        // A stored refresh token makes the sign-in take the session/refresh route, which is why
        // the tests expect "refresh" first.
        Credentials::Set("vessik.framework.refresh_token", "t");
        Preferences::Set("vessik.framework.social_linked", 1);
        Preferences::Set("vessik.framework.auth_provider", "device");
    }

    // The experiment has to be in place before Boot, because the hub's question is answered from
    // that field. The settings and the mirror are likewise set before Initialize. The component
    // belongs to its scene object, so the returned reference is good only until that object is
    // destroyed.
    VessikBootstrap& Start(const std::string& experiment, std::function<bool()> precondition) {
        experiments = {.Primary = PipwhistleAPI::Experiments::Experiment{"cloud", experiment}};
        const auto settings = std::make_shared<VessikSettings>();
        settings->BaseUrl = service.url;
        SceneObject& object = SceneObject::New("Backend");
        auto& backend = object.AddComponent<VessikBootstrap>();
        backend.settings = settings;
        backend.saveMirror = &object.AddComponent<VessikSaveMirror>();
        backend.Initialize();
        backend.Boot(std::move(precondition));
        return backend;
    }

    PipwhistleAPI::Experiments GetExperiments() { return experiments; }
    void AddDebugInfo(const std::string& key, const std::function<std::string()>& value, const std::string&) {
        values[key] = value;
    }
    void AddDebugMethod(const std::string& name, const std::function<void()>& action, const std::string&) {
        actions[name] = action;
    }

    PipwhistleAPI::Experiments experiments;
    std::map<std::string, std::function<std::string()>> values;
    std::map<std::string, std::function<void()>> actions;
};

TEST_F(Boot, StaysIdleUnlessTheRemoteConfigurationWantsIt) {
    // Each text must be logged once, and each case must also end with the one line that says the
    // backend is disabled. In the cases without "enabled", as in the one with only a batch size,
    // that line is the only message.
    const struct {
        const char *experiment, *said;
    } cases[] = {
        {"", "Disabled (settings/RC)."},
        {"B", "Failed to parse vessik_settings JSON: "},
        {"{}", "vessik_settings JSON missing cloud_save_settings."},
        {"[]", "Failed to parse vessik_settings JSON: "},
        {R"({"vessik_settings":{"cloud_save_settings":{"batch_size":5}}})", "Disabled (settings/RC)."},
        {R"({"vessik_settings":{"cloud_save_settings":{"enabled":"perhaps"}}})", "Failed to parse vessik"},
        {R"({"vessik_settings":{"cloud_save_settings":true}})", "Failed to parse vessik_settings JSON: "},
        {R"({"vessik_settings":{"cloud_save_settings":null}})", "Failed to parse vessik_settings JSON: "},
    };
    for (const auto& [experiment, said] : cases) {
        log.lines.clear();
        const VessikBootstrap& backend = Start(experiment, [] { return true; });
        Frame::RunFor(2, 0.1);
        // A save made now must leave nothing pending, as an idle backend doesn't collect changes.
        Managers::SaveSystem::NotifyMirroredSave("a", "1");
        EXPECT_EQ(log.Count(said), 1) << experiment;
        EXPECT_EQ(log.Count("Disabled (settings/RC)."), 1) << experiment;
        EXPECT_EQ(backend.saveMirror->PendingCount(), 0);
    }
    // Here the configuration is right but the precondition never holds. Nothing may happen for 119
    // seconds, and the timeout must be logged once by second 121.
    Start(enabled, [] { return false; });
    Frame::RunFor(119, 0.1);
    EXPECT_EQ(log.Count("Vessik boot timed out."), 0);
    Frame::RunFor(2, 0.1);
    EXPECT_EQ(log.Count("Vessik boot timed out."), 1);
    // Counts the requests of all the cases above as well, since they share the service.
    EXPECT_EQ(service.Requests().size(), 0u);
    EXPECT_TRUE(events.empty() && values.empty());
}

TEST_F(Boot, AnExperimentAboutSomethingElseLeavesTheCloudSaveOn) {
    // The order matters: "B" alone disables the backend, as the test above shows, but after a
    // valid configuration it must not. The log isn't cleared between the two, so the count covers
    // both.
    for (const char* experiment : {enabled, "B"}) {
        World::DestroyNow(&Start(experiment, [] { return true; }).Object());
        EXPECT_EQ(log.Count("Disabled (settings/RC)."), 0) << experiment;
    }
}

TEST_F(Boot, SignsInListsAndSendsInThisOrder) {
    bool isKitReady = false;
    VessikBootstrap& backend = Start(enabled, [&] { return isKitReady; });
    Frame::RunFor(5, 0.1);
    // Not even the sign-in may go out while the precondition fails.
    EXPECT_EQ(service.Requests().size(), 0u);
    isKitReady = true;
    Frame::Run(0.1);
    EXPECT_EQ(values["VessikReady"](), "False");
    // Saved before the sign-in is through, so the changes have to wait in the queue and go out
    // after it.
    for (const char* key : {"a", "b", "c"}) Managers::SaveSystem::NotifyMirroredSave(key, "1");
    EXPECT_EQ(values["VessikPending"](), "3");
    Frame::RunFor(2, 0.1);
    // With a batch size of 2 the three keys need two writes, 2 + 1, hence "storage" twice.
    EXPECT_EQ(Asked(), "refresh list storage storage");
    EXPECT_THAT(events, testing::ElementsAre("vessik_auth True"));
    EXPECT_EQ(log.Count("[Vessik] Ready."), 1);
    EXPECT_EQ(values["VessikReady"](), "True");
    EXPECT_EQ(values["VessikUserId"](), "refreshed");

    // Asked returns only what is new, so each action is checked for its own single request.
    for (const auto& [action, asks] :
         {std::pair("Vessik Force Hydrate", "list"), {"Vessik Retry Auth", "refresh"}}) {
        actions[action]();
        Frame::RunFor(1, 0.1);
        EXPECT_EQ(Asked(), asks);
    }

    EXPECT_EQ(values["VessikBaseUrl"](), service.url);
    // Empties the map, so that a second Register would show up if it added the entries again. They
    // are put back afterwards for the checks below.
    const auto entries = std::exchange(values, {});
    VessikDebug::Register();
    EXPECT_TRUE(values.empty());  // the console has them already
    values = entries;

    World::DestroyNow(&backend.Object());
    // The entries outlive the backend and have to answer without it, with these values in place of
    // the real ones.
    const std::pair<const char*, const char*> left[] = {
        {"VessikReady", "False"}, {"VessikUserId", ""}, {"VessikPending", "0"}, {"VessikLogs", "True"}};
    for (const auto& [key, value] : left) EXPECT_EQ(values[key](), value);
    for (const char* action : {"Vessik Force Flush", "Vessik Retry Auth"}) actions[action]();
    EXPECT_EQ(log.Count("Debug reauth skipped; auth not initialized."), 1);
}

TEST_F(Boot, AFailedSignInIsTriedAgainWithTheNextFlush) {
    // The answers are given in turn and the last one stays, so the first sign-in fails and the
    // later ones succeed.
    service.On("POST /v1/account/session/refresh", {{.status = 500}, {.body = Session("back")}});
    Start(enabled, [] { return true; });
    Frame::Run(0.1);
    Managers::SaveSystem::NotifyMirroredSave("a", "1");
    Frame::RunFor(3, 0.1);
    // The second refresh comes from the flush, which needs a session before it can write. No
    // "list" appears, as the failed sign-in ended the boot before that step.
    EXPECT_EQ(Asked(), "refresh refresh storage");
    EXPECT_EQ(log.Count("Auth failed (kind=http type=ApiException status=500"), 1);
    // One event only: the sign-in that the flush makes adds none, though it succeeds.
    EXPECT_THAT(events, testing::ElementsAre("vessik_auth False"));
}

TEST_F(Boot, QuickStaminaUpgradesAreOneRecord) {
    VessikStaminaLeaderboard::Report(12, 4);  // nobody is there yet
    Start(enabled, [] { return true; });
    VessikStaminaLeaderboard::Report(12, 5);
    Frame::RunFor(2, 0.1);
    // The reports come two seconds apart, closer together than the wait before a write.
    for (const int level : {6, 7}) {
        VessikStaminaLeaderboard::Report(12, level);
        Frame::RunFor(2, 0.1);
    }
    // Drops what was asked so far, so that only the time from here on is looked at.
    Asked();
    Frame::RunFor(2, 0.1);
    // Four seconds after the last report there is still no write; it has to come within the next
    // two, with level 7.
    EXPECT_EQ(Asked(), "");
    Frame::RunFor(2, 0.1);
    EXPECT_EQ(Asked(), "weekly_stamina_test");
    EXPECT_EQ(service.Requests().back().body, R"({"score":"12","subscore":"7"})");
    EXPECT_EQ(log.Count("Stamina leaderboard write ok: score=12 subscore=7"), 1);
}

TEST_F(ContentTest, AnInstallationHasItsOwnBackendAddress) {
    // Has to be read before the asset is loaded, since the address is put in during loading.
    Settings::Read(R"({ "backend": { "BaseUrl": "https://backend.example" } })", "test");
    Write("Backend.json", R"({ "type": "VessikSettings", "Timeout": 0, "Logs": false })");
    const LogCapture log;
    const auto settings = Assets::Load<VessikSettings>("Backend");
    EXPECT_EQ(settings->BaseUrl, "https://backend.example");
    // A timeout of 0 is below the minimum of 1 and is replaced by 30, with a line in the log.
    EXPECT_EQ(settings->Timeout, 30);
    EXPECT_FALSE(settings->Logs);
    EXPECT_EQ(log.Count("Timeout must be at least 1 second"), 1);
}

}  // namespace
