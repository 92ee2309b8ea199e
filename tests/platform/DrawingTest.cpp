/*
 * Checks drawing from plain values up to whole pictures. Colours, cameras, meshes and text are
 * tested by comparing returned numbers. The scene tests set the screen size through Input, build
 * objects with cameras and models, and let Stage::Fill turn them into a Picture whose models and
 * overlays are then inspected. Fonts and portraits keep shared atlases between calls, so their
 * tests also depend on order: room is made before glyphs are placed, and an allowance is set
 * before portraits are drawn against it.
 */
#include <gtest/gtest.h>
#include <imgui.h>

#include <glm/geometric.hpp>

#include "ContentTest.h"
#include "platform/drawing/AtlasRows.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/CameraView.h"
#include "platform/drawing/Colour.h"
#include "platform/drawing/Fonts.h"
#include "platform/drawing/ModelGroup.h"
#include "platform/drawing/ModelView.h"
#include "platform/drawing/Picture.h"
#include "platform/drawing/Portraits.h"
#include "platform/drawing/Stage.h"
#include "platform/input/Input.h"
#include "platform/ui/Painter.h"

TEST(Colour, ReadsWhatDesignersWrite) {
    // 0x33 is 51, and 51 / 255 is 0.2. Without a fourth pair the colour is opaque, and the leading
    // # may be left out.
    EXPECT_EQ(Colour::Parse("#FF0033"), Colour(1, 0, 0.2f));
    EXPECT_EQ(Colour::Parse("ff003300"), Colour(1, 0, 0.2f, 0));
    // Six or eight hex digits are needed. "-1234567" has eight characters and would slip through a
    // number parser that accepts a sign.
    for (const char* wrong : {"", "#", "#FFF", "#GG0000", "#FF00330", "-1234567", "#FF00330011"})
        EXPECT_FALSE(Colour::Parse(wrong)) << wrong;
    // Red goes into the lowest byte and alpha into the highest, so the pairs appear in reverse: 11
    // 22 33 44 becomes 0x44332211.
    EXPECT_EQ(Colour::Parse("#11223344")->Packed(), 0x44332211u);
}

TEST(Camera, ScreenAndSceneAgree) {
    // The forward vector is not of unit length, so the projection has to cope with that as well.
    const Camera camera{.position = {0, 2, -6}, .forward = {0.2f, -0.1f, 1}};
    const glm::vec2 screen(540, 960);
    const Ray ray = camera.ThroughPixel({100, 700}, screen);
    // A round trip: from the pixel 20 units along its ray, and back to the pixel it came from.
    const auto pixel = camera.ToScreen(ray.origin + ray.direction * 20.0f, screen);
    ASSERT_TRUE(pixel);
    EXPECT_LT(glm::distance(*pixel, {100, 700}), 0.01f);
    EXPECT_GT(camera.ToScreen({3, 2, 0}, screen)->x, camera.ToScreen({1, 2, 0}, screen)->x);
    // The camera stands at z -6 and looks towards positive z, so a point at z -10 lies behind it
    // and has no pixel.
    EXPECT_FALSE(camera.ToScreen({0, 2, -10}, screen));

    const Camera flat{.position = {0, 0, -6}, .orthographic = 4};
    // Without perspective the depth has no influence: z 0 and z 90 fall on the same pixel.
    EXPECT_EQ(flat.ToScreen({1, 0, 0}, screen), flat.ToScreen({1, 0, 90}, screen));
    // The 4 is the whole height in view, so y 2 is the upper edge. Pixels count upwards from the
    // bottom, which puts it at 960, and x 0 in the middle at 270.
    EXPECT_EQ(flat.ToScreen({0, 2, 0}, screen), glm::vec2(270, 960));
    EXPECT_LT(glm::distance(flat.ThroughPixel({270, 960}, screen).origin, {0, 2, -6}), 1e-4f);
}

TEST(Camera, OthersDrawOverTheOneThatShows) {
    Input::SetScreen({540, 960});
    auto& road = SceneObject::New("Road").AddComponent<CameraView>();
    auto& driver = SceneObject::New("Driver").AddComponent<CameraView>();
    // Drawn over the others, this camera must not become the current one, although its priority is
    // higher than the road's default.
    driver.isOver = true;
    driver.priority = 5;
    driver.layers = {7};
    Picture picture;
    ASSERT_TRUE(Stage::Fill(picture));
    EXPECT_EQ(CameraView::Current(), &road);
    ASSERT_EQ(picture.over.size(), 1u);
    // Layer numbers become a bit mask, so layer 7 is the value 128.
    EXPECT_EQ(picture.over[0].layers, 1u << 7);

    // A narrower screen shows as much from left to right, and more above and below.
    const glm::vec2 wide(540, 960), narrow(540, 1200);
    const auto edge = road.AsCamera().ToScreen({2, 0, 6}, wide);
    Input::SetScreen(narrow);
    EXPECT_NEAR(road.AsCamera().ToScreen({2, 0, 6}, narrow)->x, edge->x, 0.01f);
}

