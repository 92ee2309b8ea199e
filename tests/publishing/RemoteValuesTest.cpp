/*
 * Checks how configuration values are fetched, cached and converted, and how the password among
 * them is kept. A TestService plays the server: Answer sets its replies, Requests counts the
 * calls, and fetched counts how often the kit announced values. The two conversion tests do
 * without it and write straight into baseConfigs. The others set the answers before StartKit or
 * RestartKit, since the kit asks when it starts, and some move the clock to let the cache grow
 * old.
 */
#include "KitTest.h"
#include "TestService.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "platform/storage/Credentials.h"
#include "platform/storage/Preferences.h"
#include "platform/storage/Settings.h"
#include "platform/text/Digest.h"
#include "publishing/RemoteValues.h"
#include "publishing/ombra/OmbraLocal.h"

// Rain is the second member but has the value 4, so reading "4" as a position would not find it.
ENUM(Tyre, Slick, Rain = 4)

class RemoteValuesTest : public KitTest {
protected:
    RemoteValuesTest() {
        // Points the kit at the test server, which has to happen before the kit starts.
        Settings::Read(R"({"service": {"configurationAddress": ")" + service.url + R"("}})", "test");
        PipwhistleAPI::OnRemoteConfigFetched.Add(this, &RemoteValuesTest::Fetched);
    }
    void Fetched() { fetched++; }
    void Answer(const std::vector<TestService::Answer>& answers) { service.On(route, answers); }
    size_t Requests() const { return service.Requests(route).size(); }

    static constexpr const char* route = "POST /config/parameters";
    // Holds a text, a number and the password. The variant B is not what the game sees: the group
    // is taken from the value of tyre, so it is 4.
    static constexpr const char* values =
        R"({"config": {"rwAdDurationTime": "120", "tyre": 4, "srPass": "secret"},
            "experiments": [{"experiment_key": "tyre", "experiment_variant": "B"}]})";
    TestService service;
    int fetched = 0;
};

TEST_F(KitTest, RemoteValuesBecomeWhatTheGameNeeds) {
    // Covers a leading space, capitals in a flag, and an enum given by name or by value.
    container.Find<PipwhistleRemoteConfigs>()->baseConfigs = {
        {"number", " 1.5"}, {"whole", "12"}, {"flag", "TRUE"},     {"name", "Rain"},
        {"place", "4"},     {"word", "x"},   {"day", "2024-03-05"}};
    EXPECT_TRUE(PipwhistleAPI::HasRemoteValue("word"));
    EXPECT_FALSE(PipwhistleAPI::HasRemoteValue("nothing"));
    EXPECT_EQ(PipwhistleAPI::GetRemoteValue("nothing"), "");
    EXPECT_EQ(PipwhistleAPI::CastRemoteValue("number", 0.f), 1.5f);
    EXPECT_EQ(PipwhistleAPI::CastRemoteValue("whole", 0), 12);
    EXPECT_EQ(PipwhistleAPI::CastRemoteValue("flag", false), true);
    EXPECT_EQ(PipwhistleAPI::CastRemoteValue("name", Tyre::Slick), Tyre::Rain);
    EXPECT_EQ(PipwhistleAPI::CastRemoteValue("place", Tyre::Slick), Tyre::Rain);
    // Text that is no number gives the fallback, and so does an absent value. Without a fallback
    // an absent value throws, as the last line shows.
    EXPECT_EQ(PipwhistleAPI::CastRemoteValue("word", 7), 7);
    EXPECT_EQ(PipwhistleAPI::CastRemoteValue("nothing", 90.f), 90);
    EXPECT_EQ(PipwhistleAPI::CastRemoteValue<DateTime>("day"), DateTime(2024, 3, 5));
    EXPECT_EQ(PipwhistleAPI::CastRemoteValue<char>("word"), 'x');
    EXPECT_EQ(PipwhistleAPI::CastRemoteValue("nothing", std::string("y")), "y");
    // A uint8_t is read as the number 12, not as the character 1.
    EXPECT_EQ(PipwhistleAPI::CastRemoteValue<uint8_t>("whole"), 12);
    EXPECT_THROW(PipwhistleAPI::CastRemoteValue<float>("nothing"), std::invalid_argument);
}

