#pragma once
#include "platform/data/Enum.h"

inline namespace Enums {

/// The number of a scene is its place in the list of scenes.
ENUM(SceneType, PreInit, Init, Main, Garage, EventGarage = 7, RaceMechanics, Hall, WorkshopRace, Workshop)

/// Every screen and popup. Content and saves hold the numbers.
ENUM(ScreenType, None, Loading, Idle, Shop, UpgradeQuest, Garage = 6, TutorialScreen = 15, Transition,
     Settings = 18, Investor = 20, PurchaseConfirm, Booster, Connection, ShopLoading, Chest = 27,
     ChestOfferPopup, RaceScreen = 30, RaceProgressPopup, RaceWinScreen, RaceFailScreen, RaceRivalPopup = 38,
     InvestorBooster, EventPopup, EventBuyPass = 42, DriverScreen, DriverChestPreOpen, DriverChestOpen,
     EventWeekendLeaderboard = 47, EventWeekendDifficulty, CardUpgradeScreen, OfflineEarning, LevelRewards,
     PremiumMembership, PremiumDailyRewardPopup, GoldPopup, DriverMetaInfo, CardUpgradeInfo,
     RivalRaceRatingWarning, DriverItemInfo, SevenDayChallenge, DungeonMenu, DungeonFail = 62, DungeonRewards,
     RaceScreenMechanics = 70, CustomizationChestPreOpen, EnergyEmergencyBoostOffer, OutOfEnergyScreen,
     PremiumPlusMembership, PremiumPlusDailyRewardPopup, F1TransitionScreen, DailyMission,
     RivalRaceLeagueRewardsPopup, SpecialEventScreen, CollectionBookScreen, AutopilotInfoScreen,
     CollectionBookInfoScreen, PerkSelection, LearnedPerks, PerkTest, Hall, HallCar, HallWelcome,
     DriverUpgrade, PlayerUpgrade, Order, OrderMap, Delivery, CarComplete, Tuning, Projects)

}  // namespace Enums

/// The small panels of the idle screen, of which one shows at a time.
ENUM(PanelType, Upgrade, Tuning, Quest, Customization, PlayerUpgrade, ChestUpgrade)
