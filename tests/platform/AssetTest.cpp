/*
 * Tests how JSON files turn into assets, templates and scenes: small files are written, loaded and
 * copied, and the resulting objects are compared with what the text asked for. Three helper
 * classes carry the checks: an asset that can refer to others of its kind, a component that counts
 * its own creation, and a component full of references to resolve. Asynchronous loads and scene
 * changes move on when a test runs a frame, so the frames between the checks matter. The creation
 * counter is shared by several tests, and the log's error count shows that a load had nothing to
 * report.
 */
#include <stdexcept>

#include "ContentTest.h"
#include "platform/app/Frame.h"
#include "platform/assets/AssetKey.h"
#include "platform/assets/Scenes.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/objects/ObjectPool.h"
#include "platform/ui/Label.h"

namespace {

// In JSON both spare and manual can be given as a key, but spare ends up as the loaded asset
// itself while manual keeps the key as text.
class GearBox : public Asset {
public:
    int gears = 4;
    AssetRef<GearBox> spare;
    AssetKey manual;
    FIELDS(gears, spare, manual)
};
REGISTER(GearBox)

int wheelsCreated = 0;

// OnCreated adds to wheelsCreated, which nothing here sets back, so tests that first compare it
// with 0 rely on starting with a fresh count.
class Wheel : public Component {
public:
    float size = 1;
    FIELDS(size)
    void OnCreated() override { wheelsCreated++; }
};
REGISTER(Wheel)

class Axle : public Component {
public:
    // The template below fills these with paths that start at the object holding the component,
    // "." being that object. A Ref to a component then takes the component of that type on the
    // object found.
    Ref<Wheel> left, right;
    Ref<SceneObject> car;
    std::vector<Ref<Wheel>> all;
    AssetRef<GearBox> gearBox;
    Ref<Label> title;
    FIELDS(left, right, car, all, gearBox, title)
};
REGISTER(Axle)

using AssetTest = ContentTest;

// Two objects are called Right, and wheel sizes tell them apart: Left has 2, Hub/Right keeps the
// default 1 and the outer Right has 5. Hub is inactive, so its wheel must be found by reference
// without having woken.
constexpr std::string_view axle = R"({ "type": "Template",
    "components": [ { "type": "Axle", "left": "Left", "right": "Hub/Right", "car": ".", "all": ["Left", "Right"],
                      "gearBox": "boxes/Sport" } ],
    "children": [ { "name": "Left", "components": [ { "type": "Wheel", "size": 2 } ] },
                  { "name": "Hub", "position": [1, 0, 0], "active": false,
                    "children": [ { "name": "Right", "components": [ { "type": "Wheel" } ] } ] },
                  { "name": "Right", "components": [ { "type": "Wheel", "size": 5 } ] } ] })";

TEST_F(AssetTest, LoadsOnceAndInCirclesAndForgetsWhatNobodyUses) {
    Write("boxes/Sport.json", R"({ "type": "GearBox", "gears": 6, "spare": "boxes/Old" })");
    Write("boxes/Old.json", R"({ "type": "GearBox", "spare": "boxes/Sport" })");
    // Sport and Old name each other, so an asset has to be known to the loader before its own
    // references are followed, or the loading would go round without end.
    auto sport = Assets::Load<GearBox>("boxes/Sport");
    ASSERT_TRUE(sport);
    EXPECT_EQ(sport->Name(), "Sport");
    // Old.json gives no gears, so the field keeps its initial 4.
    EXPECT_EQ(sport->spare->gears, 4);
    EXPECT_EQ(sport->spare->spare, sport.get());
    EXPECT_EQ(Assets::Load("boxes/Old").get(), sport->spare);
    EXPECT_EQ(Assets::List("boxes"), (std::vector<std::string>{"boxes/Old", "boxes/Sport"}));

    Write("boxes/Lone.json", R"({ "type": "GearBox" })");
    // The pointer that Load returns is gone at the end of this line. The asset lives on regardless
    // until ReleaseUnused, which drops it because no one else holds it.
    const std::weak_ptr<Asset> lone = Assets::Load("boxes/Lone");
    EXPECT_FALSE(lone.expired());
    Assets::ReleaseUnused();
    EXPECT_TRUE(lone.expired());

    std::shared_ptr<Asset> late;
    // The pointer to fill is a reference parameter, not a capture: captures live in the lambda
    // object, not in the coroutine. The variable must still outlast the frame that finishes the
    // load.
    const auto load = [](std::shared_ptr<Asset>& late) -> Task<> {
        late = co_await Assets::LoadAsync("boxes/Lone");
    };
    load(late).Forget();
    EXPECT_FALSE(late);
    Frame::Run(0.01);
    EXPECT_TRUE(late);
    // sport was held throughout, so ReleaseUnused passed it over and the same object comes back.
    EXPECT_EQ(Assets::Load("boxes/Sport"), sport);
}

