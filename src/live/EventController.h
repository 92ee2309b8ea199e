#pragma once
#include "core/data/events/CurrentEvent.h"
#include "core/parameters/GenericParameter.h"
#include "live/schedule/EventScheduleManager.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

class Random;
namespace Interfaces {
class IFeatureDataProvider;
class ILevelDatabaseProvider;
}  // namespace Interfaces

namespace Race::Rival {
class RivalRaces;
}

namespace Events {

class BotNamesContainer;
class EventDebts;
class LiveEventTables;
namespace Model {
class EventConfigurationSettings;
struct BlackMarketSerializableData;
}  // namespace Model

/// Lets the live event of the day run. Each begins once, when the player first meets it, with records of its
/// own under its key. After its end it pays what it owes, and they are gone as soon as the date is certain.
/// One that shows its end, such as the long race, waits until the player has seen it.
class EventController final : public Component {
private:
    void OnEnabled() override;
    void OnCreated() override { Run().Forget(); }
    Task<> Run();

    void Initialize();
    /// Keeps what all events share for the one to which it belongs. Afterwards it belongs to none.
    void SetAside(bool isPaid);
    /// From now on it belongs to this event, as it was left there. Answers whether the player has met it.
    bool TakeUp(const std::string& key);
    static void Forget(const std::string& key);
    /// Those that are over by the service's date. Where there is no service, the device's may be wrong for a
    /// while: the last ones stay. And while it is silent, all.
    void ForgetOldEvents() const;
    /// Pays what events owe that are over. Answers whether the player still has to see the end of one.
    bool FinishEvents();
    /// Whether it shows one: the settings know what, and in the long race only who took part has a place.
    bool HasEnd(const ActiveEventInstance& event) const;
    void Begin(const ActiveEventInstance& event);
    void BeginWeekend(const ActiveEventInstance& event);
    static void UseWaitingPass(const ActiveEventInstance& event);
    Model::BlackMarketSerializableData DrawMerchantsItems() const;
    /// While it runs: on weekdays the first that the settings name.
    EventStateType StateOf(const ActiveEventInstance& event) const;
    void Set(const ActiveEventInstance& event, EventStateType state);
    void SetAnalyticsEventParameters(const ActiveEventInstance& event) const;
    /// Somebody else has set another.
    bool IsForeign() const { return current->event && current->event != &_event; }

    Inject<CurrentEvent> current{this};
    Inject<EventScheduleManager> schedule{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<EventDebts> debts{this};
    Inject<Race::Rival::RivalRaces> rivalRaces{this};
    Inject<Model::EventConfigurationSettings> settings{this};
    Inject<BotNamesContainer> names{this};
    Inject<LiveEventTables> tables{this};
    Inject<Random> random{this};
    Inject<GenericParameter<int>> currentEventCarId{this, "CurrentEventCarId"};
    Inject<GenericParameter<int>> reachedMaxEventLevelID{this, "ReachedMaxEventLevelID"};
    Inject<GenericParameter<double>> raceEventDistanceTravelled{this, "RaceEventDistanceTravelled"};
    Inject<GenericParameter<std::string>> eventName{this, "eventName"};
    Inject<GenericParameter<std::string>> eventDiff{this, "eventDiff"};

    ActiveEventInstance _event;
    std::string _seenToTheEnd;  // the key of the last one
};

}  // namespace Events
