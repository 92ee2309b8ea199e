/*
 * Plays many races in a single running game and prints a row of figures for each pairing of driver
 * and rival strength. For each race main holds a Strength, which sets the rival as the race is
 * prepared, then begins the race and lets Drive steer it frame by frame to a Result. Tell sums up
 * the results of a pairing. The races share the game and one random sequence, so each follows on
 * from those before it.
 */
#include <fmt/core.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "../Photographer.h"
#include "../Thumb.h"
#include "../Wishes.h"
#include "core/data/levels/LevelUpgradeData.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ILevelUpgradeSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "platform/physics/Physics.h"
#include "platform/random/Random.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Parse.h"
#include "program/Program.h"
#include "races/rival/car/CarController.h"
#include "races/rival/collisions/CarCollisionBase.h"
#include "races/rival/opponent/AIActor.h"
#include "races/rival/scene/SceneLoader.h"
#include "races/workshop/data/LevelDataSO.h"

// Races against rivals, again and again, as three people drive: one who plays well, one who plays badly, and
// one who only holds the throttle. It tells for each of them, and each strength of a rival, how the races
// ended.
//
//     build/game/bench/rivals races=200 level=1 driver=well strength=0 verbose=1
//     build/game/bench/rivals races=200 level=24 upgraded=1     with all upgrades
//     build/game/bench/rivals content=/tmp/content              with other numbers
//     build/game/bench/rivals workshop=3     a level of the workshop
//     xvfb-run -a build/game/bench/rivals races=1 driver=well strength=0 pictures=/tmp/film film=0.2

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;
using RaceMechanics::Scripts::Car::CarCollisionBase;
using RaceMechanics::Scripts::Car::CarController;
using RaceMechanics::Scripts::Car::Actors::AIActor;
using RaceMechanics::Scripts::Car::Actors::OpponentSettings;

