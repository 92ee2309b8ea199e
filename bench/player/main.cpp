#include <fmt/core.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <sstream>

#include "../FrameWatch.h"
#include "../Photographer.h"
#include "../Wishes.h"
#include "AimLog.h"
#include "LoudnessMeter.h"
#include "Player.h"
#include "SteadyWatch.h"
#include "core/data/events/WeekendEvent.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "live/schedule/EventScheduleManager.h"
#include "platform/assets/Assets.h"
#include "platform/injection/Container.h"
#include "platform/log/Log.h"
#include "platform/sound/speakers/SoundRecorder.h"
#include "platform/text/Parse.h"
#include "platform/ui/Taps.h"
#include "program/Program.h"

// Plays the whole game as a patient player does: drives, races, buys and learns what he can, follows the
// guide, and tells what each minute brought him.
//
//     build/game/bench/player minutes=60 level=3 seed=2 data=/tmp/player verbose=1
//     build/game/bench/player minutes=5 data=/tmp/player away=8      comes back after 8 hours
//     build/game/bench/player event=TokyoStreets             on a weekend
//     build/game/bench/player level=8 races=0                for who never races
//     build/game/bench/player customer=10                    with his tenth car for a customer
//     build/game/bench/player minutes=2400 brief=1 ads=5     a line for each car, an ad every 5 minutes
//     build/game/bench/player days=40 minutes=8 brief=1      five visits of 8 minutes a day, no ads: ads=-1
//     build/game/bench/player minutes=900 log=/tmp/life.log  when each quest and perk came and was reached
//     build/game/bench/player slow=1 forgets=4               hesitates, and forgets an upgrade for 4 minutes
//     build/game/bench/player new=1 verbose=1                presses only what a hand or a dot points at
//     build/game/bench/player new=2 verbose=1                overlooks the dots, too
//     build/game/bench/player busy=1 ads=-1 verbose=1        drives, buys on the road, closes what comes
//     build/game/bench/player gold=1                         buys income boosts for all his gold
//     build/game/bench/player cards=1                        brings his boost cards to their next levels
//     build/game/bench/player ads=5 f1=2                     every second ad is for the race car
//     build/game/bench/player date=2026-03-03                on another day than Monday, 2 March
//     build/game/bench/player content=/tmp/content           with other tables
//     build/game/bench/player dungeon=1,17,18 runs=20        how often he gets through these levels
//     build/game/bench/player minutes=12 loudness=1          how loud it is on a phone, by kind of sound
//     build/game/bench/player minutes=60 steady=1            tells what flashes up or turns back
//     xvfb-run -a build/game/bench/player minutes=60 frames=16     tells of frames above 16 ms
//     xvfb-run -a build/game/bench/player minutes=20 pictures=/tmp/pictures size=1080x2340 only=Chest
//     xvfb-run -a build/game/bench/player minutes=9 pictures=/tmp/film film=0.2 from=484 to=492

namespace Hub = Managers::EventManager;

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
                      ? " cars  days  hours  minutes  pull/buy  buys  ads  races rivals  tokens lessons  "
                        "hall  money from"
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
        fmt::print("{:5} {:5} {:6.1f} {:8.0f} {:9.1f} {:5} {:4} {:2}/{:<3} {:4}  {:6.0f}  {:5}  {:5} {}\n",
                   cars, days, minutes / 60.0, car.seconds / 60, car.driven / std::max(car.purchases, 1),
                   car.purchases, car.ads, car.finishes, car.races, car.rivals, car.tokens, car.pilotLessons,
                   car.hallLessons, car.Shares());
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
                   Hub::GetSoftCurrency(), minute.purchases, minute.tunings, minute.overtakes, minute.driven,
                   ValueOf<float>("TargetSpeed"), Hub::GetHardCurrency(), Hub::GetUpgradeCurrency(), screens);
        std::fflush(stdout);
    }

    const bool isBrief;
    int minutes = 0, cars = 1;
    Player::Diary car;  // since he has it
};

