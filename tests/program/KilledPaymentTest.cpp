#include <fmt/format.h>

#include "SeasonedPlayer.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Screens.h"
#include "garage/tuning/CarTuningSO.h"
#include "hall/HallDoor.h"
#include "hall/world/ArcadeGarageCarPoint.h"
#include "platform/injection/Container.h"
#include "platform/storage/Files.h"

namespace Hub = Managers::EventManager;
using InventorySystem::InventoryEventManager;
using Managers::SaveSystem;

namespace {

template <class T>
T& Get(const char* id = "") {
    return *Container::Root().Find<T>(id);
}
template <class T>
T Value(const char* parameter) {
    return Get<GenericParameter<T>>(parameter).Value();
}

/// Phones end games in any frame. Whatever is paid for is there then with its price gone, or neither is.
struct KilledPaymentTest : SeasonedPlayerTest {
    /// What a game has that ends before the payment.
    void Begin() {
        SaveSystem::SaveCommonParameterAssets();
        PlayOn(1.0 / 60);
        left.erase(left.begin(), left.end() - 1);
    }
    /// And what each frame of it leaves behind.
    void PlayOn(double seconds) {
        for (double frame = 0; frame < seconds * 60; frame++) {
            Play(1.0 / 60);
            std::string now = *Files::Read(file);
            if (left.empty() || now != left.back()) left.push_back(std::move(now));
        }
    }
    void ExpectAllOrNothing(std::string (*possessions)()) {
        std::vector<std::string> found;
        for (const std::string& rest : left) {
            End();
            Files::Write(file, rest);
            Start();
            PlayToTheRoad();
            Play(3);
            found.push_back(possessions());
        }
        EXPECT_NE(found.front(), found.back());
        for (const std::string& one : found)
            EXPECT_TRUE(one == found.front() || one == found.back())
                << one << ", before " << found.front() << ", after " << found.back();
    }

    void EnterHall() {
        Get<HallDoor>().Enter();
        Play(5);
        if (Hub::RecentPopupScreen == ScreenType::HallWelcome) Press("HallWelcome/Panel/Claim");
        ASSERT_EQ(Hub::RecentMainScreen, ScreenType::Hall);
    }
    static ArcadeGarageCarPoint& Stand(int car) {
        for (ArcadeGarageCarPoint* stand : World::FindAll<ArcadeGarageCarPoint>())
            if (stand->LevelID == car) return *stand;
        throw std::runtime_error("no such stand");
    }
    static void Tune() {
        auto& cars = Get<Interfaces::ICarModificationProvider>();
        const LevelData& car = *cars.GetCurrentLevelData();
        for (TuningItem& step : cars.GetSelectedCarTuningItems(car)->TuningItemList) step.IsCompleted = true;
        cars.SaveTuningData(car);
    }

    const std::string file = folder + "/preferences";
    std::vector<std::string> left;
};

TEST_F(KilledPaymentTest, ACarThatIsUnlockedWhereItStands) {
    Tune();
    EnterHall();
    Begin();
    Stand(2).Unlock();
    PlayOn(5);
    ExpectAllOrNothing([] {
        return fmt::format("{} wrenches, {} cars, rewards {}", Hub::GetWrenchCount(),
                           Get<Interfaces::ICurrentLevelProvider>().GetReachedMaxLevelID(),
                           Hub::IsScreenActive(ScreenType::LevelRewards));
    });
}

TEST_F(KilledPaymentTest, ALevelOfTheDungeon) {
    Play(3);
    Hub::ChangeScreen(ScreenType::DungeonMenu);
    Play(0.5);
    Press("DungeonMenu/Panel/Enter");
    Play(6);
    Tune();
    Play(Hub::GetRemainingDungeonDuration() - 1);
    Begin();
    PlayOn(5);
    EXPECT_TRUE(Taps::Press("DungeonRewards/Panel/Claim"));
    PlayOn(6);
    ExpectAllOrNothing([] {
        return fmt::format("{} keys, {} things, level {}", Hub::GetTotalDungeonKeyAmount(),
                           InventoryEventManager::GetPlayerInventory().size(),
                           Value<int>("CurrentDungeonLevelID"));
    });
}

}  // namespace
