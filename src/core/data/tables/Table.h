#pragma once
#include <string_view>

/// Names a table of numbers and the type of its rows. `GameData` has the rows.
template <class Row>
struct Table {
    std::string_view name;
};

/// Beside the type of its rows, `TABLE(LevelData, DungeonLevelData)` says that
/// `content/tables/DungeonLevelData.csv` has such rows. In code it is `Tables::DungeonLevelData`.
#define TABLE(Row, Name)                          \
    namespace Tables {                            \
    inline constexpr Table<::Row> Name = {#Name}; \
    }
