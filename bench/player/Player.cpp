/*
 * Plays the game through touches and button presses, and counts what that brings. PlayMinute
 * repeats Act, which presses the button that Choose finds worth most, or else races or drives; all
 * of these move the game on through Step. Meanwhile the hub's events fill the diary of the minute,
 * and the last press tells them what caused them. What came of each press is remembered by the
 * button's path, and the Worth methods read it to rank the next choice.
 */
#include "Player.h"

#include <fmt/core.h>

#include <algorithm>
#include <functional>
#include <glm/vec2.hpp>
#include <utility>
#include <vector>

#include "../FrameWatch.h"
#include "../Photographer.h"
#include "../Thumb.h"
#include "AimLog.h"
#include "cards/CardUpgradeData.h"
#include "core/data/rewards/IAPReward.h"
#include "core/hub/FreeMoment.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Drivers.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/IAutopilotUpgradeManager.h"
#include "core/parameters/GenericParameter.h"
#include "core/time/Stopwatch.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "hall/upgrades/DriverUpgrade.h"
#include "inventory/autopilot/AutopilotUpgradeManager.h"
#include "platform/assets/Assets.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/objects/World.h"
#include "platform/partners/standins/TestAdMediation.h"
#include "platform/random/Random.h"
#include "platform/time/Clock.h"
#include "platform/ui/Button.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Taps.h"
#include "platform/ui/Ui.h"
#include "program/Program.h"

namespace Hub = Managers::EventManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace {

template <class T>
T ValueOf(const char* parameter) {
    return Container::Root().Find<GenericParameter<T>>(parameter)->Value();
}
bool IsOn(const char* parameter) { return ValueOf<bool>(parameter); }

// Root first, as in "Idle/Panel/Driver". The memories of presses use this as their key, so buttons
// with equal paths share one entry.
std::string PathOf(const SceneObject& object) {
    return object.Parent() ? PathOf(*object.Parent()) + "/" + object.name : object.name;
}

/// In the dungeon, too.
bool IsOnRoadScreen(const std::string& path) {
    return path.starts_with("Idle/") || path.starts_with("DungeonIdle/");
}

bool IsForRaceCar(const std::string& path) { return path.find("Boosts/F1") != path.npos; }

bool IsReachable(const Button& button) {
    const auto middle = Taps::MiddleOf(button.Object());
    // A button with a "Ready" child counts only while that child is active.
    const SceneObject* prize = button.Object().Find("Ready");
    if (!middle || !button.IsInteractable() || (prize && !prize->IsActive())) return false;
    const std::vector<SceneObject*> hits = Ui::Raycast(*middle);
    // The foremost thing at its middle must belong to this very button, which rules out one that
    // lies under a popup.
    return !hits.empty() && hits.front()->GetComponentInParent<Button>() == &button;
}

bool IsMarked(const Button& button, bool byDot) {
    if (button.Object().name == "Claim") return true;  // it beats
    const auto has = [&button](const char* name) {
        const SceneObject* mark = button.Object().Find(name);
        return mark && mark->IsActive();
    };
    return has("QuestHint/Frame") || has("Pointer") || (byDot && (has("Notification") || has("New")));
}

/// What money that comes without the throttle is for, by the button that was pressed last.
std::string SourceOf(const std::string& pressed) {
    static const std::pair<const char*, const char*> sources[] = {
        {"Race", "races"},          {"Rival", "races"},         {"Quest", "quests"},
        {"Mission", "quests"},      {"OfflineEarning", "away"}, {"Offers/", "offers"},
        {"Investor", "offers"},     {"Upgrades/", "offers"},    {"Chest", "chests"},
        {"Income", "boost station"}};
    // The first part found decides, so the order of the table matters: a path with "ChestOffers/"
    // in it holds "Offers/" as well as "Chest", and counts as offers.
    for (const auto& [part, source] : sources)
        if (pressed.find(part) != pressed.npos) return source;
    return "other";
}

/// Where nothing lies over the road.
glm::vec2 FreeRoad() {
    for (const glm::vec2 place : {glm::vec2(0.5, 0.55), {0.5, 0.7}, {0.7, 0.6}})
        if (!Ui::Front(Input::ScreenSize() * place)) return Input::ScreenSize() * place;
    // With all three places covered he touches the first one all the same.
    return Input::ScreenSize() * glm::vec2(0.5, 0.55);
}

}  // namespace

