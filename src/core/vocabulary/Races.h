#pragma once
#include "platform/data/Enum.h"

inline namespace Enums {

/// Races against the clock, for time or money, run on the main road; races against a rival have a scene of
/// their own.
ENUM(RaceMode, None, TimeAgainst, Rivalry)

}  // namespace Enums

/// The models of rival cars. Their names are part of asset keys.
ENUM(RivalType, OPP_001, OPP_002, OPP_003, OPP_004, OPP_005, OPP_006, OPP_007, OPP_008, OPP_009, OPP_010,
     OPP_011)

ENUM(BossType, None, Razor, Kira, Izzy, Wes)

/// The clans of rivals, one for each car tier.
ENUM(RivalClanType, None, IronVultures, NitroSerpents, CrimsonRev, BlackLotus)

/// How a race stands on the list of races.
ENUM(RacePopupUIItemState, Available, Completed, Lock)

namespace CollectionBook {

/// The sections of the collection book.
ENUM(CollectionEntryPoint, MainFunnel, Dungeon, EventTokyoStreets, EventGermanAutobahn, EventDubaiDeserts,
     EventAmericanCountryside, None)

/// What the collection book rewards once all its races are won.
ENUM(RewardAreaType, PerCarComplete, Garage1Complete, Garage2Complete, Garage3Complete, DungeonComplete,
     EventTokyoComplete, EventGermanComplete, EventDubaiComplete, EventAmericanComplete,
     FullCollectionComplete)

}  // namespace CollectionBook

namespace RaceMechanics::Scripts {

/// The screens of the race scene, apart from the game's own.
ENUM(UIScreenType, NULL_, GAME, TUTORIAL, WIN, FAIL, SETTINGS, PAUSE, GARAGE, CARSELECTION, CARCOLORSELECTION,
     CARWHEELSELECTION, CARSPOILERSELECTION, CARNEONSELECTION, UPGRADEAREA, CAROFFERPANEL, ITEMREWARDPANEL,
     ITEMPROGRESSPANEL, CARUNLOCKEDPANEL, NOSTUTORIAL)

namespace Extensions {
ENUM(HapticType, Default, Warning, Failure, Success, Light, Medium, Heavy, Vibrate, Selection)
}

}  // namespace RaceMechanics::Scripts
