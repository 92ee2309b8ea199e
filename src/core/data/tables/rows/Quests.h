/*
 * Describes what quests and daily missions ask for and what they give, with the extra rewards on
 * the way. A quest row carries its target and its reward together. A daily mission is split:
 * DailyMissionMapping has the text and the feature it needs, DailyMissionItems the count and
 * reward for each difficulty, and ChallengeType links the two.
 */
#pragma once
#include <string>

#include "core/data/tables/Table.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Progress.h"
#include "core/vocabulary/Rewards.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/data/Fields.h"

struct QuestExcelData {
    int GroupID = 0, LevelID = 0, QuestID = 0;
    std::string Header;
    ::ProgressType ProgressType{};
    double TargetValue = 0;
    ::RewardType RewardType{};
    double RewardAmount = 0;
    std::string ColorValue;
    FIELDS(GroupID, LevelID, QuestID, Header, ProgressType, TargetValue, RewardType, RewardAmount, ColorValue)
};
// QuestID alone is the key, so it must not come twice in this table, even under another GroupID or
// LevelID.
TABLE(QuestExcelData, QuestExcelData, .without = "ColorValue", .key = "QuestID")
TABLE(QuestExcelData, QuestExcelData_ER_A, .without = "ColorValue", .key = "QuestID", .mayBeMissing = true)

struct SevenDayQuestExcelData {
    int DayID = 0, QuestID = 0;
    std::string Header;
    ::ProgressType ProgressType{};
    double TargetValue = 0;
    ::RewardType RewardType{};
    double RewardAmount = 0;
    int XpAmount = 0;
    FIELDS(DayID, QuestID, Header, ProgressType, TargetValue, RewardType, RewardAmount, XpAmount)
};
// Here the day is part of the key: quest 1 of day 2 and quest 1 of day 3 are two rows.
TABLE(SevenDayQuestExcelData, SevenDayQuestData, .key = "DayID, QuestID")
TABLE(SevenDayQuestExcelData, SevenDayQuestData_B, .mayBeMissing = true)

/// A reward on the way to the end.
struct PinPointExcelData {
    int PinPointPercent = 0, PinPointID = 0;
    // None marks an unused slot, so a table with fewer reward columns can leave the later slots as
    // they are.
    RewardType RewardType1 = RewardType::None;
    double RewardAmount1 = 0;
    RewardType RewardType2 = RewardType::None;
    double RewardAmount2 = 0;
    RewardType RewardType3 = RewardType::None;
    double RewardAmount3 = 0;
    FIELDS(PinPointPercent, PinPointID, RewardType1, RewardAmount1, RewardType2, RewardAmount2, RewardType3,
           RewardAmount3)
};
// A type of its own with the same fields, so that code can tell these rows from those of daily
// missions by type.
struct SevenDayPinPointExcelData : PinPointExcelData {};
TABLE(SevenDayPinPointExcelData, SevenDayPinPointData, .without = "RewardType3, RewardAmount3",
      .key = "PinPointID")
struct DailyMissionPinPointExcelData : PinPointExcelData {};
TABLE(DailyMissionPinPointExcelData, DailyMissionPinPointData,
      .without = "RewardType2, RewardAmount2, RewardType3, RewardAmount3", .key = "PinPointID")

/// How much a daily mission asks for, and what it gives.
struct DailyMissionItems {
    ::ProgressType ChallengeType{};
    ChallengeDifficultyType Difficulty{};
    int Count = 0, XpAmount = 0;
    ::RewardType RewardType{};
    double RewardAmount = 0;
    FIELDS(ChallengeType, Difficulty, Count, XpAmount, RewardType, RewardAmount)

    DailyMissionItems Clone() const { return *this; }
};
TABLE(DailyMissionItems, DailyMissionItems)

/// What daily missions may ask for, once the player has the feature that it needs.
struct DailyMissionMapping {
    ::ProgressType ChallengeType{};
    std::string Description;
    FeatureType FeatureCheck{};
    int MaxUsing = 0;
    FIELDS(ChallengeType, Description, FeatureCheck, MaxUsing)

    DailyMissionMapping Clone() const { return *this; }
};
TABLE(DailyMissionMapping, DailyMissionMappings)