namespace {

constexpr double frame = Thumb::frame;

// Drive looks at whether there is one, to decide if it should play on after the finish.
std::unique_ptr<Photographer> camera;
void Step(Program& game) { game.Step(frame); }

constexpr Thumb::Driver drivers[] = {
    {"well", 2.4f, 0.25f, true, 0},
    {"badly", 1.0f, 0.45f, true, 0.4f},
    {"holds", 0, 0, false, 0},
};
constexpr const char* strengths[] = {"easy", "medium", "hard"};

// What Drive measures in one race. Tell takes the mean of some fields, the greatest value of
// others, and the spread of the gap.
struct Result {
    bool won;
    // Without a sign: a win and a loss by 2 seconds both give 2, and only won tells them apart.
    float gap;      // seconds
    float seconds;  // from the start
    int crashes, rivalCrashes;
    float inside;  // metres that the one car was inside the other
    float pushed;  // seconds for which he couldn't steer
    float jump;    // metres that a car went sideways in a frame
};

/// Whatever the race asks for.
struct Strength {
    // Subscribes with its own address, so it must stay in place and alive until the race has been
    // prepared.
    explicit Strength(int strength) : strength(strength) {
        RaceHub::RacePreStarted.Add(this, &Strength::Set);
    }
    ~Strength() { RaceHub::RacePreStarted.Remove(this, &Strength::Set); }
    void Set() {
        auto& settings = World::Find<AIActor>()->opponentSettings;
        // All entries become the wanted one, so it doesn't matter which of them the race picks.
        // The entry is copied first because fill would otherwise read from the very array that it
        // overwrites.
        std::ranges::fill(settings, OpponentSettings(settings[strength]));
    }
    int strength;
};

void Begin(Program& game) {
    Container::Root().Find<GenericParameter<RaceMode>>("RaceMode")->SetValue(RaceMode::Rivalry);
    // Must be cleared before the race is built, or the loop below would take the last race's start
    // for this one's.
    RaceHub::RaceStartedBool = false;
    Managers::EventManager::BuildRace();
    while (!RaceHub::RaceStartedBool) Step(game);
}
/// The race loads the car anew, and so they are saved.
void BuyUpgrades(int car) {
    const auto& limits = *Container::Root().Find<Interfaces::ILevelUpgradeSettingsProvider>();
    for (const char* upgrade : {"StaminaUpgradeLevel", "TopSpeedUpgradeLevel", "AccelerationUpgradeLevel"})
        Container::Root().Find<GenericParameter<int>>(upgrade)->SetValue(
            limits.GetLevelUpgradeSettings(car)->MaxUpgradeAmount);
    Managers::SaveSystem::SaveLevelParameterAssets();
}
/// A level of the workshop, counted from 1. It begins with the first touch.
void BeginInWorkshop(Program& game, int level) {
    Preferences::Set("IsNosTutorialShowed", 1);  // which waits until he taps twice
    RaceMechanics::Scripts::Scriptables::LevelDataSO::Instance().SetLevelID(level - 1);
    RaceMechanics::Scripts::UI::SceneLoader::LoadRace();
    // Waits for a fixed time and not for the start, which comes only with the touch of the thumb
    // in Drive.
    game.Play(4);
}

// Drives a race that has begun until it is finished, and measures it after each frame. It needs
// both cars in the world, his and a rival's, since it uses both without asking.
Result Drive(Program& game, const Thumb::Driver& driver, Random& random) {
    constexpr float width = 1.7f, length = 4.1f;  // of a car, metres
    CarController* cars[2] = {};                  // his and the rival's
    for (auto* car : World::FindAll<CarController>()) cars[car->IsPlayer ? 0 : 1] = car;
    const auto z = [&](int car) { return cars[car]->Place().Position().z; };
    Thumb thumb(driver, *cars[0], random);
    const CarCollisionBase* bodies[2];
    for (int i = 0; i < 2; i++) bodies[i] = cars[i]->Object().GetComponentInChildren<CarCollisionBase>();
    int crashes[2] = {};
    bool wasCrashed[2] = {};
    float seconds = 0, inside = 0, pushed = 0, longest = 0, jump = 0;
    // After 200 seconds a race is given up, and whoever is ahead then counts as the winner.
    for (; !RaceHub::RaceFinishedBool && seconds < 200; seconds += frame) {
        thumb.Step();
        // Noted before the step, to be compared with the places after it.
        const float x[] = {cars[0]->Place().Position().x, cars[1]->Place().Position().x};
        Step(game);
        for (int i = 0; i < 2; i++) {
            // Counts only the frame in which a crash begins, so it has to look at wasCrashed
            // before the next line renews it.
            if (cars[i]->IsCrashed && !wasCrashed[i]) crashes[i]++;
            // True only in the frame in which a crash ends. The car may then be put elsewhere on
            // the road, which is no jump.
            const bool respawned = std::exchange(wasCrashed[i], cars[i]->IsCrashed) && !wasCrashed[i];
            if (!respawned) jump = std::max(jump, std::abs(cars[i]->Place().Position().x - x[i]));
        }
        const glm::vec3 apart = glm::abs(bodies[0]->Place().Position() - bodies[1]->Place().Position());
        // The cars overlap only if they do so both across and along, so the smaller overlap
        // counts. With centres 1.2 m apart sideways and 3.5 m lengthwise, that is the lesser of
        // 0.5 and 0.6, so 0.5 m. Cars that are apart give a negative number, which the 0 at the
        // start outweighs.
        inside = std::max(inside, std::min(width - apart.x, length - apart.z));
        // Starts again from 0 whenever he is free, so longest holds the longest single spell and
        // not the sum.
        pushed = cars[0]->HittingRacer ? pushed + float(frame) : 0;
        longest = std::max(longest, pushed);
    }
    const float metres = z(0) - z(1);
    // Turns the distance into time at his own top speed, whoever is ahead: 10 m at 50 m/s are 0.2
    // seconds.
    const float speed = CarController::KmhToMs(cars[0]->GetMaxForwardSpeed());
    // Only for the pictures: plays on for 8 seconds so that they show what follows the finish. The
    // measuring is already done.
    for (double toResult = 8; camera && toResult > 0; toResult -= frame) Step(game);
    return {metres > 0, std::abs(metres) / speed, seconds, crashes[0], crashes[1], inside, longest, jump};
}

void Tell(const Thumb::Driver& driver, int strength, std::vector<Result>& results) {
    const auto count = static_cast<double>(results.size());
    // For won, true counts as 1, so 130 wins in 200 races give 0.65.
    const auto mean = [&](auto member) {
        double sum = 0;
        for (const Result& result : results) sum += result.*member;
        return sum / count;
    };
    // Reorders the caller's results, so that gap can read shares of them by position.
    std::ranges::sort(results, {}, &Result::gap);
    // Rounds down to a race that took place: of 200 results, 0.25 gives index 49, 0.5 gives 99 and
    // 0.9 gives 179.
    const auto gap = [&](double share) { return results[static_cast<size_t>(share * (count - 1))].gap; };
    const auto most = [&](auto member) { return std::ranges::max(results, {}, member).*member; };
    fmt::print("{:6} {:6} {:4.0f}% {:6.2f} {:6.2f} {:6.2f} {:8.2f} {:8.2f} {:7.1f} {:7.2f} {:6.2f} {:5.2f}\n",
               driver.name, strengths[strength], 100 * mean(&Result::won), gap(0.25), gap(0.5), gap(0.9),
               mean(&Result::crashes), mean(&Result::rivalCrashes), mean(&Result::seconds),
               most(&Result::inside), most(&Result::pushed), most(&Result::jump));
    std::fflush(stdout);
}

}  // namespace

