#include "core/data/tables/TableAsset.h"

#include <stdexcept>

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "platform/data/DataReader.h"

void TableAsset::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    if (!excelData) return reader.Note(content, "excelData: there are no tables to read");
    try {
        LoadExcel();
    } catch (const std::invalid_argument& error) {
        reader.errors.push_back(error.what());
    }
    Check(TableCheck(*excelData, reader));
}
