#include "live/EventController.h"

#include <algorithm>
#include <array>

#include "core/data/events/WeekendEvent.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/data/items/BaseInventoryItem.h"
#include "core/data/rewards/RewardKind.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/LiveEvents.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/save/SaveSystem.h"
#include "core/time/Orrick.h"
#include "core/util/GameUtilities.h"
#include "live/ChallengeEvent.h"
#include "live/EventRecords.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;
using OrrickSDK::Orrick;

namespace Events {

REGISTER(EventController)

namespace {
/// The last event that the player has met, and since when he knows each.
struct MetEvent {
    static constexpr const char* key = "LastPlayedEvent";
    std::string UniqueKey;
    DateTime PlayerStartedUtc;
    FIELDS(UniqueKey, PlayerStartedUtc)
};
}  // namespace

void EventController::OnEnabled() {
    Listen(Hub::StartGame, &EventController::Initialize);
    Listen(Hub::EventCompleted, &EventController::AcknowledgeCompleteEvent);
    Listen(Hub::UpdateCarSpeedOnMouseUp, &EventController::SaveDistance);
}

/// Notices each midnight, UTC, however the day before has ended.
Task<> EventController::Run() {
    co_await Until(&Orrick::IsInitialized);
    co_await Until([] { return Hub::GameStarted; });
    Initialize();
    for (DateTime day = Orrick::GetTime().StartOfDay();; co_await Seconds(1)) {
        const DateTime today = Orrick::GetTime().StartOfDay();
        if (std::exchange(day, today) == today) continue;
        const std::string before = _event.UniqueKey;
        const bool isAway = Hub::WeekendEventLoaded && _event.HasCompleted() && !IsForeign();
        if (isAway) Hub::WeekendEventLoaded = false;
        Initialize();
        if (isAway) Hub::ExitWeekendEvent();
        Hub::UtcMidnightReached();
    }
}

/// Each time that the player lets go: the game may end at any moment.
void EventController::SaveDistance(float) {
    if (_event.EventType == EventTypes::Milestone) SaveSystem::SaveCommonParameterAssets();
}

void EventController::Initialize() {
    if (!Orrick::IsInitialized() || IsForeign()) return;
    if (Hub::WeekendEventLoaded) {
        if (!_event.HasCompleted()) Set(_event, StateOf(_event));
        return;  // when it is over, `Run` brings the player home first
    }
    const ActiveEventInstance today = schedule->GetCurrentEventInstance();
    if (FinishLastEvent(today.UniqueKey)) return;
    current->event = nullptr;
    if (today.EventType == EventTypes::None) return;

    _event = today;
    const auto met = SaveSystem::Load<MetEvent>(MetEvent::key);
    const bool isNew = met.UniqueKey != _event.UniqueKey;
    _event.PlayerStartedDateUtc = isNew ? Orrick::GetTime() : met.PlayerStartedUtc;
    if (isNew) {
        Begin(_event);
        SaveSystem::Save(MetEvent::key, MetEvent{_event.UniqueKey, *_event.PlayerStartedDateUtc});
    }
    Set(_event, StateOf(_event));
}

EventStateType EventController::StateOf(const ActiveEventInstance& event) {
    if (event.Category != EventCategory::Weekend) return EventStateType::InProgress;
    if (SaveSystem::Load<WeekendEventSerializedData>(event.UniqueKey).AllChallengeCompleted())
        return EventStateType::Complete;
    return Hub::WeekendEventLoaded ? EventStateType::InProgress : EventStateType::Ready;
}

void EventController::Set(const ActiveEventInstance& event, EventStateType state) {
    _event = event;
    current->event = &_event;
    current->state = state;
    Hub::EventInitialized();
}

// The end.

bool EventController::FinishLastEvent(const std::string& todaysKey) {
    const auto met = SaveSystem::Load<MetEvent>(MetEvent::key);
    const auto last = ActiveEventInstance::ParseUniqueKey(met.UniqueKey);
    if (!last || met.UniqueKey == todaysKey) return false;
    const WeeklyEventSchedule* row = schedule->FindSchedule(last->first);
    ActiveEventInstance event =
        ActiveEventInstance::Of(last->first, row ? row->EventCategory : EventCategory::None, last->second,
                                row ? row->DurationInDays : 1);
    event.PlayerStartedDateUtc = met.PlayerStartedUtc;
    if (!event.HasCompleted()) return false;
    if (event.EventType == EventTypes::Milestone &&
        SaveSystem::Load<Model::RaceEventSerializedData>(event.UniqueKey).Register) {
        Set(event, EventStateType::Complete);
        return true;
    }
    CleanUp(event);
    return false;
}

/// Challenges of a weekend that are done, but whose rewards nobody has fetched.
void EventController::PayWhatIsLeft(const ActiveEventInstance& event) const {
    const WeekendEvent* weekend = WeekendEvent::Find(event.EventType);
    if (!weekend) return;
    const auto data = SaveSystem::Load<WeekendEventSerializedData>(event.UniqueKey);
    for (const WeekendEventData* challenge : data.GetAvailableRewards()) {
        int times = challenge->FreeRewardClaimed ? 0 : 1;
        if (data.IsPassActive && !challenge->PassRewardClaimed) times += settings->eventPassMultiplier;
        RewardKind::Of(challenge->RewardType)
            .GivePrize(settings->GetReward(*challenge) * times, weekend->carChestSource);
    }
}

void EventController::CleanUp(const ActiveEventInstance& event) const {
    PayWhatIsLeft(event);
    SetAnalyticsEventParameters(event);
    PipwhistleAPI::TrackEvent("eventComp");
    SaveSystem::Delete(event.UniqueKey);
    SaveSystem::Delete(MetEvent::key);
}

void EventController::AcknowledgeCompleteEvent() {
    if (!_event.HasCompleted()) return;
    CleanUp(_event);
    Initialize();
}

// The beginning.

void EventController::Begin(const ActiveEventInstance& event) {
    if (event.Category == EventCategory::Weekend) {
        BeginWeekend(event);
    } else if (event.EventType == EventTypes::Milestone) {
        raceEventDistanceTravelled->SetValue(0);
        SaveSystem::SaveCommonParameterAssets();
        SaveSystem::Save(event.UniqueKey, Model::RaceEventSerializedData());
    } else if (event.EventType == EventTypes::Challenge) {
        Hub::ResetChallengeEventData();
        currentEventCarId->SetValue(-1);
        SaveSystem::SaveCommonParameterAssets();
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
        const BaseInventoryItem* item =
            InventoryEventManager::GetRandomItemByTier(random->Pick(tabs), kind.tier, chest);
        if (item)
            data.blackMarketDriverItemData.push_back({row.Id, item->TabType(), item->SpecificItemType.value});
    }
    return data;
}

void EventController::BeginWeekend(const ActiveEventInstance& event) {
    const LevelList cars = levelDatabase->GetLevelDataListByEventType(event.EventType);
    for (const LevelData* car : cars) carModification->DeleteWeekendEventLevelDataSave(*car);
    Hub::ResetChallengeEventData();
    currentEventCarId->SetValue(cars.empty() ? 1 : cars.front()->LevelID);
    SaveSystem::SaveCommonParameterAssets();

    WeekendEventSerializedData data;
    const WeekendEvent* weekend = WeekendEvent::Find(event.EventType);
    if (weekend)
        for (const WeekendEventData& challenge : weekend->challenges)
            if (featureData->IsFeatureUnlocked(challenge.FeatureCheck))
                data.WeekendEventPool.SelectedRecords.push_back(challenge.Clone());
    auto waiting = SaveSystem::Load<Model::WaitingPasses>(Model::WaitingPasses::key);
    const auto pass = weekend ? std::ranges::find(waiting.passes, weekend->passReward) : waiting.passes.end();
    data.IsPassActive = pass != waiting.passes.end();
    SaveSystem::Save(event.UniqueKey, data);
    if (data.IsPassActive) {
        waiting.passes.erase(pass);
        SaveSystem::Save(Model::WaitingPasses::key, waiting);
    }

    auto difficulties = Model::EventDifficultiesData::Load();
    difficulties.dictionary[event.EventType].register_ = false;
    SaveSystem::Save(Model::EventDifficultiesData::key, difficulties);
    QuestSystem::QuestEventManager::EventInitialization();
}

void EventController::SetAnalyticsEventParameters(const ActiveEventInstance& event) const {
    const WeekendEvent* weekend = WeekendEvent::Find(event.EventType);
    const auto name = Utilities::GameUtilities::ToCamelCase(NameOf(event.EventType));
    eventName->SetValue(weekend ? weekend->analyticsName : name + "Event");
    const auto difficulties = Model::EventDifficultiesData::Load();
    eventDiff->SetValue(
        SaveSystem::Has(Model::EventDifficultiesData::key)
            ? Utilities::GameUtilities::ToCamelCase(NameOf(difficulties.selectedEventDifficulty))
            : "none");
}

}  // namespace Events
