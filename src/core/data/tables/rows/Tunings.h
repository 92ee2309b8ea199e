#pragma once
#include <string>

#include "core/data/tables/Table.h"
#include "core/vocabulary/Cars.h"
#include "core/vocabulary/Customization.h"
#include "core/vocabulary/LiveEvents.h"
#include "platform/data/Fields.h"

/// A step of tuning: what it changes on the car, and the items that it unlocks.
struct TuningData {
    int TuningID = 0;
    ::CarType CarType{};
    ::CarVariantType CarVariantType{};
    std::string Header;
    CustomizationType TuningType{};
    std::string SingleModify, UnlockTab;
    int DefaultItemID = 0, SingleModifyItemID = 0, ConnectedTuningID = 0, ItemIDToUnlock1 = 0,
        ItemIDToUnlock2 = 0, ItemIDToUnlock3 = 0;
    FIELDS(TuningID, CarType, CarVariantType, Header, TuningType, SingleModify, UnlockTab, DefaultItemID,
           SingleModifyItemID, ConnectedTuningID, ItemIDToUnlock1, ItemIDToUnlock2, ItemIDToUnlock3)
};
TABLE(TuningData, TuningData, .without = "ItemIDToUnlock3")
TABLE(TuningData, TuningData_B, .mayBeMissing = true)
TABLE(TuningData, Tunings_ChestTierA, .mayBeMissing = true)
TABLE(TuningData, Tunings_ChestTierB, .mayBeMissing = true)

/// Which items of a kind belong to which tier, for one car: their numbers, with commas between.
struct CustomizationTierData {
    ::CarType CarType{};
    CustomizationType TuningType{};
    std::string Common, Rare, Epic, Legendary;
    FIELDS(CarType, TuningType, Common, Rare, Epic, Legendary)
};
TABLE(CustomizationTierData, CustomizationTierData, .without = "CarType")
TABLE(CustomizationTierData, CustomizationTierData_B, .without = "CarType", .mayBeMissing = true)

/// What a step of tuning costs, in wrenches.
struct TuningCostData {
    int LevelID = 0, TuningID = 0;
    double Cost = 0;
    ::EventTypes EventTypes{};
    FIELDS(LevelID, TuningID, Cost, EventTypes)
};
TABLE(TuningCostData, TuningCostData, .without = "EventTypes")
TABLE(TuningCostData, TuningCostData_B, .mayBeMissing = true)
TABLE(TuningCostData, EventTuningCostData)
TABLE(TuningCostData, DungeonTuningCostData, .without = "EventTypes")

struct ArcadeTuningCostData {
    int LevelID = 0, TuningID = 0;
    double Cost = 0, IdleTuningReward = 0;
    FIELDS(LevelID, TuningID, Cost, IdleTuningReward)
};
TABLE(ArcadeTuningCostData, ArcadeTuningCostData)
