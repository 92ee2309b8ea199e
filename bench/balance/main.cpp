/*
 * Lets the game's own TestManager play in steps of a minute until it stops running or the minutes
 * are used up. Its purchases then go to the terminal as a table and to the file `to` as
 * comma-separated lines. The saved data live in a temporary folder that is deleted at the end.
 */
#include <fmt/core.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "../Get.h"
#include "../Wishes.h"
#include "core/data/settings/GameSetttingsSO.h"
#include "core/hub/events/GameFlow.h"
#include "core/parameters/GenericParameter.h"
#include "core/util/CurrencyFormatter.h"
#include "developer/TestManager.h"
#include "platform/time/TimeSpan.h"
#include "program/Program.h"

// Lets the balance test play as fast as it goes, and tells when it could buy each upgrade of
// content/tables/TestUpgradeData.csv. The same as a table for a spreadsheet:
//
//     build/game/bench/balance to=/tmp/balance.csv minutes=600

int main(int count, char** arguments) {
    Wishes wishes(count, arguments);
    // The process number keeps runs at the same time out of each other's data.
    const auto folder = std::filesystem::temp_directory_path() / ("balance-" + std::to_string(getpid()));
    {
        // The block ends the game before its folder is deleted.
        Program game({.seed = 1, .data = folder});
        // A cast to a reference throws std::bad_cast if the provider is of another class.
        dynamic_cast<Scriptables::GameSetttingsSO&>(Get<Interfaces::IGameSettingsProvider>()).TestMode = true;
        while (!Managers::EventManager::GameStarted) game.Play(0.1);
        game.Play(2);
        Get<GenericParameter<double>>("Progress").SetValue(-1e30);  // no perk interrupts
        auto& test = Get<TestManager>();
        test.ActivateAutoBot(true);
        for (int minutes = wishes.Number("minutes", 600); minutes > 0 && test.IsRunning(); minutes--)
            game.Play(60);

        // Without `to` the file does not open and drops what is written; the table is printed all
        // the same.
        std::ofstream file(wishes["to"]);
        file << "Step,Upgrade,Cost,Seconds\n";
        fmt::print("{:>5}  {:<13} {:>9}  {}\n", "step", "upgrade", "cost", "time");
        for (const auto& [step, upgrade, cost, seconds] : test.Purchases()) {
            // Cut to whole seconds for the table: 3725.9 is shown as 1:02:05, while the file gets
            // 3725.9.
            const int whole = static_cast<int>(seconds);
            fmt::print("{:>5}  {:<13} {:>9}  {}:{:02}:{:02}\n", step, NameOf(upgrade),
                       Utilities::CurrencyFormatter::Format(cost), whole / 3600, whole / 60 % 60, whole % 60);
            file << fmt::format("{},{},{},{:.1f}\n", step, NameOf(upgrade), cost, seconds);
        }
        if (test.IsRunning()) fmt::print("It had no more time. Give it more: minutes=2000\n");
    }
    std::filesystem::remove_all(folder);
}
