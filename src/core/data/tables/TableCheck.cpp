#include "core/data/tables/TableCheck.h"

#include <fmt/format.h>

#include "core/data/tables/GameData.h"
#include "platform/data/DataReader.h"

void TableCheck::That(bool holds, const void* where, std::string_view field, std::string_view problem) const {
    if (holds) return;
    const char* separator = field.empty() ? "" : ": ";
    reader.errors.push_back(fmt::format("{}: {}{}{}", tables.PlaceOf(where), field, separator, problem));
}

void TableCheck::ReportMissing(const void* table, EventTypes event) const {
    if (event == EventTypes::None) return That(false, table, "", "there are no rows");
    That(false, table, "EventTypes", fmt::format("there are no rows for {}", NameOf(event)));
}

void TableCheck::ReportMissing(const void* table, int level) const {
    That(false, table, "LevelID", fmt::format("there is no row for level {}", level));
}
