/*
 * Names the phases of input and the buttons that analytics can report. A button without a written
 * number takes the one before it plus one: idleGarageButton follows idleDriverButton = 2 and is 3.
 * The written numbers leave gaps and hold what follows in place, so a name put after
 * questHelpButton, which is 55, takes the free 56 and moves nothing. After idleTimeRaceButton = 57
 * no number is written, so a name inserted there shifts all the later ones; add new buttons at the
 * end. Renaming a button changes what analytics receive.
 */
#pragma once
#include "platform/data/Enum.h"

// The values run from Down at 0 to Scroll at 3 by their order alone, so a new phase belongs at the
// end. Click is a value apart from Up, so code that handles one does not thereby handle the other.
ENUM(UIInputPhase, Down, Up, Click, Scroll)

/// How a button is called in analytics, which get the name.
ENUM(ButtonTypeForAnalytics, none, idleDriverButton = 2, idleGarageButton, idleGeneratorUpgradeButton = 8,
     idleGeneratorUpgradeButtonExit, idleTuningUpgradeButton, idleTuningUpgradeButtonExit,
     idleSettingsButton = 13, moneyBarPlusButton, goldBarPlusButton, idleTotalBoostsInfoButton,
     shopButton = 26, shopGold1Button, shopGold2Button, shopGold3Button, shopGold4Button, shopGold5Button,
     shopGold6Button, shopExitButton, carInspectButton, driveButton = 38, navigationUiPlayerUpgradeButton,
     endRaceFailTryAgainButton = 50, endRaceFailBackButton, endRaceWinBackButton, endRaceWinX2RewardButton,
     questClaimButton, questHelpButton, idleTimeRaceButton = 57, timeRaceEnterButton, timeRaceExitButton,
     idleRivRaceButton, rivRaceExitButton, rivRaceCar1Button, rivRaceCar2Button, rivRaceRaceButton,
     settingsExitRaceButton, settingsGraphicsHighButton, settingsGraphicsLowButton, settingsVibrationOnButton,
     settingsVibrationOffButton, settingsSpeedUnitKmhButton, settingsSpeedUnitMphButton,
     settingsRestorePurchasesButton, shopDubaiEventPassButton, shopTokyoEventPassButton,
     shopGermanEventPassButton, shopAmericaEventPassButton, shopPremiumMembershipButton,
     idlePremiumPopupPurchaseButton, idlePremiumPopupExitButton, garageDriveButton, garagePreviousCarButton,
     garageNextCarButton, idleBsButton, bsCardClaimButton, bsBarInfoButton, bsTotalInfoButton,
     bsSkipAllButton, idleEventButton, eventDubaiPassActivateButton, eventTokyoPassActivateButton,
     eventGermanPassActivateButton, eventAmericaPassActivateButton, eventWeekendLeaderboardButton,
     eventWeekendExitButton, eventWeekendEnterButton, rwInvestorMoneyOfferButton, rwInvestorGoldOfferButton,
     rwIdleIncomex2Button, rwRareCarChestButton, rwEpicCarChestButton, rwLegendaryCarChestButton,
     rwTimeRaceWinx2Button, rwRivalRacex2Button, rwIdleStaminax2Button, rwIdlePerformanceBoostButton,
     rwBtn3StaminaButton, rwBtn3TopSpeedButton, rwBtn3AccelerationButton, rwBsCardBolt1Button,
     rwBsCardBolt2Button, rwShopDailyCarChestButton, rwShopDailyDriverChestButton, rwShopDailyGoldButton,
     rwOfflineEarningButton, idle7DaysFestButton, idleRestoRushButton, restoRushEnterButton,
     restoRushCompleteButton, restoRushCompleteLastLevelButton, rwOutOfFuelButton, rwKeepPlyFuelButton,
     outOfFuelPopupExitButton, keepPlyFuelPopupExitButton, staminaUpgradeButton, accelerationUpgradeButton,
     topSpeedUpgradeButton, rwIdleFormulaButton, idleDailyMissionButton, rwDailyNewTaskButton,
     idleDailyMissionClaimButton, idleDailyMissionGoTaskButton, idleAutoPilotButton, specialEventsButton,
     specialEventsRestoRushButton, specialEventsCollectionBookButton, specialEventsRivalRaceButton)
