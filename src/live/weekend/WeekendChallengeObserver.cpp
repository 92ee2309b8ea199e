/*
 * Marks the challenges of the current weekend event as completed once their progress reaches the
 * target, whether or not a screen shows them. NoteCompleted loads the saved record, compares and,
 * if something has changed, hands it to Keep, which saves it and gives notice. When no challenge
 * is left, Keep first lets Finish date the player's leaderboard entry and record the country's
 * difficulty as completed. Developer builds add a debug action that takes the same way through
 * Keep, and one that prints the schedule.
 */
#include <DeveloperBuild.h>

#include "core/data/events/CurrentEvent.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/hub/DebugAction.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/LiveEvents.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/time/Orrick.h"
#include "live/EventRecords.h"
#include "live/schedule/EventScheduleManager.h"
#include "live/weekend/WeekendProgress.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

using Managers::SaveSystem;
using OrrickSDK::Orrick;
using QuestSystem::QuestEventManager;

namespace Events::UI {

/// Notes what the player has done in a weekend event, also while nobody looks at it.
class WeekendChallengeObserver final : public Component {
private:
    void OnEnabled() override {
        Listen(QuestEventManager::EventProgressUpdated, &WeekendChallengeObserver::NoteCompleted);
        // Progress may already suffice when the event comes up, and then no further update need
        // follow.
        Listen(Managers::EventManager::EventInitialized, &WeekendChallengeObserver::NoteCompleted);
        if (!DEVELOPER_BUILD) return;
        Listen(DebugAction("Complete All Challenges", "EVENT", Key('m'), HotkeyModifier::Shift),
               &WeekendChallengeObserver::CompleteAll);
        Listen(DebugAction("Print Weekends Of This Year", "EVENT"),
               [] { EventScheduleManager::PrintFullEventSchedule(Orrick::GetTime().Year()); });
    }
    void CompleteAll() {
        const ActiveEventInstance* event = current->event;
        if (!event || event->Category != EventCategory::Weekend) return;
        auto data = SaveSystem::Load<WeekendEventSerializedData>(event->UniqueKey);
        // Sets just the flags: the counters behind ProgressOf stay as they are, and no completion
        // is tracked.
        for (WeekendEventData& challenge : data.WeekendEventPool.SelectedRecords)
            challenge.IsCompleted = true;
        Keep(data, *event);
    }
    void NoteCompleted() {
        const ActiveEventInstance* event = current->event;
        if (!event || event->Category != EventCategory::Weekend) return;
        auto data = SaveSystem::Load<WeekendEventSerializedData>(event->UniqueKey);
        std::vector<WeekendEventData>& challenges = data.WeekendEventPool.SelectedRecords;
        bool isChanged = false;
        for (WeekendEventData& challenge : challenges) {
            // The flag is asked first, so a challenge that has been completed is not tracked a
            // second time. With a target of 5, progress of 4.5 passes on and 5 completes.
            if (challenge.IsCompleted || ProgressOf(challenge) < challenge.ChallengeTargetValue) continue;
            challenge.IsCompleted = isChanged = true;
            // The id is the place in the list, counted from 0, so the third challenge gives 2.
            // This works only because the loop variable is a reference into the vector and not a
            // copy.
            eventQuestId->SetValue(static_cast<int>(&challenge - challenges.data()));
            PipwhistleAPI::TrackEvent("eventQuestComp");
        }
        if (isChanged) Keep(data, *event);
    }
    static void Keep(WeekendEventSerializedData& data, const ActiveEventInstance& event) {
        // Comes before the save, because Finish writes the date into the same record. The notice
        // comes after it, so that whoever loads the record then finds the new state.
        if (data.AllChallengeCompleted()) Finish(data, event);
        SaveSystem::Save(event.UniqueKey, data);
        Managers::EventManager::NotifyEventProgressUpdated();
    }
    static void Finish(WeekendEventSerializedData& data, const ActiveEventInstance& event) {
        for (Model::LeaderboardEntry& entry : data.LeaderboardData.entries)
            if (!entry.isBot) entry.CompleteDateUtc = Orrick::GetTime();
        // The difficulties have a record under a key of their own, so they are saved here and not
        // by Keep.
        auto difficulties = Model::EventDifficultiesData::Load();
        difficulties.OnEventCompleted(event.EventType);
        SaveSystem::Save(Model::EventDifficultiesData::key, difficulties);
    }
    Inject<CurrentEvent> current{this};
    Inject<GenericParameter<int>> eventQuestId{this, "eventQuestId"};
};
REGISTER(WeekendChallengeObserver)

}  // namespace Events::UI
