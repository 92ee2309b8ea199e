/*
 * Starts the whole game on damaged content or damaged saved data and checks that it neither
 * crashes nor hangs, and in many cases that its log names the damage. A test prepares files in a
 * temporary folder, then Play() runs the game in a child process, judges how it ended and returns
 * the log. Since each game has its own memory, one game can hand something to the next only
 * through the files. Tests that damage several things in turn mostly put the files back after each
 * game.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <functional>
#include <map>
#include <regex>

#include "Damager.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "platform/app/Frame.h"
#include "platform/injection/Container.h"
#include "platform/log/Log.h"
#include "platform/storage/Files.h"
#include "platform/storage/Preferences.h"
#include "platform/storage/PreferencesFile.h"
#include "program/Program.h"

namespace fs = std::filesystem;
namespace Hub = Managers::EventManager;

namespace {

/// Each game is a process of its own, so that one that crashes or hangs can be told.
class Damage : public testing::Test {
protected:
    Damage() { fs::create_directories(folder / "data"); }
    ~Damage() override { fs::remove_all(folder); }

    /// Plays a little, then asks whether all is as it should be. Answers what the game has logged.
    std::string Play(bool (*isFine)(), const std::string& damage = "no damage") {
        // The values serve as exit statuses and their order matters: everything above Refused is a
        // failure.
        enum Ending { Fine, Refused, Wrong };
        const std::string log = folder / "log";
        const pid_t process = fork();
        if (process == 0) {
            std::freopen(log.c_str(), "w", stderr);
            // Without a buffer, each message is in the file at once and survives a crash as well
            // as _exit(), which flushes nothing.
            std::setbuf(stderr, nullptr);
            // A game that hangs is ended by SIGALRM after 50 seconds and then counts as killed by
            // a signal.
            alarm(50);
            Ending ending = Wrong;
            try {
                Program game(options);
                game.Play(2);
                if (isFine()) ending = Fine;
            } catch (const std::exception& error) {
                std::fprintf(stderr, "%s\n", error.what());
                // A game may decline to run by throwing a std::exception, and its message is in
                // the log. Anything else that is thrown ends the process with a signal and is a
                // failure.
                ending = Refused;
            }
            // Leaves at once, without returning into GoogleTest. Otherwise the child would go on
            // with the tests and its fixture would delete the folder that the parent still uses.
            _exit(ending);
        }
        int status = 0;
        waitpid(process, &status, 0);
        const std::string text = Files::Read(log).value_or("");
        if (!WIFEXITED(status) || WEXITSTATUS(status) > Refused) {
            // The failure is not fatal, so the caller goes on and can restore its files. Only the
            // last 3000 characters of the log are shown.
            ADD_FAILURE() << damage << (WIFSIGNALED(status) ? ": killed by a signal\n" : ": went wrong\n")
                          << text.substr(text.size() - std::min<size_t>(text.size(), 3000));
        }
        return text;
    }

    /// Damages one file of a folder at a time, tells which, and makes it whole again.
    void DamageEach(const fs::path& files, const std::function<void(const std::string&)>& play) {
        std::vector<fs::path> all;
        for (const auto& entry : fs::recursive_directory_iterator(files)) {
            if (entry.is_regular_file()) all.push_back(entry.path());
        }
        // The order of a directory walk is unspecified. Sorted, the same seed picks the same file
        // each time, so the seed in a failure message is enough to repeat it.
        std::sort(all.begin(), all.end());
        for (const int seed : Damager::Seeds(5)) {
            Damager damager(seed);
            // One file is picked for each seed, so a run tries a sample and not the whole folder.
            const fs::path& file = damager.random.Pick(all);
            const std::string whole = *Files::Read(file);
            Files::Write(file, damager.Damage(whole));
            play(file.lexically_relative(files).native() + ", seed " + std::to_string(seed));
            Files::Write(file, whole);
        }
    }

    // Must stay above options, whose initializer uses it, as members are initialized in the order
    // of their declaration.
    const fs::path folder = fs::temp_directory_path() / "damage";
    Options options{.seed = 1, .data = folder / "data", .content = folder / "content"};
};

// Looks the parameter up at each call, so it is to be called inside a running game, as the
// functions given to Play() do.
GenericParameter<double>& Gold() { return *Container::Root().Find<GenericParameter<double>>("HardCurrency"); }

}  // namespace

TEST_F(Damage, ContentMayHoldAnything) {
    fs::copy("content", options.content, fs::copy_options::recursive);
    // The question is answered with true, so only a crash, a hang or an exception of a foreign
    // type fails here. The damage goes into the copy, never into the real content.
    DamageEach(options.content, [&](const std::string& damage) { Play([] { return true; }, damage); });
}

TEST_F(Damage, ContentThatMakesNoSenseIsToldOnceAndTheGameGoesOn) {
    // Each row changes one file by a regular expression. The pattern [^]+ takes in line breaks too
    // and so replaces the whole file, while $& in a replacement stands for the matched text, which
    // keeps a row and adds another after it.
    const struct {
        const char* file;
        const char* text;  // a regular expression
        const char* instead;
        const char* message;  // none: it does no harm
    } cases[] = {
        {"tables/LevelSettings_ECO_B.csv", "[^]+", "LevelID,IdleSpeed\n1,1e9",
         "csv:2: IdleSpeed: must be from 10 to 120"},
        {"tables/LevelSettings_ECO_B.csv", "[^]+", "LevelID,CarGearCount\n1,1e9",
         "csv:2: CarGearCount: must be from 1 to 20"},
        {"tables/LevelSettings_ECO_B.csv", "[^]+", "", "LevelSettings_ECO_B.csv: there are no rows"},
        {"tables/LevelData.csv", "[^]+", "", "LevelData.csv: there are no rows"},
        {"tables/ItemData.csv", "HatTab,Hat10[^\n]*\n", "", "the HatTab has no mythic thing of DubaiDeserts"},
        {"tables/EventRivalFunnelData.csv", "\\nDubaiDeserts[^\n]*", "",
         "EventRivalFunnelData.csv: EventTypes: there are no rows for DubaiDeserts"},
        {"tables/PerkEffectData.csv", "EndlessRushHour,1,0,TrafficDensity", "EndlessRushHour,1,0,GearRate",
         "nothing in the game reads it"},
        {"tables/PerkLevelData.csv", "15%> stamina back,Gear", "15%> stamina back,Overtake",
         "nothing in the game tells when"},
        {"tables/DungeonLevelData.csv", "50,DC_003[^\n]*\n", "$&51,DC_003,Variant1,200,A\n",
         "csv:52: LevelID: from here on levels have no picture"},
        {"tables/SevenDayPinPointData.csv", "ChestLegendary", "X2Timer", "RewardType1: X2Timer can't be won"},
        {"assets/UIAssets/UI-Assets/Idle/Investors.json", "\\[\"Cash\", \"IncomeBoost\"\\]", "[\"Cash\"]",
         "There is no investor IncomeBoost"},
        {"startup/Managers/Tutorials.json", "\"tutorials/EventsButton\",", "",
         "There is no lesson EventsButton"},
        {"assets/Generic/Environment/Map_v03.json", "\"position\": \\[[^,]+,[^,]+,[^,]+\\], \"roll\"",
         "\"position\": [0, 0, 0], \"roll\"", "The road Road has no length"},
        {"assets/Generic/Environment/Map_v03.json", "\"PathFollowSplineIndicator\"", "\"BoxCollider\"",
         "BuildRoad: A missing or destroyed SplinePath was used"},
        {"assets/Generic/Environment/Map_v03.json", "\"position\": \\[86, ", "\"position\": [1e9, ",
         "A spline goes on without its point that lies 1000000000 metres away"},
        {"driving/Car.json", "\"template\": \"driving/Wheel\", \"components\": \\[[^\\]]*\\]",
         "\"active\": true", "A missing or destroyed WheelRotator was used"},
        {"assets/L001/L001/PC_L001.json", ", \"model\": \"[^\"]*\"", "",
         "A missing or destroyed const Mesh was used"},
        {"assets/UIAssets/UI-Assets/Idle/Garage.json",
         "\"template\": \"ui/Button\",|,\\s*\\{ \"type\": \"QXButton\"[^}]*\\}", "",
         "A missing or destroyed Button was used"},
        {"assets/UIAssets/UI-Assets/Idle/CoPilots.json", "\"_inviteButton\": [^,]*,", "",
         "A missing or destroyed Button was used: _inviteButton"},
        {"assets/UIAssets/UI-Assets/Idle/Hints.json", "\"canvasGroup\": \"\\.\"",
         "\"canvasGroup\": \"Nobody\"",
         "OnFrame failed: A missing or destroyed CanvasGroup was used: canvasGroup"},
        {"GameSettings/EnvironmentSettings.json", "\"leftSide\": \"races/road/sides/Farmland\", ", "",
         "America: race needs a leftSide and a rightSide"},
        {"traffic/TrafficSlot.json", "\"components\"",
         "\"children\": [{ \"template\": \"traffic/TrafficSlot\" }], \"components\"",
         "the template traffic/TrafficSlot contains itself"},
        {"GameSettings/LevelDatabase.json", ", \"excelData\": \"[^\"]*\"", "",
         "LevelDatabase.json:1: excelData: there are no tables to read"},
        {"startup/SDKController/Backend.json", "backend/VessikSettings", "backend/Nothing",
         "settings: there is no asset"},
        {"scenery/RailPost.json", ",\\s*\"shapes\"[^]*(?=\\})", "", nullptr},
        {"traffic/NpcPickup.json", ", \"colours\": [^\\]]*\\]", "", nullptr},
        {"GameSettings/GameSettings.json", "\"trafficPatterns\": [^]*?\\n    \\]", "\"trafficPatterns\": []",
         "traffic needs a pattern"},
        {"assets/Assets.json", "Capacity\": [0-9]+", "Capacity\": 2147483647", nullptr},
    };
    fs::copy("content", options.content, fs::copy_options::recursive);
    for (const auto& [file, text, instead, message] : cases) {
        const std::string path = options.content + "/" + file, whole = *Files::Read(path);
        const std::string changed = std::regex_replace(whole, std::regex(text), instead);
        // Guards the table itself: once the content has changed so that a pattern matches nothing,
        // the game would run undamaged and the row would prove nothing.
        EXPECT_NE(changed, whole) << file;
        Files::Write(path, changed);
        const std::string log = Play([] { return Hub::GameStarted; }, file);
        // A row without a message looks for any "error:" instead, and the next check then demands
        // that there is none.
        const size_t told = log.find(message ? message : "error:");
        EXPECT_EQ(told != log.npos, message != nullptr) << log;
        // Looks for a second occurrence behind the first, as a message may appear only once. If
        // there was no first one, npos + 1 wraps round to 0 and the whole log is searched again.
        EXPECT_EQ(log.find(message ? message : "error:", told + 1), log.npos) << log;
        Files::Write(path, whole);
    }
}

TEST_F(Damage, AStepOfTuningWithoutItsItemIsToldAndCanBeTaken) {
    fs::copy("content", options.content, fs::copy_options::recursive);
    const std::string table = options.content + "/tables/TuningData.csv", whole = *Files::Read(table);
    // Puts 99 in place of the 2 behind the captured start of the row, an item that the car doesn't
    // have.
    const std::string other =
        std::regex_replace(whole, std::regex("(L001,Variant1,1,[^,]*,[^,]*,T),2,"), "$1,99,");
    // Empties a field in another row. An empty number is read as 0, hence the "no item 0" expected
    // below.
    Files::Write(table, std::regex_replace(other, std::regex("(L001,Variant1,6,.*,T,2),1,"), "$1,,"));
    const std::string log = Play([] {
        auto& cars = *Container::Root().Find<Interfaces::ICarModificationProvider>();
        // Takes one step after another until none is available. If a damaged step could not be
        // taken, it would be offered again and again until the alarm ends the game.
        while (TuningItem* step = cars.GetFirstAvailableTuningItem(*cars.GetCurrentLevelData())) {
            Hub::ApplyTuning(step);
            Frame::RunFor(2);
        }
        return true;
    });
    EXPECT_NE(log.find("TuningData.csv:4: SingleModifyItemID: the car has no item 0"), log.npos) << log;
    EXPECT_NE(log.find("TuningData.csv:5: ItemIDToUnlock1: the car has no item 99"), log.npos) << log;
}

TEST_F(Damage, ARaceWhoseSceneIsIncompleteEndsOnTheRoad) {
    fs::copy("content", options.content, fs::copy_options::recursive);
    const fs::path scene = options.content + "/scenes/8 RaceMechanics";
    // The damage adds up: first only the road's file is gone, then the whole folder of the scene.
    // Nothing is restored in between.
    for (const fs::path& part : {scene / "Road.json", scene}) {
        fs::remove_all(part);
        const std::string log = Play([] {
            Container::Root().Find<GenericParameter<RaceMode>>("RaceMode")->SetValue(RaceMode::Rivalry);
            Hub::BuildRace();
            Frame::RunFor(20);
            // After 20 seconds the player must be back on the Idle screen with the game running,
            // instead of waiting for a race that can't be built.
            return Hub::GameStarted && Hub::RecentMainScreen == ScreenType::Idle;
        });
        EXPECT_NE(log.find("BuildForRaceMechanics: the scene of the race has no"), log.npos) << log;
    }
}

TEST_F(Damage, ProgressIsNeverLostWithoutAWord) {
    // Only saved data is damaged here, so the content can be used where it is, without a copy.
    options.content = "content";
    Play([] {
        Gold().SetValue(1234);
        Managers::SaveSystem::SaveCommonParameterAssets();
        return true;
    });
    // Either the 1234 is still there or at least one error was logged. Only a loss without any
    // message is wrong.
    const auto isKeptOrTold = [] { return Gold().Value() == 1234 || Log::ErrorCount() > 0; };
    // The undamaged save is checked first, so that later failures can be put down to the damage.
    Play(isKeptOrTold);
    DamageEach(options.data, [&](const std::string& damage) { Play(isKeptOrTold, damage); });
}

TEST_F(Damage, SavedValuesMayBeAnything) {
    options.content = "content";
    Play([] { return true; });
    // Static, so that the row function below can fill it without capturing anything.
    static std::map<std::string, std::string> saved;
    const auto onRow = [](std::string_view key, const std::string* value) {
        if (value) saved[std::string(key)] = *value;
    };
    PreferencesFile().Open(options.data + "/preferences", onRow);
    const std::vector<std::pair<std::string, std::string>> rows(saved.begin(), saved.end());
    // Ends the test here if nothing was saved, since there would be no row to pick from.
    ASSERT_FALSE(rows.empty());
    for (const int seed : Damager::Seeds(5)) {
        Damager damager(seed);
        const auto& [key, value] = damager.random.Pick(rows);
        const std::string damaged = damager.Damage(value);
        // The parent opens the preferences only to change them and closes them before Play(), so
        // the game reads the damaged value from the folder on its own.
        Preferences::Open(options.data);
        Preferences::Set(key, damaged);
        Preferences::Close();
        Play([] { return true; }, key + "=" + damaged + ", seed " + std::to_string(seed));
        Preferences::Open(options.data);
        // Writes back all rows and not just the damaged one, because the game may have saved other
        // values meanwhile. Keys that it has added are left in place.
        for (const auto& [key, value] : rows) Preferences::Set(key, value);
        Preferences::Close();
    }
}
