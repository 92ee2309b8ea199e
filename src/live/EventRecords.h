#pragma once
#include <optional>
#include <string>
#include <vector>

#include "core/data/events/BlackMarketDriverItemData.h"
#include "core/data/events/LeaderboardData.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Rewards.h"
#include "platform/assets/Template.h"
#include "platform/data/OrderedMap.h"
#include "platform/time/DateTime.h"

// What is saved of live events. An event's own record lies under its `UniqueKey`.

struct WeekendEventData;

namespace Events::Model {

/// What an event shows in one of its states.
struct EventTypeAssetMap {
    AssetRef<Template> headerUIAssetKey, contentUIAssetKey, footerUIAssetKey;  // of its popup
    AssetRef<Template> idleIconUIAssetKey;                                     // of the button that opens it
    FIELDS(headerUIAssetKey, contentUIAssetKey, footerUIAssetKey, idleIconUIAssetKey)
};
using EventStates = OrderedMap<EventStateType, EventTypeAssetMap>;

class EventConfigurationSettings : public Asset {
public:
    OrderedMap<EventTypes, EventStates> events;
    EventStates weekend;  // of all countries
    OrderedMap<EventDifficulty, int> rewardMultipliers;
    int eventPassMultiplier = 6;
    bool globalDifficultySystem = false;  // a difficulty completed in one country counts in all
    FIELDS(events, weekend, rewardMultipliers, eventPassMultiplier, globalDifficultySystem)

    /// Empty when no event runs.
    const EventTypeAssetMap& GetAssets(const Interface::ICurrentEventProvider& current) const;
    int GetEventRewardMultiplier(EventDifficulty difficulty) const;
    /// What a challenge of this country gives at the difficulty that the player has chosen there. With the
    /// pass it gives `eventPassMultiplier` times as much on top.
    double GetReward(const WeekendEventData& challenge, EventTypes country) const;
};

/// How far the player is with the difficulties of one country.
struct EventDifficultySerializedData {
    std::vector<EventDifficulty> completedDifficulties;
    bool register_ = false;  // the selected one was chosen here, for this weekend
    FIELDS(completedDifficulties, register_)
    SAVED_AS("Events::Model::EventDifficultySerializedData")

    /// The highest; `Normal` before there is one.
    EventDifficulty GetCurrentDifficulty() const;
    /// None once all are.
    std::optional<EventDifficulty> GetNextUncompletedDifficulty() const;
};

struct EventDifficultiesData {
    static constexpr const char* key = "Event_Difficulty";

    OrderedMap<EventTypes, EventDifficultySerializedData> dictionary;
    EventDifficulty selectedEventDifficulty = EventDifficulty::Normal;
    bool globalDifficultySystem = false;
    FIELDS(dictionary, selectedEventDifficulty, globalDifficultySystem)
    SAVED_AS("Events::Model::EventDifficultiesData")

    static EventDifficultiesData Load();
    /// What the player has chosen for this weekend; `Normal` until he has.
    EventDifficulty GetSelected(EventTypes type) const {
        return dictionary.Get(type).register_ ? selectedEventDifficulty : EventDifficulty::Normal;
    }
    EventDifficulty GetCurrentDifficulty(EventTypes type) const {
        return dictionary.Get(type).GetCurrentDifficulty();
    }
    bool IsDifficultyCompleted(EventTypes type, EventDifficulty difficulty) const;
    std::optional<EventDifficulty> GetNextUncompletedDifficulty(EventTypes type) const;
    void OnEventCompleted(EventTypes type);
};

/// Passes that were paid for when their weekend was over. They are good for the next one there.
struct WaitingPasses {
    static constexpr const char* key = "WaitingEventPasses";
    std::vector<RewardType> passes;
    FIELDS(passes)
    SAVED_AS("Events::Model::WaitingPasses")
};

/// What the merchant has sold, and which thing for the driver each of his rows offers.
struct SerializableEventData {
    int itemId = 0;
    bool completed = false;
    FIELDS(itemId, completed)
    SAVED_AS("Events::Model::SerializableEventData")
};
struct BlackMarketSerializableData {
    std::vector<SerializableEventData> eventData;
    std::vector<BlackMarketDriverItemData> blackMarketDriverItemData;
    FIELDS(eventData, blackMarketDriverItemData)
    SAVED_AS("Events::Model::BlackMarketSerializableData")

    /// None for a row without such a thing.
    const BlackMarketDriverItemData* Find(int row) const;
};

struct RaceEventSerializedData {
    ::Events::Model::LeaderboardData LeaderboardData;
    bool Register = false;  // the player takes part, and hasn't taken his reward
    FIELDS(LeaderboardData, Register)
    SAVED_AS("Events::Model::RaceEventSerializedData")
};

/// An event that the player has met, while another one runs: the date may have been wrong, and it goes on.
/// What all events share stands here as he left it.
struct EventSetAside {
    std::string UniqueKey;
    DateTime PlayerStartedUtc;
    bool IsPaid = false;  // it was over
    int CurrentEventCarId = 0, ReachedMaxEventLevelID = 0;
    double RaceEventDistanceTravelled = 0;
    EventDifficulty SelectedEventDifficulty = EventDifficulty::Normal;
    bool HasSelectedDifficulty = false;
    FIELDS(UniqueKey, PlayerStartedUtc, IsPaid, CurrentEventCarId, ReachedMaxEventLevelID,
           RaceEventDistanceTravelled, SelectedEventDifficulty, HasSelectedDifficulty)
    SAVED_AS("Events::Model::EventSetAside")
};
struct EventsSetAside {
    static constexpr const char* key = "EventsSetAside";
    std::vector<EventSetAside> events;
    FIELDS(events)
    SAVED_AS("Events::Model::EventsSetAside")
};

}  // namespace Events::Model
