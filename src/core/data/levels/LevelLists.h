#pragma once
#include <algorithm>
#include <span>
#include <vector>

#include "core/vocabulary/Cars.h"
#include "core/vocabulary/LiveEvents.h"

// What the lists of levels and of what belongs to levels have in common.

constexpr int levelsPerGarage = 8;  // in the main list
constexpr int levelsPerEventGarage = 3;

/// Garages of the main list count from 0 here.
inline int GarageOf(int levelID) { return (std::max(levelID, 1) - 1) / levelsPerGarage; }
inline int FirstLevelOf(int garage) { return garage * levelsPerGarage + 1; }

/// The row of a level in a list that begins again after its end. None when there are no rows.
template <class Row>
const Row* RepeatedRow(std::span<const Row> rows, int levelID) {
    return rows.empty() ? nullptr : &rows[static_cast<size_t>(std::max(levelID, 1) - 1) % rows.size()];
}
template <class Row>
const Row* RepeatedRow(const std::vector<Row>& rows, int levelID) {
    return RepeatedRow(std::span(rows), levelID);
}

/// The first row with this level id, or none.
template <class List>
auto* FindRow(const List& rows, int levelID) {
    const auto row =
        std::find_if(rows.begin(), rows.end(), [&](const auto& each) { return each.LevelID == levelID; });
    return row == rows.end() ? nullptr : &*row;
}

/// The first row with this car, or none.
template <class List>
auto* FindCar(const List& rows, CarType car) {
    const auto row =
        std::find_if(rows.begin(), rows.end(), [&](const auto& each) { return each.CarType == car; });
    return row == rows.end() ? nullptr : &*row;
}

/// Puts the rows of each event together, in the order in which they came.
template <class Row>
void SortByEvent(std::vector<Row>& rows) {
    std::ranges::stable_sort(rows, {}, &Row::EventTypes);
}
/// Of rows that are sorted so.
template <class Row>
std::span<const Row> RowsOfEvent(const std::vector<Row>& rows, EventTypes event) {
    return std::ranges::equal_range(rows, event, {}, &Row::EventTypes);
}
