#pragma once
#include "platform/assets/Asset.h"

class GameData;
class TableCheck;

/// A configuration asset that takes its rows from the tables when it loads: { "excelData": "tables/GameData"
/// }.
class TableAsset : public Asset {
public:
    AssetRef<GameData> excelData;
    FIELDS(excelData)

    /// Copies the rows. What is wrong with them beyond repair, it throws as a std::invalid_argument.
    virtual void LoadExcel() = 0;

protected:
    /// Whether the rows make sense together.
    virtual void Check(const TableCheck&) const {}

private:
    void Read(const Json& content, DataReader& reader) override;
};
