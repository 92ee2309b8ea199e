/*
 * Runs the asset library on a small set of content files and checks what it finds, copies,
 * preloads, releases and pools. The fixture writes the files and the table of collections first
 * and then runs the installer; the tests call ProjectBuilder's static functions or reach the
 * installed object through Library. Failures are compared by their text, through ErrorOf if thrown
 * and LogCapture if logged. Tests of what happens later run some frames before they look.
 */
#include "assets/ProjectBuilder.h"

#include "ContentTest.h"
#include "assets/AssetSystemUtils.h"
#include "assets/Extensions.h"
#include "platform/app/Frame.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/drawing/MaterialAsset.h"
#include "platform/drawing/ModelAsset.h"
#include "platform/injection/Installer.h"
#include "platform/log/Log.h"
#include "platform/memory/CountAllocations.h"
#include "platform/objects/World.h"
#include "platform/sound/SoundClip.h"
#include "platform/ui/Texture.h"

using namespace MarigroveAPI::Scripts;
using Builders::List;
using Builders::Loaded;
using Containers::AssetType;
using Containers::PreloadedAssetGroup;

namespace {

std::vector<std::string> wokenCars;
class PreloadedCar : public Component {
    void OnCreated() override { wokenCars.push_back(Object().name); }
};
REGISTER(PreloadedCar)

Event<> hooted;
// Listens to an event and has an OnFrame, both without effect, so that each trip out of the pool
// and back also goes through the bookkeeping for events and frames. AWarmPoolAllocatesNothing
// counts the allocations of that too.
class PooledCar : public Component {
    void OnEnabled() override { Listen(hooted, &PooledCar::Hear); }
    void OnFrame() override {}
    void Hear() {}
};
REGISTER(PooledCar)

class Garage : public Asset {
public:
    int places = 1;
    AssetRef<SoundClip> door;
    FIELDS(places, door)
};
REGISTER(Garage)

constexpr std::string_view table = R"({ "type": "Assets",
    "gameAssetCollection": [
        { "CollectionKey": "Twice", "assetContainers": [
            { "ContainerKey": "A", "container": [ { "Key": "Red", "Reference": "assets/Paint/Colours/Red" },
                                                  { "Key": "Red", "Reference": "assets/Paint/Colours/Star" } ] },
            { "ContainerKey": "A" } ] },
        { "CollectionKey": "Twice" },
        { "CollectionKey": "Paint", "assetContainers": [
            { "ContainerKey": "Sets", "isMultipleAsseGroup": true, "multipleContainer": [
                { "Key": "Both", "Reference": ["assets/Paint/Colours/Star", "assets/Paint/Colours/Red"] },
                { "Key": "Stars", "Reference": ["assets/Paint/Colours/Star"] },
                { "Key": "Nothing" } ] },
            { "ContainerKey": "Odd", "container": [ { "Key": "Unset" },
                { "Key": "ByPath", "Reference": "assets/Paint/Colours/Red", "IsUsedPath": true } ] } ] } ],
    "uiAssetContainer": [ { "CollectionKey": "UIAssets", "assetContainers": [
        { "ContainerKey": "Odd", "container": [ { "Key": "Unset" } ] } ] } ],
    "objectPoolContainers": [
        { "PoolKey": "Coin", "MaxCapacity": 2, "Reference": "parts/Coin" },
        { "PoolKey": "Paint", "Reference": "assets/Paint/Colours/Red" },
        { "PoolKey": "Car", "Reference": "parts/Car" },
        { "PoolKey": "None", "MaxCapacity": 0, "Reference": "parts/Coin" } ],
    "preloadedAssetGroups": { "container": [
        { "Reference": "assets/Cars/Cars/Late", "ExecutionOrder": 4 },
        { "Reference": "assets/Cars/Cars/Early", "ExecutionOrder": -5 },
        { "Reference": "assets/Cars/Cars/Never", "ExecutionOrder": 5 },
        { "Reference": "assets/Cars/Cars/Late", "ExecutionOrder": 0 },
        { "Reference": "assets/Cars/Cars/Second", "ExecutionOrder": -5 } ] } })";

