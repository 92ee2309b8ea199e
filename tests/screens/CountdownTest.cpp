/*
 * Checks that a race asked for twice is launched once, and that leaving cuts the countdown's
 * sound. The hub carries both the requests and the launch, which a plain function counts.
 */
#include <algorithm>

#include "GameTest.h"
#include "core/hub/events/Races.h"
#include "platform/assets/Template.h"
#include "platform/sound/Sound.h"

namespace Hub = Managers::EventManager;

namespace {

int launches = 0;
void Launched() { launches++; }

TEST_F(GameTest, ARaceIsCountedDownOnceHoweverOftenItIsAskedFor) {
    PlayToTheRoad();
    Hub::RaceLaunched.Add(Launched);
    SceneObject& counter = Copy(Assets::Load<Template>("screens/Countdown")->Root(), &Find("Idle/Panel"));
    Hub::RaceStarted(400);
    Play(2);
    Hub::RaceStarted(400);
    // The launch must fall between 4.05 and 4.15 seconds after the second request, with no other
    // before or after it.
    Play(4.05);
    EXPECT_EQ(launches, 0);
    const auto voices = [] {
        return std::ranges::count(Sound::Voices(), "Counter", [](const Voice& v) { return v.clip->Name(); });
    };
    EXPECT_EQ(voices(), 1) << "GO! is heard, too";
    Play(0.1);
    EXPECT_EQ(launches, 1);
    Play(3);
    EXPECT_EQ(launches, 1);
    EXPECT_FALSE(counter.Find("Area")->IsActive());
    Hub::RaceStarted(400);
    Play(2);
    EXPECT_EQ(voices(), 1);
    counter.SetActive(false);  // he leaves
    EXPECT_EQ(voices(), 0);
    // The hub outlives this test, so the handler has to be taken off again.
    Hub::RaceLaunched.Remove(Launched);
}

}  // namespace