void Player::Diary::Add(const Diary& other) {
    seconds += other.seconds, driven += other.driven, earned += other.earned;
    purchases += other.purchases, tunings += other.tunings, overtakes += other.overtakes;
    ads += other.ads, races += other.races, finishes += other.finishes, rivals += other.rivals;
    tokens += other.tokens, pilotLessons += other.pilotLessons, hallLessons += other.hallLessons;
    // After PlayMinute these are shares and no longer money, so the sum over ten minutes with
    // income comes to about 10.
    for (const auto& [source, share] : other.sources) sources[source] += share;
    for (const auto& [screen, count] : other.screens) screens[screen] += count;
}

std::string Player::Diary::Shares() const {
    std::vector<std::pair<double, std::string>> order;
    double all = 0;
    for (const auto& [source, share] : sources) order.emplace_back(share, source), all += share;
    std::ranges::sort(order, std::greater());
    std::string text;
    for (const auto& [share, source] : order)
        if (share >= all / 100) text += fmt::format(" {} {:.0f}%", source, 100 * share / all);
    return text;
}

Player::Player(Program& game, Photographer* camera, AimLog& aims, const Taste& taste)
    : game(game), camera(camera), aims(aims), taste(taste) {
    Hub::AddSoftCurrency.Add(this, &Player::OnEarned);
    Hub::RemoveSoftCurrency.Add(this, &Player::OnSpent);
    Hub::RemoveWrench.Add(this, &Player::OnTuned);
    Hub::OnOvertake.Add(this, &Player::OnOvertake);
    Hub::ChangeScreen.Add(this, &Player::OnScreen);
    Hub::MoneyRaceCompleted.Add(this, &Player::OnRaced);
    Hub::TimeAgainstCompleted.Add(this, &Player::OnFinishReached);
    Hub::RivalRaceCompleted.Add(this, &Player::OnRivalBeaten);
    Hub::AddDriverToken.Add(this, &Player::OnTokens);
    Hub::DriverUpgradeProcessCompleted.Add(this, &Player::OnHallLesson);
    AutopilotUpgradeManager::OnAutopilotProgressChanged.Add(this, &Player::OnPilotLesson);
    Managers::IAdManager::OnBeforeRewardedDisplayed.Add(this, &Player::OnAd);
    for (auto* hidden :
         {&Managers::IAdManager::OnRewardedHidden, &Managers::IAdManager::OnInterstitialHidden})
        hidden->Add(this, &Player::OnAdHidden);
}

// Takes back each subscription of the constructor, since the events outlive the player and would
// call into a destroyed object. A new one there needs its counterpart here.
Player::~Player() {
    Hub::AddSoftCurrency.Remove(this, &Player::OnEarned);
    Hub::RemoveSoftCurrency.Remove(this, &Player::OnSpent);
    Hub::RemoveWrench.Remove(this, &Player::OnTuned);
    Hub::OnOvertake.Remove(this, &Player::OnOvertake);
    Hub::ChangeScreen.Remove(this, &Player::OnScreen);
    Hub::MoneyRaceCompleted.Remove(this, &Player::OnRaced);
    Hub::TimeAgainstCompleted.Remove(this, &Player::OnFinishReached);
    Hub::RivalRaceCompleted.Remove(this, &Player::OnRivalBeaten);
    Hub::AddDriverToken.Remove(this, &Player::OnTokens);
    Hub::DriverUpgradeProcessCompleted.Remove(this, &Player::OnHallLesson);
    AutopilotUpgradeManager::OnAutopilotProgressChanged.Remove(this, &Player::OnPilotLesson);
    Managers::IAdManager::OnBeforeRewardedDisplayed.Remove(this, &Player::OnAd);
    for (auto* hidden :
         {&Managers::IAdManager::OnRewardedHidden, &Managers::IAdManager::OnInterstitialHidden})
        hidden->Remove(this, &Player::OnAdHidden);
}