TEST_F(KitTest, AnExperimentNamesAnotherValue) {
    // A reference to the kit's own map, so assigning to it below changes what the API reads.
    auto& values = container.Find<PipwhistleRemoteConfigs>()->baseConfigs;
    // The tag has a place for each of two experiments, with U where there is none. What follows
    // the underscore counts: A_B in the first place gives B_U, A_C in the second gives U_C.
    const struct {
        PipwhistleAPI::Parameters values;
        const char* tag;
    } cases[] = {{{}, ""},
                 {{{"experiment_name", "a"}}, ""},  // of which there is no value
                 {{{"experiment_name", "a"}, {"a", "A_B"}}, "B_U"},
                 {{{"experiment_name_2", "a"}, {"a", "A_C"}}, "U_C"},
                 {{{"experiment_name", "a"}, {"a", ""}, {"experiment_name_2", "b"}, {"b", "B_D"}}, "U_D"}};
    for (const auto& example : cases) {
        values = example.values;
        EXPECT_EQ(PipwhistleAPI::TryGetExperimentSemantic(), example.tag);
        // HasExperiment looks at the first experiment and accepts an empty value: it is true in
        // the last case, but false where only experiment_name_2 is set.
        EXPECT_EQ(PipwhistleAPI::HasExperiment(), values.Find("a") && values.Find("experiment_name"));
    }
}

TEST_F(RemoteValuesTest, AreFetchedOnceInFourHours) {
    OmbraLocal::files.Set(OmbraLocal::remoteConfigTtl, "soon");  // which says nothing
    Answer({{.body = values}});
    StartKit();
    Play(3);
    // The unreadable lifetime has been removed, and the usual four hours hold.
    EXPECT_FALSE(OmbraLocal::files.Get(OmbraLocal::remoteConfigTtl));
    EXPECT_TRUE(PipwhistleAPI::IsInitialized());
    EXPECT_EQ(fetched, 1);
    EXPECT_EQ(PipwhistleAPI::CastRemoteValue("rwAdDurationTime", 90.f), 120);
    EXPECT_EQ(PipwhistleAPI::GetRemoteValue("tyre"), "4");
    EXPECT_TRUE(PipwhistleAPI::GetAllRemoteValues().Find("tyre"));
    EXPECT_FALSE(PipwhistleAPI::GetAllRemoteValues().Find("srPass"));
    EXPECT_EQ(PipwhistleAPI::TryGetExperimentSemantic(), "4_U");

    // The next starts, so many minutes later.
    for (const auto& [minutes, requests] : {std::pair(239, 1), {241, 2}}) {
        // Four hours are 240 minutes: at 239 the cache still serves and the total stays 1, at 241
        // a second request goes out.
        Clock::SetUtcNow(DateTime(2024, 3, 5).AddMinutes(minutes));
        RestartKit();
        EXPECT_EQ(PipwhistleAPI::GetRemoteValue("srPass"), "");
        Play(3);
        EXPECT_TRUE(DebugConsole::EnterPassword("Secret"));
        EXPECT_EQ(Requests(), requests) << minutes;
    }
    EXPECT_EQ(OmbraLocal::files.Get(OmbraLocal::remoteConfigCache, "").find("secret"), std::string::npos);
    // The password is kept as a digest; neither the cache nor the console's infos may contain its
    // text.
    EXPECT_EQ(Credentials::Get("srPassDigest"), Digest("secret"));
    for (const DebugConsole::Info& info : container.Find<DebugConsole>()->Infos())
        EXPECT_NE(info.value(), "secret");
}

TEST_F(RemoteValuesTest, AFailureIsToldOnceAndTriedAgain) {
    Answer({{.status = 503}, {.isCut = true}, {.status = 500}, {.body = values}});
    StartKit();
    Play(1);
    EXPECT_TRUE(PipwhistleAPI::IsInitialized());
    EXPECT_EQ(fetched, 0);
    // Counted with the second played above, there is one request by 2 seconds, a second by 3.5, a
    // third by 7.5 and a fourth by 15.5. The fourth succeeds, so ten more minutes bring no other.
    const std::pair<double, size_t> requestsAfter[] = {{1, 1}, {1.5, 2}, {4, 3}, {8, 4}, {600, 4}};
    for (const auto& [seconds, requests] : requestsAfter) {
        Play(seconds);
        EXPECT_EQ(Requests(), requests);
    }
    EXPECT_EQ(fetched, 0);  // what came late serves the next start
    EXPECT_EQ(PartnerLog::Count("ombra_remote_config_result"), 1);
    RestartKit();
    Play(1);
    EXPECT_EQ(fetched, 1);
    // Still 4, because the restart took the values from the cache.
    EXPECT_EQ(Requests(), 4);
}

TEST_F(RemoteValuesTest, OldValuesServeWhileThereAreNoNewOnes) {
    Answer({{.body = values}, {.status = 503}});
    StartKit();
    Play(3);
    // Four days later the cache is too old to spare the request, yet its values are announced
    // again when that request fails.
    Clock::SetUtcNow(DateTime(2024, 3, 9));
    RestartKit();
    Play(3);
    EXPECT_EQ(fetched, 2);
    EXPECT_EQ(PipwhistleAPI::GetRemoteValue("tyre"), "4");
}

