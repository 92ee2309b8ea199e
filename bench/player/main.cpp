#include <fmt/core.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "../Photographer.h"
#include "../Weekend.h"
#include "../Wishes.h"
#include "Player.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/LiveEvents.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/LiveEvents.h"
#include "platform/injection/Container.h"
#include "platform/log/Log.h"
#include "platform/sound/speakers/SoundRecorder.h"
#include "program/Program.h"

// Plays the whole game as a patient player does: drives, buys what he can, follows the guide, and tells what
// each minute brought him.
//
//     build/game/bench/player minutes=60 level=3 seed=2 data=/tmp/player verbose=1
//     build/game/bench/player minutes=5 data=/tmp/player away=8      comes back after 8 hours
//     build/game/bench/player event=TokyoStreets             on a weekend
//     build/game/bench/player level=8 races=0                for who never races
//     build/game/bench/player minutes=2400 brief=1 ads=5     a line for each car, an ad every 5 minutes
//     build/game/bench/player days=40 minutes=8 brief=1      five visits of 8 minutes a day, no ads: ads=-1
//     xvfb-run -a build/game/bench/player minutes=20 pictures=/tmp/pictures size=1080x2340 only=Chest
//     xvfb-run -a build/game/bench/player minutes=9 pictures=/tmp/film film=0.2 from=484 to=492

namespace EventManager = Managers::EventManager;

namespace {

template <class T>
T ValueOf(const char* name) {
    return Container::Root().Find<GenericParameter<T>>(name)->Value();
}

/// Tells each minute, or, briefly, the whole time with each car.
class Reporter {
public:
    explicit Reporter(bool isBrief) : isBrief(isBrief) {
        std::puts(isBrief
                      ? " cars  days  hours  minutes  pull/buy  buys  ads  races  money from"
                      : " min car    earned given     money  buy tune over hold  speed  gold bolts  screens");
    }

    void Add(const Player::Diary& minute) {
        minutes++;
        if (!isBrief) return Tell(minute);
        car.Add(minute);
        if (const int count = ValueOf<int>("carUnlockCount"); count != cars) TellCar(), cars = count;
    }
    /// The car that he has now, unfinished.
    void TellCar() {
        fmt::print("{:5} {:5} {:6.1f} {:8.0f} {:9.1f} {:5} {:4} {:2}/{:<3}{}\n", cars, days, minutes / 60.0,
                   car.seconds / 60, car.driven / std::max(car.purchases, 1), car.purchases, car.ads,
                   car.finishes, car.races, car.Shares());
        std::fflush(stdout);
        car = {};
    }
    int days = 0;

private:
    void Tell(const Player::Diary& minute) const {
        std::string screens;
        for (const auto& [name, count] : minute.screens) screens += fmt::format(" {}x{}", name, count);
        const auto driving = minute.sources.find("driving");
        const double given =
            minute.earned > 0 ? 1 - (driving == minute.sources.end() ? 0 : driving->second) : 0;
        fmt::print("{:4} {:3} {:9.3g} {:4.0f}% {:9.3g} {:4} {:4} {:4} {:4.0f} {:6.0f} {:5.0f} {:5.0f} {}\n",
                   minutes, ValueOf<int>("LastSelectedActiveCarID"), minute.earned, 100 * given,
                   EventManager::GetSoftCurrency(), minute.purchases, minute.tunings, minute.overtakes,
                   minute.driven, ValueOf<float>("TargetSpeed"), EventManager::GetHardCurrency(),
                   EventManager::GetUpgradeCurrency(), screens);
        std::fflush(stdout);
    }

    const bool isBrief;
    int minutes = 0, cars = 1;
    Player::Diary car;  // since he has it
};

}  // namespace

int main(int count, char** arguments) {
    Wishes wishes(count, arguments);

    const std::string data =
        wishes["data"].empty() ? "/tmp/player-" + std::to_string(getpid()) : wishes["data"];
    const std::unique_ptr<Photographer> camera = Photographer::Of(wishes);
    std::optional<SoundRecorder> recorder;
    if (!wishes["sound"].empty()) Sound::SetOutput(&recorder.emplace(wishes["sound"]));
    Options options{.seed = static_cast<uint64_t>(wishes.Number("seed", 1)), .data = data};
    options.isNewPlayer = wishes["level"].empty() && wishes["event"].empty();
    if (const int level = wishes.Number("level", 0)) {
        for (const char* name : {"CurrentLevelID", "ReachedMaxLevelID", "LastSelectedActiveCarID"})
            options.parameters.emplace_back(name, std::to_string(level));
    }
    const Player::Taste taste{.isTalkative = !wishes["verbose"].empty(),
                              .likesRaces = wishes.Number("races", 1) > 0,
                              .adInterval = 60 * wishes.Number("ads", 0)};
    Reporter reporter(!wishes["brief"].empty());
    constexpr int visitsPerDay = 5;
    const int visits = std::max(1, visitsPerDay * wishes.Number("days", 0));
    DateTime now = Clock::UtcNow() + TimeSpan::FromHours(wishes.Number("away", 0));
    uint64_t errors = 0;
    for (int visit = 0; visit < visits; visit++) {
        Program game(options);
        options.parameters.clear();
        Clock::SetUtcNow(now);
        while (!EventManager::GameStarted) game.Step(1.0 / 60);
        game.Play(2);
        if (const auto event = EnumFrom<EventTypes>(wishes["event"])) {
            BeginWeekend(*event);
            game.Play(4);
        }
        Player player(game, camera.get(), taste);
        reporter.days = visit / visitsPerDay;
        for (int minute = 0; minute < wishes.Number("minutes", 20); minute++)
            reporter.Add(player.PlayMinute());
        // From breakfast to bedtime, and a night's sleep.
        now = Clock::UtcNow() + TimeSpan::FromHours(visit % visitsPerDay == visitsPerDay - 1 ? 10 : 3.3);
        errors += Log::ErrorCount();
        if (!wishes["report"].empty()) game.Report(wishes["report"]);
    }
    Sound::SetOutput(nullptr);
    if (!wishes["brief"].empty()) reporter.TellCar();
    fmt::print("{} errors\n", errors);
    if (wishes["data"].empty()) std::filesystem::remove_all(data);
}