/// The Friday on which the event begins next; none when no weekend belongs to it.
std::optional<DateTime> NextWeekendOf(std::string_view event, DateTime day) {
    const auto type = EnumFrom<EventTypes>(event);
    if (!type || !WeekendEvent::Find(*type)) return {};
    while (day.DayOfWeek() != DayOfWeek::Friday ||
           Events::EventScheduleManager::GetCurrentWeekendEvent(day) != *type)
        day = day.AddDays(1);
    return day;
}

void EnterWeekend(Program& game) {
    Container::Root().Find<Interfaces::IFeatureDataProvider>()->FeatureUnlocked(FeatureType::Events);
    Hub::ChangeScreen(ScreenType::EventPopup);
    game.Play(1);
    Taps::Press("EventPopup/Panel/Column/Footer/WeekendFooter(Clone)/Enter");
    game.Play(5);
}

/// Answers how many minutes are left when the car is complete, or 0.
double RunThroughDungeon(Options options, int level, AimLog& aims, const Player::Taste& taste) {
    for (const char* name : {"CurrentDungeonLevelID", "ReachedMaxDungeonLevelID"})
        options.parameters.emplace_back(name, std::to_string(level));
    std::filesystem::remove_all(options.data);
    Program game(options);
    while (!Hub::GameStarted) game.Step(1.0 / 60);
    Container::Root().Find<Interfaces::IFeatureDataProvider>()->FeatureUnlocked(FeatureType::Income);
    game.Play(2);
    Hub::ChangeScreen(ScreenType::DungeonMenu);
    game.Play(1);
    Taps::Press("DungeonMenu/Panel/Enter");
    game.Play(6);
    Player player(game, nullptr, aims, taste);
    const auto& cars = *Container::Root().Find<Interfaces::ICarModificationProvider>();
    const auto isComplete = [&cars] {
        const auto [all, completed] = cars.GetTuningCounts();
        return completed >= all;
    };
    while (!isComplete() && Hub::GetRemainingDungeonDuration() > 0) player.Act();
    return isComplete() ? Hub::GetRemainingDungeonDuration() / 60 : 0;
}

void TellDungeon(Options options, Wishes& wishes, const Player::Taste& taste) {
    const int runs = wishes.Number("runs", 20);
    AimLog aims;
    std::istringstream levels(wishes["dungeon"]);
    for (std::string level; std::getline(levels, level, ',');) {
        int won = 0;
        double left = 0;
        for (int run = 0; run < runs; run++) {
            options.seed = *options.seed + 1;
            const double minutes = RunThroughDungeon(options, Parse<int>(level).value_or(1), aims, taste);
            won += minutes > 0, left += minutes;
        }
        fmt::print("level {:>2}: {:3} % of {} runs won, with {:.1f} minutes left\n", level, 100 * won / runs,
                   runs, left / std::max(won, 1));
        std::fflush(stdout);
    }
}

}  // namespace

