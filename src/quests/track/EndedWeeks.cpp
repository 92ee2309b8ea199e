/*
 * Keeps copies of ended weeks while the time hasn't come from the server, so that a week can be
 * restored later. A list of start dates is saved under one key, and the copies of each week under
 * keys that begin with the list key and that date. Keep adds a week, Find picks one by date, and
 * TakeBack restores it and then forgets it along with later ones.
 */
#include "quests/track/EndedWeeks.h"

#include <fmt/format.h>

#include "core/hub/QuestEventManager.h"
#include "core/save/SaveSystem.h"
#include "core/time/Orrick.h"
#include "core/vocabulary/Progress.h"

using Managers::SaveSystem;
using QuestSystem::QuestEventManager;

static constexpr const char* progress = "Progress";

std::string EndedWeeks::ListKey() const { return fmt::format("Ended{}", NameOf(use)); }
std::string EndedWeeks::KeyOf(DateTime since) const {
    // The last underscore closes the number, so the start for 12 isn't also a start for 123.
    return fmt::format("{}_{}_", ListKey(), since.Ticks());
}
std::vector<DateTime> EndedWeeks::All() const { return SaveSystem::Load<std::vector<DateTime>>(ListKey()); }

void EndedWeeks::Keep(DateTime since, const std::vector<std::string>& keys) const {
    if (OrrickSDK::Orrick::TimeFetchedFromServer()) return;
    const std::string start = KeyOf(since);
    for (const std::string& key : keys) SaveSystem::Copy(key, start + key);
    // The quest service answers this by saving its set in memory under the given key.
    QuestEventManager::KeepProgress(use, start + progress);
    std::vector<DateTime> weeks = All();
    weeks.push_back(since);
    constexpr size_t most = 5;  // where no service is, none is ever certain
    // A sixth week pushes out the one kept first, copies included.
    if (weeks.size() > most) {
        SaveSystem::DeleteAside(KeyOf(weeks.front()));
        weeks.erase(weeks.begin());
    }
    SaveSystem::Save(ListKey(), weeks);
}

std::optional<DateTime> EndedWeeks::Find(DateTime from, DateTime to) const {
    std::optional<DateTime> last;
    for (const DateTime since : All())
        if (since >= from && since <= to) last = since;
    return last;
}

void EndedWeeks::TakeBack(DateTime since) const {
    const std::string start = KeyOf(since);
    QuestEventManager::TakeProgressBack(use, start + progress);
    // Progress is already back through the quest service, so its copy goes before the other keys
    // are taken back.
    SaveSystem::Delete(start + progress);
    SaveSystem::TakeBack(start);
    ForgetFrom(since);
}

void EndedWeeks::ForgetFrom(DateTime first) const {
    std::vector<DateTime> weeks = All();
    // Copies go before the list, since their keys can only be rebuilt from its dates.
    for (const DateTime since : weeks)
        if (since >= first) SaveSystem::DeleteAside(KeyOf(since));
    if (std::erase_if(weeks, [first](DateTime since) { return since >= first; }) > 0)
        SaveSystem::Save(ListKey(), weeks);
}
