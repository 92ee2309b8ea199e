#include <fmt/core.h>

#include <algorithm>
#include <filesystem>
#include <glm/vec2.hpp>
#include <map>
#include <set>

#include "../Weekend.h"
#include "../Wishes.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Screens.h"
#include "platform/drawing/Picture.h"
#include "platform/drawing/Stage.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "platform/text/Parse.h"
#include "platform/time/Clock.h"
#include "platform/ui/Button.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Taps.h"
#include "platform/ui/Ui.h"
#include "platform/window/Renderer.h"
#include "platform/window/Window.h"
#include "program/Program.h"

// Plays the whole game as a patient player does: drives, buys what he can, follows the guide, and tells what
// each minute brought him.
//
//     build/game/bench/player minutes=60 level=3 seed=2 data=/tmp/player verbose=1
//     build/game/bench/player minutes=5 data=/tmp/player away=8      comes back after 8 hours
//     build/game/bench/player event=TokyoStreets             on a weekend
//     build/game/bench/player level=8 races=0                for who never races
//     xvfb-run -a build/game/bench/player minutes=20 pictures=/tmp/pictures size=1080x2340 only=Chest
//     xvfb-run -a build/game/bench/player minutes=9 pictures=/tmp/film film=0.2 from=484 to=492

namespace EventManager = Managers::EventManager;

namespace {

template <class T>
GenericParameter<T>& Parameter(const char* name) {
    return *Container::Root().Find<GenericParameter<T>>(name);
}

std::string PathOf(const SceneObject& object) {
    return object.Parent() ? PathOf(*object.Parent()) + "/" + object.name : object.name;
}

/// A picture of each new thing on the screen, while there is a window.
class Photographer {
public:
    Photographer(std::string folder, std::string only, glm::ivec2 size)
        : folder(std::move(folder)), only(std::move(only)), window("Player", size) {
        window.Read();
        std::filesystem::create_directories(this->folder);
    }
    void Shoot(const std::string& name) {
        if (every > 0 || name.find(only) == name.npos) return;
        Stage::Fill(picture);
        renderer.Screenshot(picture, &Ui::Draw(),
                            fmt::format("{}/{:05.0f} {}.png", folder, Clock::RealTime(), name));
    }
    void Look() { Stage::Fill(picture); }

    // A film instead: a picture every so many seconds.
    double every = 0, from = 0, to = 0;
    void Film() {
        if (every <= 0 || Clock::RealTime() < from || Clock::RealTime() > to) return;
        Stage::Fill(picture);
        renderer.Screenshot(picture, &Ui::Draw(), fmt::format("{}/{:07.2f}.png", folder, Clock::RealTime()));
        from += every;
    }

private:
    std::string folder, only;
    Window window;
    Renderer renderer{window};
    Picture picture;
};

class Player {
public:
    struct Taste {
        bool isTalkative, likesAds, likesRaces;
    };
    Player(Program& game, Photographer* camera, const Taste& taste)
        : game(game), camera(camera), taste(taste) {
        EventManager::AddSoftCurrency.Add(this, &Player::OnEarned);
        EventManager::RemoveSoftCurrency.Add(this, &Player::OnSpent);
        EventManager::RemoveWrench.Add(this, &Player::OnTuned);
        EventManager::OnOvertake.Add(this, &Player::OnOvertake);
        EventManager::ChangeScreen.Add(this, &Player::OnScreen);
        EventManager::MoneyRaceCompleted.Add(this, &Player::OnRaced);
        EventManager::TimeAgainstCompleted.Add(this, &Player::OnFinishReached);
    }
    ~Player() {
        EventManager::AddSoftCurrency.Remove(this, &Player::OnEarned);
        EventManager::RemoveSoftCurrency.Remove(this, &Player::OnSpent);
        EventManager::RemoveWrench.Remove(this, &Player::OnTuned);
        EventManager::OnOvertake.Remove(this, &Player::OnOvertake);
        EventManager::ChangeScreen.Remove(this, &Player::OnScreen);
        EventManager::MoneyRaceCompleted.Remove(this, &Player::OnRaced);
        EventManager::TimeAgainstCompleted.Remove(this, &Player::OnFinishReached);
    }

    void PlayMinute() {
        minute = {};
        const double end = Clock::RealTime() + 60;
        while (Clock::RealTime() < end) {
            if (Button* button = Choose()) {
                Press(*button);
                Wait(0.5);
            } else {
                Drive();
            }
        }
    }
    void Tell(int number) {
        std::string screens;
        for (const auto& [name, count] : minute.screens) screens += fmt::format(" {}x{}", name, count);
        fmt::print("{:4} {:3} {:9.3g} {:4.0f}% {:9.3g} {:4} {:4} {:4} {:4.0f} {:6.0f} {:5.0f} {:5.0f} {}\n",
                   number, Parameter<int>("LastSelectedActiveCarID").Value(), minute.earned,
                   100 * minute.given / std::max(minute.earned, 1.0), EventManager::GetSoftCurrency(),
                   minute.purchases, minute.tunings, minute.overtakes, minute.driven,
                   Parameter<float>("TargetSpeed").Value(), EventManager::GetHardCurrency(),
                   EventManager::GetUpgradeCurrency(), screens);
        std::fflush(stdout);
    }

