/*
 * Reads tables from CSV files when they are first asked for and keeps them, so that later requests
 * for the same file and row type get the same list. Opening a table also stores the line of each
 * row and the names of the columns. From these a bare pointer is traced back to its table and
 * line, for messages and for the question whether a column is there. That goes by address, so a
 * copy of a row isn't found.
 */
#include "core/data/tables/GameData.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/data/tables/TableReader.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/storage/Files.h"

REGISTER(GameData)

const GameData::OpenTable& GameData::Open(const TableFile& asked, const Type& type,
                                          std::shared_ptr<void> (*make)()) const {
    // The key "tables/GameData" and the name "LevelData" give "tables/LevelData.csv". Without a
    // slash in the key, rfind gives npos, which wraps to 0 when 1 is added, so the folder is
    // empty.
    const std::string file = fmt::format("{}{}.csv", Key().substr(0, Key().rfind('/') + 1), asked.name);
    for (const auto& table : tables) {
        if (table->file == file && *table->type->info == *type.info) return *table;
    }
    // The table is kept even if its file is missing, so the error is logged once and later
    // requests get the empty list.
    OpenTable& table = *tables.emplace_back(new OpenTable{file, &type, make()});
    TableReader reader(file);
    const std::optional<std::string> text = Files::Read(Assets::Folder() + '/' + file);
    const bool standsIn = Key().empty();  // for tables that are missing altogether, which is told
    if (!text && !asked.mayBeMissing && !standsIn) Log::Error("There is no table {}", file);
    table.lines = reader.ReadRows(text.value_or(""), type, table.list.get());
    reader.NoteForgotten(asked);
    // Taken after the reading, because resizing the list can move its rows.
    if (!table.lines.empty()) table.rows = type.list->at(table.list.get(), 0);
    table.columns = reader.header;
    for (const std::string& error : reader.errors) Log::Error("{}", error);
    return table;
}

std::pair<const GameData::OpenTable*, uint32_t> GameData::Find(const void* where) const {
    for (const auto& table : tables) {
        if (table->list.get() == where) return {table.get(), 0};
        // What stands before the rows gives a huge index.
        const uintptr_t distance =
            reinterpret_cast<uintptr_t>(where) - reinterpret_cast<uintptr_t>(table->rows);
        // With rows of 40 bytes, a pointer 100 bytes behind the first gives index 2, so a pointer
        // into the middle of a row finds it too. A table without rows has no lines and can't
        // match.
        const size_t index = distance / table->type->element->size;
        if (index < table->lines.size()) return {table.get(), table->lines[index]};
    }
    return {};
}

bool GameData::Lacks(std::string_view field, const void* where) const {
    const OpenTable* table = Find(where).first;
    // Without columns no header was read, and then no single field is to blame.
    return table && !table->columns.empty() && std::ranges::count(table->columns, field) == 0;
}

std::string GameData::PlaceOf(const void* where) const {
    const auto [table, line] = Find(where);
    if (!table) return Key();
    return line ? fmt::format("{}:{}", table->file, line) : table->file;
}
