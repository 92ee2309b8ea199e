#pragma once
#include "platform/data/Enum.h"

/// Perks help with one car. Content and saves hold the numbers.
namespace PerkSystem {

ENUM(PerkType, None, LowFuelRush, LowFuelEfficiency, ExtendedFuelTank, AutoRefuel, ComboDrifter,
     DriftForStamina, BurnoutMaster, RecklessDrift, OvertakeCombo, RushFlow, BigRigBonus, NeedForSpeed,
     FullThrottle, SneakyOvertake, RushHourMaster, EndlessRushHour, EcoMode, LivingOnTheEdge, StaminaFreeze,
     StaminaFreezeTime, QuickStamina, PerfectShift, ManualShifter, ExtraGear, ShiftBoost, ShiftBoostPlus,
     DownshiftEarning, Acceleration, TopSpeed, Stamina, LaunchControl, SpeedDemon, HeavyLoad, BoostBurst,
     NitroGlide)

/// The families of perks.
ENUM(PerkBuildType, FuelBuild, DriftBuild, OvertakeBuild, RushHourBuild, StaminaBuild, ShiftBuild, BasicBuild,
     None)

ENUM(PerkTierType, None, Common, Rare, Legendary)

/// What the car must do for a perk to work.
ENUM(ConditionType, None, Fuel, DriftAngle, Stamina, Speed, Gear, Overtake, ShiftBoost, FuelRate, Nos,
     NormalizedSpeed, NormalizedDriftAngle)
ENUM(ComparisionType, None, Above, Below, Equal)

/// What a perk changes, and how.
ENUM(EffectType, None, OvertakeIncome, DriftIncome, FuelConsumption, FuelCapacity, Fuel, Stamina, DriftRate,
     PerfectDriftLuck, TrafficDensity, Overtake, TopSpeed, Acceleration, FreezeStamina, FreezeStaminaDuration,
     StaminaConsumption, GearCount, GearRate, ShiftIncome, CloseDrift, CloseDriftRate, OvertakeCombo,
     LargeOvertake, PassUnderOvertake, StaminaCapacity, DownShift, Nos, Cooldown, Duration, DriftCombo,
     RecklessDrift, NosDuration, DriftComboIncome, OvertakeComboIncome, RushHour, DownShiftIncome,
     QuickStamina, PerfectShift)
ENUM(OperationType, None, Multiply, Divide, Add, Subtract)

}  // namespace PerkSystem