    void TellAll(int minutes) const {
        fmt::print("{:.3g} a minute; {} races, the finish reached in {}\n", earned / std::max(minutes, 1),
                   races, finishes);
    }

private:
    struct Minute {
        double earned = 0, given = 0, driven = 0;  // given: not by driving
        int purchases = 0, tunings = 0, overtakes = 0, quests = 0;
        std::map<std::string, int> screens;
    };

    void OnEarned(double money) {
        minute.earned += money;
        earned += money;
        if (!Parameter<bool>("CarThrottleInput").Value()) minute.given += money;
    }
    void OnSpent(double) { minute.purchases++, spending++; }
    void OnTuned(double) { minute.tunings++, spending++; }
    void OnOvertake(Mechanic::Traffic::TrafficSlot*) { minute.overtakes++; }
    void OnRaced() { races++; }
    void OnFinishReached() { finishes++; }
    void OnScreen(ScreenType screen) { minute.screens[std::string(NameOf(screen))]++; }

    void Step() {
        game.Step(1.0 / 60);
        if (camera) camera->Film();
    }
    void Wait(double seconds) {
        for (double end = Clock::RealTime() + seconds; Clock::RealTime() < end;) Step();
    }
    void Drive() {
        const glm::vec2 road = Input::ScreenSize() * glm::vec2(0.5, 0.55);
        Input::TouchChanged(1, TouchPhase::Began, road);
        for (double end = Clock::RealTime() + 7; Clock::RealTime() < end;) {
            Step();
            if (Parameter<bool>("CarThrottleInput").Value()) minute.driven += 1.0 / 60;
            if (camera && Clock::FrameCount() % 10 == 0) camera->Look();
        }
        if (camera && ++drives % roadInterval == 1) camera->Shoot("road");
        Input::TouchChanged(1, TouchPhase::Ended, road);
        Wait(0.5);
    }

    void Press(Button& button) {
        const std::string path = PathOf(button.Object());
        const std::string screen = path.substr(0, path.find('/'));
        if (camera && seen.insert(path).second) {
            const Ref<Button> wanted(&button);
            Wait(1.5);  // he looks at what is new
            camera->Shoot(screen);
            if (!wanted || !IsReachable(button)) return;
        }
        if (taste.isTalkative) {
            const glm::vec2 size = RectTransform::Of(button.Object())->Size();
            fmt::print("      {:6.1f} {} {:.0f}x{:.0f}\n", Clock::RealTime(), path, size.x, size.y);
        }
        const int before = spending;
        if (screen != lastScreen) visit.clear();
        lastScreen = screen;
        Taps::Press(button.Object());
        visit[path]++;
        timesPressed[path]++;
        pressed[path] = {Clock::RealTime(), spending != before};
    }

    static bool IsReachable(const Button& button) {
        const auto middle = Taps::MiddleOf(button.Object());
        if (!middle || !button.IsInteractable()) return false;
        const std::vector<SceneObject*> hits = Ui::Raycast(*middle);
        return !hits.empty() && hits.front()->GetComponentInParent<Button>() == &button;
    }
    static std::vector<Button*> Reachable() {
        std::vector<Button*> buttons = World::FindAll<Button>();
        std::erase_if(buttons, [](const Button* button) { return !IsReachable(*button); });
        return buttons;
    }

    /// None when he would rather drive.
    Button* Choose() {
        Button* best = nullptr;
        double bestWorth = 0;
        const std::vector<Button*> buttons = Reachable();
        const bool isOnRoad = std::ranges::all_of(
            buttons, [](const Button* button) { return PathOf(button->Object()).starts_with("Idle"); });
        const bool isGuided = EventManager::IsTutorialRunning;
        for (Button* button : buttons) {
            const std::string path = PathOf(button->Object());
            if (!isOnRoad && !isGuided && path.starts_with("Idle")) continue;
            const double worth = isOnRoad && !isGuided ? WorthOnRoad(*button, path) : WorthElsewhere(path);
            if (worth > bestWorth) bestWorth = worth, best = button;
        }
        return best;
    }

