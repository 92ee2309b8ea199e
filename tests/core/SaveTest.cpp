/*
 * Exercises saving, loading and deleting of parameters and whole objects through SaveSystem, and
 * the text form and events of the parameters themselves. Values live in two places: in parameter
 * objects that Install binds into the root container, and as text in Preferences, with SaveSystem
 * carrying them between the two. Both are shared by the whole process, so a test has to fill or
 * open Preferences before it calls Install, which already reads the common parameters. Level
 * parameters stay at their defaults until a level and car are loaded. Two tests use a child
 * process that is killed, so that only what reached the folder can be read back.
 */
#include "core/save/SaveSystem.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "Damager.h"
#include "core/parameters/GenericParameter.h"
#include "core/parameters/ParameterInstaller.h"
#include "core/vocabulary/Driving.h"
#include "core/vocabulary/Levels.h"
#include "platform/data/Fields.h"
#include "platform/injection/Container.h"
#include "platform/log/Log.h"
#include "platform/storage/Preferences.h"

using Managers::SaveSystem;
using QuillmereSDK::ParameterSystem::ParameterAsset;
using QuillmereSDK::ParameterSystem::ParameterInstaller;

namespace {

// The car's name ends the key of a level parameter: SoftCurrency for level 5 and this car is kept
// as SoftCurrency5L003_Variant1.
constexpr const char* car = "L003_Variant1";
constexpr const char* otherCar = "L004_Variant1";

struct Garage {
    std::string name;
    std::vector<int> cars;
    FIELDS(name, cars)
    SAVED_AS("Garage")
};

// Throws with the name in the message, so a mistyped parameter fails its test with a readable
// reason rather than through a null pointer.
template <class T>
T& Find(std::string_view name) {
    T* parameter = Container::Root().Find<T>(name);
    if (!parameter) throw std::runtime_error("There is no parameter " + std::string(name));
    return *parameter;
}
// The lookup goes by type as well as name, so the caller has to give the parameter's own value
// type, such as double for HardCurrency and float for Speed.
template <class T>
GenericParameter<T>& Get(std::string_view name) {
    return Find<GenericParameter<T>>(name);
}

// The installer is static and is built once, but each call binds again. Saved common values are
// picked up here, so later changes made directly to Preferences need a new call or a load.
void Install() {
    static ParameterInstaller parameters;
    parameters.InstallBindings(Container::Root());
}

/// Notes what the cloud save hears.
struct Announcements {
    Announcements() {
        SaveSystem::OnMirroredSave.Add(this, &Announcements::OnSave);
        SaveSystem::OnMirroredDelete.Add(this, &Announcements::OnDelete);
    }
    // Both handlers append to one string, so a single comparison checks keys, values and order
    // together. Saving 5 as Count and then deleting it gives "Count=5 -Count ".
    void OnSave(const std::string& key, const std::string& value) { heard += key + "=" + value + " "; }
    void OnDelete(const std::string& key) { heard += "-" + key + " "; }
    std::string heard;
};

}  // namespace

