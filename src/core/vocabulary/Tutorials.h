#pragma once
#include "platform/data/Enum.h"

inline namespace Enums {

/// Content and saves hold the numbers, as for the features.
ENUM(TutorialType, FirstTuning, FirstUpgrade, CompleteCar = 5, TabDependentTuning = 9, RaceButton = 23,
     RaceInsideInfo = 25, CompleteCar_B = 34, RivalRaceButton, InventoryButtonForce, InventoryInside,
     InventoryChestOpenButton, CardUpgradeButton, EventsButton, SevenDayChallenge, DungeonButton,
     DungeonInsideInfo, AutoPilotButton, EnergySystem, EnergySystemActivated, SpecialEventButton,
     AutoPilotUpgradePanelButton, AutoPilotUpgradeInside, CollectionBookButton)

}  // namespace Enums

/// What the player unlocks on the way, mostly by completing tutorials.
ENUM(FeatureType, None, TimeAgainst, RivalRace, Income, Tuning, Events, CardUpgrade, DriverInside, Garage,
     Shop, HatTab, DriverButton, DriverChest, SevenDayChallenge, Dungeon, AccessoriesTab, AutoPilot,
     EnergySystem, SpecialEventButton, AutoPilotUpgradeButton, AutoPilotUpgradeInside, CollectionBook)
