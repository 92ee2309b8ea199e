#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/data/tables/Table.h"
#include "platform/assets/Asset.h"
#include "platform/data/Type.h"

/// All tables in which the game's numbers are designed. Each lies beside this asset in a file of its name,
/// `tables/LevelData.csv`; one without a file is empty. Configuration assets copy from here what they need
/// when they load. Only their source files should include this.
class GameData : public Asset {
public:
    /// Those of `Tables::LevelData`, say. They are read when first asked for, and what is wrong with them is
    /// logged.
    template <class Row>
    const std::vector<Row>& Rows(const Table<Row>& table) const {
        using List = std::vector<Row>;
        const auto make = []() -> std::shared_ptr<void> { return std::make_shared<List>(); };
        return *static_cast<const List*>(Open(table, typeOf<List>, make).list.get());
    }

    /// Where a row of a table stands, for messages: "tables/LevelData.csv:12". For a table itself, its file.
    std::string PlaceOf(const void* where) const;
    /// Whether a table, or that of a row, has columns, but none for this field.
    bool Lacks(std::string_view field, const void* where) const;

private:
    struct OpenTable {
        std::string file;
        const Type* type;            // of the list
        std::shared_ptr<void> list;  // of rows
        const void* rows = nullptr;
        std::vector<uint32_t> lines;
        std::vector<std::string> columns;
    };
    const OpenTable& Open(const TableFile& asked, const Type& type, std::shared_ptr<void> (*make)()) const;
    /// A table, or that of a row and its line there.
    std::pair<const OpenTable*, uint32_t> Find(const void* where) const;

    mutable std::vector<std::unique_ptr<OpenTable>> tables;
};
