/*
 * For each way into a place, plays a new game several times, each in a forked child that sends its
 * timed frames back through a pipe. Go brings the game to the starting point, Watch keeps the
 * frames from there on, and main merges the runs and prints the longest frames. Merging goes by
 * index, so it rests on frame i being the same moment in each run; seed and step length are the
 * same every time.
 */
#include <fmt/core.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <vector>

#include "../FrameWatch.h"
#include "../Wishes.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "hall/HallDoor.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/ui/Taps.h"
#include "races/entry/TimeRaces.h"

// The longest frames on the way into each place: milliseconds of the game's own thread, in play and behind a
// cover. Each frame counts as in the fastest of several runs, since the machine does other things, too.
//
//     xvfb-run -a build/game/bench/freezes runs=5 only=hall size=1080x2400 frames=5 2>/dev/null

namespace Hub = Managers::EventManager;

namespace {

using Frame = FrameWatch::Frame;

/// Plays, and notes how long each frame takes, once it is on the way.
class Watch {
public:
    Watch(Program& game, FrameWatch& watch) : game(game), watch(watch) {}
    // While this is false, frames are played but not kept, which leaves the preparation out of the
    // result.
    bool isOnTheWay = false;
    std::vector<Frame> frames;

    void Play(double seconds) {
        // Cut to whole frames: 2 seconds are 120 steps.
        for (int i = 0; i < static_cast<int>(seconds * 60); i++) Step();
    }
    // Asks before the first step, so nothing is played if the condition already holds. Only the
    // condition ends the loop.
    void PlayUntil(bool (*isThere)()) {
        while (!isThere()) Step();
    }

private:
    void Step() {
        const Frame frame = watch.Play(game);
        if (isOnTheWay) frames.push_back(frame);
    }

    Program& game;
    FrameWatch& watch;
};

bool IsIdling() { return Hub::GameStarted && Hub::IsScreenActive(ScreenType::Idle); }

// Holds a finger on the road for 240 frames and lets go for 120. The place is a share of the
// screen, so it follows the wished size.
void Drive(Watch& watch) {
    const glm::vec2 road = Input::ScreenSize() * glm::vec2(0.5f, 0.55f);
    Input::TouchChanged(1, TouchPhase::Began, road);
    watch.Play(4);
    Input::TouchChanged(1, TouchPhase::Ended, road);
    watch.Play(2);
}

// In the table a plain Drive goes before this one, so that the first drive of a new game is not
// measured along with the race car.
void DriveRaceCar(Watch& watch) {
    Hub::FormulaActive = true;
    Hub::RewardedEffectActivated(OfferType::F1);
    Hub::FreshBuildForF1();
    Hub::ChangeFormulaSoundStatus(true);
    Drive(watch);
}

void Open(ScreenType screen, Watch& watch) {
    Hub::ChangeScreen(screen);
    watch.Play(2);
}

void EnterHall(Watch& watch) {
    Container::Root().Find<HallDoor>()->Enter();
    watch.Play(5);
    Hub::OnWelcomeScreenClaimed();
    watch.Play(2);
}

void EnterRivalRace(Watch& watch) {
    Container::Root().Find<GenericParameter<RaceMode>>("RaceMode")->SetValue(RaceMode::Rivalry);
    Hub::BuildRace();
    watch.PlayUntil([] { return RaceMechanics::Scripts::Managers::EventManager::RaceStartedBool; });
    watch.Play(2);
}

// The second of play before the wait gives the change time to begin. If IsIdling still held,
// PlayUntil would return at once.
void LeaveRivalRace(Watch& watch) {
    Hub::StartIdleWithNewCar();
    watch.Play(1);
    watch.PlayUntil(IsIdling);
    watch.Play(2);
}

void EnterTimeRace(Watch& watch) {
    Container::Root().Find<Race::TimeRaces>()->Enter();
    watch.PlayUntil([] { return Hub::RaceLaunch; });
    watch.Play(2);
}

void LeaveTimeRace(Watch& watch) {
    Container::Root().Find<Race::TimeRaces>()->Leave();
    watch.Play(1);
    watch.PlayUntil(IsIdling);
    watch.Play(2);
}

// What `go` plays is measured. `before` brings the game to where `go` can start, and its frames
// are dropped: leaving a race needs one that was entered.
struct Way {
    const char* name;
    int level;
    // Null where the start of the game is itself what is measured.
    void (*go)(Watch&);
    void (*before)(Watch&) = nullptr;
};
constexpr Way ways[] = {
    {"start", 8, nullptr},
    {"drive", 8, Drive},
    {"race car", 8, DriveRaceCar, Drive},
    {"garage", 8, [](Watch& watch) { Taps::Press("Idle/Panel/GarageButton"), watch.Play(5); }},
    {"book", 8, [](Watch& watch) { Open(ScreenType::CollectionBookScreen, watch); }},
    {"driver", 8, [](Watch& watch) { Open(ScreenType::DriverScreen, watch); }},
    {"shop", 8, [](Watch& watch) { Open(ScreenType::Shop, watch); }},
    {"hall", 24, EnterHall},
    {"timed", 8, EnterTimeRace},
    {"timed, back", 8, LeaveTimeRace, EnterTimeRace},
    {"rival", 8, EnterRivalRace},
    {"rival, back", 8, LeaveRivalRace, EnterRivalRace},
};

std::vector<Frame> Go(const Way& way, glm::ivec2 size) {
    // Called in the child, so each run has a process number and a folder of its own.
    const std::string data = std::filesystem::temp_directory_path() / fmt::format("freezes-{}", getpid());
    // Declared before the game, so that the window and the sound output outlast it.
    FrameWatch frameWatch(size);
    Options options{.seed = 1, .data = data};
    for (const char* name : {"CurrentLevelID", "ReachedMaxLevelID", "LastSelectedActiveCarID"})
        options.parameters.emplace_back(name, std::to_string(way.level));
    std::vector<Frame> frames;
    {
        Program game(options);
        Container::Root().Find<Interfaces::IGameSettingsProvider>()->DisableTutorial();
        Watch watch(game, frameWatch);
        // Without a `go` the frames count from the very first one, loading included.
        watch.isOnTheWay = !way.go;
        watch.PlayUntil(IsIdling);
        watch.Play(3);
        if (way.before) way.before(watch);
        watch.isOnTheWay = true;
        if (way.go) way.go(watch);
        // Has to leave the block here, since the watch ends with it.
        frames = std::move(watch.frames);
    }
    std::filesystem::remove_all(data);
    return frames;
}

/// In a process of its own, where nothing has been made before.
std::vector<Frame> GoAnew(const Way& way, glm::ivec2 size) {
    int ends[2];
    if (pipe(ends) != 0) return {};
    // fork copies whatever is still in the buffer, and the child could then print it a second
    // time.
    std::fflush(stdout);
    if (fork() == 0) {
        close(ends[0]);
        const std::vector<Frame> frames = Go(way, size);
        FILE* out = fdopen(ends[1], "w");
        // The raw bytes will do, as a Frame holds only plain values and both ends are the same
        // program.
        std::fwrite(frames.data(), sizeof(Frame), frames.size(), out);
        std::fclose(out);
        // Skips the exit handlers and static destructors that the child got from its parent.
        _exit(0);
    }
    // The end of the pipe is only seen when no writer is left, so with this copy open the loop
    // below would never finish.
    close(ends[1]);
    std::vector<Frame> frames;
    FILE* in = fdopen(ends[0], "r");
    for (Frame frame; std::fread(&frame, sizeof(Frame), 1, in) == 1;) frames.push_back(frame);
    std::fclose(in);
    // Comes after the reading: a pipe holds a limited amount, and a child with more to say blocks
    // until somebody reads.
    wait(nullptr);
    return frames;
}

}  // namespace

