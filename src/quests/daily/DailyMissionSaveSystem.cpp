/*
 * Reads and writes the saved state of the daily missions under fixed keys. The pool and the
 * track's points go through shared save helpers; dates, experience and the started flag are
 * written as text to the preferences, flushed, and then reported to the general save system. Dates
 * travel as a tick count with one marker bit, which is taken off again on reading.
 */
#include "quests/daily/DailyMissionSaveSystem.h"

#include "core/save/SaveSystem.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Parse.h"

using Saves = Managers::SaveSystem;

namespace DailyMission {

namespace {

// Existing saves are found by these names; a changed name would leave the old value unread.
constexpr const char* poolKey = "DailyMissionPool";
constexpr const char* pinPointKey = "DailyMissionPinPointData";
constexpr const char* lastRefreshKey = "DailyMissionLastRefreshDate";
constexpr const char* xpKey = "DailyMissionCollectedXp";
constexpr const char* startedKey = "DailyMissionStarted";
constexpr const char* startKey = "DailyMissionStartDate";
constexpr const char* lastWeekKey = "DailyMissionLastWeekStartDate";

void Write(const char* key, const std::string& text) {
    Preferences::Set(key, std::string_view(text));
    Preferences::Flush();
    Saves::NotifyMirroredSave(key, text);
}

/// Beside the time, the number says that it is UTC.
constexpr int64_t utcMark = int64_t{1} << 62;

// Bit 62 is set on top of the ticks, which must therefore stay below 2^62. Ticks of 5 are written
// as 4611686018427387909.
void Write(const char* key, DateTime date) { Write(key, std::to_string(date.Ticks() | utcMark)); }
DateTime ReadDate(const char* key) {
    const std::optional<int64_t> code = Parse<int64_t>(Preferences::GetText(key));
    // The mask utcMark - 1 keeps bits 0 to 61, so the example gives 5 again. A number written
    // without the mark reads the same.
    return code ? DateTime::FromTicks(*code & (utcMark - 1)) : DateTime();
}

}  // namespace

void SaveSystem::SaveMissionPool(const DailyMissionPool& pool) { Saves::Save(poolKey, pool); }
DailyMissionPool SaveSystem::LoadMissionPool() { return Saves::Load<DailyMissionPool>(poolKey); }

void SaveSystem::SavePinPointDatas(const std::vector<SevenDayChallenge::PinPointConfig>& pinPoints) {
    SevenDayChallenge::SavePinPoints(pinPointKey, pinPoints);
}
// Works on the caller's list, which the manager has already filled from the tables.
void SaveSystem::LoadPinPointDatas(std::vector<SevenDayChallenge::PinPointConfig>& pinPoints) {
    SevenDayChallenge::LoadPinPoints(pinPointKey, pinPoints);
}

void SaveSystem::SaveLastRefreshDate(DateTime date) { Write(lastRefreshKey, date); }
DateTime SaveSystem::LoadLastRefreshDate() { return ReadDate(lastRefreshKey); }
void SaveSystem::SaveMissionStartDate(DateTime date) { Write(startKey, date); }
DateTime SaveSystem::LoadMissionStartDate() { return ReadDate(startKey); }
void SaveSystem::SaveLastWeekStartDate(DateTime date) { Write(lastWeekKey, date); }
DateTime SaveSystem::LoadLastWeekStartDate() { return ReadDate(lastWeekKey); }

void SaveSystem::SaveCollectedXp(int xp) { Write(xpKey, std::to_string(xp)); }
int SaveSystem::LoadCollectedXp() { return Preferences::GetInt(xpKey); }
void SaveSystem::SaveMissionStarted(bool started) { Write(startedKey, std::string(started ? "1" : "0")); }
// Whatever isn't 1 counts as not started.
bool SaveSystem::LoadMissionStarted() { return Preferences::GetInt(startedKey) == 1; }

void SaveSystem::ResetData() {
    // Holds each key declared above. A new key has to be added here, or its value outlives a
    // reset.
    for (const char* key : {poolKey, pinPointKey, lastRefreshKey, xpKey, startedKey, startKey, lastWeekKey})
        Saves::Delete(key);
}

}  // namespace DailyMission
