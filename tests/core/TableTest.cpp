/*
 * Checks how CSV text is turned into typed rows and how mistakes in it are reported. Most tests
 * hand text straight to a TableReader, whose file name serves to label messages: ReadRows fills
 * the rows and collects errors, and NoteForgotten, called after it, adds complaints about gaps and
 * repeated rows. The last two tests go through Assets instead, where GameData holds the tables and
 * other assets check them against each other and write what they find to the log.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableReader.h"
#include "core/data/tables/rows/Garages.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/data/tables/rows/Races.h"
#include "platform/assets/Assets.h"
#include "platform/log/Log.h"
#include "platform/storage/Files.h"

namespace {

// The table argument is the CSV text itself, not a path. The caller's errors are replaced, so one
// vector can't mix the messages of two reads.
std::vector<LevelData> Read(const char* table, std::vector<std::string>& errors) {
    TableReader reader("LevelData.csv");
    std::vector<LevelData> rows;
    reader.ReadRows(table, typeOf<std::vector<LevelData>>, &rows);
    errors = reader.errors;
    return rows;
}

TEST(Tables, ReadWhatSpreadsheetProgramsWrite) {
    TableReader reader("Customers.csv");
    std::vector<CustomerData> rows;
    // The text has a byte order mark, Windows line ends, a comment line that contains a comma, and
    // a quoted cell with a comma, doubled quotes and a line break. The row of bare commas is
    // skipped, and the last row is shorter than the header.
    const std::vector<uint32_t> lines = reader.ReadRows(
        "\xEF\xBB\xBF"
        "CustomerTitle,DivisionID,CustomerName,,\r\n"  // as many commas as in the longest line
        "// the first, garage\r\n"
        "\"Driver, \"\"Queen\"\" of\nthe street\", 1 ,Lena\r\n"
        ",,\r\n"
        "7,2",
        typeOf<std::vector<CustomerData>>, &rows);
    EXPECT_TRUE(reader.errors.empty()) << reader.errors[0];
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0].CustomerTitle, "Driver, \"Queen\" of\nthe street");
    EXPECT_EQ(rows[0].DivisionID, 1);
    EXPECT_EQ(rows[0].CustomerName, "Lena");
    EXPECT_EQ(rows[1].CustomerTitle, "7");
    EXPECT_EQ(rows[1].CustomerName, "");
    EXPECT_EQ(lines, (std::vector<uint32_t>{3, 6}));
}

TEST(Tables, EmptyCellsKeepTheDefault) {
    TableReader reader("Races.csv");
    std::vector<RaceFunnelData> rows;
    reader.ReadRows("RaceFunnelId,RewardType,RewardType2,RaceTime\n3,Wrench,,2.5",
                    typeOf<std::vector<RaceFunnelData>>, &rows);
    EXPECT_EQ(rows.at(0).RewardType, RewardType::Wrench);
    // The cell between the two commas is empty, so the member keeps the value it was constructed
    // with and no error arises.
    EXPECT_EQ(rows.at(0).RewardType2, RewardType::None);
    EXPECT_EQ(rows.at(0).RaceTime, 2.5f);
}

TEST(Tables, ErrorsNameFileLineAndColumn) {
    const struct {
        const char* table;
        const char* error;
    } cases[] = {
        {"LevelID,CarType\n1,L001\n2,L0001", "LevelData.csv:3: CarType: expected a name of CarType, found"},
        {"LevelID\n1.5", "LevelData.csv:2: LevelID: expected a whole number"},
        {"LevelID\n\"1", "LevelData.csv:2: the quotes that begin here never end"},
        {"LevelId\n1", "LevelData.csv:1: there is no column \"LevelId\"; did you mean LevelID"},
        {"LevelID\n1,2", "LevelData.csv:2: there are more cells than columns"},
        {"LevelID\n\xE9", "LevelData.csv:2: LevelID: a sign that is not UTF-8"},
    };
    for (const auto& [table, error] : cases) {
        std::vector<std::string> errors;
        Read(table, errors);
        // One mistake must give exactly one message, without further errors that merely follow
        // from it.
        ASSERT_EQ(errors.size(), 1u) << table;
        // Compares only the beginning, so a case may leave out the tail of a message, such as the
        // text that was found.
        EXPECT_EQ(errors[0].substr(0, std::string_view(error).size()), error);
    }
}

TEST(Tables, WhatWasForgottenIsTold) {
    TableReader reader("Customers.csv");
    std::vector<CustomerData> rows;
    reader.ReadRows(
        "DivisionID,CustomerName,CustomerTitle,StartOrderMessage1\n"
        "1,Lena,,\"\"\n"
        "2,,,\"\"\"\"\"\"\n"  // as spreadsheet programs write what looks like this
        "3,Max,Boss,Hello\n"
        "3,Max,Boss,Hello",
        typeOf<std::vector<CustomerData>>, &rows);
    reader.NoteForgotten({.without = "StartOrderMessage2, DeliverOrderMessage1, CarStartScreenMessage"});
    EXPECT_EQ(reader.errors,
              (std::vector<std::string>{
                  "Customers.csv:1: there is no column DeliverOrderMessage2",
                  "Customers.csv:3: CustomerName: is empty; if that is meant, say 0, None or \"\"",
                  "Customers.csv:5: the row is the same as the one above"}));
    // The two quotes in the cell mark the text as empty on purpose, so it isn't reported as
    // forgotten.
    EXPECT_EQ(rows.at(0).StartOrderMessage1, "");
    // Six quotes are a quoted cell that contains two quote characters, and that too is read as an
    // intended empty text.
    EXPECT_EQ(rows.at(1).StartOrderMessage1, "");
}

TEST(Tables, ACopiedRowNeedsAKeyOfItsOwn) {
    TableReader reader("Customers.csv");
    std::vector<CustomerData> rows;
    reader.ReadRows(
        "DivisionID,CustomerName,CustomerTitle\n"
        "1,Lena,Driver\n"
        "2,Lena,Driver\n"
        "2,Max,Driver\n"
        "1,Max,Driver",
        typeOf<std::vector<CustomerData>>, &rows);
    // The key is the pair of both columns. Each value occurs twice, but the four pairs 1 Lena, 2
    // Lena, 2 Max and 1 Max all differ.
    reader.NoteForgotten({.without = "StartOrderMessage1, StartOrderMessage2, DeliverOrderMessage1, "
                                     "DeliverOrderMessage2, CarStartScreenMessage",
                          .key = "DivisionID, CustomerName"});
    EXPECT_TRUE(reader.errors.empty()) << reader.errors[0];
    reader.NoteForgotten({.key = "DivisionID"});
    EXPECT_EQ(reader.errors,
              (std::vector<std::string>{"Customers.csv:4: DivisionID: another row has the same",
                                        "Customers.csv:5: DivisionID: another row has the same"}));
}

TEST(Tables, KnowWhereTheirRowsStand) {
    const auto tables = Assets::Load<GameData>("tables/GameData");
    ASSERT_TRUE(tables);
    // Has to be a reference: PlaceOf finds a row by its address, and a copied vector would have
    // other addresses.
    const std::vector<LevelData>& levels = tables->Rows(Tables::LevelData);
    EXPECT_EQ(tables->PlaceOf(&levels[3]), "tables/LevelData.csv:6");
    EXPECT_EQ(tables->PlaceOf(&levels), "tables/LevelData.csv");
}

TEST(Tables, RowsThatMakeNoSenseTogetherAreNamed) {
    const std::string folder = std::filesystem::temp_directory_path() / "tables";
    // Paths are relative to the tables folder, so the weekend event steps out of it with "..".
    // Both folders are made on each call, so the order of the writes doesn't matter.
    const auto write = [&](const std::string& file, std::string_view text) {
        Files::MakeFolder(folder + "/tables");
        Files::MakeFolder(folder + "/live/weekends");
        Files::Write(folder + "/tables/" + file, text);
    };
    write("GameData.json", R"({ "type": "GameData" })");
    write("../live/weekends/Tokyo.json", R"({ "type": "WeekendEvent", "event": "TokyoStreets" })");
    // Level 2 is missing, and two rows are too few for a garage, so this one table causes two
    // different errors.
    write("LevelData.csv", "LevelID,CarType\n1,L001\n3,L002");
    write("LevelRewardsData.csv", "LevelID,DriverChestReward1,DriverChestReward2\n1,None, epic\n2,,golden");
    write("LevelSettings_ECO_B.csv", "LevelID,IdleSpeed\n1,50");
    // Level 1 needs 5 upgrades for a wrench but allows only 4, so it never earns one. Level 3
    // earns one per 5 of its 10 upgrades, and the message counts three times those 2 wrenches, 6,
    // against a tuning cost of 7. Counted the same way, level 2 reaches 9, just its cost.
    write("LevelUpgradeData.csv", "LevelID,RequiredUpgradeForWrench,MaxUpgradeAmount\n1,5,4\n2,5,15\n3,5,10");
    write("TuningCostData.csv", "LevelID,TuningID,Cost\n2,1,9\n3,1,7");
    write("Numbers.json", R"({ "type": "LevelSettingsSO", "excelData": "tables/GameData" })");
    write("Upgrades.json", R"({ "type": "LevelUpgradeSettingsSO", "excelData": "tables/GameData" })");
    write("Database.json", R"({ "type": "LevelDatabaseSO", "excelData": "tables/GameData" })");
    write("Rewards.json", R"({ "type": "LevelRewardsSO", "excelData": "tables/GameData" })");
    write("Settings.json", R"({ "type": "LevelSettingsSO" })");

    // The folder has to be set before the loads below, as the keys are looked up in it.
    Assets::SetFolder(folder);
    LogCapture log;
    // Bad data doesn't stop an asset from loading; the complaints go to the log.
    for (const char* key :
         {"tables/Database", "tables/Rewards", "tables/Settings", "tables/Numbers", "tables/Upgrades"})
        EXPECT_TRUE(Assets::Load(key));
    for (const char* error : {
             "tables/LevelData.csv:3: LevelID: levels must count up from 1",
             "tables/LevelData.csv: LevelID: a garage has 8 levels",
             "tables/LevelData.csv:3: CarType: there is no model assets/L002/L002/PC_L002",
             "tables/WeekendEventLevelData.csv: EventTypes: there are no rows for TokyoStreets",
             "There is no table tables/DungeonLevelData.csv",
             "tables/DungeonLevelData.csv: there are no rows",
             "tables/LevelRewardsData.csv:3: Unknown ChestType in DriverChestReward2: 'golden'",
             "tables/Settings.json:1: excelData: there are no tables to read",
             "tables/LevelSettings_ECO_B.csv: there are 2 levels, but numbers only for 1",
             "tables/LevelSettings_ECO_B.csv:1: there is no column GrowthRatio",
             "tables/LevelUpgradeData.csv:2: MaxUpgradeAmount: the car can never earn a wrench",
             "tables/LevelUpgradeData.csv:4: the car's upgrades pay 6 wrenches, but its tuning costs 7",
         }) {
        // Four of the five assets share tables/GameData, yet each complaint may appear only once.
        EXPECT_EQ(log.Count(error, LogLevel::Error), 1) << error;
    }
    std::filesystem::remove_all(folder);
}

}  // namespace
