/*
 * Dressing a car means picking items from a catalogue that cars of one type share, and letting
 * handlers on the car turn them into meshes, paint, decals and angles. The first tests dress the
 * player's car through the hub and compare its whole look as text, also next to other cars of the
 * same type. Later ones put single handlers on bare objects and link them by hand, so that one
 * rule can be seen alone. The last writes its own small content and needs no game.
 */
#include <algorithm>

#include "ContentTest.h"
#include "GameTest.h"
#include "assets/ProjectBuilder.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Tuning.h"
#include "core/interfaces/ICarModificationLoader.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "driving/ICarContext.h"
#include "garage/catalogue/CarCustomizationSO.h"
#include "garage/dressing/CarMarkers.h"
#include "garage/dressing/CustomizationHandlers.h"
#include "platform/assets/Assets.h"
#include "platform/drawing/ModelView.h"
#include "platform/drawing/Portraits.h"
#include "platform/injection/Container.h"
#include "platform/injection/Installer.h"
#include "platform/math/Angles.h"

namespace Hub = Managers::EventManager;
using enum CustomizationType;

namespace {

struct DressingTest : GameTest {
    DressingTest() { PlayToTheRoad(); }

    static Interfaces::ICarModificationProvider& Cars() {
        return *Container::Root().Find<Interfaces::ICarModificationProvider>();
    }
    static const LevelData& Level() { return *Cars().GetCurrentLevelData(); }
    // Chosen by car type and not by level, so two levels with the same type use the same items.
    static CarCustomizationSO& Catalogue() { return *Cars().GetSelectedCarCustomization(Level().CarType); }
    static SceneObject& Car() { return *Container::Root().Find<Mechanic::Car::ICarContext>("Player")->Car; }
    // Applies an item the way the game does, through the hub. It is unlocked first and stays so
    // for the rest of the test.
    static void Wear(CustomizationType type, int id) {
        CustomizationItemBase& item = *Catalogue().GetItem(type, id);
        item.IsUnlocked = true;
        Hub::ApplyCustomization(&item, false);
    }
    /// All that is seen of a car.
    static std::string LookOf(const SceneObject& car) {
        // The look becomes one string, so that two cars, or one car at two moments, can be
        // compared with ==. What is not written here can change unnoticed by the tests that use
        // it.
        std::string look;
        for (const ModelView* view : car.GetComponentsInChildren<ModelView>()) {
            look += fmt::format("\n{} {}", view->Name(), view->GetMesh() ? view->GetMesh()->Version() : 0);
            for (const Material& material : view->Materials())
                look += fmt::format(" {}/{}/{}", material.colour.Packed(), material.rust, material.roughness);
        }
        // Only the lean to the side is taken, in whole degrees. The angle of rolling would make
        // the look differ from moment to moment.
        for (const SceneObject* wheel : car.Find("Wheels")->Children())
            look += fmt::format(" {:.0f}", DegreesOf(wheel->transform.LocalRotation()).z);
        for (const class Decal* decal : car.GetComponentsInChildren<class Decal>())
            look += "\n" + (decal->texture ? decal->texture->Key() : "");
        for (const LightSpot* light : car.GetComponentsInChildren<LightSpot>())
            look += fmt::format("\n{}", light->colour.Packed());
        return look;
    }
};

}  // namespace

TEST_F(DressingTest, EveryItemIsSeenAndTheFirstBringsTheOldLookBack) {
    // Puts on the first rust item before the look is taken, so that "built" is a state which the
    // first items can bring back.
    Wear(BodyRust, 1);
    const std::string built = LookOf(Car());
    for (CustomizationType type : Catalogue().GetAllCustomizationTypes()) {
        std::vector<std::string> looks;
        for (const CustomizationItemBase* item : Catalogue().GetItemsByType(type)) {
            Wear(type, item->ID);
            looks.push_back(LookOf(Car()));
            // The new look is already in the list, so a count of 1 means that no earlier item of
            // this type looked the same.
            EXPECT_EQ(std::ranges::count(looks, looks.back()), 1) << NameOf(type) << item->ID;
        }
        // Back to the first item before the next type begins. Otherwise the looks of two types
        // would mix and the comparison with "built" would fail.
        Wear(type, 1);
        EXPECT_EQ(LookOf(Car()), built) << NameOf(type);
    }
}

