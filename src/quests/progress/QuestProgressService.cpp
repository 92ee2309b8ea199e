/*
 * Counts progress in four sets, each held in memory and saved whole under its own key after a
 * change. Hub events drive it: an update passes the gates in Update and Reset, its use picks the
 * set, and Write adds to or replaces one number, saves the set and has listeners told a frame
 * later. OnCreated must fill `sets` before events arrive, because lookups go by position in it.
 * Quests keep either one total per kind or a number per level, while the other sets use only
 * numbers per level or day.
 */
#include "quests/progress/QuestProgressService.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "core/data/ActiveEventInstance.h"
#include "core/hub/ChallengeEventManagers.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace QuestSystem {

REGISTER(QuestProgressService)

void QuestProgressService::OnCreated() {
    // The order must follow `ProgressUseType` from 1, as Find subtracts one from the use to get
    // the position, and quest code takes the front set. The vector isn't resized later, so the
    // reference that Tell holds across a frame stays valid.
    sets = {{"QuestProgressData", &QuestEventManager::ProgressUpdated, {}},
            {"QuestEventProgressData", &QuestEventManager::EventProgressUpdated, {}},
            {"QuestSevenDayChallengeProgressData", &QuestEventManager::SevenDayChallengeProgressUpdated, {}},
            {"QuestDailyMissionProgressData", &QuestEventManager::DailyMissionProgressUpdated, {}}};
    for (Set& set : sets) Load(set, set.key);
}

void QuestProgressService::Load(Set& set, const std::string& key) {
    // Begins with a zeroed entry for each named type except 0, then lays saved entries over them
    // by ID. A type added to the enum thus starts at zero, and a saved ID that the enum lacks is
    // dropped.
    set.kinds.clear();
    for (const EnumNames::Member& type : EnumNamesOf(ProgressType{}).members)
        if (type.value != 0) set.kinds.push_back({.ID = type.value});
    for (SerializableProgressData& saved : SaveSystem::Load<std::vector<SerializableProgressData>>(key)) {
        SerializableProgressData* kind = Find(set, static_cast<ProgressType>(saved.ID));
        if (kind) *kind = std::move(saved);
    }
}

void QuestProgressService::OnEnabled() {
    Listen(QuestEventManager::UpdateProgress, &QuestProgressService::Update);
    Listen(QuestEventManager::ResetProgress, &QuestProgressService::Reset);
    Listen(QuestEventManager::GetProgress, &QuestProgressService::GetProgress);
    Listen(Hub::StartGame, [this] { BeginLevel(currentLevelID->Value()); });
    Listen(Hub::NewCarSelectedID, &QuestProgressService::BeginLevel);
    Listen(Hub::ResetChallengeEventData, [this] { HardReset(ProgressUseType::Event); });
    Listen(QuestEventManager::KeepProgress, &QuestProgressService::Keep);
    Listen(QuestEventManager::TakeProgressBack, &QuestProgressService::TakeBack);
    Listen(SevenDayChallenge::EventManager::ResetChallenge,
           [this] { HardReset(ProgressUseType::SevenDayChallenge); });
    Listen(DailyMission::EventManager::ResetChallenge, [this] { HardReset(ProgressUseType::DailyMission); });
}

bool QuestProgressService::IsLeftBehind(int level) const {
    // If the newest level is 7, level 6 is left behind, level 7 only once the customer garage is
    // unlocked, and level 8 isn't.
    const int newest = currentLevel->GetReachedMaxLevelID();
    return level < newest || (level == newest && customerGarageData->CustomerGarageIsUnlocked());
}

void QuestProgressService::BeginLevel(int level) {
    if (currentLevel->GetWorld() != GameWorld::MainGarages) return;
    Set& quests = sets.front();
    bool isNew = false;
    for (SerializableProgressData& kind : quests.kinds) {
        // The flag is saved with the numbers, so returning to a level keeps its count; without it
        // each start of the game would put the count back to 0.
        if (!IsForLevels(static_cast<ProgressType>(kind.ID)) || kind.LevelInitialized.Contains(level))
            continue;
        kind.LevelInitialized[level] = true;
        kind.LevelValues[level] = 0;
        isNew = true;
    }
    if (!isNew) return;
    // Raised after the zeros are in place, so progress written in response adds to them instead of
    // being wiped.
    QuestEventManager::FirstInitialization();
    SaveSystem::Save(quests.key, quests.kinds);
}

bool QuestProgressService::IsForLevels(ProgressType type) const {
    return std::ranges::find(LevelBasedProgressTypes, type) != LevelBasedProgressTypes.end();
}

