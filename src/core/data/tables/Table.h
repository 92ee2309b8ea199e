#pragma once
#include <string_view>

/// What the game expects of a table's file. Names of columns have commas between.
struct TableFile {
    std::string_view name = {};
    std::string_view without = {};  // columns that it needs not have
    std::string_view key = {};      // columns by which saves or code know a row: no two have the same there
    bool mayBeMissing = false;      // then it has no rows
    bool mayRepeatRows = false;     // or a row like the one above is a mistake
};

/// Names a table of numbers and the type of its rows. `GameData` has the rows.
template <class Row>
struct Table : TableFile {};

/// Beside the type of its rows, `TABLE(LevelData, DungeonLevelData, .without = "EventTypes")` says that
/// `content/tables/DungeonLevelData.csv` has such rows, and what else is expected of it. In code it is
/// `Tables::DungeonLevelData`.
#define TABLE(Row, Name, ...)                                            \
    namespace Tables {                                                   \
    inline constexpr Table<::Row> Name = {{.name = #Name, __VA_ARGS__}}; \
    }