Player::Diary Player::PlayMinute() {
    minute = {.seconds = 60};
    if (taste.levelsCards) LevelUpCards();
    // The time is checked only between acts, so a drive that begins in the last second still runs
    // to its end.
    for (const double end = Clock::RealTime() + 60; Clock::RealTime() < end;) Act();
    // If driving brought 300 of 400, its share becomes 0.75. This must wait until the minute is
    // over, as OnEarned adds plain money.
    for (auto& [source, share] : minute.sources) share /= minute.earned;
    return std::exchange(minute, {});
}

void Player::LevelUpCards() {
    if (!IsOnRoad()) return;
    for (const auto& [type, card] : *Hub::GetCardUpgrades()) {
        const double cost = card->cost;
        // Skips a card that lacks progress, is at its highest level or costs more than the gold
        // left. The gold is asked for anew at each card, because the one before may have used it
        // up.
        if (card->currentProgress < card->targetProgress || Hub::CardUpgradeMaxed(type) ||
            cost > Hub::GetHardCurrency())
            continue;
        Hub::RemoveHardCurrency(cost);
        Hub::LevelUpCardUpgrade(type);
    }
}

void Player::Act() {
    // Buttons come before racing and driving, so a popup or a reward is dealt with first. The
    // pause after a press lets the game answer before he chooses again.
    if (Button* button = Choose()) {
        Press(*button);
        Wait(taste.isNew && IsOnRoad() ? 1.5 : 0.5);
    } else if (Hub::RaceLaunch && ValueOf<RaceMode>("RaceMode") == RaceMode::TimeAgainst) {
        Race();
    } else if (RaceHub::RaceStartedBool && !RaceHub::RaceFinishedBool) {
        RaceRival();
    } else {
        Drive();
    }
}

void Player::OnEarned(double money) {
    minute.earned += money;
    // The throttle decides: what comes while it is on counts as driving, whatever was pressed
    // before.
    minute.sources[IsOn("CarThrottleInput") ? "driving" : SourceOf(lastPressed)] += money;
}

void Player::OnRaced() {
    minute.races++;
    if (!taste.isTalkative) return;
    int upgrades = -3;  // each begins at level 1
    for (const char* level : {"StaminaUpgradeLevel", "TopSpeedUpgradeLevel", "AccelerationUpgradeLevel"})
        upgrades += ValueOf<int>(level);
    fmt::print("      {:6.1f} raced with car {}, {} upgrades: {:.1f}% of the way, score {:.0f}\n",
               Clock::RealTime(), ValueOf<int>("CurrentLevelID"), upgrades,
               100 * ValueOf<float>("RaceProgress"), ValueOf<float>("MoneyRaceScore"));
}

/// Whether the last press can have brought what shows now. A purchase on the road brings nothing.
bool Player::HasAskedForScreen() const {
    constexpr double answer = 1.5;  // seconds
    // What follows another screen counts as asked for; only the road can be interrupted.
    if (!wasOnRoad) return true;
    const auto last = pressed.find(lastPressed);
    // A press 0.8 s ago that bought an upgrade doesn't explain a screen, while one that bought
    // nothing does.
    return Clock::RealTime() - lastPress <= answer && last != pressed.end() && !last->second.second;
}

void Player::OnScreen(ScreenType screen) {
    const std::string name(NameOf(screen));
    minute.screens[name]++;
    // WorthElsewhere reads this later, to let a busy player close such a screen at once.
    isUninvited = !Hub::IsTutorialRunning && !HasAskedForScreen();
    // Only an uninvited screen starts the count anew; one that he asked for leaves it running.
    const double drive = isUninvited ? std::exchange(calmDrive, 0) : calmDrive;
    if (!taste.isTalkative) return;
    const std::string why = Hub::IsTutorialRunning ? "the guide"
                            : !isUninvited
                                ? "asked"
                                : fmt::format("by itself, {:.1f} s after a touch, {:.0f} s of driving",
                                              Clock::RealTime() - lastTouch, drive);
    fmt::print("      {:6.1f} -> {}: {}\n", Clock::RealTime(), name, why);
}