int main(int count, char** arguments) {
    Wishes wishes(count, arguments);

    const std::string data =
        wishes["data"].empty() ? "/tmp/player-" + std::to_string(getpid()) : wishes["data"];
    const std::unique_ptr<Photographer> camera = Photographer::Of(wishes);
    std::optional<FrameWatch> watch;
    const int longestFrame = wishes.Number("frames", 0);
    if (longestFrame > 0) watch.emplace(wishes.Size("size", {540, 960}));
    std::optional<SoundRecorder> recorder;
    if (!wishes["sound"].empty()) Sound::SetOutput(&recorder.emplace(wishes["sound"]));
    std::optional<LoudnessMeter> meter;
    if (!wishes["loudness"].empty()) Sound::SetOutput(&meter.emplace());
    std::optional<SteadyWatch> steady;
    if (!wishes["steady"].empty()) steady.emplace();
    Options options{.seed = static_cast<uint64_t>(wishes.Number("seed", 1)), .data = data};
    options.content = wishes["content"];
    options.isNewPlayer = wishes["level"].empty() && wishes["customer"].empty() && wishes["event"].empty() &&
                          wishes["dungeon"].empty();
    const int customer = wishes.Number("customer", 0);
    if (customer > 0) {
        options.parameters = {{"CustomerGarageLevelID", std::to_string(customer)},
                              {"LevelMode", std::string(NameOf(LevelMode::CustomerGarage))}};
        wishes["level"] = "24";
    }
    if (const int level = wishes.Number("level", 0)) {
        for (const char* name : {"CurrentLevelID", "ReachedMaxLevelID", "LastSelectedActiveCarID"})
            options.parameters.emplace_back(name, std::to_string(level));
    }
    const Player::Taste taste{.isTalkative = !wishes["verbose"].empty(),
                              .likesRaces = wishes.Number("races", 1) > 0,
                              .adInterval = 60 * wishes.Number("ads", 0),
                              .hesitates = wishes.Number("slow", 0) > 0 || !wishes["steady"].empty(),
                              .isNew = wishes.Number("new", 0) > 0,
                              .seesDots = wishes.Number("new", 0) < 2,
                              .isBusy = wishes.Number("busy", 0) > 0,
                              .forgets = 60 * wishes.Number("forgets", 0),
                              .buysBoosts = wishes.Number("gold", 0) > 0,
                              .levelsCards = wishes.Number("cards", 0) > 0,
                              .raceCar = wishes.Number("f1", 0)};
    if (!wishes["dungeon"].empty()) {
        TellDungeon(options, wishes, taste);
        std::filesystem::remove_all(data);
        return 0;
    }
    AimLog aims;
    constexpr int visitsPerDay = 5;
    const int visits = std::max(1, visitsPerDay * wishes.Number("days", 0));
    DateTime now = DateTime::Parse(wishes["date"].empty() ? "2026-03-02" : wishes["date"]).value() +
                   TimeSpan::FromHours(wishes.Number("away", 0));
    const std::string event = wishes["event"];
    if (!event.empty()) {
        if (!options.content.empty()) Assets::SetFolder(options.content);
        const auto weekend = NextWeekendOf(event, now);
        if (!weekend) {
            fmt::print(stderr, "{}/live/weekends has no event {}\n", Assets::Folder(), event);
            return 2;
        }
        now = *weekend;
        fmt::print("{} begins on {}\n", event, now.Format("yyyy-MM-dd"));
    }
    Reporter reporter(!wishes["brief"].empty());
    uint64_t errors = 0;
    for (int visit = 0; visit < visits; visit++) {
        options.date = now;
        Program game(options);
        options.parameters.clear();
        const auto step = [&] { watch ? void(watch->Play(game)) : void(game.Step(1.0 / 60)); };
        while (!Hub::GameStarted) step();
        for (int frame = 0; frame < 2 * 60; frame++) step();
        if (!event.empty()) EnterWeekend(game);
        if (customer > 0 && visit == 0)
            Container::Root().Find<Interfaces::ICustomerGarageDataProvider>()->UnlockCustomerGarage();
        // A film shows the very life that he has without one, to the frame.
        Player player(game, wishes["film"].empty() ? camera.get() : nullptr, aims, taste);
        if (watch) player.WatchFrames(*watch, longestFrame);
        reporter.days = visit / visitsPerDay;
        for (int minute = 0; minute < wishes.Number("minutes", 20); minute++)
            reporter.Add(player.PlayMinute());
        // From breakfast to bedtime, and a night's sleep.
        now = Clock::UtcNow() + TimeSpan::FromHours(visit % visitsPerDay == visitsPerDay - 1 ? 10 : 3.3);
        errors += Log::ErrorCount();
        if (!wishes["report"].empty()) game.Report(wishes["report"]);
    }
    Sound::SetOutput(nullptr);
    if (meter) meter->Tell();
    if (!wishes["brief"].empty()) reporter.TellCar();
    if (!wishes["log"].empty()) aims.Save(wishes["log"]), fmt::print("{}", aims.Summary());
    fmt::print("{} errors\n", errors);
    if (wishes["data"].empty()) std::filesystem::remove_all(data);
}
