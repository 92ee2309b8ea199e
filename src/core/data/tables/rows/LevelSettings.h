#pragma once
#include "core/data/tables/Table.h"
#include "core/vocabulary/LiveEvents.h"
#include "platform/data/Fields.h"

/// The numbers of the car of a level. Speeds are in km/h, times in seconds. An upgrade costs its base cost
/// times its multiplier for each level, and adds its increase rate to its base.
struct LevelSettings {
    int LevelID = 0;
    ::EventTypes EventTypes{};
    int TrafficDensity = 0;               // cars on the road
    float StaminaReloadDeceleration = 3;  // not used: the driver's skills and cards decide it
    float IdleSpeed = 0;
    float BrakeTime = 50;  // not used: the driver's skills decide it
    double StaminaBaseCost = 0;
    float StaminaCostMultiplier = 0;
    float StaminaBase = 0;
    float StaminaIncreaseRate = 0;
    float TopSpeedBaseCost = 0;
    float TopSpeedCostMultiplier = 0;
    float TopSpeedBase = 0;
    float TopSpeedIncreaseRate = 0;
    float AccelerationBaseCost = 0;
    float AccelerationCostMultiplier = 0;
    float AccelerationBase = 0;
    float AccelerationIncreaseRate = 0;
    float FuelCapacity = 0;
    float FuelConsumption = 0;  // a second, at top speed
    float FuelRegenerationTime = 0;
    float CarTopSpeed = 0;  // of the highest gear
    int CarGearCount = 0;
    float GrowthRatio = 0;  // from one gear to the next
    float GearMinSpeedCoeff = 0;
    FIELDS(LevelID, EventTypes, TrafficDensity, StaminaReloadDeceleration, IdleSpeed, BrakeTime,
           StaminaBaseCost, StaminaCostMultiplier, StaminaBase, StaminaIncreaseRate, TopSpeedBaseCost,
           TopSpeedCostMultiplier, TopSpeedBase, TopSpeedIncreaseRate, AccelerationBaseCost,
           AccelerationCostMultiplier, AccelerationBase, AccelerationIncreaseRate, FuelCapacity,
           FuelConsumption, FuelRegenerationTime, CarTopSpeed, CarGearCount, GrowthRatio, GearMinSpeedCoeff)
};
TABLE(LevelSettings, LevelSettings, .mayBeMissing = true)
TABLE(LevelSettings, LevelSettings_ER_A, .mayBeMissing = true)
TABLE(LevelSettings, LevelSettings_ECO_A, .mayBeMissing = true)
TABLE(LevelSettings, LevelSettings_ECO_B, .without = "EventTypes, StaminaReloadDeceleration, BrakeTime")
TABLE(LevelSettings, LevelSettings_ID_D, .mayBeMissing = true)
TABLE(LevelSettings, CustomerGarageLevelSettings,
      .without = "EventTypes, StaminaReloadDeceleration, BrakeTime")
TABLE(LevelSettings, WeekendEventLevelSettings, .without = "StaminaReloadDeceleration, BrakeTime")
TABLE(LevelSettings, DungeonLevelSettings, .without = "EventTypes, StaminaReloadDeceleration, BrakeTime")