    /// How much he wants to press it, 0 for not at all.
    double WorthOnRoad(const Button& button, const std::string& path) {
        static const struct {
            const char* name;
            double worth, again;  // seconds, after it did nothing
        } wishes[] = {
            {"Quests/Card/Claim", 11, 1},
            {"TuningButton/NextCar", 10, 1},
            {"TuningButton/NextGarage", 10, 1},
            {"Panel/Tuning/", 9, 20},
            {"Upgrades/", 8, 6},
            {"TuningButton/Open", 6, 60},
            {"Panel/Income", 5, 30},
            {"ChestStack", 4, 20},
            {"Panel/Chests", 4, 20},
            {"TuningButton/Close", 3, 0},
            {"ChestOffers", 2, 30},
            {"InvestorOffers", 2, 120},
            {"Panel/Offers/", 2, 120},
            {"Quests/Card/Go", 2, 20},
            {"RaceButton", 2, 200},
            {"ChallengeButton", 1, 120},
            {"Cards", 1, 120},
            {"GarageButton", 1, 600},
        };
        for (const auto& [name, worth, again] : wishes) {
            if (path.find(name) == path.npos) continue;
            if (!taste.likesAds && path.find("Offers/") != path.npos) return 0;
            if (!taste.likesRaces && path.find("RaceButton") != path.npos) return 0;
            const SceneObject* dot = button.Object().Find("Notification");
            if (dot && !dot->IsActive()) return 0;
            const auto last = pressed.find(path);
            if (last == pressed.end() || last->second.second) return worth;
            return Clock::RealTime() - last->second.first > again ? worth : 0;
        }
        return 0;
    }
    /// New things first, the way back last.
    double WorthElsewhere(const std::string& path) {
        for (const char* name : {"Garage/Panel/Cars", "Garage/Panel/Previous", "Garage/Panel/Next",
                                 "Garage/Panel/Garages", "RaceScreen"})
            if (path.starts_with(name)) return 0;  // he has the best car already, and wants to race
        const bool isWayBack = path.find("lose") != path.npos || path.find("Back") != path.npos;
        const auto last = pressed.find(path);
        const bool wasGood = last != pressed.end() && last->second.second;
        int total = 0;
        for (const auto& [_, count] : visit) total += count;
        if (isWayBack) return total > 12 ? 1000 : 0.4;
        return wasGood ? 10 : 1.0 / (1 + visit[path] + 0.01 * timesPressed[path]);
    }

    static constexpr int roadInterval = 10;  // drives from picture to picture

    Program& game;
    Photographer* camera;
    Taste taste;
    Minute minute;
    double earned = 0;
    int spending = 0, drives = 0, races = 0, finishes = 0;
    std::string lastScreen;
    std::map<std::string, int> timesPressed;
    std::map<std::string, int> visit;                        // the same since another screen showed
    std::map<std::string, std::pair<double, bool>> pressed;  // when, and whether it bought something
    std::set<std::string> seen;
};

}  // namespace

int main(int count, char** arguments) {
    Wishes wishes(count, arguments);

    const std::string data =
        wishes["data"].empty() ? "/tmp/player-" + std::to_string(getpid()) : wishes["data"];
    std::unique_ptr<Photographer> camera;
    if (!wishes["pictures"].empty()) {
        const std::string size = wishes["size"].empty() ? "540x960" : wishes["size"];
        const size_t cross = size.find('x');
        camera = std::make_unique<Photographer>(wishes["pictures"], wishes["only"],
                                                glm::ivec2(Parse<int>(size.substr(0, cross)).value_or(540),
                                                           Parse<int>(size.substr(cross + 1)).value_or(960)));
        camera->every = Parse<double>(wishes["film"]).value_or(0);
        camera->from = wishes.Number("from", 0);
        camera->to = wishes.Number("to", 60 * wishes.Number("minutes", 20));
    }
    Options options{.seed = static_cast<uint64_t>(wishes.Number("seed", 1)), .data = data};
    options.isNewPlayer = wishes["level"].empty();
    if (const int level = wishes.Number("level", 0)) {
        for (const char* name : {"CurrentLevelID", "ReachedMaxLevelID", "LastSelectedActiveCarID"})
            options.parameters.emplace_back(name, std::to_string(level));
    }
    {
        Program game(options);
        Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromHours(wishes.Number("away", 0)));
        while (!EventManager::GameStarted) game.Step(1.0 / 60);
        game.Play(2);
        if (const auto event = EnumFrom<EventTypes>(wishes["event"])) {
            BeginWeekend(*event);
            game.Play(4);
        }
        Player player(
            game, camera.get(),
            {!wishes["verbose"].empty(), wishes.Number("ads", 1) > 0, wishes.Number("races", 1) > 0});
        fmt::print(" min car    earned given     money  buy tune over hold  speed  gold bolts  screens\n");
        for (int minute = 1; minute <= wishes.Number("minutes", 20); minute++) {
            player.PlayMinute();
            player.Tell(minute);
        }
        player.TellAll(wishes.Number("minutes", 20));
        fmt::print("{} errors\n", Log::ErrorCount());
        if (!wishes["report"].empty()) game.Report(wishes["report"]);
    }
    if (wishes["data"].empty()) std::filesystem::remove_all(data);
}