int main(int count, char** arguments) {
    Wishes wishes(count, arguments);
    const glm::ivec2 size = wishes.Size("size", {360, 640});
    fmt::print("              in play  covered\n");
    for (const Way& way : ways) {
        if (std::string_view(way.name).find(wishes["only"]) == std::string_view::npos) continue;
        std::vector<Frame> best = GoAnew(way, size);
        // Starts at 1, as `best` already holds the first run.
        for (int run = 1; run < wishes.Number("runs", 3); run++) {
            const std::vector<Frame> frames = GoAnew(way, size);
            // Takes the faster of each pair: runs of 12, 30 and 15, 9 milliseconds leave 12, 9, so
            // the hitch of 30 in one run is not reported. Frames beyond the shorter run keep the
            // time they have.
            for (size_t i = 0; i < std::min(best.size(), frames.size()); i++)
                if (frames[i].Length() < best[i].Length()) best[i] = frames[i];
        }
        // Gives 0 when no frame is of this sort.
        const auto longest = [&](bool isCovered) {
            double length = 0;
            for (const Frame& frame : best)
                if (frame.isCovered == isCovered) length = std::max(length, frame.Length());
            return length;
        };
        fmt::print("{:12} {:8.1f} {:8.1f}\n", way.name, longest(false), longest(true));
        // Sorts indices instead of frames, so that each line can still tell which frame it was.
        std::vector<size_t> order(best.size());
        for (size_t i = 0; i < order.size(); i++) order[i] = i;
        std::ranges::sort(order, std::greater(), [&](size_t i) { return best[i].Length(); });
        // Without `frames` nothing is left of the list, and only the row of the table is printed.
        order.resize(std::min<size_t>(order.size(), static_cast<size_t>(wishes.Number("frames", 0))));
        for (const size_t i : order)
            fmt::print("    frame {:4}{} {:6.1f} to play, {:5.1f} to draw\n", i,
                       best[i].isCovered ? ", covered:" : ":         ", best[i].step, best[i].draw);
        std::fflush(stdout);
    }
}
