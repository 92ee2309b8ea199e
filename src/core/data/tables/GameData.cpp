#include "core/data/tables/GameData.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/data/tables/TableReader.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/storage/Files.h"

REGISTER(GameData)

const GameData::OpenTable& GameData::Open(std::string_view name, std::string_view without, const Type& type,
                                          std::shared_ptr<void> (*make)()) const {
    const std::string file = fmt::format("{}{}.csv", Key().substr(0, Key().rfind('/') + 1), name);
    for (const auto& table : tables) {
        if (table->file == file && *table->type->info == *type.info) return *table;
    }
    OpenTable& table = *tables.emplace_back(new OpenTable{file, &type, make()});
    TableReader reader(file);
    const std::string text = Files::Read(Assets::Folder() + '/' + file).value_or("");
    table.lines = reader.ReadRows(text, type, table.list.get());
    reader.NoteForgotten(without);
    if (!table.lines.empty()) table.rows = type.list->at(table.list.get(), 0);
    table.columns = reader.header;
    for (const std::string& error : reader.errors) Log::Error("{}", error);
    return table;
}

std::pair<const GameData::OpenTable*, size_t> GameData::TableOf(const void* row) const {
    for (const auto& table : tables) {
        // What stands before the rows gives a huge index.
        const uintptr_t distance =
            reinterpret_cast<uintptr_t>(row) - reinterpret_cast<uintptr_t>(table->rows);
        const size_t index = distance / table->type->element->size;
        if (index < table->lines.size()) return {table.get(), index};
    }
    return {};
}

bool GameData::Lacks(std::string_view field, const void* row) const {
    const OpenTable* table = TableOf(row).first;
    return table && std::ranges::count(table->columns, field) == 0;
}

std::string GameData::PlaceOf(const void* where) const {
    if (const auto [table, index] = TableOf(where); table)
        return fmt::format("{}:{}", table->file, table->lines[index]);
    for (const auto& table : tables) {
        if (table->list.get() == where) return table->file;
    }
    return Key();
}
