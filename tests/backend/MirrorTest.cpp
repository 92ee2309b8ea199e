/*
 * Tests the queue between the game's saves and the cloud. Saves and deletes are announced through
 * SaveSystem, the mirror keeps the latest change of each key, and a flush sends them in batches.
 * The fixture binds the mirror and starts it, but flushing stays locked until a test calls
 * AllowFlush. Most tests then change the service's answers and check two things: which keys are
 * still pending, and how many requests that took.
 */
#include "BackendTest.h"
#include "backend/game/VessikSaveMirror.h"
#include "core/save/SaveSystem.h"
#include "platform/objects/World.h"

using Managers::SaveSystem;

namespace {

constexpr auto writes = "PUT /v1/storage", deletes = "PUT /v1/storage/delete",
               lists = "POST /v1/storage/list";

struct Mirror : BackendTest {
    Mirror() {
        // With a token in place a flush writes at once; tests about signing in clear it or have it
        // rejected.
        client.AccessToken = "token";
        // At most 60 objects in a call, and 120 seconds between flushes.
        mirror.Configure(60, 120);
        mirror.Bind(client, auth);
        mirror.StartMirroring();
    }

    static void Save(const std::string& key, const std::string& value = "{}") {
        SaveSystem::NotifyMirroredSave(key, value);
    }
    // Three digits keep one key from being the start of another: key17 would also be found in
    // key170.
    static std::string KeyOf(int number) { return Text::Format("key{0:D3}", number); }
    static void SaveMany(int count) {
        for (int i = 0; i < count; i++) Save(KeyOf(i));
    }
    // Three seconds leave room for all the calls of a flush, including a sign-in.
    void Flush() {
        mirror.RequestFlush();
        Frame::RunFor(3, 0.1);
    }
    /// How many objects each call had.
    std::vector<size_t> SizesOf(const char* route) {
        std::vector<size_t> sizes;
        for (const std::string& body : service.Bodies(route))
            sizes.push_back(Json::Parse(body).Find("objects")->Items().size());
        return sizes;
    }

