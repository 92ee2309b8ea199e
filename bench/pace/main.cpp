/*
 * Looks up the first argument in a table of measurements, prints that row's header and runs its
 * function for each car. The functions play the game in simulated time, frame by frame, and print
 * their own rows. Each run makes a new Drive and, where money matters, a Purse after it, so that
 * the Purse leaves the hub before the game ends. Upgrade levels and the race car's state are set
 * through the container and the hub, outside Drive, and need Hub::CalculateReachableSpeed after a
 * change.
 */
#include <fmt/core.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>

#include "Drive.h"
#include "Purse.h"
#include "core/data/levels/LevelUpgradeData.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelUpgradeSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Tutorials.h"
#include "driving/input/AutopilotUpgradeData.h"
#include "driving/input/IdleThrottle.h"
#include "platform/injection/Container.h"
#include "platform/objects/World.h"
#include "platform/text/Parse.h"
#include "races/entry/TimeRaces.h"

// How the numbers of the cars feel, measured by playing the real game:
//
// Car 25 is the first customer's.
//
//     build/game/bench/pace hour [CAR]...    how fast purchases follow each other, and the cars
//     build/game/bench/pace feel [CAR]...    what upgrades change on the road
//     build/game/bench/pace race [CAR]...    how races for time and money end
//     build/game/bench/pace pilot [CAR]...   how well the autopilot drives at each of its levels
//     build/game/bench/pace formula [CAR]... what the race car's minute pays, and leaves behind
//     build/game/bench/pace road [CAR]...    that nothing touches and nothing brakes the car, at any frame
//     rate

namespace Hub = Managers::EventManager;