TEST(Save, EverythingSurvivesAKilledGame) {
    const std::string folder = std::filesystem::temp_directory_path() / "save-test";
    // HardCurrency is added to, not set, below: with 0.1 left over from an earlier run the result
    // would be 0.2.
    std::filesystem::remove_all(folder);
    std::filesystem::create_directory(folder);
    const auto play = [&] {
        Preferences::Open(folder);
        Install();
        // Level parameters are saved under the loaded level and car, so this load has to come
        // before SaveLevelParameterAssets.
        SaveSystem::LoadLevelParameterAssets(5, car);
        Get<double>("HardCurrency").Add(0.1);
        Get<int>("CurrentLevelID").SetValue(5);
        Get<LevelMode>("LevelMode").SetValue(LevelMode::CustomerGarage);
        Get<std::string>("playerNetworkName").SetValue("A \"B\"\n");
        Get<double>("SoftCurrency").SetValue(1e20);
        Get<float>("Speed").SetValue(100);
        SaveSystem::SaveCommonParameterAssets();
        SaveSystem::SaveLevelParameterAssets();
        SaveSystem::Save("Garage", Garage{"First", {1, 2}});
        // The process dies without calling Close, so whatever the parent reads back must have
        // reached the folder by the end of this call.
        Preferences::EndFrame(0);
        // SIGKILL can't be caught, so no destructor or exit handler gets a chance to write
        // anything.
        raise(SIGKILL);
    };
    // The death test runs play in a child process. The parent's own parameters stay untouched, so
    // the values checked below can only come from the folder.
    EXPECT_EXIT(play(), testing::KilledBySignal(SIGKILL), "");

    ASSERT_TRUE(Preferences::Open(folder));
    Install();
    EXPECT_EQ(Get<double>("HardCurrency").Value(), 0.1);
    EXPECT_EQ(Get<int>("CurrentLevelID").Value(), 5);
    EXPECT_EQ(Get<LevelMode>("LevelMode").Value(), LevelMode::CustomerGarage);
    EXPECT_EQ(Get<std::string>("playerNetworkName").Value(), "A \"B\"\n");
    // The child had set Speed to 100, but it doesn't come back with the common parameters.
    // SoftCurrency belongs to a level and car, so it stays 0 until that pair is loaded below.
    EXPECT_EQ(Get<float>("Speed").Value(), 0);
    EXPECT_EQ(Get<double>("SoftCurrency").Value(), 0);
    SaveSystem::LoadLevelParameterAssets(5, car);
    EXPECT_EQ(Get<double>("SoftCurrency").Value(), 1e20);
    const auto garage = SaveSystem::Load<Garage>("Garage");
    EXPECT_EQ(garage.name, "First");
    EXPECT_EQ(garage.cars, (std::vector{1, 2}));
    Preferences::Close();
    std::filesystem::remove_all(folder);
}

