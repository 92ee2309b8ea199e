#pragma once
#include "core/data/tables/Table.h"
#include "platform/data/DataReader.h"

/// Reads rows from a table that a spreadsheet program writes as "comma-separated values":
///
///     LevelID,CarType,CarTier
///     // The first garage
///     1,L001,D
///     2,L002,D
///
/// The first line names the fields of the rows, in any order. What a row leaves empty keeps its default.
/// Texts with commas stand in quotes, and `""` is a text that is meant to be empty.
class TableReader : public DataReader {
public:
    using DataReader::DataReader;

    /// `list` is the type of a list of records. Answers in which line each row begins.
    std::vector<uint32_t> ReadRows(std::string_view table, const Type& list, void* to);
    /// Notes what somebody forgot: a column, cells that hardly another row leaves empty, and to change a row
    /// that he copied, or its key.
    void NoteForgotten(const TableFile& file);

    std::vector<std::string> header;  // the names of its columns

private:
    struct Line {
        uint32_t number = 0;
        std::vector<std::string> cells;
    };
    std::vector<Line> Split(std::string_view table);
    std::vector<const Field*> ReadHeader(const Line& line, const std::vector<Field>& fields);
    void ReadCell(const std::string& cell, uint32_t line, const Field& field, void* row);
    void NoteTwins(std::string_view key);
    void NoteUnlessUsual(const std::vector<uint32_t>& found, std::string_view problem);

    std::vector<Line> lines;  // the first names the columns
    size_t rowCount = 0;
    uint32_t headerLine = 0;
    std::vector<std::string> missingColumns;
    std::vector<std::vector<uint32_t>> emptyCells;  // by column, in which lines
    std::vector<uint32_t> copies;                   // of the row above
};
