#pragma once
#include <string>

#include "platform/data/Enum.h"

/// Chests with parts for the car. The queue is saved by number.
ENUM(ChestType, COMMON = 1, RARE, EPIC, LEGENDARY, MYTHICAL)
std::string GetChestName(ChestType chestType, bool firstLetterUpperCase = true);

/// Where a chest with car parts came from. Analytics get the name.
ENUM(ChestDropType, idle, shop, garage, debugger = 4, race, quest, tokyoEvent, dubaiEvent, germanEvent,
     blackMarketEvent, milestoneEvent, challengeEvent, rivRace, timeRace, americanEvent, driverReward,
     sevenDayChallenge, dailyMission, none = 99)

ENUM(ChestContentType, Customization, Driver)

inline namespace Enums {

/// How the chest screen goes through the queue.
ENUM(CustomizationChestOpenType, Default, SingleRewarded, OneByOne, AllAtOnce)

}  // namespace Enums

namespace InventorySystem {

/// Chests with items for the driver. The regional ones belong to the weekend events.
ENUM(ChestType, COMMON, RARE, EPIC, LEGEND, AMERICAN, GERMAN, DUBAI, JAPAN, PREMIUM)

/// Where a chest with driver items came from.
ENUM(ChestDropType, None, Shop, GermanEvent, AmericanEvent, DubaiEvent, JapanEvent, BlackMarketEvent,
     MilestoneEvent, ChallengeEvent, RivRace, TimeRace, Idle, DriverReward, SevenDayChallenge, DailyMission)

}  // namespace InventorySystem
