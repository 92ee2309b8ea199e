#include "KitTest.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/AttributionTokens.h"
#include "platform/assets/Scenes.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"

class AnalyticsTest : public KitTest {
protected:
    template <class T>
    GenericParameter<T>& Parameter(const char* name) {
        return *container.Find<GenericParameter<T>>(name);
    }
    static void Add(const char* component) {
        // Stays asleep until the component is attached, so that waking finds the object complete.
        // The component is made by the registry from its name.
        SceneObject& object = World::NewAsleep("Glue", World::ActiveScene());
        object.Attach(*static_cast<Component*>(Registry::Find(component)->make()));
        World::Wake({&object});
    }
};

TEST_F(AnalyticsTest, EveryEventHasItsParameters) {
    const AnalyticsContainer& events = *container.Find<AnalyticsContainer>();
    for (const auto& member : EnumNamesOf(AnalyticsEventTypeEnum{}).members) {
        const auto event = static_cast<AnalyticsEventTypeEnum>(member.value);
        // GetParametersForEvent leaves out what it cannot find, so equal counts mean that nothing
        // in the event's list was lost.
        EXPECT_EQ(events.GetParametersForEvent(event).Count(), events.eventParametersMap.Get(event).size())
            << member.name;
        EXPECT_TRUE(events.eventParametersMap.Contains(event)) << member.name;
    }
    Parameter<double>("HardCurrency").SetValue(12.5);
    EXPECT_EQ(events.Get(AnalyticsParameterEnum::gold), "12.5");
}

TEST_F(AnalyticsTest, AParameterThatTheGameLacksIsLeftOut) {
    AnalyticsContainer& events = *container.Find<AnalyticsContainer>();
    // Gold now points to a parameter name that the game does not have. Check must log an error for
    // it, and of the two listed parameters only money is left, hence the count of 1.
    events.container[AnalyticsParameterEnum::gold] = "Silver";
    events.eventParametersMap[AnalyticsEventTypeEnum::iapComp] = {AnalyticsParameterEnum::gold,
                                                                  AnalyticsParameterEnum::money};
    LogCapture log;
    events.Check();
    EXPECT_GE(log.Count("iapComp tells gold", LogLevel::Error), 1);
    EXPECT_EQ(events.GetParametersForEvent(AnalyticsEventTypeEnum::iapComp).Count(), 1u);
}

TEST_F(AnalyticsTest, TheFirstCarIsToldOnce) {
    StartKit();
    // Each pair holds a level and the running total: level 2 sends nothing, level 1 sends the
    // first carUnl, and level 1 again leaves the total at 1.
    for (const auto& [level, told] : {std::pair(2, 0), {1, 1}, {1, 1}}) {
        for (const char* id : {"CurrentLevelID", "LastSelectedActiveCarID"})
            Parameter<int>(id).SetValue(level);
        Add("AnalyticsEventInitializer");
        Play(1);
        EXPECT_EQ(Parameter<int>("carID").Value(), level);
        EXPECT_EQ(PartnerLog::Count("analytics: carUnl"), told);
    }
}

TEST_F(AnalyticsTest, EventsTellWhereThePlayerCameFrom) {
    partners.attribution.attribution.network = "Billboards";
    StartKit();
    Add("AbGroupAnalyticsAttacher");
    Play(3);
    EXPECT_EQ(Parameter<std::string>("playerNetworkName").Value(), "Billboards");
    EXPECT_EQ(PartnerLog::Count("analytics: attribution Adgroup= Campaign= Creative= Network=Billboards"), 1);
    // The first answer was saved, so after the restart Billboards is told again although the
    // partner now says Posters; the total goes from 1 to 2.
    partners.attribution.attribution.network = "Posters";
    RestartKit();
    Play(3);
    EXPECT_EQ(PartnerLog::Count("analytics: attribution Adgroup= Campaign= Creative= Network=Billboards"), 2);
}

TEST_F(AnalyticsTest, WhoAsksForTheNetworkNeedNotWaitForEver) {
    // The task writes through a reference, so the string must live until Play has let the task
    // finish.
    constexpr auto ask = [](std::string& network) -> Task<> {
        network = co_await PipwhistleAPI::GetAttributionNetworkAsync(1000) + "!";
        network += (co_await PipwhistleAPI::GetAttributionAsync(1000)).Get("Network");
    };
    StartKit();
    for (const char* answer : {"Organic!Organic", "!Organic"}) {  // the second from what is saved
        LogCapture log;
        std::string network;
        ask(network).Forget();
        Play(1.5);
        EXPECT_EQ(network, answer);
        // The flag compares as 0 or 1: no timeout in the first round, one in the second, where the
        // network stays empty but the attribution still gives Organic.
        EXPECT_EQ(log.Count("Get Attribution timed out"), partners.attribution.isSearching);
        partners.attribution.isSearching = true;
    }
}

TEST_F(AnalyticsTest, WhatIsKnownOfAPlayerWaitsForNothingElse) {
    partners.attribution.isSearching = true;
    StartKit();
    Play(5);
    // Two lines go out while the search still runs; the third follows once it has ended.
    EXPECT_EQ(PartnerLog::Count("events: attribution "), 2);
    partners.attribution.isSearching = false;
    Play(1);
    EXPECT_EQ(PartnerLog::Count("events: attribution "), 3);
}

TEST_F(AnalyticsTest, NorForAnIdThatNeverComes) {
    partners.attribution.hidesDeviceId = true;
    StartKit();
    // Long enough for the wait for the device id to be given up, after which all three lines are
    // out.
    Play(35);
    EXPECT_EQ(PartnerLog::Count("events: attribution "), 3);
}

TEST_F(AnalyticsTest, AnAdvertisingIdIsToldOnlyWhereTheSettingsAllowIt) {
    struct : TestAttribution {
        Task<std::string> GetAdvertisingId() override {
            asked++;
            return TestAttribution::GetAdvertisingId();
        }
        int asked = 0;
    } service;
    container.Bind<IAttribution>().To(service);
    // False comes first because asked is not reset between rounds: it is 0 after the first and 1
    // after the second.
    for (const bool isAllowed : {false, true}) {
        Configs().attribution.idfaInfoReading = isAllowed;
        StartKit();
        Play(5);
        EXPECT_EQ(service.asked, isAllowed);
        End();
        Begin();
        // Begin sets up the bindings anew, so the counting service has to be bound again before
        // the next start.
        container.Bind<IAttribution>().To(service);
    }
}

TEST_F(AnalyticsTest, SomeCarsAreMilestones) {
    EXPECT_EQ(AttributionTokens::TryGetToken("car10_unlocked"), "zqaq17");
    // A name without a token gives an empty text. The next line shows that letter case counts.
    EXPECT_EQ(AttributionTokens::TryGetToken("car11_unlocked"), "");
    EXPECT_EQ(AttributionTokens::TryGetToken("Car10_unlocked"), "");
}
