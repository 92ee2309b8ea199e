/*
 * Checks what the soft part of a picture holds for particles, trails, decals and ground shade, and
 * how material values are set by name. The tests of the fixture equip a car in front of a camera,
 * then call Look, which runs frames, moves the car by its speed and fills the picture. They
 * compare the corners, four to a quad, and the triangles, whose order is the order of painting.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "platform/app/Frame.h"
#include "platform/drawing/CameraView.h"
#include "platform/drawing/Decal.h"
#include "platform/drawing/ModelView.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/drawing/Picture.h"
#include "platform/drawing/SkyView.h"
#include "platform/drawing/Stage.h"
#include "platform/drawing/TrailView.h"
#include "platform/math/Angles.h"

namespace {

struct Soft : testing::Test {
    /// So many pictures, a tenth of a second apart.
    void Look(int pictures = 1) {
        for (int i = 0; i < pictures; i++) {
            // The frame comes before the move, so components update at the car's old place, while
            // the picture is filled with the car at its new one.
            Frame::Run(0.1);
            car.transform.SetPosition(car.transform.Position() + speed * 0.1f);
            Stage::Fill(picture);
        }
    }
    SceneObject& camera = SceneObject::New("Camera");
    SceneObject& car = SceneObject::New("Car");
    glm::vec3 speed{0};
    Picture picture;

    Soft() { camera.AddComponent<CameraView>(); }
};

TEST_F(Soft, ParticlesComeAtTheirRateStayAboveTheGroundAndGo) {
    auto& smoke = car.AddComponent<ParticleSystem>();
    smoke.rate = 20;
    smoke.life = {0.5f, 0.5f};
    smoke.size = {2, 2};
    car.transform.SetPosition({0, 0, 10});
    speed = {0, 0, 5};
    Look();
    EXPECT_EQ(smoke.Count(), 0u);
    smoke.Play();
    Look(20);
    // 20 a second, each living half a second, leave about 10 alive.
    EXPECT_NEAR(smoke.Count(), 10, 1);
    EXPECT_EQ(picture.soft.Corners().size(), smoke.Count() * 4);
    // At size 2 a particle born at height 0 would reach 1 m into the ground if its corners were
    // not kept above it.
    for (const SoftQuads::Corner& corner : picture.soft.Corners()) EXPECT_GE(corner.position.y, 0);

    // The farthest is painted first, and is the newest.
    const auto order = picture.soft.Triangles();
    ASSERT_EQ(order.size(), smoke.Count() * 6);
    EXPECT_GT(picture.soft.Corners()[order.front()].position.z,
              picture.soft.Corners()[order.back()].position.z);

    smoke.Stop();
    Look(2);
    EXPECT_GT(smoke.Count(), 0u);
    // Together with the two pictures before, this is 0.6 s, longer than the life of 0.5 s.
    Look(4);
    EXPECT_EQ(smoke.Count(), 0u);
}

TEST_F(Soft, TrailsFollowTheirObjectAndKeepTheirGaps) {
    auto& mark = car.AddComponent<TrailView>();
    mark.width = 0.2f;
    speed = {0, 0, 10};
    mark.emitting = true;
    Look(5);
    const auto reach = [&] {
        float least = 1e9, most = -1e9;
        for (const SoftQuads::Corner& corner : picture.soft.Corners()) {
            EXPECT_NEAR(std::abs(corner.position.x), 0.1f, 1e-5);
            least = std::min(least, corner.position.z);
            most = std::max(most, corner.position.z);
        }
        return most - least;
    };
    // Five pictures note five places 1 m apart, which makes 4 m from the first to the last.
    EXPECT_NEAR(reach(), 4, 1e-3);
    const size_t before = picture.soft.Corners().size();
    mark.emitting = false;
    Look(3);
    EXPECT_LE(picture.soft.Corners().size(), before);
    car.transform.SetPosition({0, 0, 500});  // put elsewhere: no band leads there
    mark.emitting = true;
    Look(2);
    // Two new places make one band of 4 corners; a band from the old trail to z 500 would add
    // more.
    EXPECT_LE(picture.soft.Corners().size(), before + 4);
}

TEST_F(Soft, DecalsAreTexturesThatLieOnASurface) {
    auto texture = std::make_shared<Texture>();
    texture->picture = "circle #FFFFFF fa-car #FF0000";
    auto& number = car.AddComponent<Decal>();
    number.texture = AssetRef<Texture>(texture);
    number.tint = {0.5f, 1, 1};
    car.transform.SetPosition({0, 0, 8});
    Look();
    const auto corners = picture.soft.Corners();
    ASSERT_EQ(corners.size(), 8u);
    // Corners 0 to 3 belong to the circle and 4 to 7 to the icon on it. The tint is multiplied in:
    // red 1 * 0.5 = 0.5.
    EXPECT_EQ(corners[4].colour, Colour(0.5f, 0, 0).Packed());
    EXPECT_GT(corners[6].u, corners[4].u);  // a piece of the atlas
    EXPECT_LT(corners[6].v, corners[4].v);
    for (const SoftQuads::Corner& corner : corners) EXPECT_LT(corner.position.z, 8);  // in front
    // The icon lies nearer to the camera than the circle, which would otherwise share its plane.
    EXPECT_GT(corners[0].position.z, corners[4].position.z);
}

TEST_F(Soft, LettersStayOnTheirPlateFromWhereverItIsSeen) {
    auto texture = std::make_shared<Texture>();
    texture->picture = "box 8 #FFFFFF";
    texture->text = "GO 1";
    auto& plate = car.AddComponent<Decal>();
    plate.texture = AssetRef<Texture>(texture);
    plate.size = {0.5f, 0.125f};
    car.transform.SetPosition({0, 0, 8});
    for (float degrees : {-60.0f, 0.0f, 60.0f}) {
        car.transform.SetLocalRotation(RotationFrom({0, degrees, 0}));
        Look();
        const auto corners = picture.soft.Corners();
        ASSERT_EQ(corners.size(), 4 * 4u);  // a gap needs no letter
        // The plate has to be painted first at each angle. Turned by 60 degrees, it has letters
        // that lie farther off than its middle, so sorting all quads by distance alone could paint
        // it over them.
        EXPECT_EQ(picture.soft.Triangles()[0], 0u);
        for (const SoftQuads::Corner& corner : corners) EXPECT_LE(std::abs(corner.position.y), 0.0626f);
        // These are the first and the third letter: the text runs from left to right at each
        // angle.
        EXPECT_LT(corners[4].position.x, corners[12].position.x);
    }
}

TEST_F(Soft, WithoutShadowsItIsDarkBelowACar) {
    auto model = std::make_shared<ModelAsset>();
    model->shapes = {{.size = {1.8f, 1.4f, 4.4f}, .at = {0, 0.9f, 0}}};
    auto& body = SceneObject::New("Body", &car).AddComponent<ModelView>();
    body.model = AssetRef<ModelAsset>(model);
    car.AddComponent<GroundShade>();
    auto& sky = camera.AddComponent<SkyView>();
    car.transform.SetPosition({0, -2, 8});
    body.Place().SetLocalRotation(RotationFrom({3, 0, 10}));  // the body leans, the road doesn't
    Look();
    EXPECT_TRUE(picture.soft.Corners().empty());
    sky.environment.shadows = false;
    Look();
    float least = 1e9, most = -1e9;
    for (const SoftQuads::Corner& corner : picture.soft.Corners()) {
        EXPECT_NEAR(corner.position.y, -2, 0.03f);
        least = std::min(least, corner.position.z);
        most = std::max(most, corner.position.z);
    }
    // Half the body's length of 4.4 is 2.2; the shade reaches about 0.3 further at both ends.
    EXPECT_NEAR(least, 8 - 2.5f, 0.2f);
    EXPECT_NEAR(most, 8 + 2.5f, 0.2f);
    body.SetEnabled(false);
    Look();
    EXPECT_TRUE(picture.soft.Corners().empty());
}

}  // namespace

TEST(Material, ValuesAreSetByTheNamesThatShadersKnow) {
    auto model = std::make_shared<ModelAsset>();
    model->materials.resize(2);
    auto& car = SceneObject::New("Car").AddComponent<ModelView>();
    auto& other = SceneObject::New("Other").AddComponent<ModelView>();
    car.model = other.model = AssetRef<ModelAsset>(model);
    Material& paint = car.OwnMaterial(1);
    EXPECT_TRUE(paint.Set("_BaseColor", Colour(1, 0, 0)));
    // Smoothness is kept as its opposite: 1 - 0.75 = 0.25 roughness.
    EXPECT_TRUE(paint.Set("_Smoothness", 0.75f));
    EXPECT_TRUE(paint.Set("_Rusted", 1));
    // An unknown name is refused and leaves the material as it was, as the comparison below shows.
    EXPECT_FALSE(paint.Set("_BaseColour", Colour()));
    EXPECT_EQ(car.Materials()[1], (Material{.colour = {1, 0, 0}, .roughness = 0.25f, .rust = 1}));
    EXPECT_EQ(other.Materials()[1], Material());  // the model is shared, its look is not
}