TEST_F(AssetTest, CopiesShareTheAssetsThatTheyName) {
    Write("boxes/Old.json", R"({ "type": "GearBox" })");
    Write("boxes/Sport.json",
          R"({ "type": "GearBox", "gears": 6, "spare": "boxes/Old", "manual": "boxes/Sport" })");
    const auto sport = Assets::Load<GearBox>("boxes/Sport");
    const auto copy = std::dynamic_pointer_cast<GearBox>(Assets::Copy(*sport));
    ASSERT_TRUE(copy);
    copy->gears = 7;
    EXPECT_EQ(sport->gears, 6);
    // The copy has its own gears but points to the very same spare; a referenced asset is not
    // copied along.
    EXPECT_EQ(copy->spare, sport->spare.Get());
    // manual names the asset being copied, and even so the key stays as it was instead of turning
    // to the copy.
    EXPECT_EQ(copy->manual.key, "boxes/Sport");
    EXPECT_EQ(copy->Name(), "Sport");
}

TEST_F(AssetTest, AnAssetCanStandWhereItIsUsed) {
    Write("boxes/Sport.json", R"({ "type": "GearBox", "spare": { "type": "GearBox", "gears": 5 } })");
    // An ordinary string is used here because its \n puts spare on the second line, which the
    // expected message names. A Wheel is a component, so it can't stand in for an asset; the outer
    // asset loads all the same, with spare empty.
    Write("boxes/Odd.json", "{ \"type\": \"GearBox\",\n \"spare\": { \"type\": \"Wheel\" } }");
    EXPECT_EQ(Assets::Load<GearBox>("boxes/Sport")->spare->gears, 5);
    LogCapture log;
    EXPECT_FALSE(Assets::Load<GearBox>("boxes/Odd")->spare);
    EXPECT_EQ(log.Count("boxes/Odd.json:2: spare: expected an asset", LogLevel::Error), 1);
}

