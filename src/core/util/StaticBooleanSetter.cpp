/*
 * Puts the shared flags of the hub and of the race back to their starting values when the
 * component is created. They are static, so without this they would keep what an earlier scene
 * left in them.
 */
#include "core/hub/EventManager.h"
#include "core/hub/RaceEventManager.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

using Hub = Managers::EventManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

/// Starts the game's shared flags anew together with its scene.
class StaticBooleanSetter : public Component {
    void OnCreated() override {
        // A new flag is reset only if it is added to one of these lists.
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
        // This is another class than Hub, though both are called EventManager, so its flags need a
        // list of their own.
        Clear(RaceHub::RaceStartedBool, RaceHub::IsPlayerCrashed, RaceHub::RaceFinishedBool,
              RaceHub::StopCarMovement, RaceHub::TrafficCarsCreated, RaceHub::RoadsCreated);
        Hub::RaceDriverChestRewards.Clear();
        // This one starts as true and therefore cannot go through Clear.
        Hub::IsTuningCameraResetted = true;
    }
    // Accepts only plain bool variables, by reference; passing a member of another type does not
    // compile.
    static void Clear(std::same_as<bool> auto&... flags) { ((flags = false), ...); }
};

REGISTER(StaticBooleanSetter)