// A race writes two entries, its number and its reward of 100. Wherever the kill falls, the folder
// must hold both or neither, so the money is 100 times the races: 7 races go with 700.
TEST(Save, AKilledGameNeverPartsARewardFromItsMark) {
    const std::string folder = std::filesystem::temp_directory_path() / "reward-test";
    std::filesystem::create_directory(folder);
    Install();
    const auto winRaces = [&](int started) {
        Preferences::Open(folder);
        // The child inherits the parent's parameters as they were at the fork. Without this load
        // the money would go on from that copy while the races go on from the folder.
        SaveSystem::LoadCommonParameterAssets();
        // The loop has no end of its own; the parent's kill stops it. Counting goes on from the
        // last race saved in earlier rounds.
        for (int races = SaveSystem::Load<int>("RacesWon") + 1;; races++) {
            SaveSystem::Save("RacesWon", races);
            Get<double>("HardCurrency").Add(100);
            SaveSystem::SaveCommonParameterAssets();
            Preferences::EndFrame(races);
            // Sends the one zero byte that ends the empty literal, after EndFrame, so the parent
            // knows that a complete race is behind it.
            EXPECT_EQ(write(started, "", 1), 1);
        }
    };
    for (const int seed : Damager::Seeds(20)) {
        int started[2];
        ASSERT_EQ(pipe(started), 0);
        const pid_t game = fork();
        if (game == 0) winRaces(started[1]);
        char signal;
        // Waiting for the first byte makes sure that the kill comes after at least one finished
        // race, which the last check of this test relies on.
        ASSERT_EQ(read(started[0], &signal, 1), 1);
        // A delay of up to 5 milliseconds, different from seed to seed, lets the kill hit
        // different points of a frame.
        usleep(Random(seed).Range(0, 5'000));
        kill(game, SIGKILL);
        // The folder may be opened only once the child is really gone, and kill alone doesn't wait
        // for that.
        waitpid(game, nullptr, 0);
        for (const int end : started) close(end);

        Preferences::Open(folder);
        // Reads the stored number directly, as the parent never loads the folder into its own
        // HardCurrency parameter.
        EXPECT_EQ(Preferences::GetInt("HardCurrency"), 100 * SaveSystem::Load<int>("RacesWon"));
        Preferences::Close();
    }
    Preferences::Open(folder);
    EXPECT_GT(SaveSystem::Load<int>("RacesWon"), 0);
    Preferences::Close();
    std::filesystem::remove_all(folder);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST(Save, EachLevelAndCarHasItsOwnValues) {
    Install();
    auto& money = Get<double>("SoftCurrency");
    LogCapture log;
    money.SetValue(7);
    SaveSystem::SaveLevelParameterAssets();  // would write over what nobody has read yet
    EXPECT_FALSE(Preferences::Has("SoftCurrency5L003_Variant1"));
    EXPECT_EQ(log.Count("before"), 1);

    SaveSystem::LoadLevelParameterAssets(5, car);
    // Nothing is stored for this pair yet, so loading replaces the 7 with the default instead of
    // carrying it over.
    EXPECT_EQ(money.Value(), 0);
    money.SetValue(250);
    SaveSystem::SaveLevelParameterAssets();
    EXPECT_EQ(Preferences::GetText("SoftCurrency5L003_Variant1"), "250");
    money.Add(50);
    SaveSystem::SaveLevelParameterAssets();  // another car is the current one by now
    SaveSystem::LoadLevelParameterAssets(6, otherCar);
    EXPECT_EQ(money.Value(), 0);
    SaveSystem::LoadLevelParameterAssets(5, car);
    // 250 and the later 50, saved before the switch to level 6, are found again under the first
    // pair.
    EXPECT_EQ(money.Value(), 300);

    const Announcements cloud;
    // Nothing was saved for level 6 with this car, so there is nothing to delete and nothing to
    // announce.
    SaveSystem::DeleteLevelParameterAssets(6, car);
    EXPECT_EQ(cloud.heard, "");
    SaveSystem::DeleteLevelParameterAssets(5, car);
    EXPECT_NE(cloud.heard.find("-SoftCurrency5L003_Variant1 "), std::string::npos);
    // Level 5 and this car are still the loaded pair, yet a save right after the delete must not
    // bring the key back.
    SaveSystem::SaveLevelParameterAssets();
    EXPECT_FALSE(SaveSystem::Has("SoftCurrency5L003_Variant1"));
}

TEST(Save, OneUnreadableValueHarmsOnlyItself) {
    Preferences::Set("CurrentLevelID", "many");
    Preferences::Set("HardCurrency", "40");
    Preferences::Set("ReachedMaxLevelID", "12");
    Preferences::Set("Garage", "{\"name\":");
    LogCapture log;
    Install();
    EXPECT_EQ(log.Count("CurrentLevelID can't be read", LogLevel::Error), 1);
    // The text "many" is no number, so the parameter falls back to its default of 1 while its
    // neighbours load as usual.
    EXPECT_EQ(Get<int>("CurrentLevelID").Value(), 1);
    EXPECT_EQ(Get<double>("HardCurrency").Value(), 40);
    EXPECT_EQ(Get<int>("ReachedMaxLevelID").Value(), 12);
    SaveSystem::SaveCommonParameterAssets();
    EXPECT_EQ(Preferences::GetText("CurrentLevelID"), "1");
    // The save writes 1 over the key, so the old text has to be kept under a second key or it
    // would be lost.
    EXPECT_EQ(Preferences::GetText("CurrentLevelID.unreadable"), "many");

    // Loading twice shows that the error is logged once: the two lines counted below are one for
    // CurrentLevelID and one for Garage.
    for (int i = 0; i < 2; i++) EXPECT_EQ(SaveSystem::Load<Garage>("Garage").name, "");
    EXPECT_EQ(Preferences::GetText("Garage.unreadable"), "{\"name\":");
    EXPECT_EQ(log.lines.size(), 2);
}

TEST(Save, WhatChangesOutlastsTheNextLoad) {
    Install();
    auto& playtime = Get<float>("totalPlaytime");
    SaveSystem::SaveCommonParameterAssets();
    // The stored value is still the older 0 here, as no save follows the change. The load must
    // keep 15 all the same.
    playtime.Add(15);
    SaveSystem::LoadCommonParameterAssets();
    EXPECT_EQ(playtime.Value(), 15);

    const Announcements cloud;
    // Null entries in the list are passed over. The second delete below finds nothing stored and
    // therefore announces nothing.
    SaveSystem::DeleteSpesificCommonParameterAssets({nullptr, &playtime});
    SaveSystem::LoadCommonParameterAssets();
    EXPECT_EQ(playtime.Value(), 0);
    SaveSystem::DeleteSpesificCommonParameterAssets({&playtime});
    EXPECT_EQ(cloud.heard, "-totalPlaytime ");
}

TEST(Save, AnnouncesKeyAndText) {
    const Announcements cloud;
    EXPECT_EQ(SaveSystem::Load<int>("Count"), 0);
    SaveSystem::Save("Count", 5);
    EXPECT_EQ(SaveSystem::Load<int>("Count"), 5);
    SaveSystem::Delete("Count");
    SaveSystem::Delete("Count");
    // An empty key is dropped without an announcement, whereas an empty text under a real key is
    // passed on as "Mission=".
    SaveSystem::NotifyMirroredSave("", "text");
    SaveSystem::NotifyMirroredSave("Mission", "");
    EXPECT_EQ(cloud.heard, "Count=5 -Count Mission= ");
}

TEST(Parameters, TellEachTimeTheyAreSet) {
    Install();
    auto& speed = Get<float>("Speed");
    struct Gauge {
        GenericParameter<float>& speed;
        std::string heard;
        void OnUpdated() { heard += "updated " + std::to_string(static_cast<int>(speed.Value())) + " "; }
        void OnChanged(float value) { heard += "changed " + std::to_string(static_cast<int>(value)) + " "; }
    } gauge{speed};
    speed.OnValueChanged.Add(&gauge, &Gauge::OnChanged);
    speed.OnValueUpdated.Add(&gauge, &Gauge::OnUpdated);
    speed.SetValue(80);
    speed.SetValue(80);
    speed.Reset();
    EXPECT_EQ(speed.Value(), 0);
    // Setting the same value again still tells both events, updated before changed, although
    // changed was subscribed first. Reset tells neither.
    EXPECT_EQ(gauge.heard, "updated 80 changed 80 updated 80 changed 80 ");

    struct Limiter {
        GenericParameter<float>& speed;
        void Hold(float value) {
            if (value > 100) speed.SetValue(100);
        }
    } limiter{speed};
    speed.OnValueChanged.RemoveAll();
    // The limiter must be added before the gauge: it changes the speed from inside the event, and
    // the gauge has to hear the result afterwards.
    speed.OnValueChanged.Add(&limiter, &Limiter::Hold);
    speed.OnValueChanged.Add(&gauge, &Gauge::OnChanged);
    gauge.heard.clear();
    speed.SetValue(250);
    // Hold(250) sets 100, and that inner call tells the gauge 100. When the outer call goes on,
    // the gauge hears 100 again and not the outdated 250.
    EXPECT_TRUE(gauge.heard.ends_with("changed 100 changed 100 ")) << gauge.heard;
    speed.Reset();

    LogCapture log;
    // The speed is 0 after the reset, so this is 0 / 0, which is NaN. It is refused with an error
    // and the old value stays.
    speed.SetValue(speed.Value() / 0.0f);
    EXPECT_EQ(speed.Value(), 0);
    EXPECT_EQ(log.Count("Speed stays 0", LogLevel::Error), 1);
}

TEST(Parameters, AreWrittenAsText) {
    Install();
    // A comma isn't a decimal point here, so "0,5" gives 5. LevelMode takes a number or an exactly
    // spelt name, and writes the name.
    const struct {
        const char* name;
        const char* text;
        const char* written;  // none: it can't be read
    } cases[] = {
        {"Mph", " true ", "True"},
        {"Mph", "1", nullptr},
        {"Gear", " -3", "-3"},
        {"Gear", "2000000000", nullptr},
        {"Speed", "0.5", "0.5"},
        {"Speed", "0,5", "5"},
        {"Speed", "fast", nullptr},
        {"HardCurrency", "1234567890123", "1234567890123"},
        {"adName", " as it is ", " as it is "},
        {"LevelMode", "CustomerGarage", "CustomerGarage"},
        {"LevelMode", "1", "CustomerGarage"},
        {"LevelMode", "customergarage", nullptr},
    };
    for (const auto& [name, text, written] : cases) {
        // Taken through the common base, since the cases mix parameters of different value types.
        auto& parameter = Find<ParameterAsset>(name);
        parameter.Reset();
        const std::string before = parameter.GetAsString();
        if (written) {
            parameter.SetFromString(text);
        } else {
            EXPECT_THROW(parameter.SetFromString(text), std::invalid_argument) << name << text;
        }
        // Text that was refused must leave the value as it was before the attempt.
        EXPECT_EQ(parameter.GetAsString(), written ? written : before) << name << text;
    }
}