bool Player::WantsAd() const {
    // An interval of 0 makes him ready for the next ad at once, and a negative one turns ads off.
    // The far past in lastAd lets the first one through.
    return taste.adInterval >= 0 && Clock::RealTime() - lastAd >= taste.adInterval;
}

// With raceCar at 3 this holds when 0, 3 or 6 ads were seen, so for the first, fourth and seventh.
bool Player::WantsRaceCar() const { return taste.raceCar > 0 && adsSeen % taste.raceCar == 0; }

/// He learns by pressing which buttons bring ads. One that he doesn't want pays nothing.
void Player::OnAd() {
    adButtons.insert(lastPressed);
    // The button is learned above in either case; only a wanted ad moves lastAd and the counts on
    // which WantsAd and WantsRaceCar rest.
    if (WantsAd()) {
        lastAd = Clock::RealTime();
        minute.ads++;
        adsSeen++;
        knowsRaceCar |= IsForRaceCar(lastPressed);
    } else if (auto* ads = dynamic_cast<TestAdMediation*>(Container::Root().Find<IAdMediation>())) {
        ads->rewarded.failingShows = 1;
    }
}

bool Player::WantsBoost() const {
    if (!taste.buysBoosts ||
        Hub::GetHardCurrency() < Assets::Load<IAP::IAPReward>("IAP/Shop/ProfitX5")->price)
        return false;
    const auto boost = StopwatchLib::Stopwatch::TryGet(NameOf(BoostType::ProfitX5));
    // No stopwatch means that the boost isn't running, so he may buy it just as after it has
    // expired.
    return !boost || boost->IsExpired();
}

void Player::Step() {
    // Taken before the game moves on, so that a screen which opens during this step is judged by
    // where he was before it.
    wasOnRoad = IsOnRoad();
    if (wasOnRoad && IsOn("CarThrottleInput")) calmDrive += 1.0 / 60;
    if (Hub::IsTutorialRunning) calmDrive = 0;
    if (watch) {
        const FrameWatch::Frame frame = watch->Play(game);
        if (frame.Length() > longest)
            fmt::print("      {:6.1f} {:.1f} ms to play, {:.1f} to draw{}, after {}\n", Clock::RealTime(),
                       frame.step, frame.draw, frame.isCovered ? ", covered" : "", lastPressed);
    } else {
        game.Step(1.0 / 60);
    }
    // Looks at every tenth frame and passes the time since the last look, a sixth of a second.
    if (constexpr int interval = 10; Clock::FrameCount() % interval == 0) aims.Look(interval / 60.0);
}

void Player::Wait(double seconds) {
    for (const double end = Clock::RealTime() + seconds; Clock::RealTime() < end;) Step();
}

void Player::Drive() {
    constexpr int roadInterval = 10, restInterval = 4;  // drives from picture to picture, and to a rest
    const glm::vec2 road = FreeRoad();
    Input::TouchChanged(1, TouchPhase::Began, road);
    for (const double end = Clock::RealTime() + 7; Clock::RealTime() < end;) {
        Step();
        // Holding the touch is not enough: only frames in which the game has the throttle on count
        // as driven.
        if (IsOn("CarThrottleInput")) minute.driven += 1.0 / 60;
        if (camera && Clock::FrameCount() % 10 == 0) camera->Look();
    }
    // Shot while the finger is still down, on drives 1, 11, 21 and so on.
    if (++drives % roadInterval == 1 && camera) camera->Shoot("road");
    Input::TouchChanged(1, TouchPhase::Ended, road);
    lastTouch = Clock::RealTime();
    // A new or busy player rests after each drive, others after every fourth.
    const bool rests = taste.isNew || taste.isBusy || drives % restInterval == 0;
    Wait(rests ? 2 : 0.5);
}