namespace {

/// Who buys the cheapest thing as soon as he can, and who saves up for what pays back soonest.
enum class Buyer { Hasty, Careful };

// Buys one thing at most and tells whether it did. False can also mean that the careful buyer has
// chosen something and is still saving for it.
bool BuyOne(Purse& purse, Buyer buyer) {
    constexpr double patience = 20;  // seconds for which he saves up
    std::vector<Purse::Offer> offers = purse.Offers();
    std::ranges::sort(offers, {}, &Purse::Offer::price);
    if (buyer == Buyer::Careful && !offers.empty()) {
        // With 100 in hand and 10 a second he looks at prices up to 300, so he may wait 15 s for
        // an offer of 250 rather than take one for 90. The cheapest price is the lower bound, so
        // at least one offer is left even when all are out of reach.
        const double within =
            std::max(offers.front().price, purse.Money() + patience * purse.IncomePerSecond());
        std::erase_if(offers, [within](const Purse::Offer& offer) { return offer.price > within; });
        // The most worthwhile comes first. The test below then looks at that one alone and does
        // not fall back on something cheaper.
        std::ranges::sort(offers, std::greater(), &Purse::Offer::worth);
    }
    if (offers.empty() || offers.front().price > purse.Money()) return false;
    purse.Buy(offers.front());
    return true;
}

void PlayHour(int car, Buyer buyer) {
    constexpr int minutes = 60, shown = 6;
    constexpr double lookInterval = 0.5;  // nobody buys faster than that
    Drive drive(car);
    Purse purse;
    const auto& settings = *Container::Root().Find<Interfaces::IGameSettingsProvider>();
    double first = 0, last = 0, longestWait = 0, nextLook = 0, complete = 0, earnedBefore = 0;
    // The least values start high and the most values at zero, so that the first measured minute
    // replaces both. If the car is complete before any minute is measured, they are printed as
    // they stand here.
    double investorLeast = 1e9, investorMost = 0, awayLeast = 1e9, awayMost = 0;
    std::array<int, minutes + 1> purchases{};
    for (double now = 0; now < minutes * 60; now += drive.frame) {
        const auto minute = static_cast<size_t>(now / 60);
        drive.Frame();
        purse.Frame(drive.frame, drive.IsHeld());
        // True in the one frame that carries the clock over a full minute. The first minute is
        // left out.
        if (minute > 0 && static_cast<size_t>((now + drive.frame) / 60) > minute) {
            const double perMinute = purse.earned - std::exchange(earnedBefore, purse.earned);
            // Rewards are told as minutes of driving: a payment of 3000 while a minute earns 1000
            // is shown as 3.0.
            const double investor = settings.GetInvestorMoneyMultiplier() * purse.HighestPrice() / perMinute;
            // The 120 are the minutes of the two hours in the table's header.
            const double away = 120 * settings.GetOfflineEarningMultiplier() * purse.MeanPrice() / perMinute;
            investorLeast = std::min(investorLeast, investor),
            investorMost = std::max(investorMost, investor);
            awayLeast = std::min(awayLeast, away), awayMost = std::max(awayMost, away);
        }
        // The time is tested first because BuyOne spends money. The pause follows a purchase only;
        // while nothing can be bought, he looks again in every frame.
        if (now < nextLook || !BuyOne(purse, buyer)) continue;
        nextLook = now + lookInterval;
        purchases[minute]++;
        if (first == 0) first = now;
        // The wait for the first purchase counts as well, since last starts at zero: purchases at
        // 10, 14 and 40 s give a longest wait of 26 s.
        longestWait = std::max(longestWait, now - std::exchange(last, now));
        if (purse.IsCarComplete()) {
            // Stays zero in the printed row if the hour ends before the car is complete.
            complete = now / 60;
            break;
        }
    }
    fmt::print("{:3}  {:7}  {:5.1f}", car, buyer == Buyer::Hasty ? "hasty" : "careful", first);
    for (int i = 0; i < shown; i++) fmt::print("{}{:3}", i == 0 ? "    " : " ", purchases[i]);
    fmt::print("    {:5.0f}    {:5.1f}    {:4.1f} - {:4.1f}    {:4.1f} - {:4.1f}\n", longestWait, complete,
               investorLeast, investorMost, awayLeast, awayMost);
}

void Feel(int car) {
    const char* upgrades[] = {"StaminaUpgradeLevel", "TopSpeedUpgradeLevel", "AccelerationUpgradeLevel"};
    // 99 stands for the car's highest level, as each value is cut to MaxUpgradeAmount below. A car
    // with a maximum of 3 shows level 3 three times.
    for (int level : {1, 2, 3, 5, 99}) {
        constexpr double seconds = 600;
        Drive drive(car);
        const auto& limits = *Container::Root().Find<Interfaces::ILevelUpgradeSettingsProvider>();
        level = std::min(level, limits.GetLevelUpgradeSettings(car)->MaxUpgradeAmount);
        for (const char* upgrade : upgrades)
            Container::Root().Find<GenericParameter<int>>(upgrade)->SetValue(level);
        // The levels were written straight into their parameters, without a purchase, so the
        // speeds are worked out anew before TargetSpeed is read.
        Hub::CalculateReachableSpeed();

        const float target = Container::Root().Find<GenericParameter<float>>("TargetSpeed")->Value();
        const double start = drive.Distance();
        double held = 0, toTheSide = 0, toTop = 0, pressed = 0;
        int presses = 0;
        float side = 0;
        bool wasHeld = false, isAside = false, isAtTop = false;
        for (double now = 0; now < seconds; now += drive.frame) {
            drive.Frame();
            const bool isHeld = drive.IsHeld();
            // Only the change from free to held is a new press. The exchange is skipped while the
            // throttle is free, which is why wasHeld is also set after this block.
            if (isHeld && !std::exchange(wasHeld, isHeld)) {
                presses++;
                pressed = now;
                side = drive.Side();
                isAside = isAtTop = false;
            }
            wasHeld = isHeld;
            if (!isHeld) continue;
            held += drive.frame;
            // Measured from where the car was at the press, to either side, and added once for
            // each press.
            if (!isAside && std::abs(drive.Side() - side) > 0.5f) toTheSide += now - pressed, isAside = true;
            // Within 1 km/h of the target counts as the top.
            if (!isAtTop && drive.Speed() > target - 1) toTop += now - pressed, isAtTop = true;
        }
        // Times are averages over the presses, the rest is per minute: 50 overtakes in 600 s are
        // 5.0, and 15000 m are 1.50 km.
        fmt::print("{:3}  {:5}    {:5.2f}    {:5.1f}    {:5.1f}    {:5.1f}    {:5.1f}    {:5.2f}\n", car,
                   level, toTheSide / presses, target, toTop / presses, held / presses,
                   drive.overtakes * 60 / seconds, (drive.Distance() - start) / seconds * 60 / 1000);
    }
}

void CheckRoad(int car) {
    // Rows that leave out formula or race get false for them, so the first three differ in their
    // frame rate alone.
    const struct {
        const char* name;
        int framesPerSecond;
        bool formula, race;
    } ways[] = {
        {"30 fps", 30}, {"60 fps", 60}, {"120 fps", 120}, {"formula", 60, true}, {"race", 60, false, true}};
    for (const auto& [name, framesPerSecond, formula, race] : ways) {
        Drive drive(car, Drive::Finger::Restless, framesPerSecond);
        Purse purse;
        int purchases = 0;
        double nextSwitch = 0;
        for (double now = 0; now < 600; now += drive.frame) {
            drive.Frame();
            purse.Frame(drive.frame, drive.IsHeld());
            purchases += BuyOne(purse, Buyer::Hasty);
            if (now < nextSwitch) continue;
            // The first switch comes in the first frame, the next ones after a random time. A race
            // gets up to 60 s, so that some are cut short early and others go on for long.
            nextSwitch = now + drive.random.Range(0.5f, race ? 60.0f : 12.0f);
            if (race) drive.StartRace();
            if (!formula) continue;
            // Goes in and out of the race car by turns, in the midst of driving and buying.
            Hub::FormulaActive = !Hub::FormulaActive;
            Hub::CalculateReachableSpeed();
        }
        // The flag belongs to the hub and not to this Drive, and a run may end with it set.
        // Cleared here, it does not reach the next run.
        Hub::FormulaActive = false;
        fmt::print("{:3}  {:7}    {:5}    {:5}    {:5}    {:6.2f}    {:6.2f}\n", car, name, purchases,
                   drive.overtakes, drive.contacts, drive.deepestContact, drive.largestDrop);
    }
}

/// Whether the race car's minute leaves the road, and what the own car earns there, as they were.
void UseFormula(int car) {
    constexpr int uses = 5, purchases = 60;
    Drive drive(car);
    Purse purse;
    // Enough that prices do not hold up the purchases below. The Purse hears of this gift as
    // income, but drives sets earned back to zero before it measures.
    Hub::AddSoftCurrency(1e15);
    // One try to buy every 30 frames, which is every half second at 60 frames a second: 60 tries
    // in 1800 frames.
    for (int frame = 0; frame < purchases * 30; frame++) {
        drive.Frame();
        purse.Frame(drive.frame, drive.IsHeld());
        if (frame % 30 == 0) BuyOne(purse, Buyer::Hasty);
    }
    struct Stretch {
        double overtakes, income;  // a kilometre, a minute
    };
    // Drives on for a while and tells the averages of that stretch alone. The Purse needs no Frame
    // here, since earned is filled by the hub's event and no rates are asked for.
    const auto drives = [&](double seconds) {
        const double start = drive.Distance();
        drive.overtakes = 0;
        purse.earned = 0;
        for (double now = 0; now < seconds; now += drive.frame) drive.Frame();
        return Stretch{drive.overtakes * 1000 / (drive.Distance() - start), purse.earned * 60 / seconds};
    };
    // The result is dropped: the car drives for half a minute after the purchases before the
    // stretch that all others are compared with.
    drives(30);
    const Stretch before = drives(300);
    for (int use = 1; use <= uses; use++) {
        // A random gap, so that the uses do not all begin at the same point of the drive.
        drives(drive.random.Range(0.0f, 20.0f));
        // The minute in the race car comes first, then three minutes in the own car. Ending with
        // false also leaves the hub's flag cleared.
        for (const bool on : {true, false}) {
            Hub::FormulaActive = on;
            Hub::CalculateReachableSpeed();
            const Stretch now = drives(on ? 60 : 180);
            // The factors compare with the stretch before the first use. An "after" row near x1.00
            // means that the race car has left nothing behind.
            fmt::print("{:3}  {}  {:7}    {:5.1f}  x{:.2f}    {:8.3g}  x{:.2f}\n", car, use,
                       on ? "in it" : "after", now.overtakes, now.overtakes / before.overtakes, now.income,
                       now.income / before.income);
        }
    }
}

void DriveRaces(int car) {
    const char* upgrades[] = {"StaminaUpgradeLevel", "TopSpeedUpgradeLevel", "AccelerationUpgradeLevel"};
    const auto parameter = [](const char* name) {
        return Container::Root().Find<GenericParameter<float>>(name)->Value();
    };
    for (const float share : {0.0f, 0.3f, 0.6f, 1.0f}) {
        Drive drive(car);
        const auto& limits = *Container::Root().Find<Interfaces::ILevelUpgradeSettingsProvider>();
        // The share is rounded down, but level 1 is the least: 0.3 of 25 levels gives 7, and a
        // share of 0 gives 1.
        const int level =
            std::max(1, static_cast<int>(share * limits.GetLevelUpgradeSettings(car)->MaxUpgradeAmount));
        for (const char* upgrade : upgrades)
            Container::Root().Find<GenericParameter<int>>(upgrade)->SetValue(level);
        Hub::CalculateReachableSpeed();
        Managers::SaveSystem::SaveLevelParameterAssets();  // the race loads the car anew

        Hub::CompleteSpesificTutorial(TutorialType::RaceInsideInfo);  // it would stop the race
        Container::Root().Find<Race::TimeRaces>()->Enter();
        // Zero or below until the launch is seen, then the time of the launch, which later frames
        // leave alone. A launch at 3 s and a panel at 33 s print as 30.0.
        double launched = 0, now = 0;
        // A race whose panel does not open is given up after 90 s, and its row is printed all the
        // same.
        while (!Hub::IsAnyRacePanelActive && now < 90) {
            drive.Frame();
            now += drive.frame;
            if (!Hub::RaceLaunch && launched == 0) launched = -now;
            if (Hub::RaceLaunch && launched <= 0) launched = now;
        }
        fmt::print("{:3}  {:5}    {:5.1f}    {:5.2f}    {:7.0f}\n", car, level, now - launched,
                   parameter("RaceProgress"), parameter("MoneyRaceScore"));
    }
}

void LetDrive(int car) {
    constexpr double seconds = 1800;
    // The milestones can be read only once a game runs, so the loop has no bound here: it makes
    // one Drive more than there are levels and returns when the list is used up.
    for (size_t level = 0;; level++) {
        Drive drive(car, Drive::Finger::Away);
        Purse purse;
        const auto& milestones = Container::Root().Find<Autopilot::AutopilotUpgradeData>()->milestones;
        if (level == milestones.size()) return;
        const auto& milestone = milestones[level];
        Container::Root().Find<GenericParameter<bool>>("AutoBot")->SetValue(true);
        World::Find<Mechanic::Input::IdleThrottle>()->SetAutopilotTier(milestone.Tier, milestone.SubTier);
        double held = 0;
        for (double now = 0; now < seconds; now += drive.frame) {
            drive.Frame();
            held += drive.IsHeld() ? drive.frame : 0;
        }
        // 900 s held out of 1800 are 50%, and 3000 earned in that time are 100 a minute.
        fmt::print("{:3}  {:>6} {}    {:4.0f}%    {:8.3g}\n", car, NameOf(milestone.Tier), milestone.SubTier,
                   100 * held / seconds, purse.earned / seconds * 60);
        // A level takes 1800 simulated seconds, so each row is pushed out at once, even into a
        // pipe or a file.
        std::fflush(stdout);
    }
}

// The column widths in a header have to match the format in its function, which prints the rows by
// itself.
const struct {
    const char* name;
    const char* header;
    void (*measure)(int car);
    std::vector<int> cars;  // unless others are asked for
} tables[] = {
    {"hour",
     "car  buyer    first    purchases in minute 1 to 6   longest  complete  investor       two hours away\n"
     "              s                                     wait, s  min       min of driving min of driving\n",
     [](int car) {
         PlayHour(car, Buyer::Careful);
         PlayHour(car, Buyer::Hasty);
     },
     {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24}},
    {"feel",
     "car  level    0.5 m    top      to top   holds    over-    way\n"
     "              aside, s km/h     s        s        takes/min km/min\n",
     Feel,
     {1, 2, 3, 8, 9, 12, 16, 17, 20, 21, 24}},
    {"race",
     "car  level    ends     way      score\n"
     "              after, s\n",
     DriveRaces,
     {1, 8, 16, 24}},
    {"pilot", "car  level       holds    earns a minute, without its bonus\n", LetDrive, {8}},
    {"road",
     "car             pur-     over-    contacts deepest   largest drop\n"
     "                chases   takes             m         km/h a frame\n",
     CheckRoad,
     {1, 12, 24}},
    {"formula",
     "car  use           overtakes       income\n"
     "                   a km            a minute\n",
     UseFormula,
     {2, 8, 16, 24}},
};

}  // namespace

int main(int count, char** arguments) {
    for (const auto& [name, header, measure, usual] : tables) {
        // The count is tested first, as without an argument there is no name to compare. Every row
        // is then skipped and the question below is printed.
        if (count < 2 || std::strcmp(arguments[1], name) != 0) continue;
        std::vector<int> cars;
        // An argument that is not a number counts as car 1.
        for (int i = 2; i < count; i++) cars.push_back(Parse<int>(arguments[i]).value_or(1));
        fmt::print("{}", header);
        for (const int car : cars.empty() ? usual : cars) measure(car);
        return 0;
    }
    fmt::print(
        stderr,
        "What shall I measure? hour, feel, race, pilot, formula or road, and which cars: pace feel 1 2 3\n");
    return 2;
}