/// An asset library with content of its own.
struct ProjectBuilderTest : ContentTest {
    ProjectBuilderTest() {
        Write("assets/Assets.json", table);
        Write("assets/ProjectBuilder.json", R"({ "type": "Template", "components": [
            { "type": "ProjectBuilder", "gameAssets": "assets/Assets" } ] })");
        Write("assets/Paint/Colours/Red.json", R"({ "type": "MaterialAsset", "colour": "#FF0000" })");
        Write("assets/Paint/Colours/Star.json", R"({ "type": "Texture", "picture": "fa-star" })");
        Write("assets/Cars/Cars/Garage.json", R"({ "type": "Garage", "places": 8, "door": "parts/Door" })");
        // The four differ only in name, which is what wokenCars records. Their position is what
        // EveryGetIsACopyOfItsOwn expects where no other is given.
        for (const char* car : {"Early", "Second", "Late", "Never"}) {
            Write(
                std::string("assets/Cars/Cars/") + car + ".json",
                R"({ "type": "Template", "position": [1, 2, 3], "components": [ { "type": "PreloadedCar" } ] })");
        }
        // Lies one folder deeper than a container, so Cars-parts must not find it.
        Write("assets/Cars/Cars/parts/Wheel.json", R"({ "type": "Template" })");
        Write("assets/UIAssets/UI-Assets/Idle.json", R"({ "type": "Template" })");
        Write("assets/F1/F1/F1.json", R"({ "type": "ModelAsset" })");
        Write("parts/Coin.json", R"({ "type": "Template", "scale": [2, 2, 2] })");
        Write("parts/Car.json", R"({ "type": "Template", "components": [ { "type": "PooledCar" } ],
                                     "children": [ { "components": [ { "type": "PooledCar" } ] } ] })");
        Write("parts/Door.json", R"({ "type": "SoundClip" })");
        Installer::Run("ProjectBuilderInstaller", Container::Root());
    }
    ~ProjectBuilderTest() override {
        // The world goes first, so that errors logged while it is taken down count as well. Tests
        // that provoke a logged error hold a LogCapture meanwhile.
        World::Quit();
        EXPECT_EQ(Log::ErrorCount(), 0);
    }
    ProjectBuilder& Library() { return *Container::Root().Find<ProjectBuilder>(); }
};

template <class Work>
std::string ErrorOf(const Work& work) {
    // Anything thrown that is no std::exception passes through and fails the test. The fixed text
    // for success lets a test ask for just some error, as for the pool None.
    try {
        work();
        return "no error";
    } catch (const std::exception& error) {
        return error.what();
    }
}

