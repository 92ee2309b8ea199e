/*
 * Checks the settings screen against the parameters behind it: volume, speed unit, vibration and
 * quality. The fixture plays to the road, and the tests open the screen, move a slider or press a
 * choice, then read the parameter and the labels. Restart() shows what was really saved, since the
 * parameters are looked up again by name in the new game.
 */
#include "GameTest.h"
#include "core/hub/events/Screens.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Container.h"
#include "platform/storage/Preferences.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Slider.h"

namespace Hub = Managers::EventManager;

namespace {

struct SettingsTest : GameTest {
    SettingsTest() { PlayToTheRoad(); }

    template <class T>
    static GenericParameter<T>& Setting(const char* name) {
        // Both type and name must match what the container holds, as the result is dereferenced
        // unchecked. Ask again after a Restart() and keep no reference across it.
        return *Container::Root().Find<GenericParameter<T>>(name);
    }
    void Open() {
        Hub::ChangeScreen(ScreenType::Settings);
        Play(0.3);
    }
};

TEST_F(SettingsTest, OpeningThemChangesNoVolume) {
    // A slider counts from 0 to 1, and a fraction such as 0.29 has no exact binary form. All 101
    // values are tried because a careless way there and back could lose a percent at just a few of
    // them.
    for (int volume = 0; volume <= 100; volume++) {
        Setting<float>("SoundFX").SetValue(static_cast<float>(volume));
        Hub::ChangeScreen(ScreenType::Settings);
        EXPECT_EQ(Setting<float>("SoundFX").Value(), volume);
    }
}

TEST_F(SettingsTest, ASliderSetsWholePercents) {
    Open();
    auto* slider = Find("Settings/Panel/Sound").GetComponentInChildren<Slider>();
    // The part after the whole percent is cut off, not rounded: 0.756 gives 75, where rounding
    // would give 76.
    for (const auto& [position, volume] : {std::pair(0.756f, 75), {0.0f, 0}, {1.0f, 100}}) {
        slider->SetValue(position);
        EXPECT_EQ(Setting<float>("SoundFX").Value(), volume);
        EXPECT_EQ(TextOf("Settings/Panel/Sound/Value"), std::to_string(volume) + "%");
    }
}

TEST_F(SettingsTest, ChoicesWorkAtOnceAndStay) {
    Open();
    EXPECT_EQ(TextOf("Idle/Panel/Speed/Unit"), "Km/h");
    EXPECT_TRUE(Taps::Press("Settings/Panel/Speed/Mph"));
    EXPECT_TRUE(Taps::Press("Settings/Panel/Vibration/On"));
    EXPECT_TRUE(Taps::Press("Settings/Panel/Quality/Low"));
    // Read while the settings are still open, so the unit has to change without waiting for them
    // to close.
    EXPECT_EQ(TextOf("Idle/Panel/Speed/Unit"), "Mph");
    EXPECT_TRUE(Taps::Press("Settings/Panel/Close"));
    EXPECT_FALSE(World::FindObject("Settings"));
    Restart();
    PlayToTheRoad();
    Open();
    EXPECT_TRUE(Setting<bool>("Mph").Value());
    EXPECT_TRUE(Setting<bool>("Vibration").Value());
    // The label of the taken choice has the default colour, and the labels of the others differ
    // from it.
    const auto isTaken = [](const char* choice) {
        return Find(std::string("Settings/Panel/") + choice).GetComponent<Label>()->GetColour() == Colour();
    };
    EXPECT_TRUE(isTaken("Speed/Mph") && isTaken("Vibration/On") && isTaken("Quality/Low"));
    EXPECT_FALSE(isTaken("Speed/Kmh") || isTaken("Vibration/Off") || isTaken("Quality/Mid"));
}

TEST_F(SettingsTest, AnOldSaveVibratesAgainUntilItsPlayerDecides) {
    // Both entries are written before the restart because the game reads them as it starts. The
    // stored "False" is then overruled once, and the player's own choice below must outlast the
    // next start.
    for (const char* parameter : {"Vibration", "VibrationWasMended"}) Preferences::Set(parameter, "False");
    Restart();
    PlayToTheRoad();
    EXPECT_TRUE(Setting<bool>("Vibration").Value());
    Open();
    EXPECT_TRUE(Taps::Press("Settings/Panel/Vibration/Off"));
    Restart();
    PlayToTheRoad();
    EXPECT_FALSE(Setting<bool>("Vibration").Value());
}

}  // namespace
