#pragma once
#include <map>
#include <set>
#include <string>

class AimLog;
class Button;
class FrameWatch;
class Photographer;
class Program;
struct DriverUpgrade;
inline namespace Enums {
enum class ScreenType;
}
namespace Mechanic::Traffic {
class TrafficSlot;
}

/// Drives, buys what he can, follows the guide, and keeps a diary.
class Player {
public:
    struct Taste {
        bool isTalkative = false, likesRaces = true;
        int adInterval = 0;        // seconds from one ad to the next; negative: none
        bool hesitates = false;    // before each press
        bool isNew = false;        // presses on the road only what a hand or a mark points at
        bool seesDots = true;      // else only a hand counts, and what beats
        bool isBusy = false;       // drives, buys what his car needs, and closes whatever comes by itself
        int forgets = 0;           // seconds for which the upgrade that he bought last is out of his mind
        bool buysBoosts = false;   // for his gold
        bool levelsCards = false;  // brings boost cards to their next level, for his gold
        int raceCar = 0;           // each so many-th ad is for the race car
    };
    /// What some time brought him.
    struct Diary {
        double seconds = 0, driven = 0, earned = 0;
        std::map<std::string, double> sources;  // of the money: each minute counts as much as the last
        std::map<std::string, int> screens;
        int purchases = 0, tunings = 0, overtakes = 0, ads = 0, races = 0, finishes = 0, rivals = 0;
        double tokens = 0;                      // that races gave for the autopilot
        int pilotLessons = 0, hallLessons = 0;  // that he took

        void Add(const Diary& other);
        /// Which sources brought how much of the money, in percent.
        std::string Shares() const;
    };

    Player(Program& game, Photographer* camera, AimLog& aims, const Taste& taste);
    ~Player();

    /// Draws each frame, and tells of those that take longer than so many milliseconds.
    void WatchFrames(FrameWatch& newWatch, double tolerated) { watch = &newWatch, longest = tolerated; }

    /// Plays for a minute, and tells about it.
    Diary PlayMinute();
    /// Presses one button, or drives for some seconds.
    void Act();

private:
    void OnEarned(double money);
    void OnSpent(double) { minute.purchases++, spending++; }
    void OnTuned(double) { minute.tunings++, spending++; }
    void OnOvertake(Mechanic::Traffic::TrafficSlot*) { minute.overtakes++; }
    void OnTokens(double tokens) { minute.tokens += tokens; }
    void OnPilotLesson(double) { minute.pilotLessons++, spending++; }
    void OnHallLesson(const DriverUpgrade*) { minute.hallLessons++, spending++; }
    void OnRaced();
    void OnRivalBeaten() { minute.rivals++; }
    void OnFinishReached() { minute.finishes++; }
    void OnScreen(ScreenType screen);
    void OnAd();
    void OnAdHidden() { calmDrive = 0; }
    bool HasAskedForScreen() const;

    void Step();
    void Wait(double seconds);
    void Drive();
    /// Against the clock: he holds until the car is exhausted, and lets it rest for a while.
    void Race();
    void RaceRival();
    void Press(Button& button);
    /// As in the boost station.
    void LevelUpCards();

    /// None when he would rather drive.
    Button* Choose();
    /// How much he wants to press it, 0 for not at all.
    double Worth(const Button& button, const std::string& path, bool isOnRoad) const;
    double WorthOnRoad(const Button& button, const std::string& path) const;
    /// New things first, the way back last.
    double WorthElsewhere(const std::string& path) const;
    /// On the way to the shop, and in it.
    double WorthForBoost(const std::string& path) const;
    /// On the way to a lesson that he can pay, of the autopilot or in the hall, and back.
    double WorthForLesson(const std::string& path) const;
    bool WantsAd() const;
    bool WantsRaceCar() const;
    bool WantsBoost() const;

    Program& game;
    Photographer* camera;
    FrameWatch* watch = nullptr;
    double longest = 0;
    AimLog& aims;
    Taste taste;
    Diary minute;
    int spending = 0, drives = 0;
    std::string lastScreen, lastPressed;
    double lastPress = -1e9, lastTouch = -1e9;
    bool wasOnRoad = false;    // in the last frame
    double calmDrive = 0;      // seconds that he has driven since something came by itself, or an ad
    bool isUninvited = false;  // what shows came by itself
    std::map<std::string, int> timesPressed;
    std::map<std::string, int> visit;                        // the same since another screen showed
    std::map<std::string, std::pair<double, bool>> pressed;  // when, and whether it bought something
    std::set<std::string> seen;
    // What he remembers from visit to visit.
    inline static std::set<std::string> adButtons;
    inline static double lastAd = -1e9;
    inline static int adsSeen = 0;
    inline static bool knowsRaceCar = false;
    inline static std::string forgotten;
    inline static double remembersAt = -1e9;
};