void Player::Race() {
    const glm::vec2 road = FreeRoad();
    Input::TouchChanged(1, TouchPhase::Began, road);
    // Gives the throttle time to come on; tested at once, it could end the loop below before the
    // race has begun.
    Wait(0.5);
    while (Hub::RaceLaunch && IsOn("CarThrottleInput")) Step();
    Input::TouchChanged(1, TouchPhase::Ended, road);
    // A fresh threshold for each rest, so the pauses differ in length. Both loops also watch
    // RaceLaunch, or he would wait on after the race is over.
    const float rested = Container::Root().Find<Random>()->Range(0.1f, 0.6f);
    while (Hub::RaceLaunch && ValueOf<float>("StaminaValue") > rested) Step();
}

void Player::RaceRival() {
    constexpr Thumb::Driver fairly{"fairly", 1.7f, 0.35f, true, 0.2f};
    const auto cars = World::FindAll<RaceMechanics::Scripts::Car::CarController>();
    const auto own = std::ranges::find_if(cars, [](const auto* car) { return car->IsPlayer; });
    // Without a car of his own there is nothing for the thumb to steer, so he drives as usual.
    if (own == cars.end()) return Drive();
    Thumb thumb(fairly, **own, *Container::Root().Find<Random>());
    const double start = Clock::RealTime();
    // The limit of 200 seconds gets him out of a race that doesn't finish.
    while (!RaceHub::RaceFinishedBool && Clock::RealTime() < start + 200) {
        thumb.Step();
        Step();
    }
}

void Player::Press(Button& button) {
    const std::string path = PathOf(button.Object());
    const std::string screen = path.substr(0, path.find('/'));
    // The waits below run the game, which may remove the button. The path is copied beforehand,
    // and the button itself may be used again only once this reference is checked.
    const Ref<Button> wanted(&button);
    if (taste.hesitates) Wait(Container::Root().Find<Random>()->Range(0.5f, 2.0f));
    // The insertion succeeds only the first time, so each path gets one look and one picture.
    if (camera && seen.insert(path).second) {
        Wait(1.5);  // he looks at what is new
        camera->Shoot(screen);
    }
    // Asked again because a popup may have covered the button, or the game disabled it, while he
    // hesitated.
    if (!wanted || !IsReachable(button)) return;
    if (taste.isTalkative) {
        const glm::vec2 size = RectTransform::Of(button.Object())->Size();
        fmt::print("      {:6.1f} {} {:.0f}x{:.0f}\n", Clock::RealTime(), path, size.x, size.y);
    }
    // The purchase and lesson handlers raise spending, so a change across the press shows that it
    // bought something.
    const int before = spending;
    // Counts of a visit hold only as long as he presses on one screen; the first press on another
    // clears them.
    if (screen != lastScreen) visit.clear();
    lastScreen = screen;
    lastPressed = path;
    lastPress = lastTouch = Clock::RealTime();
    // This and the lines above must come before the press, as handlers that run inside it read
    // lastPressed and this entry. The entry starts as not bought, so a screen that opens during
    // the press passes as asked for. The reference stays valid even if the map grows.
    auto& [_, hasBought] = pressed[path] = {Clock::RealTime(), false};
    Taps::Press(button.Object());
    hasBought = spending != before;
    visit[path]++;
    timesPressed[path]++;
    // While an upgrade is out of his mind, pressing another doesn't replace it. With forgets at 0
    // the time is over at once.
    if (path.find("Upgrades/") != path.npos && Clock::RealTime() >= remembersAt)
        forgotten = path, remembersAt = Clock::RealTime() + taste.forgets;
}

Button* Player::Choose() {
    std::vector<Button*> buttons = World::FindAll<Button>();
    std::erase_if(buttons, [](const Button* button) { return !IsReachable(*button); });
    // A single reachable button from another screen makes this false, and then Worth gives the
    // road's buttons nothing unless the guide runs or an errand wants them.
    const bool isOnRoad = std::ranges::all_of(
        buttons, [](const Button* button) { return IsOnRoadScreen(PathOf(button->Object())); });
    Button* best = nullptr;
    double bestWorth = 0;
    for (Button* button : buttons) {
        const double worth = Worth(*button, PathOf(button->Object()), isOnRoad);
        // Worth 0 is not chosen, and among equals the first one found stays.
        if (worth > bestWorth) bestWorth = worth, best = button;
    }
    return best;
}

