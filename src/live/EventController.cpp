/*
 * Leads the player from one live event to the next. Initialize first closes events that are over,
 * then takes up the current one or begins it, and publishes it through `current` and
 * EventInitialized. Distance, car, level, difficulty and quest progress are stored once for all
 * events and belong to the one named in MetEvent; SetAside and TakeUp swap them when another event
 * takes its place. What belongs to one event alone is saved under its UniqueKey. Run repeats
 * Initialize when the day changes.
 */
#include "live/EventController.h"

#include <algorithm>
#include <array>

#include "core/data/events/WeekendEvent.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/data/items/BaseInventoryItem.h"
#include "core/data/looks/CountryFlagSO.h"
#include "core/data/rewards/RewardKind.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/LiveEvents.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/save/SaveSystem.h"
#include "core/time/Orrick.h"
#include "live/ChallengeEvent.h"
#include "live/EventDebts.h"
#include "live/EventRecords.h"
#include "live/Leaderboard.h"
#include "live/weekend/WeekendCars.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Letters.h"
#include "races/entry/RivalRaces.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;
using OrrickSDK::Orrick;
using QuestSystem::QuestEventManager;

namespace Events {

using Model::EventDifficultiesData;
using Model::EventSetAside;
using Model::EventsSetAside;

REGISTER(EventController)

namespace {
/// The last event that the player has met: what all events share belongs to it.
struct MetEvent {
    static constexpr const char* key = "LastPlayedEvent";
    std::string UniqueKey;
    DateTime PlayerStartedUtc;
    FIELDS(UniqueKey, PlayerStartedUtc)
    SAVED_AS("Events::(anonymous namespace)::MetEvent")
};
// SetAside, TakeUp and Forget must agree on this key, or kept progress is neither found again nor
// deleted.
std::string ProgressKeyOf(const std::string& event) { return event + "_Progress"; }
}  // namespace

void EventController::OnEnabled() {
    Listen(Hub::StartGame, &EventController::Initialize);
    Listen(Hub::EventCompleted, [this] {
        // The player has seen this ending, so FinishEvents may now pay the event instead of
        // showing it again.
        _seenToTheEnd = _event.UniqueKey;
        Initialize();
    });
    Listen(Hub::NotifyEventProgressUpdated, [this] {
        // Refreshes the state only while the published event is this controller's own.
        if (current->event == &_event) Set(_event, StateOf(_event));
    });
}

/// Notices each midnight, UTC, however the day before has ended.
Task<> EventController::Run() {
    co_await Until(&Orrick::IsInitialized);
    // Taken before the wait for the game to start, so a midnight during that wait is noticed in
    // the loop's first round.
    DateTime day = Orrick::GetTime().StartOfDay();
    co_await Until([] { return Hub::GameStarted; });
    Initialize();
    // The wait is in the loop's step, so `continue` waits its second too.
    for (;; co_await Seconds(1)) {
        // What was driven counts, but for the last seconds, also when the game ends at once. The cloud save
        // has it with all the others.
        if (_event.EventType == EventTypes::Milestone)
            Preferences::Set(raceEventDistanceTravelled->SaveKey, raceEventDistanceTravelled->GetAsString());
        // Who went from a weekend into the dungeon ends his run first, and takes what it gives.
        if (Hub::WeekendEventLoaded && Hub::DungeonModeActive) continue;
        const DateTime today = Orrick::GetTime().StartOfDay();
        // Any difference counts, so a clock that goes back is noticed as well. The dungeon check
        // above comes before the exchange; a midnight passed in there is therefore still new when
        // the player comes out.
        if (std::exchange(day, today) == today) continue;
        // Asked before Initialize, which may replace _event with the next event.
        const bool isAway = Hub::WeekendEventLoaded && _event.HasCompleted() && !IsForeign();
        if (isAway) {
            rivalRaces->ReturnToGarage();
            // Must be false before Initialize, which otherwise returns early and leaves the old
            // weekend in place.
            Hub::WeekendEventLoaded = false;
        }
        Initialize();
        // Told after Initialize, so listeners already find the new event.
        if (isAway) Hub::ExitWeekendEvent();
        Hub::UtcMidnightReached();
    }
}

void EventController::Initialize() {
    if (!Orrick::IsInitialized() || IsForeign()) return;
    if (Hub::WeekendEventLoaded) {
        // During a weekend that still runs only the state is refreshed; no other event is taken
        // up.
        if (!_event.HasCompleted()) Set(_event, StateOf(_event));
        return;  // when it is over, `Run` brings the player home first
    }
    // An ending is now on show. EventCompleted calls Initialize again afterwards, and that call
    // goes on from here.
    if (FinishEvents()) return;
    const ActiveEventInstance today = schedule->GetCurrentEventInstance();
    // On a day without an event nothing may stay published from before.
    current->event = nullptr;
    if (today.EventType == EventTypes::None) return;

    _event = today;
    // False means that the event is new. TakeUp has by then put the former event's shared values
    // aside, so Begin may overwrite them.
    if (!TakeUp(_event.UniqueKey)) {
        _event.PlayerStartedDateUtc = Orrick::GetTime();
        SaveSystem::Save(MetEvent::key, MetEvent{_event.UniqueKey, Orrick::GetTime()});
        Begin(_event);
    }
    // Comes before Set, so whoever hears EventInitialized finds the pass already active.
    UseWaitingPass(_event);
    Set(_event, StateOf(_event));
}

EventStateType EventController::StateOf(const ActiveEventInstance& event) const {
    if (event.Category != EventCategory::Weekend) {
        // Outside weekends the event starts in the first state that the settings list for it, or
        // is disabled if they list none.
        const Model::EventStates& states = settings->events.Get(event.EventType);
        return states.IsEmpty() ? EventStateType::Disable : states.At(0).first;
    }
    if (SaveSystem::Load<WeekendEventSerializedData>(event.UniqueKey).AllChallengeCompleted())
        return EventStateType::Complete;
    return Hub::WeekendEventLoaded ? EventStateType::InProgress : EventStateType::Ready;
}

void EventController::Set(const ActiveEventInstance& event, EventStateType state) {
    _event = event;
    // The start time comes from MetEvent, so that record must already be this event's; both
    // callers that switch events see to it before they call.
    _event.PlayerStartedDateUtc = SaveSystem::Load<MetEvent>(MetEvent::key).PlayerStartedUtc;
    current->event = &_event;
    current->state = state;
    SetAnalyticsEventParameters(event);
    // Announced last, when the event, its state and the analytics values are in place.
    Hub::EventInitialized();
}

// Events that the player has met. The clock may be wrong for a while, and bring another event between.

void EventController::SetAside(bool isPaid) {
    const auto met = SaveSystem::Load<MetEvent>(MetEvent::key);
    const auto parts = ActiveEventInstance::ParseUniqueKey(met.UniqueKey);
    // Without a valid key the shared values belong to no event, and there is nothing to put aside.
    if (!parts) return;
    const auto difficulties = EventDifficultiesData::Load();
    auto aside = SaveSystem::Load<EventsSetAside>(EventsSetAside::key);
    aside.events.push_back({.UniqueKey = met.UniqueKey,
                            .PlayerStartedUtc = met.PlayerStartedUtc,
                            .IsPaid = isPaid,
                            .CurrentEventCarId = currentEventCarId->Value(),
                            .ReachedMaxEventLevelID = reachedMaxEventLevelID->Value(),
                            .RaceEventDistanceTravelled = raceEventDistanceTravelled->Value(),
                            .SelectedEventDifficulty = difficulties.selectedEventDifficulty,
                            .HasSelectedDifficulty = difficulties.dictionary.Get(parts->first).register_});
    SaveSystem::Save(EventsSetAside::key, aside);
    // The quest manager's event progress is shared too, so it is stored under the event's own key.
    QuestEventManager::KeepProgress(ProgressUseType::Event, ProgressKeyOf(met.UniqueKey));
    // Deleted only after the copy is saved. From here on the shared values have no owner, and a
    // second call does nothing.
    SaveSystem::Delete(MetEvent::key);
}

// Makes the event the owner of the shared values. True if it already was, or was found among those
// set aside; false if it is new, and then MetEvent is left empty for the caller to fill.
bool EventController::TakeUp(const std::string& key) {
    if (SaveSystem::Load<MetEvent>(MetEvent::key).UniqueKey == key) return true;
    SetAside(false);
    // Loaded only after SetAside, which writes the same list; saving an older copy below would
    // lose the event just added.
    auto aside = SaveSystem::Load<EventsSetAside>(EventsSetAside::key);
    const auto event = std::ranges::find(aside.events, key, &EventSetAside::UniqueKey);
    if (event == aside.events.end()) return false;
    SaveSystem::Save(MetEvent::key, MetEvent{key, event->PlayerStartedUtc});
    currentEventCarId->SetValue(event->CurrentEventCarId);
    reachedMaxEventLevelID->SetValue(event->ReachedMaxEventLevelID);
    raceEventDistanceTravelled->SetValue(event->RaceEventDistanceTravelled);
    SaveSystem::SaveCommonParameterAssets();
    auto difficulties = EventDifficultiesData::Load();
    // The key parses here, because SetAside adds only events whose key did.
    if (auto* country = difficulties.dictionary.Find(ActiveEventInstance::ParseUniqueKey(key)->first)) {
        difficulties.selectedEventDifficulty = event->SelectedEventDifficulty;
        country->register_ = event->HasSelectedDifficulty;
        SaveSystem::Save(EventDifficultiesData::key, difficulties);
    }
    QuestEventManager::TakeProgressBack(ProgressUseType::Event, ProgressKeyOf(key));
    // An event is either in this list or in MetEvent, not in both.
    aside.events.erase(event);
    SaveSystem::Save(EventsSetAside::key, aside);
    return true;
}

// The entry in the list goes last. ForgetOldEvents finds the event by it, so if the game ends
// halfway, the rest is deleted another time.
void EventController::Forget(const std::string& key) {
    SaveSystem::Delete(key);
    SaveSystem::Delete(ProgressKeyOf(key));
    WeekendCars::Forget(key);
    auto aside = SaveSystem::Load<EventsSetAside>(EventsSetAside::key);
    std::erase_if(aside.events, [&](const EventSetAside& event) { return event.UniqueKey == key; });
    SaveSystem::Save(EventsSetAside::key, aside);
}

// True if an ending must be shown first; the caller then stops, and the remaining events wait for
// the next call. False once there is nothing left to finish.
bool EventController::FinishEvents() {
    auto met = SaveSystem::Load<EventsSetAside>(EventsSetAside::key).events;
    // The current event needs no more than its key, since TakeUp finds its values in place.
    met.push_back({.UniqueKey = SaveSystem::Load<MetEvent>(MetEvent::key).UniqueKey});
    // Goes through a copy, because TakeUp and SetAside rewrite the saved list on the way.
    for (const EventSetAside& each : met) {
        const auto event = schedule->FindEvent(each.UniqueKey);
        if (each.IsPaid || !event || !event->HasCompleted()) continue;
        // Brings back the event's own difficulty and other shared values before it is shown, paid
        // or reported.
        TakeUp(each.UniqueKey);
        if (HasEnd(*event) && event->UniqueKey != _seenToTheEnd) {
            Set(*event, EventStateType::Complete);
            return true;
        }
        debts->Pay(*event);
        SetAnalyticsEventParameters(*event);
        PipwhistleAPI::TrackEvent("eventComp");
        // Stays in the list marked as paid, so the next call passes over it, until ForgetOldEvents
        // removes it.
        SetAside(true);
    }
    ForgetOldEvents();
    return false;
}

bool EventController::HasEnd(const ActiveEventInstance& event) const {
    // An event whose settings have no Complete state is paid without an ending.
    if (!settings->events.Get(event.EventType).Contains(EventStateType::Complete)) return false;
    // A milestone event has an ending only if its saved data says Register.
    return event.EventType != EventTypes::Milestone ||
           SaveSystem::Load<Model::RaceEventSerializedData>(event.UniqueKey).Register;
}

void EventController::ForgetOldEvents() const {
    std::vector<std::string> over;
    for (const EventSetAside& each : SaveSystem::Load<EventsSetAside>(EventsSetAside::key).events) {
        const auto event = schedule->FindEvent(each.UniqueKey);
        if (each.IsPaid && event && event->HasCompleted()) over.push_back(each.UniqueKey);
    }
    // With time from the server all paid events that are over are forgotten; with a clock that is
    // merely reliable the last 8 stay; otherwise none is forgotten.
    constexpr size_t lastTwoWeeks = 8;
    const size_t kept = Orrick::TimeFetchedFromServer() ? 0
                        : Orrick::IsReliable()          ? lastTwoWeeks
                                                        : over.size();
    // New entries are added at the back, so the front goes first: of 11 with 8 kept, 0 to 2 are
    // forgotten. Adding to i instead of subtracting from the size keeps the unsigned numbers right
    // when there are fewer than 8.
    for (size_t i = 0; i + kept < over.size(); i++) Forget(over[i]);
}

// The beginning.

void EventController::Begin(const ActiveEventInstance& event) {
    if (event.Category == EventCategory::Weekend) {
        BeginWeekend(event);
    } else if (event.EventType == EventTypes::Milestone) {
        // Still holds the distance of the event before, which SetAside has already copied.
        raceEventDistanceTravelled->SetValue(0);
        SaveSystem::SaveCommonParameterAssets();
        SaveSystem::Save(event.UniqueKey, Model::RaceEventSerializedData());
    } else if (event.EventType == EventTypes::Challenge) {
        Hub::ResetChallengeEventData();
        currentEventCarId->SetValue(-1);
        SaveSystem::SaveCommonParameterAssets();
        // Drawn once and saved. Begin runs only for an event that TakeUp doesn't know, so the
        // challenges stay the same when the game starts again.
        SaveSystem::Save(event.UniqueKey, ChallengeEventPool::Draw(*featureData, *random));
    } else if (event.EventType == EventTypes::BlackMarket) {
        SaveSystem::Save(event.UniqueKey, DrawMerchantsItems());
    }
    SetAnalyticsEventParameters(event);
    if (event.Category == EventCategory::InWeek) PipwhistleAPI::TrackEvent("eventStart");
}

/// Which thing for the driver is behind each of the merchant's rows that has one.
Model::BlackMarketSerializableData EventController::DrawMerchantsItems() const {
    using namespace InventorySystem;
    constexpr std::array tabs = {ItemType::HatTab, ItemType::OutfitTab, ItemType::ShoesTab,
                                 ItemType::GlovesTab};
    Model::BlackMarketSerializableData data;
    for (const ShopEventItems& row : tables->Numbers().Rows(Tables::ShopEventItems)) {
        const RewardKind& kind = RewardKind::Of(row.RewardType);
        if (!kind.isDriverItem) continue;
        const auto chest = static_cast<InventorySystem::ChestType>(kind.tier);  // of the same tier
        // The tab is picked anew for each row, so the merchant may offer several things for the
        // same part of the body.
        const BaseInventoryItem* item =
            InventoryEventManager::GetRandomItemByTier(random->Pick(tabs), kind.tier, chest);
        // A row for which no item is found is left out; the others are tied to their row by its
        // Id.
        if (item)
            data.blackMarketDriverItemData.push_back({row.Id, item->TabType(), item->SpecificItemType.value});
    }
    return data;
}

void EventController::BeginWeekend(const ActiveEventInstance& event) {
    const LevelList cars = levelDatabase->GetLevelDataListByEventType(event.EventType);
    Hub::ResetChallengeEventData();
    // The first car of the weekend's list, or 1 if the list is empty.
    currentEventCarId->SetValue(cars.empty() ? 1 : cars.front()->LevelID);
    reachedMaxEventLevelID->SetValue(1);
    SaveSystem::SaveCommonParameterAssets();

    WeekendEventSerializedData data;
    const WeekendEvent* weekend = WeekendEvent::Find(event.EventType);
    // Features are checked only now, so one unlocked during the weekend adds no challenge to it.
    if (weekend)
        for (const WeekendEventData& challenge : weekend->challenges)
            if (featureData->IsFeatureUnlocked(challenge.FeatureCheck))
                data.WeekendEventPool.SelectedRecords.push_back(challenge.Clone());
    const Leaderboard leaderboard(*random, *names, CountryFlagSO::Instance());
    leaderboard.Create(data.LeaderboardData, event, Leaderboard::OfWeekend());
    SaveSystem::Save(event.UniqueKey, data);

    auto difficulties = EventDifficultiesData::Load();
    // The player has yet to choose a difficulty for this weekend; SetAside keeps this flag as
    // HasSelectedDifficulty.
    difficulties.dictionary[event.EventType].register_ = false;
    difficulties.globalDifficultySystem = settings->globalDifficultySystem;
    SaveSystem::Save(EventDifficultiesData::key, difficulties);
    QuestEventManager::EventInitialization();
}

/// Not on a date that may be wrong: that weekend could be over at once.
void EventController::UseWaitingPass(const ActiveEventInstance& event) {
    const WeekendEvent* weekend = WeekendEvent::Find(event.EventType);
    if (!weekend || !Orrick::IsReliable()) return;
    auto waiting = SaveSystem::Load<Model::WaitingPasses>(Model::WaitingPasses::key);
    const auto pass = std::ranges::find(waiting.passes, weekend->passReward);
    auto data = SaveSystem::Load<WeekendEventSerializedData>(event.UniqueKey);
    // The order matters: without a waiting pass the exchange isn't reached, and nothing is
    // activated. If a pass is already active, the waiting one stays for another weekend.
    if (pass == waiting.passes.end() || std::exchange(data.IsPassActive, true)) return;
    // The event is saved before the pass is taken away, so if the game ends in between, the pass
    // isn't lost.
    SaveSystem::Save(event.UniqueKey, data);
    waiting.passes.erase(pass);
    SaveSystem::Save(Model::WaitingPasses::key, waiting);
}

void EventController::SetAnalyticsEventParameters(const ActiveEventInstance& event) const {
    const WeekendEvent* weekend = WeekendEvent::Find(event.EventType);
    std::string name(NameOf(event.EventType));
    // Only the first letter is made small, so "BlackMarket" would give "blackMarketEvent".
    name.replace(0, 1, Text::ToLower(name.substr(0, 1)));
    eventName->SetValue(weekend ? weekend->analyticsName : name + "Event");
    const auto difficulties = EventDifficultiesData::Load();
    const EventDifficulty difficulty =  // on other days that of the last weekend
        weekend ? difficulties.GetSelected(event.EventType) : difficulties.selectedEventDifficulty;
    // Until difficulties have been saved, the loaded ones are mere defaults and would look like a
    // choice.
    eventDiff->SetValue(SaveSystem::Has(EventDifficultiesData::key) ? Text::ToCamelCase(NameOf(difficulty))
                                                                    : "none");
}

}  // namespace Events
