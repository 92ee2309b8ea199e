/*
 * Reads an asset in two stages: its own fields first, then the rows that LoadExcel takes from the
 * tables and Check judges.
 */
#include "core/data/TableAsset.h"

#include <stdexcept>

#include "core/data/GameData.h"
#include "core/data/TableCheck.h"
#include "platform/data/DataReader.h"

void TableAsset::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    if (!excelData) return reader.Note(content, "excelData: there are no tables to read");
    try {
        LoadExcel();
    } catch (const std::invalid_argument& error) {
        // Check still runs after this, on whatever LoadExcel has left. Other kinds of exception
        // pass through.
        reader.errors.push_back(error.what());
    }
    Check(TableCheck(*excelData, reader));
}