// The checks run from special to general, and the first that applies decides. Boosts and lessons
// answer 0 for what doesn't concern them, and the path then goes on to the next check. While the
// guide runs all of them are passed over, and WorthElsewhere alone ranks the buttons.
double Player::Worth(const Button& button, const std::string& path, bool isOnRoad) const {
    const bool isGuided = Hub::IsTutorialRunning;
    if (!isGuided && taste.buysBoosts)
        if (const double worth = WorthForBoost(path)) return worth;
    if (!isGuided && !taste.isNew && !taste.isBusy)
        if (const double worth = WorthForLesson(path)) return worth;
    if (!isGuided && adButtons.contains(path) && !WantsAd()) return 0;
    if (!isGuided && knowsRaceCar && WantsRaceCar() && adButtons.contains(path) && !IsForRaceCar(path))
        return 0;  // he keeps the next ad for it
    if (taste.isNew && !isGuided)
        return path.starts_with("Idle/Panel") ? IsMarked(button, taste.seesDots) : WorthElsewhere(path);
    if (isOnRoad && !isGuided) return WorthOnRoad(button, path);
    return !isGuided && IsOnRoadScreen(path) ? 0 : WorthElsewhere(path);
}

double Player::WorthOnRoad(const Button& button, const std::string& path) const {
    // The first row whose name occurs in the path decides, so a narrower name must stand above a
    // wider one that it contains.
    static const struct {
        const char* name;
        double worth, again;  // seconds, after it did nothing
    } wishes[] = {
        {"Quests/Card/Claim", 11, 1},
        {"TuningButton/NextCar", 10, 1},
        {"TuningButton/NextGarage", 10, 1},
        {"TuningButton/CustomerGarage", 10, 1},
        {"Panel/Tuning/", 9, 20},
        {"Upgrades/", 8, 6},
        {"TuningButton/Open", 6, 60},
        {"Panel/Income", 5, 30},
        {"ChestStack", 4, 20},
        {"Panel/Chests", 4, 20},
        {"TuningButton/Close", 3, 0},
        {"Boosts/IncomeBoost", 3, 30},
        {"ChestOffers", 2, 30},
        {"InvestorOffers", 2, 120},
        {"Panel/Offers/", 2, 120},
        {"Quests/Card/Go", 2, 20},
        {"RaceButton", 2, 200},
        {"RivalButton", 2, 200},
        {"ChallengeButton", 1, 120},
        {"Cards", 1, 120},
        {"GarageButton", 1, 600},
    };
    // More than any wish below, so he turns to this button first while the parameter is on.
    if (path.ends_with("Panel/Autopilot")) return IsOn("AutoBot") ? 12 : 0;  // he drives himself
    if (path == forgotten && Clock::RealTime() < remembersAt) return 0;
    if (IsForRaceCar(path)) return WantsRaceCar() && WantsAd() ? 7 : 0;
    for (const auto& [name, worth, again] : wishes) {
        if (path.find(name) == path.npos) continue;
        // From 5 up stay the claims, garages, tuning, upgrades and income; closing the tuning is
        // let through although it is worth only 3.
        if (taste.isBusy && worth < 5 && !path.ends_with("TuningButton/Close")) return 0;
        const bool isRace = path.find("RaceButton") != path.npos;
        if (!taste.likesRaces && (isRace || path.find("RivalButton") != path.npos)) return 0;
        const SceneObject* dot = button.Object().Find("Notification");
        if (!isRace && dot && !dot->IsActive()) return 0;  // races pay each time
        const auto last = pressed.find(path);
        // A press that bought something may be repeated at once. One on "Upgrades/" that bought
        // nothing at second 100 makes the button worth 0 until second 106 has passed.
        if (last == pressed.end() || last->second.second) return worth;
        return Clock::RealTime() - last->second.first > again ? worth : 0;
    }
    return 0;
}

