/*
 * Checks the data that belongs to cars and levels: the keys under which a car is saved and
 * deleted, the cars and customers of the garages, and the time and rewards of the dungeon. Most
 * tests set a parameter to choose a level and then ask a provider, whose answer follows that
 * parameter. The tests of saving put a garage in place that just notes the keys it is given. The
 * last test needs no services and compares the chosen tier with a roll from an equal seed.
 */
#include <algorithm>

#include "core/DataTest.h"
#include "core/EmptyGarage.h"
#include "core/data/levels/CustomerInfo.h"
#include "core/data/levels/DungeonRewardData.h"
#include "core/data/settings/CarModificationSettingsSO.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICustomerDataProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/IDungeonDataProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Levels.h"

using namespace Interfaces;
using namespace Scriptables;
using InventorySystem::ItemTierType;
namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace {

using Keys = std::vector<std::string>;

/// What the garage is asked to save and load.
struct Garage : EmptyGarage::Tunings, EmptyGarage::Customizations {
    // Saving replaces the list, so `saved` tells of the last call alone; loading appends, so
    // `loaded` also tells the order of the calls.
    Keys saved, loaded;
    void SaveCurrentLevelData(CarType, CarVariantType, const std::string& key) override { saved = {key}; }
    void LoadCurrentLevelData(CarType, CarVariantType, const std::string& key) override {
        loaded.push_back(key);
    }
    void SaveCurrentLevelData(CarType, const SaveKeys& keys) override {
        saved = {keys.equipped, keys.unlocked, keys.notification};
    }
    void LoadCurrentLevelData(CarType, CarVariantType, const SaveKeys& keys) override {
        loaded.push_back(keys.equipped);
    }
};

struct CarData : DataTest {
    // Both flags belong to the hub and not to the fixture, so they would stay set for the next
    // test.
    ~CarData() override { Hub::WeekendEventLoaded = Hub::DungeonModeActive = false; }
    ILevelDatabaseProvider& levels = Get<ILevelDatabaseProvider>();
};

struct CarModification : CarData {
    CarModification() {
        Container others;  // the same, but with a garage that can be asked
        others.Bind<ICurrentLevelProvider>().To(Get<ICurrentLevelProvider>());
        others.Bind<ICarCustomizationHolder, ICarTuningHolderProvider>().To(garage);
        others.Bind<ITuningCostHolderProvider>().To(Get<ITuningCostHolderProvider>());
        others.Bind<ICarUpgradeQuestHolderProvider>().To(Get<ICarUpgradeQuestHolderProvider>());
        // These two parameters are given by id because their saves go away together with those of
        // a weekend car, which a test below checks.
        for (const char* id : {"ReachedMaxEventLevelID", "CurrentEventCarId"}) {
            others.Bind<QuillmereSDK::ParameterSystem::ParameterAsset>(id).To(Get<GenericParameter<int>>(id));
        }
        others.Fill(cars);
        SaveSystem::OnMirroredDelete.Add(this, &CarModification::OnDelete);
        Hub::LoadParameterAssets.Add(this, &CarModification::OnLoad);
    }
    void OnDelete(const std::string& key) { deleted.push_back(key); }
    void OnLoad() { parametersLoaded = true; }

    // Declared before `cars` and therefore destroyed after it, since `cars` is filled from a
    // container that holds this garage.
    Garage garage;
    CarModificationSettingsSO cars;
    Keys deleted;
    bool parametersLoaded = false;
    const LevelData car{.LevelID = 7, .CarType = CarType::M002};
};

}  // namespace