TEST(ModelGroup, IsOneModelWhileNothingOnItChanges) {
    Input::SetScreen({540, 960});
    SceneObject::New("Eye").AddComponent<CameraView>();
    auto model = std::make_shared<ModelAsset>();
    // The first shape uses material slot 0 and the second slot 1, so each part brings two
    // materials.
    model->shapes = {{}, {.at = {0, 1, 0}, .slot = 1}};
    model->materials = {{.colour = {1, 0, 0}}, {.colour = {0, 0, 1}}};
    SceneObject& car = SceneObject::New("Car");
    car.AddComponent<ModelGroup>();
    std::vector<ModelView*> views;
    for (const float x : {0.0f, 2.0f, 4.0f}) {
        views.push_back(&SceneObject::New("Part", &car).AddComponent<ModelView>());
        views.back()->model = model;
        views.back()->Place().SetPosition({x, 0, 5});
    }
    // Only this part changes its slot 0. Merged, the three parts therefore need three materials:
    // the shared red and blue, and this green.
    views[2]->OwnMaterial(0).colour = {0, 1, 0};
    Picture picture;
    // Every call fills the picture anew and counts as a frame for the group, so the number and
    // order of the calls below matter.
    const auto shown = [&] {
        Stage::Fill(picture);
        return picture.models.size();
    };
    // The group first shows its parts singly, and joins them once a fill finds them unchanged
    // since the one before.
    EXPECT_EQ(shown(), 3u);
    ASSERT_EQ(shown(), 1u);
    const Model& whole = picture.models[0];
    EXPECT_EQ(whole.mesh->Indices().size(), 3 * model->GetMesh().Indices().size());
    EXPECT_EQ(whole.materials.size(), 3u);
    // The last vertex comes from the third part's second shape, whose slot 1 was left blue. Its
    // slot number must have been remapped to the merged list.
    EXPECT_EQ(whole.materials[whole.mesh->Vertices().back().slot].colour, Colour(0, 0, 1));
    // The furthest part stands at x 4 and its box reaches 0.5 beyond its middle, which makes 4.5.
    EXPECT_NEAR((whole.transform * glm::vec4(whole.mesh->Max(), 1)).x, 4.5f, 1e-4f);

    // Moving a part breaks the merged model up for one fill, after which it is joined again at the
    // new places.
    views[1]->Place().SetPosition({2, 1, 5});
    EXPECT_EQ(shown(), 3u);
    EXPECT_EQ(shown(), 1u);
    views[1]->OwnMaterial(1).colour = {1, 1, 1};
    EXPECT_EQ(shown(), 3u);

    // A rusty body keeps its spots.
    auto body = std::make_shared<ModelAsset>();
    body->shapes = {{.size = {1, 1, 4}}};
    views[1]->model = body;
    EXPECT_EQ(shown(), 3u);
    ASSERT_EQ(shown(), 1u);
    // The merged model takes the matrix of the part with the body, so the body's corners keep the
    // coordinates they have in its own mesh.
    EXPECT_EQ(picture.models[0].transform, views[1]->Place().WorldMatrix());
    car.GetComponent<ModelGroup>()->SetEnabled(false);
    // The result of this fill is dropped. The next one shows that the parts stay single for good,
    // not just for the one fill after a change.
    shown();
    EXPECT_EQ(shown(), 3u);
}

TEST(Mesh, FlatAndEmptyShapesHaveRealCorners) {
    for (const ShapeKind kind : {ShapeKind::Box, ShapeKind::Wedge, ShapeKind::Quad})
        for (const glm::vec3 size : {glm::vec3(2, 0, 4), glm::vec3(0)}) {
            // A box of 2 by 0 by 4 has corners at most sqrt(1 + 4), about 2.24, from its middle.
            // The limit of 3 also catches corners that are not numbers, since a comparison with
            // NaN is false.
            const Mesh mesh(std::vector<Shape>{{.kind = kind, .size = size}});
            EXPECT_EQ(mesh.IsEmpty(), size == glm::vec3(0));
            for (const Mesh::Vertex& vertex : mesh.Vertices())
                EXPECT_LT(glm::length(vertex.position), 3) << NameOf(kind);
        }
}

TEST(Painter, DrawsCornersThatHaveNextToNoRadius) {
    Input::SetScreen({90, 200});
    ImDrawList list(&Painter::Shared());
    Painter painter;
    painter.StartList(list);
    // Shifts y by 200, so that the painter's y 0 is the upper edge of the screen and negative
    // values lie below it.
    const glm::mat3 toUpperLeft{{1, 0, 0}, {0, 1, 0}, {0, 200, 1}};
    painter.Start(toUpperLeft, {{0, -200}, {90, 0}}, {{0, 0}, {90, 200}}, 1);
    for (int i = 0; i < 1000; i++) {  // heights at which ImGui takes off all but a rounding error
        const float top = static_cast<float>(i) * -1e-3f;
        // A radius of 8 cannot fit into a height of 2, so it has to be cut down.
        painter.Box({{3, top - 2}, {40, top}}, 8, {}, {});
        painter.Outline({{3, top - 4}, {40, top}}, 8, 1, {});
    }
    painter.Finish();
    for (const ImDrawVert& vertex : list.VtxBuffer) {
        // The shapes span x 3 to 40 and end at most 4.999 below the upper edge. The limits leave
        // about two units for line width and soft edges, so a corner flung outwards is noticed.
        ASSERT_TRUE(vertex.pos.x > 1 && vertex.pos.x < 42) << vertex.pos.x;
        ASSERT_TRUE(vertex.pos.y > -2 && vertex.pos.y < 7) << vertex.pos.y;
    }
}

