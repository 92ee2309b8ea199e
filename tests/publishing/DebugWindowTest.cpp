/*
 * Drives the event tracker window as its user would: opens it by a console method, sends events,
 * types into the search fields, presses buttons and reads back the rows. Listed lets frames pass
 * before it reads, so a check sees the list after it has caught up. The long test is one story, in
 * which the steps build on the filters and events left by earlier ones.
 */
#include "KitTest.h"
#include "platform/device/Host.h"
#include "platform/log/Log.h"
#include "platform/text/Format.h"
#include "platform/ui/Label.h"
#include "platform/ui/Taps.h"
#include "publishing/debug/PipwhistleEventDebugger.h"

class DebugWindowTest : public KitTest {
protected:
    /// The names in the event list.
    static std::string Listed() {
        Play(0.3);
        std::string names;
        for (const TrackedEventRow* row : World::FindAll<TrackedEventRow>())
            names += row->eventName->Text() + " ";
        return names;
    }
    void RunMethod(const std::string& name) {
        // Runs the first method of that name; a name that is not found fails the test instead of
        // passing silently.
        for (const DebugConsole::Method& method : container.Find<DebugConsole>()->Methods())
            if (method.name == name) return method.run();
        ADD_FAILURE() << name;
    }
};

TEST_F(DebugWindowTest, ListsWhatAnalyticsWereTold) {
    // Must be set before the kit starts; without it there is no window, as the last test shows.
    Configs().pipwhistle.devMode = true;
    const LogCapture quiet;
    StartKit();
    Play(3);
    RunMethod("Show PW Event Tracker");
    const auto& window = *World::Find<PipwhistleEventDebugger>();
    const std::string own = "attribution ";
    EXPECT_EQ(Listed(), own);
    PipwhistleAPI::TrackEvent("rwAdComp");
    PipwhistleAPI::TrackEvent("sessStart");
    PipwhistleAPI::TrackMeasurementEvent("zqag07");
    // The measurement event is not listed here, since it has a toggle of its own.
    EXPECT_EQ(Listed(), own + "rwAdComp sessStart ");

    // The search ignores case and finds AD within rwAdComp. That also leaves a single row for
    // World::Find to return.
    window.searchField->SetText("AD");
    EXPECT_EQ(Listed(), "rwAdComp ");
    const TrackedEventRow& row = *World::Find<TrackedEventRow>();
    Taps::Press(*row.foldout);
    Play(0.3);
    EXPECT_NE(row.parameters->Text().find("carId: 1\n"), std::string::npos);
    row.search->SetText("CARID");
    EXPECT_EQ(row.parameters->Text(), "carId: 1");
    PipwhistleAPI::TrackEvent("rwAdComp");
    EXPECT_EQ(Listed(), "rwAdComp rwAdComp ");
    Taps::Press(*window.closeButton);
    EXPECT_EQ(Listed(), "");
    RunMethod("Show PW Event Tracker");
    // Closing removes the rows from view but keeps the events, the list's search and the row's
    // search.
    EXPECT_EQ(Listed(), "rwAdComp rwAdComp ");
    EXPECT_EQ(World::Find<TrackedEventRow>()->parameters->Text(), "carId: 1");

    window.searchField->SetText("");
    window.embedEventsToggle->SetOn(true);
    EXPECT_EQ(Listed(), own);
    // With both toggles on, the list shows the measurement events and not the embedded ones.
    window.measurementEventsToggle->SetOn(true);
    EXPECT_EQ(Listed(), "zqag07 ");
    Taps::Press(*World::Find<TrackedEventRow>()->copyButton);
    Play(0.3);
    EXPECT_EQ(Host::Clipboard(), "zqag07");
    window.measurementEventsToggle->SetOn(false);
    window.embedEventsToggle->SetOn(false);
    window.searchField->SetText("lap");
    EXPECT_EQ(Listed(), "");
    std::string latest;
    for (int lap = 0; lap < 250; lap++) {
        const std::string name = Text::Format("lap{0}", lap);
        PipwhistleAPI::TrackCustomEvent(name, {});
        // The list shows the latest 100 matches: of lap0 to lap249 these are lap150 to lap249. It
        // is also read at laps 99 and 199, so rows already shown have to give way.
        if (lap >= 150) latest += name + " ";
        if (lap % 100 == 99) Listed();
    }
    EXPECT_EQ(Listed(), latest);
}

TEST_F(DebugWindowTest, PlayersHaveNoEventList) {
    StartKit();
    Play(1);
    EXPECT_EQ(World::Find<PipwhistleEventDebugger>(true), nullptr);
}
