#pragma once
#include "platform/data/Enum.h"

/// The game's analytics events, by the names under which the services know them.
ENUM(AnalyticsEventTypeEnum, chestUnl, tuningUpg, intAdStart, intAdComp, rwAdStart, rwAdComp, sessStart,
     bsCardOpen, bsCardUpg, carUnl, colCatComp, colComp, colRaceStart, colRaceComp, colRaceFail, drItemCraft,
     drItemUpg, eventComp, eventQuestComp, eventStart, genUnl, iapComp, restoComp, restoFail, restoSkip,
     restoStart, rivRaceComp, rivRaceFail, rivRaceStart, sDayComp, timeRaceComp, timeRaceRewComp,
     timeRaceStart, transComp, autoUpgradeComp, timeRaceFail, questViewGuardHit)

/// What the events tell.
ENUM(AnalyticsParameterEnum, abGroupName, adName, adNtw, adPlace, adRev, appVersion, arcadeKey, autoTier,
     autoUpgId, bolt, bsBarLvl, bsCardName, bsCardNewLvl, bsUnlCardCount, btn3AccelLvl, btn3Name, btn3NewLvl,
     btn3SpeedLvl, btn3StamLvl, carChCount, carCount, carId, carPower, chDropPlace, chRw, chTier, chType,
     codeKey, colCatName, colRaceCount, colRaceId, colRacePlace, deviceId, drAcsTier, drChCount,
     drExtraProfit, drItemName, drItemNewLevel, drItemTier, driftPlayt, driverToken, eventCarId, eventDiff,
     eventName, eventQuestId, fuelLastCount, gamePlace, garageCount, garageId, garagePlayt, gen1Lvl, gen2Lvl,
     gen3Lvl, genName, genNewLvl, gold, iapCat, iapCurr, iapName, iapPrice, iapScreen, key, money,
     offerAction, offerName, plyNtw, profitBoost, questId, questLineId, restoLvl, rivRaceCount, rivRaceId,
     rivRacePlace, rwAdDuration, sDayId, sDayLoopId, sDayScore, sessCount, sessIntCount, sessPlayt,
     sessRwCount, ticket, timeRaceCount, timeRacePlace, timeRewId, totalAdRev, totalIapRev, totalIntCount,
     totalPlayt, totalRwCount, transCurr, transName, transPrice, transScreen, tunCount, tunId, uiName,
     restoLastLvl = 98)