TEST_F(CarModification, EachCarHasKeysOfItsOwn) {
    cars.SaveTuningData(car);
    // The key joins the level, the car with its variant, and the kind of data: 7, M002_Variant1
    // and Tuning.
    EXPECT_EQ(garage.saved, Keys{"7M002_Variant1_Tuning"});
    cars.SaveCustomizationData(car);
    EXPECT_EQ(garage.saved,
              (Keys{"7M002_Variant1_CustomizationEquipped", "7M002_Variant1_CustomizationUnlocked",
                    "7M002_Variant1_CustomizationNotification"}));

    // In the customer garage the key begins with the customer's number and repeats it further on.
    // The car's own level, 11, does not appear in it.
    Set("LevelMode", LevelMode::CustomerGarage);
    Set("CustomerGarageLevelID", 14);
    cars.SaveTuningData(LevelData{.LevelID = 11, .CarType = CarType::M001});  // of the 14th customer
    EXPECT_EQ(garage.saved, Keys{"14M001_Variant1_CustomerGarage_14_Tuning"});
    // The mode is still that of the customer garage, but this is not the customer's car, so it
    // keeps its plain key.
    cars.SaveTuningData(car);
    EXPECT_EQ(garage.saved, Keys{"7M002_Variant1_Tuning"});
}

TEST_F(CarModification, ACarThatIsLeftForGoodStartsAfresh) {
    // Fills the save first, so that the keys missing further down are the work of the deletion.
    SaveSystem::LoadLevelParameterAssets(7, "M002_Variant1");
    SaveSystem::SaveLevelParameterAssets();
    SaveSystem::SaveCommonParameterAssets();
    SaveSystem::Save("7M002_Variant1_CustomizationUnlocked", 1);
    SaveSystem::Save("7M002_Variant1_Tuning", 1);

    Hub::WeekendEventLoaded = true;
    cars.DeleteWeekendEventLevelDataSave(car);
    for (const char* key : {"SoftCurrency7M002_Variant1", "7M002_Variant1_CustomizationUnlocked",
                            "7M002_Variant1_Tuning", "ReachedMaxEventLevelID", "CurrentEventCarId"}) {
        EXPECT_FALSE(SaveSystem::Has(key)) << key;
        // Each key has to be reported once, neither left out nor deleted twice.
        EXPECT_EQ(std::count(deleted.begin(), deleted.end(), key), 1) << key;
    }
    // The garage also has to load both keys again, customization before tuning; otherwise the car
    // in memory would keep what the save has lost.
    EXPECT_EQ(garage.loaded, (Keys{"7M002_Variant1_CustomizationEquipped", "7M002_Variant1_Tuning"}));
    EXPECT_TRUE(parametersLoaded);

    Hub::WeekendEventLoaded = false;
    Hub::DungeonModeActive = true;
    SaveSystem::SaveCommonParameterAssets();
    SaveSystem::Save("7DC_001_Variant1_Dungeon_Tuning", 1);
    deleted.clear();
    cars.DeleteDungeonLevelDataSave(LevelData{.LevelID = 7, .CarType = CarType::DC_001});
    // A dungeon car has _Dungeon in its key. No other key may be reported, although the common
    // parameters have just been saved again.
    EXPECT_EQ(deleted, Keys{"7DC_001_Variant1_Dungeon_Tuning"});
}

TEST_F(CarData, TheCustomerGarageGoesThroughItsCarsAgainAndAgain) {
    auto& garage = Get<ICustomerGarageDataProvider>();
    constexpr int cycle = 12;
    // Moves the garage to a level and returns its car. The level stays set, so a rating asked for
    // afterwards belongs to the same car.
    const auto carAt = [&](int level) {
        Set("CustomerGarageLevelID", level);
        return garage.GetCurrentLevelData();
    };
    const LevelData* first = carAt(1);
    ASSERT_TRUE(first);
    // The pointers are equal, not just the contents: the customer garage hands out the row of the
    // main funnel itself.
    EXPECT_EQ(first, levels.GetLevelDataByIDFromMainFunnel(first->LevelID));
    const int rating = garage.GetCurrentBaseCarRating();
    EXPECT_NE(carAt(2), first);
    EXPECT_NE(garage.GetCurrentBaseCarRating(), rating);
    // Level 1 + 2 * 12 = 25 lies two full rounds further on, so the first car and its rating
    // return.
    EXPECT_EQ(carAt(1 + 2 * cycle), first);
    EXPECT_EQ(garage.GetCurrentBaseCarRating(), rating);

    LogCapture log;
    // Level 0 is out of range. The first car is still given, but the rating is 0, and the two
    // calls together leave a single warning.
    EXPECT_EQ(carAt(0), first);
    EXPECT_EQ(garage.GetCurrentBaseCarRating(), 0);
    EXPECT_EQ(log.Count("[CustomerGarage] Invalid CustomerGarageLevelID: 0", LogLevel::Warning), 1);

    EXPECT_FALSE(garage.CustomerGarageIsUnlocked());
    // The garage is locked from the start, so this call changes nothing and leaves a line in the
    // log; the second unlock below does the same.
    garage.LockCustomerGarage();
    EXPECT_EQ(log.Count("already locked"), 1);
    garage.UnlockCustomerGarage();
    garage.UnlockCustomerGarage();
    EXPECT_TRUE(garage.CustomerGarageIsUnlocked());
    EXPECT_EQ(log.Count("already unlocked"), 1);
}

