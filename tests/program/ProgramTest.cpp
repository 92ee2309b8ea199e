/*
 * Checks what surrounds the play: stored preferences, content files and scenes, parameters given
 * at the start, the report, a card that waits for an answer, and the command line. All tests but
 * the last work on the running program of GameTest. The last needs no game, as it calls the parser
 * alone.
 */
#include <set>

#include "GameTest.h"
#include "core/parameters/GenericParameter.h"
#include "platform/assets/Scenes.h"
#include "platform/data/Json.h"
#include "platform/injection/Container.h"
#include "platform/storage/Files.h"
#include "platform/storage/Preferences.h"

namespace {

TEST_F(GameTest, WhatThePlayerHasSurvivesTheProgram) {
    Preferences::Set("coins", 12);
    Restart();
    EXPECT_EQ(Preferences::GetInt("coins"), 12);
}

TEST_F(GameTest, AllContentIsWellFormed) {
    for (const std::string& key : Assets::List()) {
        const std::optional<Json> content = Assets::ReadFile(key + ".json");
        // Just a JSON file with a type has to load as an asset; other keys pass.
        const bool isAsset = content && content->Find("type");
        EXPECT_TRUE(!isAsset || Assets::Load(key)) << key;
    }
    PlayToTheRoad();  // until then scenes come and go
    std::set<std::string> scenes;
    // The search starts behind the 7 characters of "scenes/", so "scenes/Hall/Door" gives
    // "scenes/Hall". A key without a second slash is taken whole, and the set drops repetitions.
    for (const std::string& key : Assets::List("scenes")) scenes.insert(key.substr(0, key.find('/', 7)));
    for (const std::string& scene : scenes) {
        const auto load = Scenes::Load(scene, Scenes::Mode::Added, true);
        Play(0.05);
        // An ASSERT, because the next line dereferences the scene.
        ASSERT_TRUE(load->GetScene()) << scene;
        World::RemoveScene(*load->GetScene());
    }
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(GameTest, DevelopersSetWhatIsKeptByCarToo) {
    // The old program ends before another one opens the same folder.
    End();
    game = std::make_unique<Program>(
        Options{.seed = 1, .date = date, .data = folder, .parameters = {{"SoftCurrency", "1000"}}});
    PlayToTheRoad();
    Play(0.1);
    EXPECT_EQ(Container::Root().Find<GenericParameter<double>>("SoftCurrency")->Value(), 1000);
}

TEST_F(GameTest, AReportGoesWhereALinkLeads) {
    // A relative target counts from the folder of the link, so what is written through it lands in
    // "report" beside it.
    std::filesystem::create_symlink("report", folder + "/stdout");  // as /dev/stdout is one
    EXPECT_TRUE(game->Report(folder + "/stdout"));
    // Writing a new file and renaming it over the old one would leave a plain file here instead of
    // the link.
    EXPECT_TRUE(std::filesystem::is_symlink(folder + "/stdout"));
    EXPECT_TRUE(Json::Parse(Files::Read(folder + "/report").value_or("{}")).Find("frames"));
}

TEST_F(GameTest, TestCardsAskThePlayer) {
    // No button has this index, so a card that was not answered shows as -1.
    int answer = -1;
    const auto ask = [](int& answer) -> Task<> {
        TestCardScreen screen;
        answer = co_await screen.Ask({.text = "Buy 100 gold?", .buttons = {"Buy", "Cancel"}});
    };
    ask(answer).Forget();
    Play(0.1);
    EXPECT_TRUE(Taps::Press("TestCard(Clone)/Card/Buttons/Button(Clone)"));
    Play(0.1);
    EXPECT_EQ(answer, 1);
    EXPECT_EQ(World::FindObject("TestCard(Clone)"), nullptr);
}

TEST(Options, RefuseWhatTheyDoNotKnow) {
    const auto parse = [](std::vector<const char*> words, int& exitCode) {
        // The first word of a command line is the program's name, which the parser expects there.
        words.insert(words.begin(), "game");
        return Options::Parse(static_cast<int>(words.size()), const_cast<char**>(words.data()), exitCode);
    };
    int exitCode = 0;
    const auto options = parse({"--headless", "2.5", "--seed", "7", "--set", "Gear=2"}, exitCode);
    ASSERT_TRUE(options);
    EXPECT_EQ(options->headless, 2.5);
    EXPECT_EQ(options->seed, 7u);
    EXPECT_EQ(options->parameters, (std::vector<std::pair<std::string, std::string>>{{"Gear", "2"}}));
    // In this order: a value is missing, is no number, belongs to an unknown option, is negative,
    // or lacks its equals sign.
    for (const std::vector<const char*>& words : std::vector<std::vector<const char*>>{
             {"--headless"}, {"--headless", "soon"}, {"--fast", "1"}, {"--seed", "-1"}, {"--set", "Gear"}}) {
        EXPECT_FALSE(parse(words, exitCode)) << words[0];
        EXPECT_EQ(exitCode, 2);
    }
    // Help yields no options either, but is no error. The loop above has left 2 in exitCode, so
    // the parser must set the 0 itself.
    EXPECT_FALSE(parse({"--help"}, exitCode));
    EXPECT_EQ(exitCode, 0);
}

}  // namespace
