/*
 * Turns CSV text into records with the help of their field descriptions. ReadRows splits the text
 * into lines of cells, matches the first line to the fields and hands each filled cell on as the
 * JSON value it stands for. On the way it gathers missing columns, empty cells and copied rows,
 * which NoteForgotten judges afterwards, when the number of rows is known. These lists aren't
 * cleared between calls, so each table needs a reader of its own.
 */
#include "core/data/tables/TableReader.h"

#include <fmt/format.h>
#include <simdjson.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <set>

#include "platform/data/Nearest.h"
#include "platform/data/SplitNames.h"
#include "platform/text/Letters.h"

namespace {

constexpr const char* emptyText = "\"\"";  // a cell that says so

/// A place for messages.
Json At(uint32_t line) {
    Json place;
    place.line = line;
    return place;
}

template <class T>
std::optional<T> Number(std::string_view text) {
    T number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be used up: as int64_t, "12" gives 12, but "1.5" stops at the point and
    // gives nothing. A number too large for T gives nothing either.
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

/// What the cell would be in JSON.
Json Value(const std::string& cell, const Type& type) {
    // Must come before the numbers, or a text such as "007" would become 7.
    if (type.enumeration || *type.info == typeid(std::string)) return Json(cell);
    if (const auto whole = Number<int64_t>(cell)) return Json(*whole);
    // from_chars also takes "inf" and "nan" for numbers; they stay text here.
    if (const auto real = Number<double>(cell); real && std::isfinite(*real)) return Json(*real);
    // Spreadsheet programs write them in capitals.
    const std::string small = Text::ToLower(cell);
    return small == "true" || small == "false" ? Json::Parse(small) : Json(cell);
}

/// Spreadsheet programs add columns without a name where a comment has more commas than the table.
void DropUnusedColumns(auto& lines) {
    // Goes from right to left, so that erasing a column doesn't shift those still to be looked at.
    // A line too short to reach the column counts as empty there. A column with a name stays even
    // if no row fills it, since the header is one of the lines.
    for (size_t i = lines.empty() ? 0 : lines.front().cells.size(); i-- > 0;) {
        const auto isEmpty = [i](auto& line) { return i >= line.cells.size() || line.cells[i].empty(); };
        if (!std::ranges::all_of(lines, isEmpty)) continue;
        for (auto& line : lines)
            if (i < line.cells.size()) line.cells.erase(line.cells.begin() + static_cast<ptrdiff_t>(i));
    }
}

}  // namespace

std::vector<TableReader::Line> TableReader::Split(std::string_view table) {
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";  // some programs begin with it
    if (table.starts_with(byteOrderMark)) table.remove_prefix(byteOrderMark.size());
    std::vector<Line> lines;
    uint32_t number = 1;
    for (size_t at = 0; at < table.size(); number++) {
        // Begins with one empty cell, so that there is a last cell to add letters to.
        Line line{number, {""}};
        bool quoted = false;
        for (; at < table.size() && (quoted || table[at] != '\n'); at++) {
            const char letter = table[at];
            if (letter == '"' && quoted && table.substr(at + 1, 1) == "\"") {
                line.cells.back() += table[at++];  // two quotes are one
            } else if (letter == '"') {
                quoted = !quoted;
                // Marks a cell that holds nothing but a pair of quotes, so that it differs from
                // one left blank. ReadCell turns the mark back into an empty text.
                if (!quoted && line.cells.back().empty()) line.cells.back() = emptyText;
            } else if (letter == ',' && !quoted) {
                line.cells.emplace_back();
            } else if (letter != '\r') {
                number += letter == '\n';
                line.cells.back() += letter;
            }
        }
        at++;
        if (quoted) Note(At(line.number), "the quotes that begin here never end");
        for (std::string& cell : line.cells) cell = std::string(Text::Trim(cell));
        const bool isComment = line.cells.front().starts_with("//");
        const bool isEmpty =
            std::all_of(line.cells.begin(), line.cells.end(), [](auto& c) { return c.empty(); });
        // Lines dropped here were counted all the same, so the numbers of the others still fit the
        // file.
        if (!isComment && !isEmpty) lines.push_back(std::move(line));
    }
    DropUnusedColumns(lines);
    return lines;
}

// Gives one entry for each cell of the header, null where no field has that name, so that an index
// into a row's cells is also one into the result.
std::vector<const Field*> TableReader::ReadHeader(const Line& line, const std::vector<Field>& fields) {
    std::vector<const Field*> columns;
    for (const std::string& name : line.cells) {
        const auto field =
            std::find_if(fields.begin(), fields.end(), [&](auto& each) { return each.name == name; });
        columns.push_back(field == fields.end() ? nullptr : &*field);
        if (columns.back()) continue;
        Nearest nearest(name);
        for (const Field& each : fields) nearest.Consider(each.name);
        Note(At(line.number), fmt::format("there is no column \"{}\"{}{}", name,
                                          nearest.found.empty() ? "" : "; did you mean ", nearest.found));
    }
    headerLine = line.number;
    // A header with "LevelId" instead of "LevelID" gives one message, not two. In return, one
    // unknown name keeps other missing columns from being listed.
    const bool isMisspelt = std::ranges::count(columns, nullptr) > 0;  // then it isn't missing
    for (const Field& field : fields)
        if (!isMisspelt && std::ranges::count(header, field.name) == 0)
            missingColumns.emplace_back(field.name);
    return columns;
}

void TableReader::ReadCell(const std::string& cell, uint32_t line, const Field& field, void* row) {
    if (!simdjson::validate_utf8(cell))  // some spreadsheet programs write it only when asked
        return Note(At(line),
                    fmt::format("{}: a sign that is not UTF-8; save it as \"CSV UTF-8\"", field.name));
    // Blank cells don't get this far and keep the field's default, while the mark for an empty
    // text sets it.
    Json value = Value(cell == emptyText ? "" : cell, *field.type);
    value.line = line;
    ReadPart(field.name, value, *field.type, field.In(row));
}

std::vector<uint32_t> TableReader::ReadRows(std::string_view table, const Type& list, void* to) {
    lines = Split(table);
    // Emptied first, so that no row keeps values from an earlier reading where its cells are
    // blank.
    list.list->resize(to, 0);
    if (lines.empty()) return {};
    header = lines.front().cells;
    emptyCells.resize(header.size());
    // Gets its full size before the first row is filled, one less than the lines because of the
    // header.
    list.list->resize(to, lines.size() - 1);

    std::vector<uint32_t> numbers;
    std::vector<const Field*> columns;
    for (const Line& line : lines) {
        if (&line == &lines.front()) continue;
        void* row = list.list->at(to, numbers.size());
        // The fields are asked of a record, so the header waits for the first row. It has at least
        // one cell, so this happens once.
        if (columns.empty()) columns = ReadHeader(lines.front(), list.element->fields(row));
        if (line.cells.size() > columns.size()) Note(At(line.number), "there are more cells than columns");
        for (size_t i = 0; i < columns.size(); i++) {
            // Cells missing at the end of a short line count as empty too.
            if (i >= line.cells.size() || line.cells[i].empty()) {
                emptyCells[i].push_back(line.number);
            } else if (columns[i]) {
                ReadCell(line.cells[i], line.number, *columns[i], row);
            }
        }
        // The header was skipped, so there is a line before this one. Comments and blank lines are
        // gone by now, so two equal rows with a comment between them count as neighbours.
        if (line.cells == (&line - 1)->cells) copies.push_back(line.number);
        numbers.push_back(line.number);
    }
    rowCount = numbers.size();
    return numbers;
}

void TableReader::NoteForgotten(const TableFile& file) {
    // Takes out the columns that may be missing before the rest are noted.
    SplitNames(file.without, [this](std::string_view name) { std::erase(missingColumns, name); });
    for (const std::string& column : missingColumns) Note(At(headerLine), "there is no column " + column);
    for (size_t i = 0; i < header.size(); i++)
        NoteUnlessUsual(emptyCells[i], header[i] + ": is empty; if that is meant, say 0, None or \"\"");
    // The key replaces the test for copies: it finds equal rows wherever they stand, not just next
    // to each other, and mayRepeatRows has no say then.
    if (!file.key.empty()) return NoteTwins(file.key);
    if (!file.mayRepeatRows) NoteUnlessUsual(copies, "the row is the same as the one above");
}

void TableReader::NoteTwins(std::string_view key) {
    std::vector<size_t> columns;
    SplitNames(key, [&](std::string_view name) {
        // A name that the header lacks gives header.size(), which is no column's index.
        columns.push_back(static_cast<size_t>(std::ranges::find(header, name) - header.begin()));
    });
    if (std::ranges::count(columns, header.size()) > 0) return;  // that the column is missing is told
    // Holds the key cells of the lines so far, compared together and as text: "1" and "01" are
    // different keys, and with two columns both must agree.
    std::set<std::vector<std::string>> known;
    for (const Line& line : lines) {
        std::vector<std::string> own;
        for (const size_t i : columns) own.push_back(i < line.cells.size() ? line.cells[i] : "");
        if (!known.insert(own).second)
            Note(At(line.number), fmt::format("{}: another row has the same", key));
    }
}

void TableReader::NoteUnlessUsual(const std::vector<uint32_t>& found, std::string_view problem) {
    // What many rows do is taken as meant. Of 100 rows, up to 5 are noted and 6 are not; below 40
    // rows, a single one is noted and two are not.
    if (found.size() > std::max<size_t>(1, rowCount / 20)) return;
    for (const uint32_t line : found) Note(At(line), problem);
}