// A key is collection, dash, container. The table does not list Colours or Cars; they are found by
// their folders, so Paint-Colours with Red is assets/Paint/Colours/Red. Upper and lower case
// count, and only the first dash splits: Paint-Col-ours looks for Col-ours in Paint.
TEST_F(ProjectBuilderTest, KeysFindAssetsOrSayWhereTheSearchEnded) {
    // What is expected is the key of the asset or else the text of the error. For Twice-A the
    // table has two collections, two containers and two entries named alike; the first Red wins,
    // or Star would come back.
    const struct {
        const char* container;
        const char* asset;
        std::string found;
    } keys[] = {
        {"Paint-Colours", "Red", "assets/Paint/Colours/Red"},
        {"F1-F1", "F1", "assets/F1/F1/F1"},
        {"F1", "F1", "assets/F1/F1/F1"},
        {"Twice-A", "Red", "assets/Paint/Colours/Red"},
        {"Paint-Odd", "ByPath", "assets/Paint/Colours/Red"},
        {"paint-Colours", "Red", "Asset Container with key paint not found"},
        {"Nowhere", "Red", "Asset Container with key Nowhere not found"},
        {"UIAssets-UI-Assets", "Idle", "Asset Container with key UIAssets not found"},
        {"Paint-Col-ours", "Red",
         "Asset Container not found: Collection Key: Paint | Container Name Col-ours"},
        {"Paint-Colours", "Blue", "Asset Key Blue not found in container Colours"},
        {"Cars-parts", "Wheel", "Asset Container not found: Collection Key: Cars | Container Name parts"},
        {"Paint-Odd", "Unset", "Operation failed for . Error: There is no content file .json"},
    };
    LogCapture log;
    for (const auto& [container, asset, found] : keys) {
        std::string key;
        // If the lookup throws, key stays empty and the error is compared in its place.
        const std::string error =
            ErrorOf([&] { key = ProjectBuilder::GetGameAsset(container, asset).As<Asset>()->Key(); });
        EXPECT_EQ(key.empty() ? error : key, found);
    }
    // An entry with IsUsedPath but no path is logged as an error, yet its Reference is still
    // followed, as the expected key above shows.
    EXPECT_EQ(log.Count("Asset path is null, Container: Odd, AssetKey: ByPath", LogLevel::Error), 1);
    EXPECT_EQ(log.Count("Asset reference.Reference is null, Container: Odd, AssetKey: Unset"), 1);

    EXPECT_EQ(ProjectBuilder::GetUIAsset("UIAssets-UI-Assets", "Idle")->name, "Idle(Clone)");
    EXPECT_EQ(ErrorOf([] { ProjectBuilder::GetUIAsset("UIAssets-Odd", "Unset"); }),
              "Operation failed for . Error: There is no content file .json");
    EXPECT_EQ(log.Count("Asset reference is null, Container: Odd, AssetKey: Unset", LogLevel::Error), 1);
    EXPECT_EQ(ErrorOf([] { ProjectBuilder::GetUIAsset("Paint-Colours", "Red"); }),
              "Asset Container with key Paint not found");
    // The table has a pool named Coin, but GetAssetCollection does not look among pools;
    // GetObjectFromPool does.
    const auto* pools = "Asset Container not found: Asset Type: PoolAsset | Container Name Coin";
    EXPECT_EQ(ErrorOf([&] { Library().gameAssets->GetAssetCollection(AssetType::PoolAsset, "Coin"); }),
              pools);
}

TEST_F(ProjectBuilderTest, LooksForAKindOfAsset) {
    EXPECT_EQ(ProjectBuilder::GetMaterial("Paint-Colours", "Red")->colour, Colour(1, 0, 0));
    // A single asset of another kind gives null and no error; the lists below throw instead and
    // name the asset.
    EXPECT_EQ(ProjectBuilder::GetMaterial("Paint-Colours", "Star"), nullptr);
    EXPECT_EQ(ProjectBuilder::GetTexture("Paint-Colours", "Star")->picture.icon, "fa-star");
    EXPECT_TRUE(ProjectBuilder::GetMesh("F1-F1", "F1"));

    const List<Asset> both = ProjectBuilder::GetGameAssets("Paint-Sets", "Both");
    ASSERT_EQ(both.size(), 2u);
    EXPECT_EQ(both[1], ProjectBuilder::GetMaterial("Paint-Colours", "Red"));
    EXPECT_EQ(ProjectBuilder::GetGameTextures("Paint-Sets", "Stars").size(), 1u);
    EXPECT_EQ(ErrorOf([] { ProjectBuilder::GetGameTextures("Paint-Sets", "Both"); }),
              "assets/Paint/Colours/Red is no Texture");
    EXPECT_EQ(ErrorOf([] { ProjectBuilder::LoadAllMaterials("Paint-Colours"); }),
              "assets/Paint/Colours/Star is no MaterialAsset");

    // Three ways to get no list: the key is unknown, the key has no references, or the container
    // holds single assets. The last gives the same error as an empty entry, and only the warning
    // tells them apart.
    EXPECT_EQ(ErrorOf([] { ProjectBuilder::GetGameAssets("Paint-Sets", "Neither"); }),
              "Multiple asset references for key 'Neither' not found in container 'Sets'");
    EXPECT_EQ(ErrorOf([] { ProjectBuilder::GetGameAssets("Paint-Sets", "Nothing"); }),
              "Multiple references null/empty! Container: Sets, Key: Nothing");
    LogCapture log;
    EXPECT_EQ(ErrorOf([] { ProjectBuilder::GetGameAssets("Paint-Colours", "Red"); }),
              "Multiple references null/empty! Container: Colours, Key: Red");
    EXPECT_EQ(log.Count("isMultipleAsseGroup is false in container Colours", LogLevel::Warning), 1);
}

