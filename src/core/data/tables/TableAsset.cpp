#include "core/data/tables/TableAsset.h"

#include <stdexcept>

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "platform/assets/Assets.h"
#include "platform/data/DataReader.h"

void TableAsset::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    if (!excelData) {
        if (reader.errors.empty()) reader.Note(content, "excelData: there are no tables to read");
        excelData = Assets::Load<GameData>("tables/GameData");     // the game has no others
        if (!excelData) excelData = std::make_shared<GameData>();  // empty ones: it goes on as it can
    }
    const bool isWhole = reader.errors.empty();  // or rows would be blamed for what it lacks
    try {
        LoadExcel();
    } catch (const std::invalid_argument& error) {
        reader.errors.push_back(error.what());
    }
    if (isWhole) Check(TableCheck(*excelData, reader));
}
