#pragma once
#include <string_view>
#include <vector>

#include "core/data/levels/LevelLists.h"

class DataReader;
class GameData;
enum class RewardType;

/// Notes what is wrong with tables whose single cells make sense. Configuration assets use it once they have
/// taken their rows.
class TableCheck {
public:
    TableCheck(const GameData& tables, DataReader& reader) : tables(tables), reader(reader) {}

    /// What is wrong unless `holds`. `where` is a row of a table or a whole table.
    void That(bool holds, const void* where, std::string_view field, std::string_view problem) const;
    void Within(double number, double least, double most, const void* row, std::string_view field) const;
    /// Of a level that isn't there nobody would ever see the row. Answers whether it is.
    bool IsLevel(int levelID, size_t levels, const void* row, std::string_view field) const;
    /// All that the row gives can be won.
    template <class Row>
    void GivesPrizes(const Row& row) const {
        if constexpr (requires { row.RewardType; }) IsPrize(row.RewardType, &row, "RewardType");
        if constexpr (requires { row.RewardType1; }) IsPrize(row.RewardType1, &row, "RewardType1");
        if constexpr (requires { row.RewardType2; }) IsPrize(row.RewardType2, &row, "RewardType2");
        if constexpr (requires { row.RewardType3; }) IsPrize(row.RewardType3, &row, "RewardType3");
        if constexpr (requires { row.RewardType4; }) IsPrize(row.RewardType4, &row, "RewardType4");
    }
    /// A kind of challenge that stands in only one of the two tables never comes.
    template <class Row, class Other>
    void HaveSameKinds(const std::vector<Row>& one, const std::vector<Other>& two) const {
        const auto areAllIn = [this](const auto& others, const auto& rows) {
            for (const auto& row : rows) {
                bool isThere = false;
                for (const auto& other : others) isThere |= other.ChallengeType == row.ChallengeType;
                if (!isThere) ReportAlone(&row, &others);
            }
        };
        areAllIn(two, one);
        areAllIn(one, two);
    }
    /// Level ids count up from 1, for each event. Answers how many there are; none is wrong too.
    template <class Row>
    int CountLevels(const std::vector<Row>& table, EventTypes event = EventTypes::None) const {
        int count = 0;
        const Row* wrong = nullptr;  // one mistake shifts all rows behind it
        for (const Row& row : table) {
            if (row.EventTypes == event && row.LevelID != ++count && !wrong) wrong = &row;
        }
        That(!wrong, wrong, "LevelID", "levels must count up from 1");
        if (count == 0) ReportMissing(&table, event);
        return count;
    }
    /// Rows that begin again after their end, so many of them, reach as far as the levels.
    void Reaches(const void* table, int rows, int levels, EventTypes event = EventTypes::None) const;
    static bool IsWeekendEvent(EventTypes event);
    static std::vector<EventTypes> WeekendEvents();
    template <class Row>
    void BelongToWeekendEvents(const std::vector<Row>& table) const {
        for (const Row& row : table) {
            That(IsWeekendEvent(row.EventTypes), &row, "EventTypes", "must be a weekend event");
        }
    }
    /// There are rows for each.
    template <class Row>
    void CoverWeekendEvents(const std::vector<Row>& table) const {
        for (const EventTypes event : WeekendEvents()) {
            bool hasRow = false;
            for (const Row& row : table) hasRow |= row.EventTypes == event;
            if (!hasRow) ReportMissing(&table, event);
        }
    }
    /// There is one row for each level up to `last`.
    template <class Row>
    void Covers(const std::vector<Row>& table, int last) const {
        if (table.empty() && last > 0) return ReportMissing(&table, EventTypes::None);
        for (int level = 1; level <= last; level++) {
            const Row* found = nullptr;
            for (const Row& row : table) {
                if (row.LevelID != level) continue;
                That(!found, &row, "LevelID", "the level has a row already");
                found = &row;
            }
            if (!found) ReportMissing(&table, level);
        }
    }

private:
    void IsPrize(RewardType reward, const void* row, std::string_view field) const;
    void ReportAlone(const void* row, const void* otherTable) const;
    void ReportMissing(const void* table, EventTypes event) const;
    void ReportMissing(const void* table, int level) const;

    const GameData& tables;
    DataReader& reader;
};