TEST_F(AssetTest, BrokenFilesSayWhatIsWrongWhere) {
    Write("boxes/Bad.json",
          "{ \"type\": \"GearBox\",\n  \"gear\": 3,\n  \"gears\": \"many\",\n  \"spare\": \"boxes/None\",\n  "
          "\"manual\": \"boxes/None\" }");
    Write("boxes/Odd.json", R"({ "type": "GaerBox" })");
    Write("boxes/Cut.json", "{ \"type\": \"GearBox\",\n");
    Write(
        "Bad.json",
        R"({ "type": "Template", "components": [ { "type": "Whel" }, { "type": "Axle", "left": "Nowhere" } ] })");
    LogCapture log;
    // Wrong members don't stop the load: gears keeps its 4 where "many" was refused.
    EXPECT_EQ(Assets::Load<GearBox>("boxes/Bad")->gears, 4);
    EXPECT_EQ(log.Count("boxes/Bad.json:2: ", LogLevel::Error), 1);
    EXPECT_EQ(log.Count("boxes/Bad.json:3: gears: expected", LogLevel::Error), 1);
    EXPECT_EQ(log.Count("boxes/Bad.json:4: spare: ", LogLevel::Error), 1);
    EXPECT_EQ(log.Count("boxes/Bad.json:5: manual: expected the key of an asset", LogLevel::Error), 1);
    // An unknown type or a text that breaks off leaves nothing to build, so here Load returns
    // null, unlike with a wrong member.
    EXPECT_FALSE(Assets::Load("boxes/Odd"));
    EXPECT_EQ(log.Count("GearBox?"), 1);
    EXPECT_FALSE(Assets::Load("boxes/Cut"));
    EXPECT_EQ(log.Count("boxes/Cut.json:"), 1);
    // The file exists but holds a GearBox, so asking for a Template gives null and one error that
    // says what it is.
    EXPECT_FALSE(Assets::Load<Template>("boxes/Bad"));
    EXPECT_EQ(log.Count("is a ", LogLevel::Error), 1);
    // A template survives an unknown component and a path that leads nowhere; each is reported
    // once.
    EXPECT_TRUE(Assets::Load<Template>("Bad"));
    EXPECT_EQ(log.Count("Wheel?"), 1);
    EXPECT_EQ(log.Count("left: expected the path of a scene object, found the text \"Nowhere\""), 1);
}

TEST_F(AssetTest, CopiesOfATemplateReferToThemselves) {
    Write("boxes/Sport.json", R"({ "type": "GearBox" })");
    Write("cars/Axle.json", axle);
    const auto original = Assets::Load<Template>("cars/Axle");
    // Loading the template wakes no component, and World::Find doesn't see its objects even when
    // asked for inactive ones too.
    EXPECT_EQ(wheelsCreated, 0);
    EXPECT_EQ(World::Find<Axle>(true), nullptr);
    SceneObject& parent = SceneObject::New("Parent");
    parent.transform.SetPosition({0, 0, 10});
    // The four copies are made from left to right before the first check runs, so the parent's
    // first child is the plain copy and its second the one that keeps its place.
    for (SceneObject* copy : {&Copy(original->Root()), &Copy(original->Root(), &parent),
                              &Copy(original->Root(), {.parent = &parent, .keepsPlace = true}),
                              &Copy(original->Root(), {.position = glm::vec3(1, 2, 3)})}) {
        const auto* parts = copy->GetComponent<Axle>();
        EXPECT_EQ(copy->name, "Axle(Clone)");
        EXPECT_EQ(parts->left.Get(), copy->Find("Left")->GetComponent<Wheel>());
        EXPECT_EQ(parts->left->size, 2);
        EXPECT_EQ(parts->right.Get(), copy->Find("Hub/Right")->GetComponent<Wheel>());
        EXPECT_EQ(parts->car, copy);
        EXPECT_EQ(parts->all[1]->size, 5);
        EXPECT_EQ(parts->gearBox, Assets::Load("boxes/Sport").get());
        EXPECT_FALSE(copy->Find("Hub")->IsActive());
    }
    // Each of the four copies has two wheels under active objects, Left and Right, which makes 4 *
    // 2 = 8; counting Hub/Right would give 12.
    EXPECT_EQ(wheelsCreated, 8);  // those below the inactive hub have not woken
    // The plain child moves along with its parent to z = 10, while keepsPlace holds the world
    // position at 0 by making up for the parent's offset.
    EXPECT_EQ(parent.Children()[0]->transform.Position().z, 10);
    EXPECT_EQ(parent.Children()[1]->transform.Position().z, 0);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(AssetTest, CopiesKeepTagAndLayerUnlessTheySayOtherwise) {
    Write("Bus.json", R"({ "type": "Template", "tag": "LongVehicle", "layer": 7 })");
    Write("Stop.json", R"({ "type": "Template", "children": [ { "name": "First", "template": "Bus" },
                                                              { "name": "Toy", "template": "Bus", "layer": 15 } ] })");
    const SceneObject& stop = Copy(Assets::Load<Template>("Stop")->Root());
    EXPECT_EQ(stop.layer, 0);
    EXPECT_EQ(stop.Find("First")->layer, 7);
    // Toy overrides the layer that Bus sets, 15 instead of 7, but still takes the tag from it.
    EXPECT_EQ(stop.Find("Toy")->layer, 15);
    EXPECT_EQ(stop.Find("Toy")->tag, "LongVehicle");
}