QuestProgressService::Set* QuestProgressService::Find(ProgressUseType use) {
    const auto place = static_cast<size_t>(use) - 1;  // none comes after all others
    if (place < sets.size()) return &sets[place];
    Log::Error("Use Type Not Found");
    return nullptr;
}

SerializableProgressData* QuestProgressService::Find(Set& set, ProgressType type) {
    const auto kind = std::ranges::find(set.kinds, static_cast<int>(type), &SerializableProgressData::ID);
    return kind == set.kinds.end() ? nullptr : &*kind;
}

bool QuestProgressService::DoesEventCount() const {
    const ActiveEventInstance* event = currentEvent->GetCurrentEventInstance();
    if (!event) return false;
    if (event->Category == EventCategory::Weekend) return Hub::WeekendEventLoaded;
    return event->Category == EventCategory::InWeek &&
           currentEvent->GetCurrentEventState() != EventStateType::Complete;
}

// These gates hold only for UpdateProgress. ResetProgress goes straight to Reset and meets just
// the checks there, which both ways share.
void QuestProgressService::Update(ProgressUseType use, ProgressType type, double value, bool exact,
                                  std::optional<int> level) {
    if (use == ProgressUseType::Quest) {  // other worlds have cars of their own
        const GameWorld world = currentLevel->GetWorld();
        // Quest kinds with one total still count outside the main garages, except in the weekend
        // world.
        if (world == GameWorld::Weekend || (IsForLevels(type) && world != GameWorld::MainGarages)) return;
    }
    if (use == ProgressUseType::Event && !featureData->IsFeatureUnlocked(FeatureType::Events)) return;
    Reset(use, type, value, exact, level);
}

// Doesn't set anything to zero by itself: `exact` decides whether the value replaces the stored
// one or is added.
void QuestProgressService::Reset(ProgressUseType use, ProgressType type, double value, bool exact,
                                 std::optional<int> level) {
    if (use == ProgressUseType::Event && !DoesEventCount()) return;
    // Write refuses a value without a level outside quests, so a missing one becomes -1.
    // GetProgress makes no such swap, so its caller has to pass -1 to read this number.
    if (use == ProgressUseType::DailyMission && !level) level = -1;
    if (Set* set = Find(use)) Write(*set, type, value, exact, level);
}

void QuestProgressService::Write(Set& set, ProgressType type, double value, bool exact,
                                 std::optional<int> level) {
    SerializableProgressData* kind = Find(set, type);
    const bool isForQuests = &set == &sets.front();
    // Infinity or NaN would stick in a total whatever is added later, so such values are dropped
    // before they reach the save.
    if (!kind || !std::isfinite(value) || (!isForQuests && !level)) return;
    // A level given for a quest kind that isn't counted by level is ignored in favour of the
    // total. With 40 stored, a value of 5 makes 45, or 5 if `exact`.
    double& progress = level && (!isForQuests || IsForLevels(type)) ? kind->LevelValues[*level] : kind->Value;
    progress = exact ? value : progress + value;
    SaveSystem::Save(set.key, set.kinds);
    Tell(set, type).Forget();
}

Task<> QuestProgressService::Tell(Set& set, ProgressType type) {
    // Lets the code that wrote the value finish before listeners react. Several writes in one
    // frame each bring their own call.
    co_await NextFrame();
    (*set.updated)(type);
}

double QuestProgressService::GetProgress(ProgressUseType use, ProgressType type, int level) {
    Set* set = Find(use);
    const SerializableProgressData* kind = set ? Find(*set, type) : nullptr;
    if (!kind) return 0;
    if (use != ProgressUseType::Quest) return kind->LevelValues.Get(level);
    if (!IsForLevels(type)) return kind->Value;
    // Infinity meets any finite target, so quests of a level left behind read as done without
    // touching the stored number.
    return IsLeftBehind(level) ? std::numeric_limits<double>::infinity() : kind->LevelValues.Get(level);
}

void QuestProgressService::Keep(ProgressUseType use, const std::string& key) {
    SaveSystem::Save(key, Find(use)->kinds);
}

void QuestProgressService::TakeBack(ProgressUseType use, const std::string& key) {
    Set& set = *Find(use);
    Load(set, key);
    // Load read from the other key, so the set is saved under its own at once; otherwise the next
    // start would bring back the replaced progress.
    SaveSystem::Save(set.key, set.kinds);
}

void QuestProgressService::HardReset(ProgressUseType use) {
    Set& set = *Find(use);
    // Sets other than quests keep everything in these maps, so clearing them is a full reset. The
    // entries stay, since Find needs them for later updates.
    for (SerializableProgressData& kind : set.kinds) kind.LevelValues.Clear();
    SaveSystem::Save(set.key, set.kinds);
}

}  // namespace QuestSystem
