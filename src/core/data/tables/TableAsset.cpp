#include "core/data/tables/TableAsset.h"

#include <stdexcept>

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "platform/data/DataReader.h"

void TableAsset::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    const bool hasTables = excelData;
    if (!hasTables) {
        if (reader.errors.empty()) reader.Note(content, "excelData: there are no tables to read");
        excelData = std::make_shared<GameData>();  // empty ones, with which the game goes on as it can
    }
    try {
        LoadExcel();
    } catch (const std::invalid_argument& error) {
        reader.errors.push_back(error.what());
    }
    if (hasTables) Check(TableCheck(*excelData, reader));
}
