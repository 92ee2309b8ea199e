/*
 * Follows single events from PipwhistleAPI to the partner services and checks who hears them, in
 * which order and with which parameters. The parameters come from the delegate given to StartKit,
 * which is asked at the moment an event is tracked. Without that start there is no delegate, and
 * the event reaches nobody.
 */
#include "KitTest.h"
#include "platform/log/Log.h"
#include "platform/partners/Progression.h"
#include "platform/text/NumberFormat.h"
#include "publishing/RemoteValues.h"

using Parameters = PipwhistleAPI::Parameters;

TEST_F(KitTest, EachKindOfEventGoesToItsServices) {
    // The first entry names the experiment and the second gives its value; together they become
    // the event ABGroup road=ROAD_B.
    container.Find<PipwhistleRemoteConfigs>()->baseConfigs = {{"experiment_name", "road"},
                                                              {"road", "ROAD_B"}};
    struct Debugger {
        std::string names;
        void Hear(std::string_view name, const Parameters&) { names += std::string(name) + " "; }
    } debugger;
    PipwhistleAPI::OnEventTrack.Add(&debugger, &Debugger::Hear);
    // Echoes the event's name as a parameter, so by-name arrives with of=by-name.
    StartKit({.GetParametersForEvent = [](const std::string& name) { return Parameters{{"of", name}}; }});
    Play(3);
    partners.events.OnStarted();  // a second time changes nothing

    PipwhistleAPI::TrackEvent("by-name");
    PipwhistleAPI::TrackCustomEvent("by-hand", {});
    PipwhistleAPI::TrackProgressionEvent(Progression::Started, "desert", "stage-7");
    PipwhistleAPI::TrackProgressionEvent(Progression::Undefined, "desert", "stage-8");
    PipwhistleAPI::TrackUAEvent("for-networks", {});
    PipwhistleAPI::TrackInGameAdImpressionEvent(0.01, InGameAdNetwork::Admob);
    partners.mediation.rewarded.OnRevenuePaid({.unit = "paid-unit", .format = "REWARDED", .revenue = 0.5});

    const std::string all = "cross-promotion analytics events crash reports ";
    // Order matters, since WhoHeard joins the services in the order of their log lines. A service
    // that heard an event twice would also appear twice.
    const std::pair<const char*, std::string> heard[] = {
        {"by-name", all},
        {"by-hand", all},
        {"ABGroup road=ROAD_B", "cross-promotion analytics crash reports "},
        {"stage-7", "cross-promotion analytics "},
        {"stage-8", "analytics "},
        {"for-networks", "mediation "},
        {"Admob", all},
        {"paid-unit", "attribution cross-promotion crash reports analytics events "}};
    for (const auto& [text, services] : heard) EXPECT_EQ(WhoHeard(text), services) << text;
    EXPECT_EQ(PartnerLog::Count("analytics: by-name of=by-name"), 1);
    // The revenue above came without a network, which is written as null and not as an empty text.
    EXPECT_EQ(PartnerLog::Count(R"("AdFormat":"REWARDED","NetworkName":null,)"), 1);
    // Progression and network events do not reach OnEventTrack. The two impressions are the
    // in-game ad and the rewarded one.
    EXPECT_EQ(debugger.names, "ABGroup attribution by-name by-hand ad_impression ad_impression ");
}

TEST_F(KitTest, EventsTellTheValuesOfTheirMoment) {
    int speed = 50;
    // Captures speed by reference, so the change to 60 between the two events shows in the second
    // one.
    StartKit({.GetParametersForEvent = [&](const std::string&) {
        return Parameters{{"speed", ToText(speed)}};
    }});
    PipwhistleAPI::TrackEvent("drive");
    speed = 60;
    PipwhistleAPI::TrackEvent("drive");
    EXPECT_EQ(PartnerLog::Count("analytics: drive speed=50"), 1);
    EXPECT_EQ(PartnerLog::Count("analytics: drive speed=60"), 1);
    EXPECT_EQ(PartnerLog::Count("\"drive\""), 0);  // the maker's own analytics have not started
}

TEST_F(KitTest, BeforeTheKitStartsEventsAreLost) {
    LogCapture log;
    // Builds the kit without calling InitializePipwhistle, so there is no delegate to ask for
    // parameters.
    MakeKit();
    PipwhistleAPI::TrackEvent("early");
    EXPECT_EQ(log.Count("Parameter dictionary is null on event request: early"), 1);
    EXPECT_EQ(WhoHeard("early"), "");
}