TEST_F(ProjectBuilderTest, EveryGetIsACopyOfItsOwn) {
    const auto first = ProjectBuilder::GetGameAsset("Cars-Cars", "Garage").As<Garage>();
    const auto second = ProjectBuilder::GetGameAsset("Cars-Cars", "Garage").As<Garage>();
    first->places = 3;
    EXPECT_EQ(second->places, 8);
    // The copy is not deep: both refer to the one loaded door.
    EXPECT_EQ(first->door, second->door.Get());

    SceneObject& yard = SceneObject::New("Yard");
    yard.transform.SetPosition({10, 0, 0});
    // Half a turn about the y axis. The constructor takes w first: w is the cosine of 90 degrees,
    // 0, and y the sine, 1.
    const glm::quat back(0, 0, 1, 0);
    // Under the yard at x = 10 the template's own position is local, so 1 becomes 11, unless
    // keepsPlace holds it at 1 in the world. A position that is given is one in the world: 5 stays
    // 5 under the yard and does not become 15.
    const struct {
        Placement where;
        glm::vec3 position;
        glm::quat rotation{1, 0, 0, 0};
    } places[] = {
        {{}, {1, 2, 3}},
        {{.parent = &yard}, {11, 2, 3}},
        {{.parent = &yard, .keepsPlace = true}, {1, 2, 3}},
        {{.position = glm::vec3(5), .rotation = back}, glm::vec3(5), back},
        {{.parent = &yard, .position = glm::vec3(5), .rotation = back}, glm::vec3(5), back},
    };
    for (const auto& [where, position, rotation] : places) {
        const SceneObject* car = ProjectBuilder::GetGameAsset("Cars-Cars", "Late", where);
        EXPECT_EQ(car->transform.Position(), position);
        EXPECT_EQ(car->transform.Rotation(), rotation);
        EXPECT_EQ(car->Parent(), where.parent);
        EXPECT_EQ(car->name, "Late(Clone)");
    }
}

TEST_F(ProjectBuilderTest, LoadsLaterUnlessCancelledAndOnlyOnce) {
    // The task keeps references to the test's arrays and writes there when it resumes, so they
    // must live until the frames below have run.
    struct Loading {
        static Task<> Run(Loaded& asset, SceneObject*& car, CancelToken token) {
            car = co_await ProjectBuilder::GetGameAssetAsync("Cars-Cars", "Late", token);
            asset = co_await ProjectBuilder::LoadGameAssetAsync("Cars-Cars", "Late", token);
        }
    };
    Loaded assets[2];
    SceneObject* cars[3] = {};
    CancelSource cancel;
    for (int i : {0, 1}) Loading::Run(assets[i], cars[i], {}).Forget();
    Loading::Run(assets[0], cars[2], cancel.Token()).Forget();
    EXPECT_FALSE(cars[0]);
    // Comes before the first frame, while all three loads are still waiting, so the third must
    // never write its car.
    cancel.Cancel();
    for (int i = 0; i < 4; i++) Frame::Run(0.01);
    ASSERT_TRUE(cars[0] && cars[1]);
    // Each call makes an object of its own, but the loaded asset behind them is the same for both.
    EXPECT_NE(cars[0], cars[1]);
    EXPECT_FALSE(cars[2]);
    EXPECT_TRUE(assets[0]);
    EXPECT_EQ(assets[0], assets[1]);
}

