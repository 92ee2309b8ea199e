/*
 * Plays a table of staged scenes one after another, each in a new game with the same seed and a
 * cleared data folder, and prints what one settled picture of it costs. A scene function brings
 * the game to its moment; the loop in `main` then draws three pictures to warm up, empties the
 * counters, draws the one that counts and reads them. Container, hub, input and counters outlive a
 * single game, so a finger left down by one scene has to be lifted before the next begins.
 */
#include <fmt/core.h>
#include <unistd.h>

#include <filesystem>
#include <map>
#include <optional>

#include "../Weekend.h"
#include "../Wishes.h"
#include "Toll.h"
#include "core/data/tables/rows/LevelSettings.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Customization.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "hall/HallDoor.h"
#include "hall/walking/DriverController.h"
#include "platform/drawing/Picture.h"
#include "platform/drawing/Stage.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/net/Gzip.h"
#include "platform/objects/World.h"
#include "platform/storage/Files.h"
#include "platform/ui/Taps.h"
#include "platform/ui/Ui.h"
#include "platform/window/Renderer.h"
#include "platform/window/Window.h"
#include "program/Program.h"
#include "startup/QualityController.h"

// What pictures ask of a phone: draw calls, triangles, the shaders' operations, and what is sent to the
// graphics card. The pictures are the same each time, so that they can be laid beside those from before a
// change.
//
//     xvfb-run -a -s "-screen 0 1080x2400x24" build/game/bench/phone pictures=/tmp/phone scene=rain tier=Low
//     verbose=1
//
// Needs the packages glslang-tools, spirv-tools and spirv-cross. Start it in the root folder.

namespace Hub = Managers::EventManager;

namespace {

// Leaves the finger down when it returns, so the car is still being driven while the pictures are
// taken. On a screen of 1080 by 2400 it rests at (540, 720).
void Drive(Program& game) {
    Input::TouchChanged(0, TouchPhase::Began, Input::ScreenSize() * glm::vec2(0.5f, 0.3f));
    game.Play(7);
}

void DriveInACrowd(Program& game) {
    auto& levels = *Container::Root().Find<Interfaces::ILevelSettingsProvider>();
    // Static because the provider is handed its address below. It is filled at the first call
    // alone, so a second crowd scene would get the settings of the first one's level.
    static LevelSettings level = *levels.LevelSettings();  // the game reads it to the end
    level.TrafficDensity = 40;
    levels.SetLevelSettings(&level);
    Hub::AddNpcToTraffic();
    Drive(game);
}

// The event is a template argument and not a parameter, so that each instance fits the plain
// function pointer in `Shot::play`.
template <EventTypes event>
void DriveAtTheWeekend(Program& game) {
    BeginWeekend(event);
    game.Play(4);
    Drive(game);
}

/// When most shows: the stands, and the road ahead.
void RollToTheStart(Program& game) {
    // Set before the race is built, so that it is built as a rivalry.
    Container::Root().Find<GenericParameter<RaceMode>>("RaceMode")->SetValue(RaceMode::Rivalry);
    Hub::BuildRace();
    game.Play(3);
}

void RaceARival(Program& game) {
    RollToTheStart(game);
    game.Play(4);
    Drive(game);
}

void EnterTheHall(Program& game) {
    Container::Root().Find<HallDoor>()->Enter();
    game.Play(4);
    // Nobody taps in this run, so the claim of the welcome screen is raised by hand.
    Hub::OnWelcomeScreenClaimed();
    game.Play(3);
}

/// All cars stand before him there.
void EnterTheHallFromOutside(Program& game) {
    EnterTheHall(game);
    auto& driver = *World::Find<DriverController>();
    driver.SetTransformTo(*driver.tutorialStartPoint);
    game.Play(4);
}

void OpenTheGarage(Program& game) {
    // The button is found by its path, so this text has to follow when an object on the path gets
    // another name.
    Taps::Press("Idle/Panel/GarageButton");
    game.Play(5);
}

void LookAtItsWheels(Program& game) {
    OpenTheGarage(game);
    Hub::OnGarageTabButtonClicked(CustomizationType::Wheel);
    game.Play(2);
}

void OpenTheGarageAtTheWeekend(Program& game) {
    BeginWeekend(EventTypes::TokyoStreets);
    game.Play(4);
    OpenTheGarage(game);
}

// Has nothing to press: `main` has already chosen the order screen for a new player, and only time
// must pass.
void MeetTheFirstCustomer(Program& game) { game.Play(5); }

void OpenAChest(Program& game) {
    Container::Root().Find<ChestSystem::IChestManager>()->AddChests({ChestType::LEGENDARY},
                                                                    ChestDropType::idle, {});
    Hub::ChangeScreen(ScreenType::Chest);
    game.Play(1.5);
}

// Rows of the table fill the fields by position, so a new field belongs at the end. A row that
// needs a later flag writes `{}` for `begin`.
struct Shot {
    const char* name;
    // So 6 and 24 have rain and 5 an evening, while 1 and 31 leave a remainder of one and have
    // neither.
    int level;  // every third has rain, the one before it an evening
    void (*play)(Program&) = nullptr;
    std::optional<SceneType> begin;  // there, not on the road
    bool isNewPlayer = false;
    bool isTuned = false;  // with the cars of someone who has played for weeks
};
// A name also becomes the picture's file name, so two rows with one name would overwrite each
// other's picture.
constexpr Shot shots[] = {
    {"rest", 1},
    {"crowd", 31, DriveInACrowd},
    {"rain", 6, Drive},
    {"evening", 5, Drive},
    {"order", 1, MeetTheFirstCustomer, {}, true},
    {"garage", 6, OpenTheGarage},
    {"wheels", 6, LookAtItsWheels},
    {"weekend", 6, OpenTheGarageAtTheWeekend},
    {"chest", 6, OpenAChest},
    {"hall", 24, EnterTheHall},
    {"entrance", 24, EnterTheHallFromOutside},
    {"entrance-tuned", 24, EnterTheHallFromOutside, {}, false, true},
    {"countdown", 6, RollToTheStart},
    {"countdown-tuned", 6, RollToTheStart, {}, false, true},
    {"rival", 6, RaceARival},
    {"workshop", 1, Drive, SceneType::Workshop},
    {"tokyo", 6, DriveAtTheWeekend<EventTypes::TokyoStreets>},
    {"dubai", 6, DriveAtTheWeekend<EventTypes::DubaiDeserts>},
    {"germany", 6, DriveAtTheWeekend<EventTypes::GermanAutobahn>},
    {"america", 6, DriveAtTheWeekend<EventTypes::AmericanCountryside>},
};

}  // namespace