double Player::WorthForBoost(const std::string& path) const {
    if (path == "Idle/Panel/Money/Plus") return WantsBoost() ? 10 : 0;
    // Buying at 100 beats the way back at 50. Once the boost runs, WantsBoost turns false, buying
    // falls to 0 and he leaves the shop.
    if (path.ends_with("Soft/Row1/X5/Buy") || path == "PurchaseConfirm/Panel/Buy")
        return WantsBoost() ? 100 : 0;
    return path == "Shop/Panel/Back" ? 50 : 0;
}

double Player::WorthForLesson(const std::string& path) const {
    using Way = std::vector<std::string>;
    // Each way lists its buttons from the road to the lesson, and its first one is the only one
    // pressed on the road.
    static const struct {
        bool (*isDue)();
        Way there;
    } lessons[] = {
        {[] {
             const double cost = Container::Root().Find<IAutopilotUpgradeManager>()->GetCurrentUpgradeCost();
             return cost > 0 && cost <= Hub::GetDriverToken();
         },
         {"Idle/Panel/Driver", "DriverScreen/Panel/Inventory/Autopilot", "DriverScreen/Panel/Lessons/Learn"}},
        {[] {
             return Hub::IsDriverUpgradeAvailable() &&
                    Hub::GetCurrentDriverUpgrade()->cost <= Hub::GetArcadeWrenchCount();
         },
         {"Idle/Panel/GarageButton", "Garage/Panel/Hall", "Hall/Panel/Training",
          "DriverUpgrade/Panel/Learn"}}};
    constexpr double patience = 600;  // seconds until he looks again
    for (const auto& [isDue, there] : lessons) {
        // The path is compared first, so the costs are looked up only for a button on that way.
        if (std::ranges::find(there, path) == there.end() || !isDue()) continue;
        // Once off the road he goes straight on, as 100 beats the 50 of the back buttons. When the
        // lesson is no longer due, these win and lead him home.
        if (path != there.front()) return 100;
        const auto last = pressed.find(path);
        // The entrance has the patience, so a way that led nowhere isn't tried again for ten
        // minutes.
        return last == pressed.end() || Clock::RealTime() - last->second.first > patience ? 5 : 0;
    }
    static const Way back{"DriverScreen/Panel/Lessons/Back", "DriverScreen/Panel/Inventory/Back",
                          "DriverUpgrade/Panel/Back", "Hall/Panel/Road"};
    return std::ranges::find(back, path) == back.end() ? 0 : 50;
}

double Player::WorthElsewhere(const std::string& path) const {
    for (const char* name : {"Garage/Panel/Cars", "Garage/Panel/Previous", "Garage/Panel/Next",
                             "Garage/Panel/Garages", "Garage/Panel/Hall", "RaceScreen"})
        if (path.find(name) != path.npos) return 0;       // he has the best car already, and wants to race
    if (path == "PerkSelection/Panel/Refresh") return 0;  // or he swaps perks before they show
    if (path == "UpgradeQuest/Panel/Boosts") return 0;    // only tells how long they last
    if (taste.isNew && path.find("Member") != path.npos) return 0;  // for money
    const auto count = [&path](const std::map<std::string, int>& times) {
        const auto found = times.find(path);
        return found == times.end() ? 0 : found->second;
    };
    const auto last = pressed.find(path);
    const bool wasGood = last != pressed.end() && last->second.second;
    int total = 0;
    for (const auto& [_, times] : visit) total += times;
    // "lose" without its first letter fits both "Close" and "close".
    const bool isWayBack = path.find("lose") != path.npos || path.find("Back") != path.npos;
    // More than 12 presses in one visit force him out, so buttons that keep paying can't hold him
    // forever.
    if (isWayBack) return total > 12 || (taste.isBusy && isUninvited) ? 1000 : 0.4;
    // An unknown button is worth 1. Pressed once it has 1 / 2.01, still above the 0.4 of the way
    // back; pressed twice in this visit it has 1 / 3.02, and he leaves. The cap of 100 keeps an
    // old button at 0.5 on a new visit, so it still gets a press before he goes.
    return wasGood ? 10 : 1.0 / (1 + count(visit) + 0.01 * std::min(count(timesPressed), 100));
}
