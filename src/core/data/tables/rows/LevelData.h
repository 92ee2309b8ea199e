#pragma once
#include "core/data/tables/Table.h"
#include "core/vocabulary/Cars.h"
#include "core/vocabulary/LiveEvents.h"
#include "platform/data/Fields.h"

/// A level, which is one car.
struct LevelData {
    int LevelID = 0;  // from 1, in each list
    ::CarType CarType{};
    ::CarVariantType CarVariantType{};
    int BaseCarRating = 0;
    ::CarTier CarTier{};
    ::EventTypes EventTypes{};  // the weekend event that it belongs to
    FIELDS(LevelID, CarType, CarVariantType, BaseCarRating, CarTier, EventTypes)

    LevelData Clone() const { return *this; }
};
TABLE(LevelData, LevelData, .without = "EventTypes")
TABLE(LevelData, WeekendEventLevelData)
TABLE(LevelData, DungeonLevelData, .without = "EventTypes")
