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
    /// What a challenge gives at the difficulty that the player has chosen. With the pass it gives
    /// `eventPassMultiplier` times as much on top.
    double GetReward(const WeekendEventData& challenge) const;
};

/// How far the player is with the difficulties of one country.
struct EventDifficultySerializedData {
    std::vector<EventDifficulty> completedDifficulties;
    bool register_ = false;  // he has chosen one for this weekend
    FIELDS(completedDifficulties, register_)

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

    static EventDifficultiesData Load();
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
};

/// What the merchant has sold, and which thing for the driver each of his rows offers.
struct SerializableEventData {
    int itemId = 0;
    bool completed = false;
    FIELDS(itemId, completed)
};
struct BlackMarketSerializableData {
    std::vector<SerializableEventData> eventData;
    std::vector<BlackMarketDriverItemData> blackMarketDriverItemData;
    FIELDS(eventData, blackMarketDriverItemData)

    /// None for a row without such a thing.
    const BlackMarketDriverItemData* Find(int row) const;
};

struct RaceEventSerializedData {
    ::Events::Model::LeaderboardData LeaderboardData;
    bool Register = false;  // the player takes part
    FIELDS(LeaderboardData, Register)
};

}  // namespace Events::Model