int main(int count, char** arguments) {
    Wishes wishes(count, arguments);
    const std::string folder = wishes["pictures"];
    // A missing or unknown tier gives Medium.
    const auto tier =
        EnumFrom<Utilities::QualityLevel>(wishes["tier"]).value_or(Utilities::QualityLevel::Medium);
    if (!folder.empty()) std::filesystem::create_directories(folder);

    Toll::BeginCounting();
    Window window("Phone", wishes.Size("size", {1080, 2400}));
    window.Read();
    Renderer renderer(window);
    fmt::print("             draws  triangles  M pixels  M operat.  MB sent\n");
    // The process number keeps two runs at the same time out of each other's folder.
    const std::string data = std::filesystem::temp_directory_path() / fmt::format("phone-{}", getpid());
    for (const Shot& shot : shots) {
        // The shot's name is sought in the wish, not the other way round: `scene=rain,chest` plays
        // both, and `scene=entrance-tuned` plays `entrance` too, whose name it contains.
        if (!wishes["scene"].empty() && wishes["scene"].find(shot.name) == std::string::npos) continue;
        std::filesystem::remove_all(data);
        if (shot.isTuned) {
            std::filesystem::create_directory(data);
            // The path is relative, hence the start in the root folder. The save must be in place
            // before the game below is made with this folder.
            const std::string save = Files::Read("tests/long-time-player.gz").value();
            Files::Write(data + "/preferences", Gzip::Decompress(save, 1 << 20).value());
        }
        Options options{.seed = 1, .data = data, .scene = shot.begin, .isNewPlayer = shot.isNewPlayer};
        if (shot.isNewPlayer) options.screen = ScreenType::Order;
        // One number serves as current level, highest level and car: "rain" starts with 6 in all
        // three.
        for (const char* name : {"CurrentLevelID", "ReachedMaxLevelID", "LastSelectedActiveCarID"})
            options.parameters.emplace_back(name, std::to_string(shot.level));
        // Lives for one round of the loop, so it is gone before the next round clears the folder.
        Program game(options);
        if (!shot.isNewPlayer) Container::Root().Find<Interfaces::IGameSettingsProvider>()->DisableTutorial();
        QualityController::SetBaseTierManually(tier, false, false);
        while (!shot.begin && !shot.isNewPlayer && !Hub::GameStarted) game.Step(1.0 / 60);
        // Shots that skip the wait above, those with a `begin` or a new player, have just this
        // time to settle before their own play.
        game.Play(3);
        if (shot.play) shot.play(game);

        Picture picture;
        // Each call moves the game on by a sixtieth of a second, so the picture that counts shows
        // the fourth step after the play.
        const auto shoot = [&](const std::string& file) {
            game.Step(1.0 / 60);
            Stage::Fill(picture);
            renderer.Screenshot(picture, &Ui::Draw(), file);
        };
        for (int i = 0; i < 3; i++) shoot("");  // sends what the scene needs
        // The result is dropped: it holds the costs of loading, playing and warming up.
        Toll::Take();
        // Drawn even when no folder is wished for, since the counters need a picture that was read
        // back.
        shoot(folder.empty() ? "" : fmt::format("{}/{}.png", folder, shot.name));
        const Toll toll = Toll::Take();
        Input::TouchChanged(0, TouchPhase::Ended, {});  // who drove lets go before the next game

        // Leaves the line open, because bytes are known for the whole picture and not for a
        // shader. Pixels and operations are in millions: 2,592,000 pixels, one full screen of 1080
        // by 2400, print as 2.59.
        const auto tell = [](const char* name, const Toll::Shader& sum) {
            fmt::print("{:12} {:5} {:10} {:9.2f} {:9.0f}", name, sum.draws, sum.triangles, sum.pixels / 1e6,
                       sum.operations / 1e6);
        };
        // Entries with the same shader name are added up here, and the map lists them by name.
        std::map<std::string, Toll::Shader> parts;
        Toll::Shader whole;
        for (const Toll::Shader& shader : toll.shaders) {
            whole += shader;
            parts[shader.name] += shader;
        }
        tell(shot.name, whole);
        fmt::print(" {:9.2f}\n", toll.bytes / 1e6);
        if (wishes["verbose"].empty()) continue;
        for (const auto& [name, sum] : parts) {
            tell(("  " + name).c_str(), sum);
            fmt::print("\n");
        }
    }
    std::filesystem::remove_all(data);
}
