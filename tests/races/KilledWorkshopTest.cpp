#include <cstdlib>

#include "GameTest.h"
#include "Lives.h"
#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "races/rival/flow/RaceManager.h"
#include "races/rival/scene/SceneLoader.h"
#include "races/workshop/data/CarDataSO.h"
#include "races/workshop/data/CurrencyDataSO.h"
#include "races/workshop/data/LevelDataSO.h"

using namespace RaceMechanics::Scripts;
using namespace RaceMechanics::Scripts::Scriptables;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace {

struct Seen {
    std::atomic<bool> canDie;
    std::atomic<int> wins;
    std::atomic<double> missingMoney;
};

/// The player must have 100 for each won race, less what he has bought.
void CheckTheBooks(Seen& seen) {
    CarDataSO& cars = CarDataSO::Instance();
    CarData& first = cars.Cars.front();
    double paid = 0;
    for (const int level : {first.GetCurrentTotalHandlingLevel(), first.GetCurrentTotalTopSpeedLevel(),
                            first.GetCurrentTotalAccelerationLevel()})
        for (int i = 0; i < level; i++) paid += PriceHolderSO::Instance().FirstCarUpgradePrices[i];
    for (CarData& car : cars.Cars)
        if (car.Unlocked()) paid += car.UnlockPrice;
    seen.wins = LevelDataSO::Instance().LevelID();
    seen.missingMoney = 100 * seen.wins - paid - CurrencyDataSO::Instance().MoneyAmount();
}

/// Until the first car has all upgrades, and a second one was bought.
void Shop(Program& game) {
    CarDataSO& cars = CarDataSO::Instance();
    if (cars.GetUnlockedItemCount() > 1) return;
    RaceHub::OnChangeScreen(UIScreenType::UPGRADEAREA);
    RaceHub::OpenUpgradeArea();
    game.Play(3);
    if (cars.OfferActive()) {
        Taps::Press("Garage/Offer/Cars/First/Buy");
    } else {
        for (const char* stat : {"Handling", "TopSpeed", "Acceleration"})
            Taps::Press("Garage/Upgrades/Buttons/" + std::string(stat) + "/Buy");
    }
    game.Play(1);
}

void WinAndShop(const std::string& folder, unsigned number, Seen& seen) {
    Program game(Options{.seed = number, .data = folder, .scene = SceneType::Workshop});
    game.Play(4);
    CheckTheBooks(seen);
    seen.canDie = true;
    for (;;) {
        RaceManager::Instance()->PlayerRank = 1;
        RaceHub::LevelCompleted();
        game.Play(3);
        Taps::Press("Win/Continue");
        game.Play(2);
        Shop(game);
        UI::SceneLoader::LoadRace();
        game.Play(2);
    }
}

}  // namespace

TEST(KilledWorkshop, MoneyIsExactWhateverEndsTheGame) {
    const char* wanted = std::getenv("LIVES");
    Lives<Seen> player;
    for (int life = 0; life < (wanted ? std::atoi(wanted) : 4); life++) {
        ASSERT_TRUE(player.Live(&WinAndShop, 700));
        EXPECT_EQ(player.seen->missingMoney, 0) << "in life " << life;
    }
    EXPECT_GT(player.seen->wins, 0);
}
