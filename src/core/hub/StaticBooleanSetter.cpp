/*
 * When the component is created, it puts shared state that outlives a scene back to its starting
 * values, so that nothing left by the last scene steers the next. Most of it is flags set to false
 * through one helper, first those of the game's hub, then those of the race hub. The driver chest
 * rewards are emptied, and one camera flag starts as true.
 */
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/DeveloperTools.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Scenes.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Tutorials.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

namespace Hub = Managers::EventManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

/// Starts the game's shared flags anew together with its scene.
class StaticBooleanSetter : public Component {
    void OnCreated() override {
        // A new flag in the hub isn't reset by itself; it has to be named here.
        Clear(Hub::GameStarted, Hub::ShowIdleWelcome, Hub::WeekendEventLoaded, Hub::RaceStart,
              Hub::RaceLaunch, Hub::AdditiveSceneLoaded, Hub::Transitioning, Hub::ChestOfferPopUpStatus,
              Hub::ChestOpenedPopUpStatus, Hub::ApplyingTuning, Hub::SkipTuningAnimation, Hub::IsGarageOpened,
              Hub::DeliverCarsOpened, Hub::IsNewDivisonsFirstLevelSet, Hub::LoadIdleWithTransitionAfterRace,
              Hub::OrderMapOpenedForInspect, Hub::StartOrderOpened, Hub::IsTutorialRunning,
              Hub::PerkTestModeRemoveState, Hub::TruckArrived, Hub::CarUnlockedYet,
              Hub::IsWelcomeScreenActive, Hub::HighlightAfterRivalRace, Hub::ComingBackFromRivalRace,
              Hub::QuestPanelActivity, Hub::GarageOpenedForUnlock, Hub::IsLevelRewardsScreenActive,
              Hub::GiveLevelRewards, Hub::GarageScreenOpenedForUnlock, Hub::CustomerGarageOpenedForUnlock,
              Hub::DungeonModeActive, Hub::CompletedLastDungeonLevel, Hub::LeavedCustomerGarage,
              Hub::IsAnyRacePanelActive, Hub::FormulaActive, Hub::LoadCustomerGarageAfterRivalRace);
        // These are all six flags that the race hub declares.
        Clear(RaceHub::RaceStartedBool, RaceHub::IsPlayerCrashed, RaceHub::RaceFinishedBool,
              RaceHub::StopCarMovement, RaceHub::TrafficCarsCreated, RaceHub::RoadsCreated);
        Hub::RaceDriverChestRewards.Clear();
        // It starts as true, so it can't go through the helper.
        Hub::IsTuningCameraResetted = true;
    }
    // Takes the flags by reference and accepts only bool, so a counter or an event passed by
    // mistake doesn't compile.
    static void Clear(std::same_as<bool> auto&... flags) { ((flags = false), ...); }
};

REGISTER(StaticBooleanSetter)