TEST_F(RemoteValuesTest, WhoIsNoLongerInAnExperimentIsToldSo) {
    Answer({{.body = values}, {.status = 503}, {.body = R"({"config": {}, "experiments": []})"}});
    for (const auto& [day, group] : {std::pair(5, "4"), {6, "4"}, {7, ""}}) {  // the second without a network
        Clock::SetUtcNow(DateTime(2024, 3, day));
        RestartKit();
        // Brings back the group saved by the last start, so that day 7 has a real 4 to clear.
        Managers::SaveSystem::LoadCommonParameterAssets();
        // Ends before the first retry, which would use up the third answer on day 6.
        Play(1.5);
        EXPECT_EQ(container.Find<GenericParameter<std::string>>("abGroupName")->Value(), group) << day;
        Managers::SaveSystem::SaveCommonParameterAssets();
    }
}

TEST_F(RemoteValuesTest, AnAnswerThatIsCutOffDoesNotTellThePassword) {
    const std::string whole = R"({"config": {"tyre": "4", "srPass": "open\"sesame", "flag": "x"}})";
    // Cuts at each place from just before the password to one character short of the end, so the
    // bodies hold ever more of it and none is valid.
    for (size_t size = whole.find("open"); size < whole.size(); size++) {
        Answer({{.body = whole.substr(0, size)}});
        RestartKit();
        Play(1);
    }
    for (const char* twice :
         {R"({"srPass": "open", "srPass": "sesame"})", R"({"flag": "srPass", "srPass": "open"})"}) {
        // One brace too many makes these two invalid as well.
        Answer({{.body = twice + std::string("}")}});
        RestartKit();
        Play(1);
    }
    // Proves that the failures were reported; otherwise the zero below would mean nothing.
    EXPECT_GT(PartnerLog::Count("ombra_remote_config_failed"), 10);
    EXPECT_EQ(PartnerLog::Count("open") + PartnerLog::Count("sesame"), 0);
}

TEST_F(RemoteValuesTest, OnlyATextIsAPassword) {
    for (const char* word : {"null", "false", "7"}) {
        // Doubled braces stand for single ones, so null gives {"config": {"srPass": null}}.
        Answer({{.body = Text::Format(R"({{"config": {{"srPass": {0}}}}})", word)}});
        // Without this the next word would not be fetched, as the cache would still be fresh.
        OmbraLocal::files.Delete(OmbraLocal::remoteConfigCache);
        RestartKit();
        Play(1);
        EXPECT_FALSE(DebugConsole::EnterPassword(word));
        EXPECT_FALSE(DebugConsole::EnterPassword(""));
    }
    EXPECT_EQ(fetched, 3);
}

TEST_F(RemoteValuesTest, AnEmptyPasswordLocksAlsoWhatIsBuiltIn) {
    Answer({{.body = R"({"config": {"srPass": ""}})"}});
    StartKit();
    for (int start = 1; start <= 2; start++) {  // the second has it from the cache
        Play(1);
        auto& builtIn = container.Find<PipwhistleRemoteConfigs>()->baseConfigs;
        // A built-in password, which the empty one from the server has to overrule.
        builtIn["srPass"] = DebugConsole::TakePassword("sesame");
        EXPECT_FALSE(DebugConsole::EnterPassword("sesame")) << start;
        RestartKit();
    }
}

TEST_F(RemoteValuesTest, ThePasswordThatAnEarlierVersionKeptGoesAndStillOpens) {
    Answer({{.body = values}});
    StartKit();
    Play(1);
    // Rebuilds what an older save holds: the password as text and the digest of what was entered,
    // but not the password's own digest. The cache is still fresh, so no request brings a new one.
    Credentials::Delete("srPassDigest");
    Credentials::Set("srPass", "Sesame");
    Preferences::Set("EnteredPassword", Digest("Sesame"));
    RestartKit();
    Play(1);
    EXPECT_EQ(Credentials::Get("srPass"), "");
    EXPECT_TRUE(DebugConsole::KnowsPassword());
    EXPECT_TRUE(DebugConsole::EnterPassword("sesame"));
}

TEST_F(RemoteValuesTest, ALoginPageIsNoConfiguration) {
    for (const char* body : {"<html>Welcome to the Wi-Fi", "", "null", "[1]", "{}", R"({"config": 7})"}) {
        Answer({{.body = body}});
        RestartKit();
        // A 503 would be asked again within this time. An answer that is no configuration is not,
        // so six bodies make six requests.
        Play(60);
        EXPECT_TRUE(PipwhistleAPI::IsInitialized()) << body;
    }
    EXPECT_EQ(Requests(), 6u);  // none is asked twice in one start, and none is kept for the next
    EXPECT_EQ(fetched, 0);
}