TEST(Fonts, MeasureGrowsWithTheSize) {
    const glm::vec2 line = Fonts::Measure("Overtake five cars", Typeface::Regular, 20);
    EXPECT_NEAR(line.y, Fonts::LineHeight(20), 1e-4f);
    EXPECT_NEAR(Fonts::Measure("Overtake five cars", Typeface::Regular, 60).x, line.x * 3, 1e-3f);
    EXPECT_GT(Fonts::Measure("Overtake five cars", Typeface::Black, 20).x, line.x);
}

TEST(Fonts, GlyphsStayInPlaceWhileAFrameIsDrawn) {
    for (const Typeface face : {Typeface::Regular, Typeface::Bold, Typeface::Black, Typeface::Condensed}) {
        // That is 431 characters for each of the four typefaces.
        for (int character = 0xa1; character < 0x250; character++) {  // more than the atlas holds
            // The one moment in the loop when glyphs may move. Between here and the check,
            // spelling a new character must leave the icon where it is.
            Fonts::MakeRoom();
            const glm::vec2 before = Fonts::PlaceOfIcon("fa-road").from;
            // Builds the two bytes of UTF-8 by hand: 0xe9 gives 0xc0 | 3 and 0x80 | 0x29, that is
            // c3 a9.
            Fonts::Spell(std::string{char(0xc0 | character >> 6), char(0x80 | (character & 0x3f))}, face);
            ASSERT_EQ(Fonts::PlaceOfIcon("fa-road").from, before);
        }
    }
}

TEST(Fonts, IconsAreGlyphsAmongLetters) {
    const std::string coin(Fonts::Icon("fa-trophy"));
    ASSERT_EQ(coin.size(), 3u);
    const float together = Fonts::Measure(coin + "12", Typeface::Bold, 20).x;
    // The widths simply add up, so an icon can stand in a line of text like a letter.
    EXPECT_NEAR(together,
                Fonts::Measure(coin, Typeface::Bold, 20).x + Fonts::Measure("12", Typeface::Bold, 20).x,
                1e-3f);
    EXPECT_EQ(Fonts::Icon("fa-nothing"), "");
}

using PortraitTest = ContentTest;

TEST_F(PortraitTest, ShowsTheLongSideOfAModelOnce) {
    Write("cars/Bus.json", R"({ "type": "ModelAsset", "materials": [{ "colour": "#FF0000" }], "shapes": [
        { "size": [1, 1, 4] } ] })");
    const Portraits::Portrait bus = Portraits::Of("cars/Bus");
    // The model is four times as long as it is wide and high, so a portrait from its long side is
    // much wider than tall.
    EXPECT_GT(bus.size.x, 2 * bus.size.y);
    // Empties the record of changed rows. If the second request drew the portrait again, the
    // record would no longer end at 0.
    Portraits::ChangedRows() = {};
    EXPECT_EQ(Portraits::Of("cars/Bus").from, bus.from);
    EXPECT_EQ(Portraits::ChangedRows().to, 0);

    const auto colourAt = [&bus](glm::vec2 share) {
        const glm::vec2 all(Portraits::atlasWidth, Portraits::atlasHeight);
        // The corners of a portrait are shares of the atlas, so they are scaled by its width and
        // height to find the pixel.
        const glm::ivec2 pixel((bus.from + share * (bus.to - bus.from)) * all);
        return Portraits::AtlasRow(pixel.y)[pixel.x];
    };
    EXPECT_EQ(colourAt({0.01f, 0.01f}), 0u);  // beside it
    const unsigned middle = colourAt({0.5f, 0.5f});
    EXPECT_EQ(middle >> 24, 255u);
    // Red is in the lowest byte and green in the next, so this asks for a clearly red pixel,
    // whatever the shading.
    EXPECT_GT(middle & 0xff, 2 * (middle >> 8 & 0xff));
}

TEST_F(PortraitTest, ComesWithALaterFrameWhenThisOneHasEnough) {
    for (const char* name : {"cars/A.json", "cars/B.json"})
        Write(name, R"({ "type": "ModelAsset", "shapes": [{ "size": [1, 1, 4] }] })");
    // Allows one new portrait. The first request uses it up, so the second gets an empty size
    // until more is allowed.
    Portraits::Allow(1);
    EXPECT_GT(Portraits::Of("cars/A").size.x, 0);
    const unsigned version = Portraits::Version();
    EXPECT_EQ(Portraits::Of("cars/B").size.x, 0);
    EXPECT_NE(Portraits::Version(), version);  // so whoever wants it asks again
    Portraits::Allow(1);
    EXPECT_GT(Portraits::Of("cars/B").size.x, 0);
}
