#pragma once
#include <string_view>

/// Names a table of numbers and the type of its rows. `GameData` has the rows.
template <class Row>
struct Table {
    std::string_view name;
    std::string_view without = {};  // columns that it needs not have, with commas between
};

/// Beside the type of its rows, `TABLE(LevelData, DungeonLevelData)` says that
/// `content/tables/DungeonLevelData.csv` has such rows. In code it is `Tables::DungeonLevelData`. Behind the
/// name stand the fields for which the file needs no column.
#define TABLE(Row, Name, ...)                                   \
    namespace Tables {                                          \
    inline constexpr Table<::Row> Name = {#Name, #__VA_ARGS__}; \
    }