TEST_F(AssetTest, ScenesTakeTemplatesAndChangeThem) {
    Write("boxes/Sport.json", R"({ "type": "GearBox" })");
    Write("cars/Axle.json", axle);
    // Made of two files, of which the first refers to the second.
    Write("scenes/2 Main/Back.json", R"({ "objects": [
        { "name": "Back", "widgets": "auto",
          "components": [ { "type": "Axle", "left": "Front/Left" }, { "type": "Wheel", "enabled": false } ] } ] })");
    Write("scenes/2 Main/Front.json", R"({ "objects": [
        { "name": "Front", "template": "cars/Axle", "position": [0, 0, 3],
          "children": [ { "name": "Left", "components": [ { "type": "Wheel", "size": 7 } ] }, { "name": "Extra" } ] } ] })");
    // The last argument holds the scene back: progress stops at 0.9 and nothing wakes, however
    // many frames pass, until AllowActivation.
    const auto load = Scenes::Load(2, Scenes::Mode::Added, true);
    Frame::RunFor(0.5);
    EXPECT_FLOAT_EQ(load->Progress(), 0.9f);
    EXPECT_EQ(wheelsCreated, 0);
    load->AllowActivation();
    Frame::Run(0.01);
    Frame::Run(0.01);
    EXPECT_EQ(load->Progress(), 1);
    // Three wheels wake: Left and Right of Front, and the one on Back, whose being disabled
    // doesn't prevent OnCreated. The wheel below the inactive Hub is not counted.
    EXPECT_EQ(wheelsCreated, 3);
    const SceneObject* front = World::FindObject("Front");
    ASSERT_TRUE(front);
    // Left is merged into the template's child of that name and only Extra is new, so Left, Hub,
    // Right and Extra make four.
    EXPECT_EQ(front->Children().size(), 4u);
    EXPECT_EQ(front->transform.Position().z, 3);
    EXPECT_EQ(front->GetComponent<Axle>()->left->size, 7);
    const auto* back = World::FindObject("Back")->GetComponent<Axle>();
    EXPECT_EQ(back->left->size, 7);
    EXPECT_TRUE(back->title);
    EXPECT_FALSE(back->GetComponent<Wheel>()->IsRunning());
    EXPECT_EQ(Scenes::Find(2), load->GetScene());
    Scenes::Unload(*load->GetScene()).Forget();
    Frame::Run(0.01);
    EXPECT_EQ(Scenes::Find(2), nullptr);
    EXPECT_EQ(World::Find<Axle>(true), nullptr);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(AssetTest, ASceneMayEndBeforeItWakes) {
    Write("scenes/1 Road.json",
          R"({ "objects": [ { "name": "Road", "components": [ { "type": "Wheel" } ] } ] })");
    Write("scenes/2 Garage.json", R"({ "objects": [ { "name": "Garage" } ] })");
    int finished = 0;
    // Taking the shared_ptr by value keeps the load alive inside the coroutine while it waits;
    // finished is a reference and must outlive it.
    const auto await = [](std::shared_ptr<SceneLoad> load, int& finished) -> Task<> {
        co_await load->Done();
        finished++;
    };
    const auto begin = [&] {
        const auto load = Scenes::Load(1, Scenes::Mode::Alone, true);
        await(load, finished).Forget();
        return load;
    };
    const auto unread = begin();
    // The three loads end in different ways: removed before a frame has run, unloaded after one,
    // and replaced by another scene. Done has to finish for each, or a waiting task would hang.
    World::RemoveScene(*unread->GetScene());
    const auto unloaded = begin();
    Frame::Run(0.01);
    // The second round asks for the scene again, so the first Unload must not take it away at
    // once.
    for (int times = 0; times < 2; times++) Scenes::Unload(*unloaded->GetScene()).Forget();
    const auto replaced = begin();
    Frame::Run(0.01);
    const auto garage = Scenes::Load(2, Scenes::Mode::Alone);
    Frame::Run(0.01);
    Frame::Run(0.01);
    EXPECT_EQ(finished, 3);
    for (const auto& load : {unread, unloaded, replaced}) EXPECT_FALSE(load->GetScene());
    EXPECT_EQ(garage->GetScene(), &World::ActiveScene());
    EXPECT_EQ(World::Scenes().size(), 2u);
    EXPECT_EQ(wheelsCreated, 0);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(AssetTest, ATemplateIsPutTogetherFromItsFolder) {
    Write("cars/Plain.json", R"({ "type": "Template", "children": [ { "name": "Frame" } ] })");
    // A slash in a name is a path: this adds left below the Frame that Plain.json made, and
    // Wheels.json in turn adds Hub below left.
    Write("cars/Plain/Axles.json",
          R"({ "widgets": "Frame", "components": [ { "type": "Axle" } ], "children": [
        { "name": "Frame/left", "components": [ { "type": "Wheel", "size": 7 } ] } ] })");
    Write("cars/Plain/Wheels.json", R"({ "children": [ { "name": "Frame/left/Hub" } ] })");
    const SceneObject& car = Copy(Assets::Load<Template>("cars/Plain")->Root());
    EXPECT_TRUE(car.Find("Frame/left/Hub"));
    const Axle* axle = car.GetComponent<Axle>();
    EXPECT_EQ(axle->left->size, 7);  // found by the member's name
    EXPECT_EQ(&axle->title->Object(), car.Find("Frame/title"));
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(AssetTest, PoolsRefuseTwiceAndNeverHandOutTheDead) {
    int made = 0;
    ObjectPool pool([&] { return made++, &SceneObject::New("Coin"); }, 4, 2);
    // The race is made active before the first Get, so coins made by the pool belong to it and die
    // with it, except the one kept forever.
    Scene& race = World::AddScene("Race");
    World::SetActiveScene(race);
    SceneObject* first = pool.Get();
    SceneObject* second = pool.Get();
    SceneObject* third = pool.Get();
    EXPECT_EQ(pool.HandedOut(), 3);
    World::KeepForever(*first);
    // The pool keeps at most two idle objects, so first and second stay and third is destroyed.
    for (SceneObject* object : {first, second, third}) pool.Release(*object);
    EXPECT_THROW(pool.Release(*first), std::runtime_error);
    Frame::Run(0.01);
    EXPECT_EQ(race.Roots().size(), 1u);  // the third was one too many
    World::RemoveScene(race);
    Frame::Run(0.01);
    SceneObject* fourth = &SceneObject::New("Coin");
    pool.Release(*fourth);  // takes the place of the second
    EXPECT_EQ(pool.Get(), fourth);
    // The latest one released comes out first, so fourth precedes first, and the dead second is
    // passed over.
    EXPECT_EQ(pool.Get(), first);
    // Get hands the object out still inactive; waking it is left to the caller.
    EXPECT_FALSE(first->IsActive());
    pool.Get();
    // Three coins were made at the start and one by the last Get, when the pool was empty again;
    // fourth was made by hand and doesn't count.
    EXPECT_EQ(made, 4);
    EXPECT_THROW(ObjectPool([] { return nullptr; }, 1, 0), std::runtime_error);
}

}  // namespace