TEST_F(ProjectBuilderTest, StaysLoadedUntilReleasedAndNobodyUsesIt) {
    const auto copy = ProjectBuilder::GetGameAsset("Cars-Cars", "Garage").As<Garage>();
    const std::weak_ptr<Asset> garage = Assets::Load("assets/Cars/Cars/Garage");
    const std::weak_ptr<Asset> door = Assets::Load("parts/Door");
    SceneObject* car = ProjectBuilder::GetGameAsset("Cars-Cars", "Late");
    // Garage was asked for and not yet given back, so the library keeps it, though the caller only
    // got a copy.
    Library().ReleaseUnusedAssets();
    EXPECT_FALSE(garage.expired());

    {
        LogCapture log;
        // A null object ends the call before the release: the keys name Garage, and it stays
        // loaded all the same.
        ProjectBuilder::DestroyGameAsset(nullptr, "Cars-Cars", "Garage");
        EXPECT_EQ(log.Count("Cannot destroy a null object!", LogLevel::Error), 1);
    }
    EXPECT_EQ(ErrorOf([&] { ProjectBuilder::Destroy(AssetType::PoolAsset, car, "Cars-Cars", "Garage"); }),
              "Cannot destroy a pool asset!");
    Library().ReleaseUnusedAssets();
    Frame::Run(0.01);
    EXPECT_FALSE(garage.expired());
    EXPECT_TRUE(World::FindObject("Late(Clone)"));

    // Object and keys are handled apart: the car was made from Late but the keys name Garage, so
    // the car is destroyed and Garage is given back.
    ProjectBuilder::DestroyGameAsset(car, "Cars-Cars", "Garage");
    Library().ReleaseUnusedAssets();
    Frame::Run(0.01);
    EXPECT_TRUE(garage.expired());
    EXPECT_FALSE(World::FindObject("Late(Clone)"));
    EXPECT_EQ(copy->door, door.lock().get());  // in use
    EXPECT_TRUE(ProjectBuilder::GetGameAsset("Cars-Cars", "Garage").As<Garage>());
}

TEST_F(ProjectBuilderTest, PreloadsInOrder) {
    LogCapture log;
    Library().Initialize().Forget();
    EXPECT_FALSE(Library().IsInitialized());
    Frame::RunFor(0.2);
    EXPECT_TRUE(Library().IsInitialized());
    // Lower orders come first, and equal ones as in the table: Early and Second at -5, Late at 0,
    // Late again at 4. That makes 3 groups with 4 assets. Never, at 5, is left out.
    EXPECT_EQ(wokenCars,
              (std::vector<std::string>{"Early(Clone)", "Second(Clone)", "Late(Clone)", "Late(Clone)"}));
    EXPECT_EQ(log.Count("Preloading 3 asset groups"), 1);
    EXPECT_EQ(log.Count("Preloaded 4 assets"), 1);

    PreloadedAssetGroup twice = Library().gameAssets->preloadedAssetGroups;
    // The front is Late with order 4, which now stands there twice. Orders -5 and 0 still go
    // through and add three cars to the four from before, which makes 7; order 4 adds none.
    twice.container.push_back(twice.container.front());
    twice.PreloadAssetsAsync().Forget();
    Frame::RunFor(0.2);
    EXPECT_EQ(log.Count("assets/Cars/Cars/Late is preloaded twice in one order", LogLevel::Error), 1);
    EXPECT_EQ(wokenCars.size(), 7u);  // the orders before are there
}

TEST_F(ProjectBuilderTest, ScenesCanBeLoadedByPath) {
    using namespace Utils::AssetSystemUtils;
    struct Loading {
        static Task<> Run(const char* path, Scene*& scene, std::string& failure) {
            try {
                scene = co_await LoadSceneAsync(path, Scenes::Mode::Added);
            } catch (const AddressableLoadException& error) {
                failure = error.what();
            }
        }
    };
    Write("scenes/Yard.json", R"([ { "name": "Gate" } ])");
    LogCapture log;
    Scene *yard = nullptr, *field = nullptr;
    std::string failures[2];
    Loading::Run("scenes/Yard", yard, failures[0]).Forget();
    Loading::Run("scenes/Field", field, failures[1]).Forget();
    Frame::RunFor(0.1);
    ASSERT_TRUE(yard);
    EXPECT_EQ(yard->name, "Yard");
    EXPECT_TRUE(World::FindObject("Gate"));
    EXPECT_TRUE(failures[1].starts_with("Failed to load scene at path scenes/Field: ")) << failures[1];
    EXPECT_EQ(log.Count("There is no content file scenes/Field.json", LogLevel::Error), 1);
    UnloadSceneAsync(*yard).Forget();
    Frame::Run(0.01);
    EXPECT_FALSE(World::FindObject("Gate"));
    // Only the scene from before is left, so the failed load has not added an empty one either.
    EXPECT_EQ(World::Scenes().size(), 1u);
}

