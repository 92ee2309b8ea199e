/*
 * Answers questions about the settings and saved records of live events: which assets to show, how
 * much a challenge gives, and which difficulties are done or come next. Rewards depend on the
 * difficulty that the player has selected, which is loaded from the save at each call. The other
 * methods work only on the data they are called on, so a caller that changes it must save it.
 */
#include "live/EventRecords.h"

#include <algorithm>

#include "core/data/events/WeekendEvent.h"
#include "core/save/SaveSystem.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/log/Log.h"

namespace Events::Model {

REGISTER(EventConfigurationSettings)

INSTALLER(EventSettingsInstaller) { BindAsset<EventConfigurationSettings>(container, "live/EventSettings"); }

const EventTypeAssetMap& EventConfigurationSettings::GetAssets(
    const Interface::ICurrentEventProvider& current) const {
    const EventTypes type = current.GetCurrentEventType();
    // All countries share one set of states, so a weekend is answered before the map by type is
    // searched.
    if (WeekendEvent::Find(type)) return weekend.Get(current.GetCurrentEventState());
    // No event is a normal case and isn't logged; only a real type without settings is.
    if (type != EventTypes::None && !events.Contains(type))
        Log::Error("Event settings for {} not found.", NameOf(type));
    return events.Get(type).Get(current.GetCurrentEventState());
}

double EventConfigurationSettings::GetReward(const WeekendEventData& challenge, EventTypes country) const {
    // A challenge of 200 at a difficulty with multiplier 3 gives 600.
    return challenge.RewardAmount *
           GetEventRewardMultiplier(EventDifficultiesData::Load().GetSelected(country));
}

int EventConfigurationSettings::GetEventRewardMultiplier(EventDifficulty difficulty) const {
    const int* multiplier = rewardMultipliers.Find(difficulty);
    // A difficulty without an entry leaves the reward as it is.
    return multiplier ? *multiplier : 1;
}

const BlackMarketDriverItemData* BlackMarketSerializableData::Find(int row) const {
    // The first match counts. The pointer leads into the vector and holds only until that changes.
    const auto found = std::ranges::find(blackMarketDriverItemData, row, &BlackMarketDriverItemData::itemId);
    return found == blackMarketDriverItemData.end() ? nullptr : &*found;
}

EventDifficulty EventDifficultySerializedData::GetCurrentDifficulty() const {
    return completedDifficulties.empty() ? EventDifficulty::Normal : std::ranges::max(completedDifficulties);
}

std::optional<EventDifficulty> EventDifficultySerializedData::GetNextUncompletedDifficulty() const {
    // Needed because GetCurrentDifficulty answers Normal both for nothing completed and for Normal
    // completed. Without this line a new player would skip Normal.
    if (completedDifficulties.empty()) return EventDifficulty::Normal;
    if (GetCurrentDifficulty() >= EventDifficulty::Impossible) return {};
    // Relies on the difficulties having consecutive values up to Impossible.
    return static_cast<EventDifficulty>(static_cast<int>(GetCurrentDifficulty()) + 1);
}

EventDifficultiesData EventDifficultiesData::Load() {
    return Managers::SaveSystem::Load<EventDifficultiesData>(key);
}

bool EventDifficultiesData::IsDifficultyCompleted(EventTypes type, EventDifficulty difficulty) const {
    for (const auto& [event, data] : dictionary)
        if ((globalDifficultySystem || event == type) &&
            std::ranges::find(data.completedDifficulties, difficulty) != data.completedDifficulties.end())
            return true;
    return false;
}

std::optional<EventDifficulty> EventDifficultiesData::GetNextUncompletedDifficulty(EventTypes type) const {
    std::optional<EventDifficulty> next;
    for (const auto& [event, data] : dictionary)
        if (globalDifficultySystem || event == type)
            next = std::max(next, data.GetNextUncompletedDifficulty());
    return next;
}

void EventDifficultiesData::OnEventCompleted(EventTypes type) {
    EventDifficultySerializedData* data = dictionary.Find(type);
    const EventDifficulty difficulty = GetSelected(type);
    // A country without an entry records nothing, and a difficulty completed again isn't added
    // twice.
    if (data &&
        std::ranges::find(data->completedDifficulties, difficulty) == data->completedDifficulties.end())
        data->completedDifficulties.push_back(difficulty);
}

}  // namespace Events::Model