int main(int count, char** arguments) {
    Wishes wishes(count, arguments);
    const std::string data = std::filesystem::temp_directory_path() / ("rivals-" + std::to_string(getpid()));
    Options options{.seed = static_cast<uint64_t>(wishes.Number("seed", 1)), .data = data};
    for (const char* name : {"CurrentLevelID", "ReachedMaxLevelID", "LastSelectedActiveCarID"})
        options.parameters.emplace_back(name, std::to_string(wishes.Number("level", 1)));
    options.content = wishes["content"];
    const int workshop = wishes.Number("workshop", 0);
    if (workshop) options.scene = SceneType::Workshop;
    camera = Photographer::Of(wishes);
    {
        // Lives in a block of its own, so that the game has ended before the camera goes and its
        // data folder is removed.
        Program game(options);
        while (!Managers::EventManager::GameStarted) game.Step(frame);
        game.Play(2);
        if (wishes.Number("upgraded", 0)) BuyUpgrades(wishes.Number("level", 1));
        // Runs on through all pairings, so a pairing chosen alone with driver or strength may go
        // otherwise than in a full run.
        Random random(*options.seed);
        fmt::print(
            "driver rival    won  gap 25%    50%    90%  crashes  rival's seconds  inside pushed  jump\n");
        for (const Thumb::Driver& driver : drivers) {
            if (!wishes["driver"].empty() && wishes["driver"] != driver.name) continue;
            // The workshop gets one round for each driver, with strength 0, so its row is labelled
            // easy.
            for (int strength = 0; strength < (workshop ? 1 : 3); strength++) {
                // The default is the strength at hand, so without a wish none is skipped.
                if (wishes.Number("strength", strength) != strength) continue;
                std::vector<Result> results;
                for (int race = 0; race < wishes.Number("races", 200); race++) {
                    // Made before the race begins, to hear it being prepared, and gone after each
                    // race, so that no two of them set the rival.
                    const Strength wanted(strength);
                    workshop ? BeginInWorkshop(game, workshop) : Begin(game);
                    results.push_back(Drive(game, driver, random));
                    const Result& last = results.back();
                    if (!wishes["verbose"].empty())
                        fmt::print("    {} {:.2f} {:.1f} {} {} {:.2f} {:.2f} {:.2f}\n",
                                   last.won ? "won " : "lost", last.gap, last.seconds, last.crashes,
                                   last.rivalCrashes, last.inside, last.pushed, last.jump);
                }
                Tell(driver, strength, results);
            }
        }
        fmt::print("{} errors\n", Log::ErrorCount());
    }
    camera.reset();
    std::filesystem::remove_all(data);
}