TEST_F(DressingTest, EveryCarHasPartsOfEveryTier) {
    for (const std::string& key : Assets::List("assets/CarCustomizationSOCollection/Cars")) {
        const auto catalogue = Assets::Load<CarCustomizationSO>(key);
        for (CustomizationType type : {BodyPaint, Wheel, Spoiler, Hood, Plate}) {
            // Five types times four tiers: a catalogue that lacks a single pairing fails, and the
            // message names car, type and tier.
            for (auto tier : {CustomizationTierType::Common, CustomizationTierType::Rare,
                              CustomizationTierType::Epic, CustomizationTierType::Legendary})
                EXPECT_TRUE(std::ranges::count(catalogue->GetItemsByType(type), tier,
                                               &CustomizationItemBase::CustomizationTierType))
                    << key << NameOf(type) << NameOf(tier);
            EXPECT_TRUE(catalogue->GetCustomizationByType(type)->GetRandomItem(CarVariantType::Variant1));
        }
        for (CustomizationType type : catalogue->GetAllCustomizationTypes()) {
            for (const CustomizationItemBase* item : catalogue->GetItemsByType(type)) {
                const Sprite icon = item->GetIcon();
                // Portrait icons are drawn from a description, so a picture without width means
                // that nothing came of it.
                if (icon.IsPortrait()) EXPECT_GT(Portraits::Of(icon.icon).size.x, 0) << icon.icon;
            }
        }
        // The model is found by the catalogue's name and needs a shape for the plate to sit on.
        const auto model = Assets::Load<ModelAsset>("cars/" + catalogue->Name());
        EXPECT_TRUE(std::ranges::count(model->shapes, "Plate", &Shape::part)) << key;
    }
}

TEST_F(DressingTest, NewPartsTakeThePaintOrTheRustThatTheBodyHas) {
    // Gives the first material as a copy, so a value kept from before a change doesn't move along
    // with it.
    const auto paintOf = [](const char* part) {
        return Car().Find(part)->GetComponentInChildren<ModelView>()->Materials()[0];
    };
    // The paint is there before the spoiler: a part that is mounted later has to ask the body for
    // its colour.
    Wear(BodyPaint, 4);
    Wear(Spoiler, 4);
    EXPECT_EQ(paintOf("Body/Tail").colour, paintOf("Body").colour);
    Wear(BodyRust, 2);
    Wear(Hood, 2);
    EXPECT_GT(paintOf("Body/Hood").rust, 0.5f);
    // Now the other way round: tail and hood are already mounted when the paint changes, and both
    // must follow.
    Wear(BodyPaint, 5);
    EXPECT_EQ(paintOf("Body/Tail").colour, paintOf("Body/Hood").colour);
    const Colour old = paintOf("Body").colour;
    // Paint and rust replace each other. The first rust item takes paint 5 off the body, and the
    // mounted parts have to lose it too, without keeping any rust from before.
    Wear(BodyRust, 1);
    EXPECT_NE(paintOf("Body").colour, old);
    for (const char* part : {"Body/Tail", "Body/Hood"}) {
        EXPECT_EQ(paintOf(part).rust, 0) << part;
        EXPECT_EQ(paintOf(part).colour, paintOf("Body").colour) << part;
    }
}

TEST_F(DressingTest, WheelsStandWhereTheirRimsBelong) {
    // Both references are kept over several changes of rims, so the wheel objects must stay and
    // only what hangs on them may change.
    const auto& left = Car().Find("Wheels/FrontLeft")->transform;
    auto& right = Car().Find("Wheels/RearRight")->transform;
    const float built = right.LocalPosition().x;
    right.SetLocalRotation(RotationFrom({5, 10, 15}));
    // A spoiler is no business of the wheels, so the turn of 10 degrees must survive it.
    Wear(Spoiler, 2);
    EXPECT_NEAR(DegreesOf(right.LocalRotation()).y, 10, 0.01);
    // New rims set the distance from the middle, -0.87 on the left and 0.87 on the right, and
    // straighten the turn about y. The rolling angle about x keeps its 5 degrees.
    Wear(Wheel, 6);
    EXPECT_FLOAT_EQ(left.LocalPosition().x, -0.87f);
    EXPECT_FLOAT_EQ(right.LocalPosition().x, 0.87f);
    EXPECT_NEAR(DegreesOf(right.LocalRotation()).x, 5, 0.01);
    EXPECT_NEAR(DegreesOf(right.LocalRotation()).y, 0, 0.01);
    // Waking up again must not make the handler take the present 0.87 for the place where the
    // wheel was built, or the first rims could not lead back there.
    Car().SetActive(false);  // as on the way from one place to another
    Car().SetActive(true);
    Wear(Wheel, 1);
    EXPECT_FLOAT_EQ(right.LocalPosition().x, built);
}