// The key is the name up to its first underscore and without a (Clone) at the end:
// Card_Stat(Clone) gives Card. Inside a name, (Clone) stays.
TEST_F(ProjectBuilderTest, NamesTellThePool) {
    const struct {
        const char* name;
        const char* key;
    } names[] = {{"TrafficSlot(Clone)", "TrafficSlot"},
                 {"TrafficSlot", "TrafficSlot"},
                 {"Card_Stat(Clone)", "Card"},
                 {"CardStatItem_2", "CardStatItem"},
                 {"A(Clone)B", "A(Clone)B"}};
    for (const auto& [name, key] : names)
        EXPECT_EQ(Utils::Extensions::GetAssetKey(SceneObject::New(name)), key);
}

TEST_F(ProjectBuilderTest, PooledObjectsComeBackAndAreRefusedTwice) {
    SceneObject& coin = ProjectBuilder::GetObjectFromPool("Coin");
    EXPECT_TRUE(coin.IsActive());
    ProjectBuilder::ReleaseObjectToPool(coin);
    EXPECT_FALSE(coin.IsActive());
    // A coin that already lies in the pool is refused; taken twice, it could be handed out to two
    // users at once.
    EXPECT_EQ(ErrorOf([&] { ProjectBuilder::ReleaseObjectToPool("Coin", coin); }),
              "Coin(Clone) was released to its pool twice");
    EXPECT_EQ(&ProjectBuilder::GetObjectFromPool("Coin", false), &coin);
    EXPECT_FALSE(coin.IsActive());

    // At most two lie idle, and an object that died with its scene is never handed out.
    Scene& race = World::AddScene("Race");
    // New coins now belong to Race and die with it, while the first one lives in the scene from
    // before.
    World::SetActiveScene(race);
    SceneObject& second = ProjectBuilder::GetObjectFromPool("Coin");
    SceneObject& third = ProjectBuilder::GetObjectFromPool("Coin");
    const Ref<SceneObject> thirdRef = &third;
    // In this order coin and second fill the two places, and third finds none and is destroyed by
    // the next frame.
    for (SceneObject* each : {&coin, &second, &third}) ProjectBuilder::ReleaseObjectToPool(*each);
    Frame::Run(0.01);
    EXPECT_FALSE(thirdRef);
    World::RemoveScene(race);
    // Second died with Race, so the pool has to pass over it: coin is the only one left, and the
    // one after it is made anew.
    EXPECT_EQ(&ProjectBuilder::GetObjectFromPool("Coin"), &coin);
    const Ref<SceneObject> fresh = &ProjectBuilder::GetObjectFromPool("Coin");
    EXPECT_TRUE(fresh);

    // What is in use outlives its pool, and joins the next.
    const auto original = Assets::Load<Template>("parts/Coin");
    EXPECT_EQ(Utils::FactoryUtils::GetActiveCount(*original), 2);
    Utils::FactoryUtils::ClearPool(*original);
    EXPECT_EQ(Utils::FactoryUtils::GetActiveCount(*original), 0);
    {
        LogCapture log;
        // With no pool to go to, fresh is switched off at once and destroyed by the next frame.
        ProjectBuilder::ReleaseObjectToPool(*fresh);
        EXPECT_EQ(log.Count("No pool found for prefab: Coin", LogLevel::Warning), 1);
        EXPECT_FALSE(fresh->IsActive());  // nor drawn in its last frame
    }
    Frame::Run(0.01);
    EXPECT_FALSE(fresh);
    // This call starts a new pool, which does not know coin yet. Once released, coin lies there
    // and is handed out next.
    EXPECT_NE(&ProjectBuilder::GetObjectFromPool("Coin"), &coin);
    ProjectBuilder::ReleaseObjectToPool(coin);
    EXPECT_EQ(&ProjectBuilder::GetObjectFromPool("Coin"), &coin);

    EXPECT_EQ(ErrorOf([] { ProjectBuilder::GetObjectFromPool("Gem"); }),
              "Object Pool Container with key Gem not found");
    EXPECT_EQ(ErrorOf([] { ProjectBuilder::GetObjectFromPool("Paint"); }),
              "assets/Paint/Colours/Red is no scene object");
    EXPECT_NE(ErrorOf([] { ProjectBuilder::GetObjectFromPool("None"); }), "no error");
}