TEST_F(CarData, EveryGarageHasItsCustomer) {
    auto& customers = Get<ICustomerDataProvider>();
    std::string last;
    // A step of 8 visits levels 1, 9, 17 and so on, the first level of each garage.
    for (int level = 1; level <= levels.GetUniqueLevelCount(); level += 8) {
        Set("CurrentLevelID", level);
        const CustomerInfo* customer = customers.GetCustomerData();
        ASSERT_TRUE(customer) << level;
        // Just neighbours are compared, so a customer may come back in a later garage.
        EXPECT_NE(customer->CustomerName, last);
        EXPECT_FALSE(customer->CustomerSprite.IsEmpty());
        last = customer->CustomerName;
    }
}

TEST_F(CarData, LevelsOfTheDungeonHaveTimeAndRewards) {
    auto& dungeon = Get<IDungeonDataProvider>();
    for (int level = 1; level <= 3; level++) {
        Set("CurrentDungeonLevelID", level);
        EXPECT_GT(dungeon.GetDungeonDuration(), 0);
        EXPECT_GT(dungeon.GetDungeonRewardData().GetItemAmount(), 0);
    }
    Set("CurrentDungeonLevelID", 51);  // no car is shown for it
    // A level without a car gets zeros and an empty sprite, and callers need not expect an
    // exception.
    EXPECT_EQ(dungeon.GetDungeonDuration(), 0);
    EXPECT_TRUE(dungeon.GetDungeonSprite().IsEmpty());
    EXPECT_EQ(dungeon.GetDungeonRewardData().GetItemAmount(), 0);
}

TEST(DungeonReward, ASharedNumberGoesToTheLowerTierAndAForgottenOneToTheLowest) {
    // The ranges share 60 between COMMON and RARE, and no tier has 86 to 89.
    const DungeonRewardData reward{
        1,
        {{ItemTierType::COMMON, {0, 60}}, {ItemTierType::RARE, {60, 85}}, {ItemTierType::EPIC, {90, 100}}}};
    // The rate is the width of the range, 85 - 60 = 25; a tier that is not listed has a rate of 0.
    EXPECT_EQ(reward.GetDropRateByTier(ItemTierType::RARE), 25);
    EXPECT_EQ(reward.GetDropRateByTier(ItemTierType::MYTHIC), 0);
    for (int seed = 0; seed < 500; seed++) {
        // An equal seed gives an equal first number, so this is the roll that
        // SelectDungeonItemTier is about to draw from its own generator.
        const int roll = Random(seed).Range(0, 101);
        Random random(seed);
        // 60 goes to COMMON, 85 still to RARE, and a roll of 87, which is in no range, falls back
        // to COMMON.
        EXPECT_EQ(reward.SelectDungeonItemTier(random), roll <= 60   ? ItemTierType::COMMON
                                                        : roll <= 85 ? ItemTierType::RARE
                                                        : roll < 90  ? ItemTierType::COMMON
                                                                     : ItemTierType::EPIC);
    }
}