TEST_F(DressingTest, ACarOfTheSameTypeLeavesThePlayersOneAlone) {
    Wear(BodyPaint, 4);
    Wear(Spoiler, 3);
    const std::string look = LookOf(Car());
    // A copy with another id but the same car type: both cars share the catalogue, yet what is
    // equipped is kept per level.
    LevelData other = Level();
    other.LevelID = 900;
    SceneObject& second = *ProjectBuilder::GetGameAsset("L001-L001", "PC_L001");
    auto& loader = *second.GetComponentInChildren<Interfaces::ICarModificationLoader>();
    loader.SetLevelData(&other);
    // Twice, because a second start must neither change the player's items nor dress the other
    // car.
    for (int times : {1, 2}) {
        loader.Initialize();
        EXPECT_EQ(Catalogue().GetEquippedItem(Level(), BodyPaint)->ID, 4) << times;
        EXPECT_EQ(LookOf(Car()), look) << times;
        EXPECT_FALSE(second.Find("Body/Tail")->GetComponentInChildren<ModelView>());  // as it was built
    }
    const std::string secondLook = LookOf(second);
    // The player changes his paint through the shared hub event, and the second car hears of it
    // too but must not take it on.
    Wear(BodyPaint, 5);
    EXPECT_EQ(LookOf(second), secondLook);

    // The player's car is rusty now, so a third car that came out rusty would have taken its look
    // from him.
    Wear(BodyRust, 2);
    SceneObject& third = *ProjectBuilder::GetGameAsset("L001-L001", "PC_L001");
    auto& rival = *third.GetComponentInChildren<Interfaces::ICarModificationLoader>();
    rival.SetLevelData(&other);
    rival.ApplyRandomCustomizations();
    // Starting after the random choice must not write the rival's items into the player's record.
    rival.Initialize();  // as the start of a race asks all cars
    EXPECT_EQ(third.Find("Body")->GetComponent<ModelView>()->Materials()[0].rust, 0);
    EXPECT_EQ(Catalogue().GetEquippedItem(Level(), BodyRust)->ID, 2);
    // Ties the plate to the spoiler on purpose: below, the player's new spoiler would redraw this
    // plate if the cars were not kept apart.
    third.Find("Looks/Plate")->Need<TextureCustomizationHandler>().connectedCustomizationTypes = {Spoiler};
    // Switching the object off and on lets the handlers connect again with the changed list.
    third.SetActive(false);
    third.SetActive(true);
    rival.ApplyRivalLook({}, "KIRA");
    const std::string thirdLook = LookOf(third);

    // The rival drives the player's very car.
    loader.SetLevelData(&Level());
    // Even with the player's own level the random choice stays with this car: his paint is still
    // item 5.
    loader.ApplyRandomCustomizations();
    EXPECT_EQ(Catalogue().GetEquippedItem(Level(), BodyPaint)->ID, 5);
    const std::string rivalLook = LookOf(second);
    Wear(Spoiler, 4);
    EXPECT_EQ(LookOf(second), rivalLook);
    EXPECT_EQ(LookOf(third), thirdLook);  // with his name on the plate
    // The level "other" is a local of this test, so the cars let go of it before it is gone.
    loader.SetLevelData(nullptr);
    rival.SetLevelData(nullptr);
}

TEST_F(DressingTest, ExhaustsStandWhereTheirBumperHasThem) {
    SceneObject& place = SceneObject::New("Place");
    auto& bumpers = place.AddComponent<ObjectCustomizationHandler>();
    auto& exhausts = place.AddComponent<ConnectedMultipleObjectCustomizationHandler>();
    // Group and key together name the asset, so both handlers look for "Street" among the
    // spoilers.
    bumpers.assetGroupKey = exhausts.assetGroupKey = "Spoiler";
    bumpers.parents = {&SceneObject::New("Tail")};
    exhausts.connectedHandler = &bumpers;
    ObjectCustomizationItemBase part;
    part.Key = "Street";
    // Without a mounted bumper there are no exhaust points, and the handler makes nothing instead
    // of failing.
    exhausts.Apply(part);
    EXPECT_TRUE(exhausts.Instances().empty());
    bumpers.Apply(part);
    for (const char* side : {"Left", "Right"})
        SceneObject::New(side, bumpers.Instances()[0]).AddComponent<ExhaustPoint>();
    // The second round must replace the pipes: two in all and one under each point, not four.
    for (int times : {1, 2}) {
        exhausts.Apply(part);
        ASSERT_EQ(exhausts.Instances().size(), 2u) << times;
        EXPECT_EQ(exhausts.Instances()[1]->Parent()->Children().size(), 1u) << times;
    }
    // A paint item is no object, so the handler passes it over and leaves the mounted bumper as it
    // is.
    SingleColorPaintItem paint;
    bumpers.Apply(paint);
    EXPECT_EQ(bumpers.Instances().size(), 1u);  // it can't be put there
}