    VessikAuth auth{client, partners.signIn};
    VessikSaveMirror& mirror = SceneObject::New("Backend").AddComponent<VessikSaveMirror>();
};

TEST_F(Mirror, SendsTheLatestChangeOfEachKey) {
    mirror.AllowFlush();
    // The delete of "a" replaces its save, while the save of "b" replaces its delete. So two
    // writes and one delete are left. An empty value, as for "c", is still a write.
    Save("a", "1");
    SaveSystem::NotifyMirroredDelete("a");
    SaveSystem::NotifyMirroredDelete("b");
    Save("b", R"({"x":"é"})");
    Save("c", "");
    EXPECT_EQ(mirror.PendingCount(), 3);
    EXPECT_EQ(mirror.PendingDeleteCount(), 1);
    // Bytes are counted, not letters: é takes two in UTF-8, which makes 10 for "b", and "c" adds
    // none.
    EXPECT_EQ(mirror.PendingWriteBytes(), 10u);
    const auto snapshot = mirror.GetPendingSnapshot();
    // "b" comes first with its 10 bytes, though "a" was changed before it.
    EXPECT_EQ(snapshot[0].Key, "b");
    EXPECT_EQ(snapshot[0].Bytes, 10u);
    EXPECT_TRUE(snapshot[1].IsDelete);

    Flush();
    EXPECT_THAT(service.Bodies(deletes),
                testing::ElementsAre(R"({"objects":[{"collection":"save","key":"a"}]})"));
    EXPECT_THAT(
        service.Bodies(writes),
        testing::ElementsAre(
            R"({"objects":[{"collection":"save","key":"b","value":"{\"x\":\"é\"}",)"
            R"("permission_read":1,"permission_write":1},)"
            R"({"collection":"save","key":"c","value":"","permission_read":1,"permission_write":1}]})"));
    EXPECT_EQ(mirror.PendingCount(), 0);
    EXPECT_EQ(mirror.Stats.LastFlushResult, "ok");
    EXPECT_EQ(mirror.Stats.WriteBytes, 10);

    Flush();
    // The second flush had nothing to send and made no call.
    EXPECT_EQ(service.Requests().size(), 2u);
}

TEST_F(Mirror, SendsWhatChangedOnTheWayWithTheNextFlush) {
    mirror.AllowFlush();
    Save("a", "1");
    Save("b", "1");
    mirror.RequestFlush();
    // Both keys are saved again while their first write is under way. "a" has a new value and must
    // stay pending; "b" has the same one and counts as sent.
    Save("a", "2");
    Save("b", "1");
    Frame::RunFor(1, 0.1);
    EXPECT_EQ(SizesOf(writes), std::vector<size_t>{2});
    Flush();
    // The second flush carries "a" alone.
    EXPECT_EQ(SizesOf(writes), (std::vector<size_t>{2, 1}));
    EXPECT_THAT(service.Bodies(writes).back(), testing::HasSubstr(R"("value":"2")"));
    EXPECT_EQ(mirror.PendingCount(), 0);
}

TEST_F(Mirror, WaitsForItsTimeUnlessMuchIsPendingOrThePlayerLeaves) {
    SaveMany(130);
    World::Pause(true);
    // More than twice the interval passes, but nothing is sent before AllowFlush.
    Frame::RunFor(300, 0.5);
    EXPECT_EQ(service.Requests().size(), 0u);

    mirror.AllowFlush();
    Frame::RunFor(2, 0.1);
    // 130 objects make calls of 60, 60 and 10, and all of them count as one flush.
    EXPECT_EQ(SizesOf(writes), (std::vector<size_t>{60, 60, 10}));
    EXPECT_EQ(mirror.Stats.FlushCount, 1);

    SaveMany(200);
    // This key is already among the 200, so it changes a value and not the count.
    Save(KeyOf(7), "new");
    Frame::RunFor(1, 0.1);
    EXPECT_EQ(mirror.PendingCount(), 200);
    // 200 pending keys still wait for the interval; the 201st makes the mirror send early.
    Save("one more");
    Frame::RunFor(1, 0.1);
    EXPECT_EQ(mirror.PendingCount(), 0);

    Save("a");
    // A single change waits for the interval of 120 seconds: still pending after 115, gone after
    // 125.
    Frame::RunFor(115, 0.5);
    EXPECT_EQ(mirror.PendingCount(), 1);
    Frame::RunFor(10, 0.5);
    EXPECT_EQ(mirror.PendingCount(), 0);

    Save("b");
    // The player may not come back, so losing the focus sends what is left without waiting.
    World::Focus(false);
    Frame::Run(0.1);
    EXPECT_EQ(mirror.PendingCount(), 0);

    mirror.SetEnabled(false);
    Save("c");
    EXPECT_EQ(mirror.PendingCount(), 0);
}

TEST_F(Mirror, ARejectedTokenLeadsToOneNewSignIn) {
    mirror.AllowFlush();
    Credentials::Set("vessik.framework.refresh_token", "t");
    // Only the first write is rejected; the answer after it stays for the rest.
    service.On(writes, {{.status = 401}, {}});
    Save("a");
    Flush();
    // The flush signs in again but doesn't repeat the write, so the change has to stay pending
    // until the next one.
    EXPECT_EQ(Asked(), "storage refresh");
    EXPECT_EQ(mirror.Stats.LastFlushResult, "write_failed");
    EXPECT_EQ(mirror.PendingCount(), 1);
    Flush();
    EXPECT_EQ(Asked(), "storage");
    EXPECT_EQ(service.Requests().back().Header("Authorization"), "Bearer refreshed-access,");
    EXPECT_EQ(mirror.PendingCount(), 0);
}

TEST_F(Mirror, SignsInByItselfAndKeepsAllWhileItCannot) {
    mirror.AllowFlush();
    client.AccessToken.clear();
    Credentials::Set("vessik.framework.refresh_token", "t");
    service.On("POST /v1/account/session/refresh", {{.status = 500}, {.body = Session("back")}});
    Save("a");
    Flush();
    EXPECT_EQ(mirror.Stats.LastFlushResult, "auth_not_ready");
    EXPECT_EQ(log.Count("Flush skipped (auth not ready); pending=1"), 1);
    Flush();
    // Covers both flushes: a failed sign-in, then one that works and the write after it.
    EXPECT_EQ(Asked(), "refresh refresh storage");
    EXPECT_EQ(mirror.PendingCount(), 0);
}

TEST_F(Mirror, KeepsAllWhileThereIsNoBackend) {
    auto& idle = SceneObject::New("Idle").AddComponent<VessikSaveMirror>();
    EXPECT_EQ(idle.SecondsUntilNextFlush(), 0);
    idle.StartMirroring();
    idle.AllowFlush();
    Save("a");
    // Without a client the flush ends at once, so its result can be read without running a frame.
    idle.RequestFlush();
    EXPECT_EQ(idle.Stats.LastFlushResult, "auth_not_ready");
    EXPECT_EQ(idle.PendingCount(), 1);
}

TEST_F(Mirror, ARefusedKeyDoesNotBlockTheOthers) {
    mirror.AllowFlush();
    const auto refuse = [](std::vector<std::string> keys, int status) {
        // Copies the keys and the status, since the service calls this long after refuse has
        // returned. One refused key is enough to fail the whole call.
        return [=](const TestService::Request& request) {
            for (const std::string& key : keys) {
                if (request.body.find('"' + key + '"') != std::string::npos)
                    return TestService::Answer{.status = status};
            }
            return TestService::Answer();
        };
    };
    service.Decide(writes, refuse({KeyOf(17), KeyOf(99)}, 413));
    service.Decide(deletes, refuse({"gone"}, 400));
    SaveMany(130);
    SaveSystem::NotifyMirroredDelete("gone");
    for (int i = 0; i < 2; i++) Flush();
    // The two keys and the delete are left; everything that shared a call with them got through.
    EXPECT_EQ(mirror.PendingCount(), 3);
    // Logged once in each of the two flushes.
    EXPECT_EQ(log.Count("The backend refuses the key key017; it stays pending."), 2);
    // Trying each of the 130 objects alone would take far more calls than this.
    EXPECT_LT(service.Requests().size(), 45u);

    const size_t before = service.Requests().size();
    Save("new");
    Flush();
    EXPECT_EQ(mirror.PendingCount(), 3);
    // The new key gets through although three refused ones are pending, and the whole flush costs
    // three calls.
    EXPECT_EQ(service.Requests().size(), before + 3);

    service.On(writes, {{}});
    Flush();
    EXPECT_EQ(mirror.PendingCount(), 1);

    service.On(writes, {{.status = 400}});
    // Now every write is refused. The mirror has to give up early and not try 190 keys one by one;
    // the 191st pending change is the delete.
    SaveMany(190);
    const size_t beforeAll = service.Requests().size();
    Flush();
    EXPECT_EQ(mirror.PendingCount(), 191);
    EXPECT_LT(service.Requests().size(), beforeAll + 20);
}

TEST_F(Mirror, AnObjectThatTheBackendFailsOnDoesNotBlockTheOthers) {
    mirror.AllowFlush();
    for (const int status : {403, 409, 500}) {
        // Stored again for each status, so that any new sign-in takes the route counted below.
        Credentials::Set("vessik.framework.refresh_token", "t");
        service.Decide(writes, [=](const TestService::Request& request) {
            return TestService::Answer{.status =
                                           request.body.find(KeyOf(17)) != std::string::npos ? status : 200};
        });
        SaveMany(150);
        for (int i = 0; i < 3; i++) Flush();
        EXPECT_EQ(mirror.PendingCount(), 1) << status;
        // Three more flushes with the same bad object must not bring another sign-in, or each
        // flush would cost one for nothing.
        const size_t signIns = service.Requests("POST /v1/account/session/refresh").size();
        for (int i = 0; i < 3; i++) Flush();
        EXPECT_EQ(service.Requests("POST /v1/account/session/refresh").size(), signIns) << status;

        // Replaces the rule above, and the empty queue lets the next status start afresh.
        service.On(writes, {{}});
        Flush();
        EXPECT_EQ(mirror.PendingCount(), 0) << status;
    }
}

TEST_F(Mirror, ABusyBackendIsAskedOnceEachTime) {
    mirror.AllowFlush();
    service.On(writes, {{.status = 503}});
    SaveMany(150);
    for (int i = 0; i < 5; i++) Flush();
    // Five calls of 60, one for each flush: after a 503 the batch is neither split nor followed by
    // the next one. The round brackets matter, as braces would make a list of 5 and 60.
    EXPECT_EQ(SizesOf(writes), std::vector<size_t>(5, 60));
    service.On(writes, {{}});
    Flush();
    // The 150 objects go out as 60, 60 and 30, three calls on top of the five.
    EXPECT_EQ(SizesOf(writes).size(), 8u);
    EXPECT_EQ(mirror.PendingCount(), 0);
}

TEST_F(Mirror, MeasuresWhatTheCloudHas) {
    const auto list = [&] {
        mirror.HydrateCollectionAsync().Forget();
        Frame::RunFor(30, 0.1);
    };
    // Of the three objects one has no key and isn't counted, and one has no value and adds no
    // bytes. That leaves 2 objects and 2 bytes a page.
    const std::string page =
        R"({"objects":[{"key":"a","value":"é"},{"key":""},{"key":"b"}],"next_cursor":"{0}"})";
    const auto pageTo = [&](std::string_view cursor) {
        std::string text = page;
        // Puts the cursor in place of the three characters {0}. An empty cursor marks the last
        // page.
        return text.replace(text.find("{0}"), 3, cursor);
    };
    service.On(lists, {{.body = pageTo("c1")}, {.body = pageTo("")}});
    list();
    EXPECT_THAT(service.Bodies(lists),
                testing::ElementsAre(R"({"collection":"save","limit":100})",
                                     R"({"collection":"save","limit":100,"next_cursor":"c1"})"));
    EXPECT_EQ(mirror.Stats.ObjectsListed, 4);
    EXPECT_EQ(mirror.Stats.ReadBytes, 4);

    std::vector<TestService::Answer> endless;
    // Every page names a further one, so only the mirror's own limit of 200 pages ends the
    // listing. The two calls from before are still in the count.
    for (int i = 0; i < 300; i++) endless.push_back({.body = pageTo(std::to_string(i))});
    service.On(lists, endless);
    list();
    EXPECT_EQ(mirror.Stats.ListRpcCount, 2 + 200);
    EXPECT_EQ(mirror.Stats.HydrateCount, 2);

    client.AccessToken.clear();
    list();
    // Without a token nothing is listed, so the count stays.
    EXPECT_EQ(mirror.Stats.ListRpcCount, 2 + 200);
}

}  // namespace
