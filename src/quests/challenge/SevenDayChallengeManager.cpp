/*
 * Runs a week of quests: table rows become a quest list for each day and a track of reward
 * thresholds, and saved claims are laid over them. Claiming marks an entry, saves it and announces
 * the change; the experience of claimed quests decides which thresholds can be claimed. A loop
 * compares the clock with the saved beginning about once a second, ends the challenge after eight
 * days and copes with a date that jumps. For that, a second challenge can lie aside under prefixed
 * keys and change places with the current one.
 */
#include "quests/challenge/SevenDayChallengeManager.h"

#include <algorithm>
#include <cmath>

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/Quests.h"
#include "core/hub/ChallengeEventManagers.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/OpenScreens.h"
#include "core/save/SaveSystem.h"
#include "core/time/Orrick.h"
#include "core/vocabulary/Progress.h"
#include "core/vocabulary/Screens.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/objects/BindComponent.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"

using Managers::SaveSystem;
using OrrickSDK::Orrick;
using QuestSystem::QuestEventManager;

namespace SevenDayChallenge {

REGISTER(SevenDayChallengeDatabaseSO)
REGISTER(SevenDayChallengeManager)

INSTALLER(SevenDayChallengeInstaller) {
    BindAsset<SevenDayChallengeDatabaseSO>(container, "quests/SevenDayChallenge");
    BindComponent<SevenDayChallengeManager>(container);
}

namespace {
constexpr int countingDays = 7;
constexpr int allDays = 8;  // the last is for claiming
// Not among Keys(), so the number survives Reset() and a change of places and goes on rising from
// one challenge to the next.
constexpr const char* numberKey = "SevenDayChallengeID";
constexpr const char* startedKey = "SevenDayChallengeStarted";
constexpr const char* timeKey = "SevenDayChallengeTimeKey";
constexpr const char* laterKey = "SevenDayChallengeLaterTimeKey";  // a beginning ahead of the clock
constexpr const char* pinPointKey = "SevenDayChallengePinPointData";
constexpr const char* questKey = "SevenDayChallengeQuestData";
constexpr const char* progressKey = "SevenDayChallengeProgress";  // while challenges change places
// Put before a key, it names the same record of the challenge that lies aside, so both can be
// stored at once.
const std::string asideStart = "EndedSevenDayChallenge";

bool IsStarted() { return Preferences::GetInt(startedKey) == 1; }

// A missing or unreadable text becomes the default DateTime, which Begin()'s callers take for no
// beginning.
DateTime SavedTime(std::string_view key) {
    return DateTime::Parse(Preferences::GetText(key)).value_or(DateTime());
}

/// Whether the date lies in a challenge that began at the time under this key.
bool IsUnderWay(std::string_view key) {
    // The end is exclusive: a challenge begun on the 1st at noon is under way until just before
    // noon on the 9th.
    const DateTime now = Orrick::GetTime(), begin = SavedTime(key);
    return begin <= now && now < begin.AddDays(allDays);
}
}  // namespace

void SevenDayChallengeDatabaseSO::LoadExcel() {
    // Rows are appended below, so without clearing, a second load would double the quests and
    // thresholds.
    days.Clear();
    pinPoints.clear();
    for (const SevenDayQuestExcelData& row : excelData->Rows(Tables::SevenDayQuestData))
        days[row.DayID].push_back({.questId = row.QuestID,
                                   .day = row.DayID,
                                   .header = row.Header,
                                   .progressType = row.ProgressType,
                                   .targetValue = row.TargetValue,
                                   .reward = {row.RewardType, row.RewardAmount},
                                   .xpAmount = row.XpAmount});
    for (const SevenDayPinPointExcelData& row : excelData->Rows(Tables::SevenDayPinPointData))
        pinPoints.push_back(PinPointConfig::From(row));
}

// Reads the raw rows, not the lists built from them, so a problem can be reported at its row and
// column.
void SevenDayChallengeDatabaseSO::Check(const TableCheck& check) const {
    int xp = 0;
    for (const SevenDayQuestExcelData& row : excelData->Rows(Tables::SevenDayQuestData)) {
        check.That(row.DayID >= 1 && row.DayID <= countingDays, &row, "DayID", "must be from 1 to 7");
        check.That(row.TargetValue > 0, &row, "TargetValue", "must be above 0");
        check.That(IsCounted(ProgressUseType::SevenDayChallenge, row.ProgressType), &row, "ProgressType",
                   "nothing in the game counts it here");
        check.GivesPrizes(row);
        xp += row.XpAmount;
    }
    // Starting from 0 also forces the first threshold above 0. Thresholds of 10, 30, 30 fail at
    // the third row, since each must exceed the one before.
    int last = 0;
    for (const SevenDayPinPointExcelData& row : excelData->Rows(Tables::SevenDayPinPointData)) {
        check.That(row.PinPointPercent > last, &row, "PinPointPercent", "must rise from row to row");
        // The column is compared with experience, not with a share of 100: if all quests together
        // give 200, a threshold of 210 could not be reached.
        check.That(row.PinPointPercent <= xp, &row, "PinPointPercent", "all quests together give less");
        check.GivesPrizes(row);
        last = row.PinPointPercent;
    }
}

void SevenDayChallengeManager::OnCreated() {
    // Comes before Run(), whose later steps go through Keys() and need _pinPoints to be filled.
    Load();
    Run().Forget();
}

void SevenDayChallengeManager::OnEnabled() {
    using ChallengeHub = EventManager;
    Listen(ChallengeHub::CanCountProgress, &SevenDayChallengeManager::CanCountProgress);
    Listen(ChallengeHub::GetElapsedDays, &SevenDayChallengeManager::ElapsedDays);
    Listen(ChallengeHub::GetCollectedXp, &SevenDayChallengeManager::CollectedXp);
    Listen(ChallengeHub::HasButtonNotification, &SevenDayChallengeManager::HasButtonNotification);
    // New progress can make a quest claimable, so it is passed on as a change of notifications for
    // the dots and the screen to follow.
    Listen(QuestEventManager::SevenDayChallengeProgressUpdated,
           [] { ChallengeHub::NotificationStateChanged(); });
}

void SevenDayChallengeManager::Load() {
    // Starts from fresh copies of the tables, where nothing is claimed, so claims of a challenge
    // that was swapped out or reset don't linger. Saved quests that the tables no longer hold are
    // skipped.
    _days = database->days;
    _pinPoints = database->pinPoints;
    LoadPinPoints(pinPointKey, _pinPoints);
    for (const SerializableQuestData& saved :
         SaveSystem::Load<std::vector<SerializableQuestData>>(questKey)) {
        std::vector<QuestConfig>* quests = _days.Find(saved.Day);
        if (!quests) continue;
        const auto quest = std::ranges::find(*quests, saved.ID, &QuestConfig::questId);
        if (quest != quests->end()) quest->isCompleted = saved.IsCompleted;
    }
    sDayScore->SetValue(CollectedXp());
}

void SevenDayChallengeManager::SaveQuests() const {
    std::vector<SerializableQuestData> saved;
    for (const auto& [day, quests] : _days)
        for (const QuestConfig& quest : quests) saved.push_back({day, quest.questId, quest.isCompleted});
    SaveSystem::Save(questKey, saved);
}

// Time.

DateTime SevenDayChallengeManager::Begin() const {
    if (!Orrick::IsInitialized()) return {};
    // Before a beginning is saved this gives the current time, so day 1 is open, nearly the whole
    // week remains and progress already counts.
    return Preferences::GetText(timeKey).empty() ? Orrick::GetTime() : SavedTime(timeKey);
}

int SevenDayChallengeManager::ElapsedDays() const {
    const DateTime begin = Begin();
    if (begin == DateTime()) return 0;
    // Day 1 is the first 24 hours: after 30 hours 1.25 days have passed, floor gives 1 and the
    // result is 2. A beginning half a day ahead gives 0, which opens no day, and on the eighth day
    // the result stays 7, so reached quests can still be claimed.
    const double passed = std::floor((Orrick::GetTime() - begin).TotalDays()) + 1;
    const int days = static_cast<int>(std::clamp(passed, 0.0, static_cast<double>(countingDays)));
    // Asking for the day also refreshes the analytics parameter, and replaces the quest ID that
    // Claim() leaves in it.
    if (sDayId->Value() != days) sDayId->SetValue(days);
    return days;
}

TimeSpan SevenDayChallengeManager::RemainingTime() const {
    const DateTime begin = Begin();
    if (begin == DateTime()) return {};
    return std::max(TimeSpan(), begin.AddDays(countingDays) - Orrick::GetTime());
}

bool SevenDayChallengeManager::CanCountProgress() const {
    const DateTime begin = Begin();
    return begin != DateTime() && Orrick::GetTime() <= begin.AddDays(countingDays);
}

void SevenDayChallengeManager::Open() {
    // Opening the screen again changes nothing, and without a ready clock no beginning is saved,
    // so a later call can still start the challenge.
    if (IsStarted() || !Orrick::IsInitialized()) return;
    Preferences::Set(startedKey, 1);
    Preferences::Set(numberKey, Preferences::GetInt(numberKey) + 1);
    Preferences::Set(timeKey, Orrick::GetTime().Format("O"));
    sDayLoopId->SetValue(Preferences::GetInt(numberKey));
}

Task<> SevenDayChallengeManager::Run() {
    co_await Until(&Orrick::IsInitialized);
    sDayLoopId->SetValue(Preferences::GetInt(numberKey));
    for (;; co_await Seconds(1)) {
        // Goes first, because it may replace or restore the beginning that the next line judges.
        FollowDate();
        if (!IsStarted() || IsUnderWay(timeKey)) continue;
        PipwhistleAPI::TrackEvent("sDayComp");
        // The quests stay in place while the player is on the challenge's screen; the reset waits
        // until another main screen was the recent one.
        co_await Until(
            [] { return Managers::EventManager::RecentMainScreen != ScreenType::SevenDayChallenge; });
        // Empties the place aside first. ChangePlaces() then stores the ended challenge there and
        // brings in nothing old, and Reset() clears only the current keys, so the ended one can
        // return if the date proves wrong.
        SaveSystem::DeleteAside(asideStart);
        if (!Orrick::TimeFetchedFromServer()) ChangePlaces();  // else it is over for certain
        Reset();
    }
}

void SevenDayChallengeManager::FollowDate() {
    const DateTime now = Orrick::GetTime();
    if (SavedTime(laterKey) <= now) SaveSystem::Move(laterKey, timeKey);
    // With a beginning on the 1st and a clock that jumped to the 20th, the challenge ended and
    // went aside. When the clock is back on the 3rd, it fits again and returns.
    if (!IsUnderWay(timeKey) && IsUnderWay(asideStart + timeKey)) ChangePlaces();
    if (SavedTime(timeKey) > now) {  // would close all days until then
        // Only the first beginning is kept. Begun on the 10th with the clock set back to the 5th,
        // the 10th is put by and the 5th stands in; set back further to the 3rd, the 3rd stands in
        // and the 10th remains.
        if (!SaveSystem::Has(laterKey)) SaveSystem::Move(timeKey, laterKey);
        Preferences::Set(timeKey, now.Format("O"));
    }
    if (Orrick::TimeFetchedFromServer()) SaveSystem::Delete(laterKey);  // it was wrong
}

void SevenDayChallengeManager::ChangePlaces() {
    // Progress lives with the quest manager, so it is first written under a key that the swap
    // exchanges too, and read back after it. In another order, the progress of one challenge would
    // meet the claims of the other.
    QuestEventManager::KeepProgress(ProgressUseType::SevenDayChallenge, progressKey);
    for (const std::string& key : Keys()) SaveSystem::Swap(key, asideStart + key);
    QuestEventManager::TakeProgressBack(ProgressUseType::SevenDayChallenge, progressKey);
    Load();
    EventManager::NotificationStateChanged();
}

// A new record that belongs to a single challenge must be added here, or it would stay behind when
// challenges change places and survive a reset. The tab and animation keys are spelled out here
// and must match those the screens use.
std::vector<std::string> SevenDayChallengeManager::Keys() const {
    std::vector<std::string> keys{
        pinPointKey, questKey, progressKey, startedKey, timeKey, laterKey, "LastSelectedChallengeDay"};
    for (int day = 1; day <= countingDays; day++) keys.push_back("IsDayUnlockAnimPlayed" + ToText(day));
    for (const PinPointConfig& point : _pinPoints)
        keys.push_back("ProgressRewardAnimCompleted" + ToText(point.id));
    return keys;
}

void SevenDayChallengeManager::Reset() {
    for (const char* record : {pinPointKey, questKey}) SaveSystem::Delete(record);
    for (const std::string& key : Keys()) Preferences::Delete(key);  // the rest isn't for the cloud save
    Load();
    // Announced after Load(), so listeners that redraw find the new, unclaimed lists.
    EventManager::ResetChallenge();
    EventManager::NotificationStateChanged();
}

// Quests.

double SevenDayChallengeManager::ProgressOf(const QuestConfig& quest) {
    return QuestEventManager::GetProgress(ProgressUseType::SevenDayChallenge, quest.progressType, quest.day);
}

bool SevenDayChallengeManager::IsReached(const QuestConfig& quest) const {
    // Progress alone isn't enough: a quest of a day that isn't open yet can't be claimed, whatever
    // has been counted.
    return IsDayOpen(quest.day) && ProgressOf(quest) >= quest.targetValue;
}

int SevenDayChallengeManager::CollectedXp() const {
    // Summed from the claims each time and not saved by itself, so the total can't drift from
    // them.
    int xp = 0;
    for (const auto& [day, quests] : _days)
        for (const QuestConfig& quest : quests) xp += quest.isCompleted ? quest.xpAmount : 0;
    return xp;
}

int SevenDayChallengeManager::MaxXp() const {
    int xp = 0;
    for (const auto& [day, quests] : _days)
        for (const QuestConfig& quest : quests) xp += quest.xpAmount;
    return xp;
}

bool SevenDayChallengeManager::IsDayCompleted(int day) const {
    // True for an empty list as well.
    return std::ranges::all_of(QuestsOf(day), &QuestConfig::isCompleted);
}

bool SevenDayChallengeManager::HasDayNotification(int day) const {
    return std::ranges::any_of(
        QuestsOf(day), [this](const QuestConfig& quest) { return !quest.isCompleted && IsReached(quest); });
}

bool SevenDayChallengeManager::HasButtonNotification() const {
    for (const auto& [day, quests] : _days)
        if (HasDayNotification(day)) return true;
    const int xp = CollectedXp();
    return std::ranges::any_of(
        _pinPoints, [xp](const PinPointConfig& point) { return !point.isCompleted && xp >= point.xp; });
}

bool SevenDayChallengeManager::Claim(int day, int questId) {
    std::vector<QuestConfig>* quests = _days.Find(day);
    if (!quests) return false;
    const auto quest = std::ranges::find(*quests, questId, &QuestConfig::questId);
    // Guards against a second claim, an unknown quest and one not reached yet; nothing is changed
    // or saved then. The reward isn't handed out here: the answer tells the caller whether the
    // claim went through.
    if (quest == quests->end() || quest->isCompleted || !IsReached(*quest)) return false;
    quest->isCompleted = true;
    SaveQuests();
    sDayScore->SetValue(CollectedXp());
    // Holds the quest ID only until ElapsedDays() next runs. The event is therefore sent before
    // the notification, whose listeners ask which days are open and so write the day back.
    sDayId->SetValue(questId);
    PipwhistleAPI::TrackEvent("sDayComp");
    EventManager::NotificationStateChanged();
    return true;
}

bool SevenDayChallengeManager::ClaimPinPoint(size_t place) {
    // A place outside the list throws std::out_of_range instead of answering false.
    PinPointConfig& point = _pinPoints.at(place);
    if (point.isCompleted || CollectedXp() < point.xp) return false;
    point.isCompleted = true;
    SavePinPoints(pinPointKey, _pinPoints);
    EventManager::NotificationStateChanged();
    return true;
}

}  // namespace SevenDayChallenge