TEST_F(DressingTest, APartCanBringAPlaceForThePlate) {
    SceneObject& place = SceneObject::New("Place");
    auto& bumpers = place.AddComponent<ObjectCustomizationHandler>();
    auto& plates = place.AddComponent<TextureCustomizationHandler>();
    bumpers.assetGroupKey = "Spoiler";
    bumpers.parents = {&SceneObject::New("Tail")};
    plates.assetGroupKey = "Plate";
    plates.connectedHandlers = {&bumpers};
    ObjectCustomizationItemBase part;
    part.Key = "Street";
    bumpers.Apply(part);
    // The point goes under the mounted part, so the part has to be applied first. The plate
    // handler finds it through its connected handler and draws on the decal named there.
    SceneObject& plate = SceneObject::New("Plate", bumpers.Instances()[0]);
    plate.AddComponent<PlatePoint>().plateRenderer = &plate.AddComponent<class Decal>();
    TextureCustomizationItemBase picture;
    // The picture that stands for none hides the place, and the next real one must show it again.
    picture.Key = TextureCustomizationItemBase::emptyTexture;
    plates.Apply(picture);
    EXPECT_FALSE(plate.IsActive());
    picture.Key = "Taxi";
    plates.Apply(picture);
    EXPECT_TRUE(plate.IsActive());
    EXPECT_TRUE(plate.Need<class Decal>().texture);
}

TEST_F(DressingTest, MirroredPartsTurnTheOtherWay) {
    SceneObject& wheel = SceneObject::New("Wheel");
    auto& camber = wheel.AddComponent<RotationValueCustomizationHandler>();
    // An empty entry in the list is skipped, and the wheel beside it is still turned.
    camber.targetTransforms = {&wheel, nullptr};
    camber.axisType = TransformAxisType::Y;
    SingleValueCustomizationItem item;
    item.Value = 5;
    // A scale of -1 along x marks the mirrored side. The value 5 becomes 5 degrees about y on one
    // side and -5 on the other, while the 20 about x and the 10 about z stay. The rotation is set
    // anew for each side, so the two don't add up.
    for (float side : {1.0f, -1.0f}) {
        wheel.transform.SetLocalRotation(RotationFrom({20, 0, 10}));
        wheel.transform.SetLocalScale({side, 1, 1});
        camber.Apply(item);
        const glm::vec3 degrees = DegreesOf(wheel.transform.LocalRotation());
        EXPECT_NEAR(glm::distance(degrees, glm::vec3(20, 5 * side, 10)), 0, 0.01f);
    }
}

using FinishTest = ContentTest;

TEST_F(FinishTest, AMaterialTakesTheColourOfTheBodyWhenItIsMadeForThat) {
    // The files must be written before the installer runs, since it builds the asset lists from
    // them.
    Write("assets/Assets.json", R"({ "type": "Assets" })");
    Write("assets/ProjectBuilder.json", R"({ "type": "Template", "components": [
        { "type": "ProjectBuilder", "gameAssets": "assets/Assets" } ] })");
    Write("assets/Generic/Finish/Chrome.json",
          R"({ "type": "MaterialAsset", "colour": "#FFFFFF", "metal": 1 })");
    Installer::Run("ProjectBuilderInstaller", Container::Root());

    SceneObject& car = SceneObject::New("Car");
    auto& view = car.AddComponent<ModelView>();
    view.materials.resize(2);
    auto& body = car.AddComponent<PaintCustomizationHandler>();
    auto& finish = car.AddComponent<PaintCustomizationHandler>();
    // Through this map the finish handler finds the one for the body, and from its worn item the
    // colour. Handlers and item are held by pointer, so they have to live until the end.
    const OrderedMap<CustomizationType, CustomizationHandlerBase*> all{{BodyPaint, &body},
                                                                       {HoodPaint, &finish}};
    SingleColorPaintItem red;
    red.Color = {1, 0, 0};
    body.worn = &red;
    finish.all = &all;
    finish.assetGroupKey = "Finish";
    // Of these three targets one is real: the view has two materials, so index 7 lies outside, and
    // the last has no view. Both are passed over.
    finish.paintableMeshes = {{&view, 1}, {&view, 7}, {nullptr, 0}};

    MaterialCustomizationBase chrome;
    chrome.Key = "Chrome";
    finish.Apply(chrome);
    EXPECT_EQ(view.Materials()[1], (Material{.colour = {1, 1, 1}, .metal = 1}));
    // With this set, the colour comes from the body's red, while the metal still comes from the
    // asset.
    chrome.UseBodyPaint = true;
    finish.Apply(chrome);
    EXPECT_EQ(view.Materials()[1], (Material{.colour = red.Color, .metal = 1}));
    MaterialValueCustomizationItem rust;
    rust.Value = 0.5f;
    finish.Apply(rust);
    EXPECT_EQ(view.Materials()[1].rust, 0.5f);
    // The first material is no target of the handler, so all three changes must leave it
    // untouched.
    EXPECT_EQ(view.Materials()[0], Material());
    // Ends the scene while the local items and the map, to which the handlers point, still exist.
    World::Quit();
}
