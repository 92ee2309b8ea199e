#pragma once
#include <string_view>
#include <vector>

#include "core/vocabulary/LiveEvents.h"

class DataReader;
class GameData;

/// Notes what is wrong with tables whose single cells make sense. Configuration assets use it once they have
/// taken their rows.
class TableCheck {
public:
    TableCheck(const GameData& tables, DataReader& reader) : tables(tables), reader(reader) {}

    /// What is wrong unless `holds`. `where` is a row of a table or a whole table.
    void That(bool holds, const void* where, std::string_view field, std::string_view problem) const;
    /// Level ids count up from 1, for each event. Answers how many there are; none is wrong too.
    template <class Row>
    int CountLevels(const std::vector<Row>& table, EventTypes event = EventTypes::None) const {
        int count = 0;
        for (const Row& row : table) {
            if (row.EventTypes == event)
                That(row.LevelID == ++count, &row, "LevelID", "levels must count up from 1");
        }
        if (count == 0) ReportMissing(&table, event);
        return count;
    }
    /// There is a row for each level up to `last`.
    template <class Row>
    void Covers(const std::vector<Row>& table, int last) const {
        for (int level = 1; level <= last; level++) {
            bool found = false;
            for (const Row& row : table) found |= row.LevelID == level;
            if (!found) ReportMissing(&table, level);
        }
    }

private:
    void ReportMissing(const void* table, EventTypes event) const;
    void ReportMissing(const void* table, int level) const;

    const GameData& tables;
    DataReader& reader;
};
