/*
 * Small helpers and components are run in a bare world, without the whole game: panel fades, Roman
 * numerals, playtime counters, combo resets, a loading ring and singletons. Objects are built from
 * JSON or by hand, frames are stepped by the test, and results are read from the components or
 * from named parameters. The fixture installs those parameters in the root container, which is
 * where the components and the tests meet.
 */
#include <gtest/gtest.h>

#include "core/hub/PipwhistleAPI.h"
#include "core/parameters/GenericParameter.h"
#include "core/parameters/ParameterInstaller.h"
#include "core/screens/CanvasUtilities.h"
#include "core/util/Extensions.h"
#include "core/util/Singleton.h"
#include "platform/app/Frame.h"
#include "platform/assets/ContentReader.h"
#include "platform/injection/Container.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "platform/time/Clock.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Taps.h"

using Utilities::CanvasUtilities;

namespace {

/// An awake object as content describes it.
SceneObject& Build(const char* content) {
    ContentReader reader("test");
    SceneObject& object = reader.BuildObject(Json::Parse(content), World::ActiveScene());
    // What the reader noted is reported before the object wakes; an error logged by then also
    // counts in the fixture's final check.
    reader.Report();
    World::Wake({&object});
    return object;
}

template <class T>
GenericParameter<T>& Get(std::string_view name) {
    // The result of Find is dereferenced unchecked, so the name must be installed with exactly
    // this value type.
    return *Container::Root().Find<GenericParameter<T>>(name);
}

class Utility : public testing::Test {
protected:
    Utility() { parameters.InstallBindings(Container::Root()); }
    // A test also fails when anything it ran logged an error, even if its own expectations held.
    ~Utility() override { EXPECT_EQ(Log::ErrorCount(), 0); }
    QuillmereSDK::ParameterSystem::ParameterInstaller parameters;
};

}  // namespace

TEST_F(Utility, PanelsEndAsTheyWereAskedLast) {
    auto& panel = SceneObject::New("Panel").AddComponent<CanvasGroup>();
    Tween fade, scale;
    // Both calls are given the same two tweens, so the show can take over from a hide that is
    // still under way.
    CanvasUtilities::SetPanelVisibility(panel, false, fade, scale);
    Frame::Run(0.05);
    // Hiding blocks input at once, while the alpha is still on its way down.
    EXPECT_FALSE(panel.IsInteractable());
    EXPECT_GT(panel.Alpha(), 0);
    CanvasUtilities::SetPanelVisibility(panel, true, fade, scale);
    EXPECT_EQ(panel.Place().LocalScale().x, 0.9f);
    // Two frames of 0.06 s are enough for the show to finish. If the earlier hide were still
    // running, it could end after it and leave the panel blocked.
    Frame::Run(0.06);
    Frame::Run(0.06);
    EXPECT_TRUE(panel.IsInteractable());
    EXPECT_EQ(panel.Alpha(), 1);
    EXPECT_EQ(panel.Place().LocalScale().x, 1);
}

TEST_F(Utility, RomanNumbers) {
    // Numerals exist here for 1 to 3999, and numbers outside come back as plain digits. 1994 is M
    // + CM + XC + IV, that is 1000 + 900 + 90 + 4.
    const std::pair<int, const char*> cases[] = {
        {4, "IV"}, {1994, "MCMXCIV"}, {3999, "MMMCMXCIX"}, {0, "0"}, {4000, "4000"}};
    for (const auto& [number, text] : cases) EXPECT_EQ(CanvasUtilities::ToRoman(number), text);
}

TEST_F(Utility, PlaytimeCountsForThePlaceWhereItIsSpent) {
    PipwhistleAPI::SessionPlaytime.Add(+[] { return static_cast<int>(Clock::RealTime()); });
    Build(R"({ "name": "Tracker", "components": [{ "type": "PlaytimeTracker" }] })");
    Scene& main = World::AddScene("Main", 2);
    World::SetActiveScene(main);
    Frame::Run(15);
    Frame::Run(15);
    World::SetActiveScene(World::AddScene("Garage", 3));
    Frame::Run(20);
    EXPECT_EQ(Get<float>("sessionPlaytime").Value(), 50);
    EXPECT_EQ(Get<float>("totalPlaytime").Value(), 50);
    // Two frames of 15 s pass in Main and one of 20 s in Garage, so the parts are 30 and 20, and
    // both the session and the total are 50.
    EXPECT_EQ(Get<float>("driftPlaytime").Value(), 30);
    EXPECT_EQ(Get<float>("garagePlaytime").Value(), 20);
}

TEST_F(Utility, ButtonsOfTheIdleScreenEndCombos) {
    SceneObject& screen = Build(R"({
        "name": "Screen",
        "components": [{ "type": "Canvas" }, { "type": "IdleScreenButtonDetector" }],
        "children": [
            { "name": "Offer", "components": [{ "type": "Button" }] },
            { "name": "Shop", "components": [{ "type": "Button" }] }
        ]
    })");
    // One button is destroyed before the screen goes off and on again, so the detector has to cope
    // with the gap and still hear the button that is left.
    World::DestroyNow(screen.Find("Offer"));
    screen.SetActive(false);
    screen.SetActive(true);
    Get<int>("DriftComboCount").SetValue(3);
    ASSERT_TRUE(Taps::Press("Screen/Shop"));
    EXPECT_EQ(Get<int>("DriftComboCount").Value(), 0);
}

TEST_F(Utility, TheLoadingRingFillsAndEmpties) {
    SceneObject& ring = Build(R"({
        "name": "Ring", "components": [{ "type": "Image" }, { "type": "PreInitUIAnimator", "fillImage": "Ring" }]
    })");
    const Image& image = *ring.GetComponent<Image>();
    Frame::RunFor(1.5);
    EXPECT_TRUE(image.FillsClockwise());
    EXPECT_GT(image.FillAmount(), 0.9f);
    // The ring fills clockwise for about 1.5 s and then empties the other way; at 3.1 s it is
    // nearly empty.
    Frame::RunFor(1.6);
    EXPECT_FALSE(image.FillsClockwise());
    EXPECT_LT(image.FillAmount(), 0.1f);
    // Time that passes while the ring is inactive must not turn it round again.
    ring.SetActive(false);
    Frame::RunFor(1.6);
    EXPECT_FALSE(image.FillsClockwise());
}

TEST_F(Utility, WhatIsGoneIsForgotten) {
    struct Manager : RaceMechanics::Scripts::Extensions::Singleton<Manager> {};
    EXPECT_EQ(Manager::Instance(), nullptr);
    auto& manager = SceneObject::New("Manager").AddComponent<Manager>();
    EXPECT_EQ(Manager::Instance(), &manager);
    // One entry is null from the start. The other becomes missing when the manager is destroyed,
    // as its Ref does not keep the component alive, so the second sweep empties the map.
    OrderedMap<int, Ref<Component>> managers{{1, &manager}, {2, nullptr}};
    RemoveMissingReferences(managers);
    EXPECT_EQ(managers.Count(), 1);
    World::DestroyNow(&manager);
    EXPECT_EQ(Manager::Instance(), nullptr);
    RemoveMissingReferences(managers);
    EXPECT_TRUE(managers.IsEmpty());
}
