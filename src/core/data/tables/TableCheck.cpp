/*
 * Turns failed checks on rows into errors for the reader, each beginning with the file and line
 * that GameData finds for the row's address. The checks meet in That, which builds the message. So
 * they must be given the row within its table, or the table's own list: for a copy, the message
 * could name just the asset.
 */
#include "core/data/tables/TableCheck.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/data/events/WeekendEvent.h"
#include "core/data/rewards/RewardKind.h"
#include "core/data/tables/GameData.h"
#include "platform/data/DataReader.h"

void TableCheck::That(bool holds, const void* where, std::string_view field, std::string_view problem) const {
    if (holds || (!field.empty() && tables.Lacks(field, where))) return;  // a missing column is told once
    // With a field the message reads like "tables/LevelData.csv:12: LevelID: there is no level 9";
    // without one, the field and its separator drop out.
    const char* separator = field.empty() ? "" : ": ";
    reader.errors.push_back(fmt::format("{}: {}{}{}", tables.PlaceOf(where), field, separator, problem));
}

bool TableCheck::IsWeekendEvent(EventTypes event) { return WeekendEvent::Find(event); }

std::vector<EventTypes> TableCheck::WeekendEvents() {
    std::vector<EventTypes> events;
    for (const WeekendEvent* weekend : WeekendEvent::All()) events.push_back(weekend->event);
    return events;
}

// For 50 levels, 30 rows are reported, while 50 or 60 pass. No rows at all pass here too, since
// CountLevels has its own message for that.
void TableCheck::Reaches(const void* table, int rows, int levels, EventTypes event) const {
    const std::string of = event == EventTypes::None ? "" : fmt::format(" of {}", NameOf(event));
    That(rows == 0 || rows >= levels, table, "",
         fmt::format("there are {} levels{}, but numbers only for {}: the others would repeat them", levels,
                     of, rows));
}

void TableCheck::Within(double number, double least, double most, const void* row,
                        std::string_view field) const {
    // Both ends are allowed. NaN fails the comparisons and is reported.
    That(least <= number && number <= most, row, field,
         fmt::format("must be from {} to {}, not {}", least, most, number));
}

bool TableCheck::IsLevel(int levelID, size_t levels, const void* row, std::string_view field) const {
    // Ids begin at 1: with 10 levels, 1 to 10 exist, but 0 and 11 don't.
    const bool exists = levelID >= 1 && static_cast<size_t>(levelID) <= levels;
    // When there are none at all, that is told.
    That(exists || levels == 0, row, field, fmt::format("there is no level {}", levelID));
    // This is false even when there are no levels and nothing was noted, so a caller can rely on
    // it before using the id as an index.
    return exists;
}

void TableCheck::IsPrize(RewardType reward, const void* row, std::string_view field) const {
    That(RewardKind::CanBeWon(reward), row, field, fmt::format("{} can't be won", NameOf(reward)));
}

void TableCheck::ReportAlone(const void* row, const void* otherTable) const {
    That(false, row, "ChallengeType",
         fmt::format("{} has none of this kind, so it never comes", tables.PlaceOf(otherTable)));
}

// The address of the whole list makes the message name the file without a line. Since the second
// message names a field, it is left out when the table has no such column.
void TableCheck::ReportMissing(const void* table, EventTypes event) const {
    if (event == EventTypes::None) return That(false, table, "", "there are no rows");
    That(false, table, "EventTypes", fmt::format("there are no rows for {}", NameOf(event)));
}

void TableCheck::ReportMissing(const void* table, int level) const {
    That(false, table, "LevelID", fmt::format("there is no row for level {}", level));
}
