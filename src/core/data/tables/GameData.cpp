#include "core/data/tables/GameData.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>

#include "core/data/tables/TableReader.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"
#include "platform/storage/Files.h"

namespace fs = std::filesystem;

REGISTER(GameData)

void GameData::Read(const Json&, DataReader& reader) {
    const std::vector<Field>& fields = FieldsOf<GameData>(this);
    const fs::path folder = fs::path(Assets::Folder()) / fs::path(Key()).parent_path();
    for (const fs::directory_entry& entry : fs::directory_iterator(folder)) {
        if (entry.path().extension() != ".csv") continue;
        const std::string name = entry.path().stem();
        TableReader table(entry.path().lexically_relative(Assets::Folder()));
        const auto field =
            std::find_if(fields.begin(), fields.end(), [&](auto& each) { return each.name == name; });
        if (field == fields.end()) {
            table.errors.push_back(table.source + ": the game has no table of this name");
        } else {
            void* rows = field->In(this);
            const Type& list = *field->type;
            std::vector<uint32_t> lines = table.ReadRows(Files::Read(entry.path()).value_or(""), list, rows);
            if (!lines.empty())
                tables.push_back(
                    {table.source, list.list->at(rows, 0), list.element->size, lines, table.header});
        }
        reader.errors.insert(reader.errors.end(), table.errors.begin(), table.errors.end());
    }
}

std::string GameData::FileOf(std::string_view table) const {
    return fmt::format("{}{}.csv", Key().substr(0, Key().rfind('/') + 1), table);
}

std::pair<const GameData::Table*, size_t> GameData::TableOf(const void* row) const {
    for (const Table& table : tables) {
        // What stands before the rows gives a huge index.
        const uintptr_t distance = reinterpret_cast<uintptr_t>(row) - reinterpret_cast<uintptr_t>(table.rows);
        const size_t index = distance / table.rowSize;
        if (index < table.lines.size()) return {&table, index};
    }
    return {};
}

std::string GameData::FileWithout(std::string_view field, const void* row) const {
    const Table* table = TableOf(row).first;
    return table && std::ranges::find(table->columns, field) == table->columns.end() ? table->file : "";
}

std::string GameData::PlaceOf(const void* where) const {
    if (const auto [table, index] = TableOf(where); table)
        return fmt::format("{}:{}", table->file, table->lines[index]);
    for (const Field& table : FieldsOf<GameData>(this)) {
        if (table.In(this) == where) return FileOf(table.name);
    }
    return Key();
}