TEST_F(ProjectBuilderTest, AWarmPoolAllocatesNothing) {
    SceneObject& road = SceneObject::New("Road");
    std::vector<SceneObject*> used(100);
    const auto use = [&] {
        // All 100 are out before the first comes back, so the pool needs 100 different cars. The
        // frames let their components run and let what was put off be done.
        for (SceneObject*& car : used) car = &ProjectBuilder::GetObjectFromPool("Car", {.parent = &road});
        Frame::Run(0.01);
        for (SceneObject* car : used) ProjectBuilder::ReleaseObjectToPool(*car);
        Frame::Run(0.01);
    };
    // The first rounds make the cars and let the lists grow. The pool has to keep all 100 idle,
    // else it would make new ones in each round, and that allocates.
    for (int i = 0; i < 3; i++) use();
    const size_t before = allocations;
    for (int i = 0; i < 100; i++) use();
    EXPECT_EQ(allocations, before);
}

TEST_F(ProjectBuilderTest, PooledObjectsStandWhereTheyAreAskedFor) {
    SceneObject& tray = SceneObject::New("Tray");
    tray.transform.SetPosition({10, 0, 0});
    const glm::quat back(0, 0, 1, 0);
    const glm::vec3 origin(0), five(5);
    // Without a position the coin stands where its template says, not at the 7 where it was used
    // last: at the origin, or at x = 10 under the tray. A given 5 means 5 in the world, with or
    // without the tray. The scale is the template's 2 unless one is given.
    const struct {
        Placement where;
        glm::vec3 position;
        glm::quat rotation{1, 0, 0, 0};
        float scale = 2;
    } places[] = {
        {{}, origin},
        {{.position = five}, five},
        {{.position = five, .rotation = back}, five, back},
        {{.position = five, .rotation = back, .scale = five}, five, back, 5},
        {{.parent = &tray}, {10, 0, 0}},
        {{.parent = &tray, .position = five}, five},
        {{.parent = &tray, .position = five, .rotation = back}, five, back},
        {{.parent = &tray, .position = five, .rotation = back, .scale = five}, five, back, 5},
    };
    for (const auto& [where, position, rotation, scale] : places) {
        // Each case begins without idle coins, so the one used next is the one that comes back.
        ProjectBuilder::ClearAllPools();
        SceneObject& used =
            ProjectBuilder::GetObjectFromPool("Coin", {.position = glm::vec3(7), .rotation = back});
        ProjectBuilder::ReleaseObjectToPool(used);
        const SceneObject& coin = ProjectBuilder::GetObjectFromPool("Coin", where);
        // With a new coin here, the checks below would say nothing about what the last use left
        // behind.
        EXPECT_EQ(&coin, &used);
        EXPECT_EQ(coin.transform.Position(), position);
        EXPECT_EQ(coin.transform.Rotation(), rotation);
        EXPECT_EQ(coin.transform.LocalScale().x, scale);
        EXPECT_EQ(coin.Parent(), where.parent);
    }
}

}  // namespace
