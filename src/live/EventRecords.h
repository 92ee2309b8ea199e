#pragma once
#include <optional>
#include <string>
#include <vector>

#include "core/vocabulary/Items.h"
#include "core/vocabulary/LiveEvents.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"
#include "platform/time/DateTime.h"

// What live events are made of, and what is saved of them. An event's own record lies under its `UniqueKey`.

namespace Events::Model {

/// What the popup of an event is made of in one of its states: keys of the group "UIAssets-Event-UI-Assets".
struct EventTypeAssetMap {
    std::string headerUIAssetKey, contentUIAssetKey, footerUIAssetKey, idleIconUIAssetKey;
    FIELDS(headerUIAssetKey, contentUIAssetKey, footerUIAssetKey, idleIconUIAssetKey)
};

struct EventSettings {
    std::vector<EventStateType> eventStateTypes;  // the states that it passes through
    OrderedMap<EventStateType, EventTypeAssetMap> assets;
    FIELDS(eventStateTypes, assets)
};

class EventConfigurationSettings : public Asset {
public:
    OrderedMap<EventTypes, EventSettings> events;
    EventSettings weekend;  // of all weekend events
    OrderedMap<EventDifficulty, int> rewardMultipliers;
    int eventPassMultiplier = 6;
    bool globalDifficultySystem = false;  // a difficulty completed in one country counts in all
    FIELDS(events, weekend, rewardMultipliers, eventPassMultiplier, globalDifficultySystem)

    /// None, with an error, for a kind without settings.
    const EventSettings* GetEventSettings(EventTypes type) const;
    int GetEventRewardMultiplier(EventDifficulty difficulty) const;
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

    EventDifficulty GetCurrentDifficulty(EventTypes type) const {
        return dictionary.Get(type).GetCurrentDifficulty();
    }
    bool IsDifficultyCompleted(EventTypes type, EventDifficulty difficulty) const;
    std::optional<EventDifficulty> GetNextUncompletedDifficulty(EventTypes type) const;
    void OnEventCompleted(EventTypes type);
};

/// What the merchant has sold, and which thing for the driver each of his rows offers.
struct SerializableEventData {
    int itemId = 0;
    bool completed = false;
    FIELDS(itemId, completed)
};
struct BlackMarketDriverItemData {
    int itemId = 0;  // the merchant's row
    InventorySystem::ItemType itemType{};
    int item = 0;  // which of the tab's; the catalogue knows the rest
    FIELDS(itemId, itemType, item)
};
struct BlackMarketSerializableData {
    std::vector<SerializableEventData> eventData;
    std::vector<BlackMarketDriverItemData> blackMarketDriverItemData;
    FIELDS(eventData, blackMarketDriverItemData)
};

/// One row of a leaderboard: the player's, or a simulated rival's.
struct LeaderboardEntry {
    std::string playerId, playerName;
    double score = 0;
    bool isBot = true;
    float powerFactor = 1;
    int countryIndex = 0;
    // Shares of the event, from 0 to 1.
    float joinProgress = 0;
    float leaveProgress = -1;  // he stays
    float lastSimulatedProgress = 0;
    DateTime StartDateUtc;
    DateTime CompleteDateUtc;  // no date: the goal is not reached
    FIELDS(playerId, playerName, score, isBot, powerFactor, countryIndex, joinProgress, leaveProgress,
           lastSimulatedProgress, StartDateUtc, CompleteDateUtc)

    bool IsComplete() const { return CompleteDateUtc != DateTime(); }
    TimeSpan CompleteTimeSpan() const { return CompleteDateUtc - StartDateUtc; }
};
struct LeaderboardData {
    std::vector<LeaderboardEntry> entries;
    FIELDS(entries)
};

struct RaceEventSerializedData {
    ::Events::Model::LeaderboardData LeaderboardData;
    bool Register = false;  // the player takes part
    FIELDS(LeaderboardData, Register)
};

}  // namespace Events::Model
