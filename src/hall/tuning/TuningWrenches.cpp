/*
 * Credits the driver with wrenches for tuning steps of main cars. Each new step is credited as
 * ApplyTuning is raised, while a single catch-up, guarded by a saved parameter, makes good the
 * steps completed earlier. Both take a step's worth from the hall's cost table, so a step without
 * a row there gives 0.
 */
#include <algorithm>

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Drivers.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Tuning.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Levels.h"
#include "garage/tuning/CarTuningSO.h"
#include "hall/tuning/ArcadeTuningCostHolderSO.h"
#include "hall/upgrades/DriverUpgrade.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

namespace Hub = Managers::EventManager;

/// Each step of a main car gives wrenches for the driver's lessons, wherever it is bought.
class TuningWrenches final : public Component {
    void OnEnabled() override {
        Listen(Hub::ApplyTuning, &TuningWrenches::OnTuned);
        for (const auto event : {&Hub::StartGame, &Hub::OnGarageOpened})
            Listen(*event, &TuningWrenches::GiveForOldSteps);
    }

    bool IsMainGarage() const { return currentLevel->GetWorld() == GameWorld::MainGarages; }
    double WorthOf(const LevelData& car, const TuningItem& step) const {
        return costs->GetCost(car.LevelID, step.ID).IdleTuningReward;
    }

    void OnTuned(TuningItem* step) const {
        const LevelData* car = carModification->GetCurrentLevelData();
        if (car && IsMainGarage()) Hub::AddArcadeWrench(WorthOf(*car, *step));
    }

    /// Those bought on the road gave nothing once: who has some gets, once, what he lacks.
    void GiveForOldSteps() {
        // Both events lead here, and the flag lets the catch-up through once. Outside the main
        // garages it stays unset, so a later event tries again.
        if (oldStepsGaveWrenches->Value() || !IsMainGarage()) return;
        oldStepsGaveWrenches->SetValue(true);
        // What the completed steps are worth, less what was spent or is still held: 500 - 120 -
        // 300 gives 80. Steps already credited by OnTuned are in the count and aren't paid twice;
        // a negative result gives nothing.
        Hub::AddArcadeWrench(std::max(0.0, Earned() - Spent() - Hub::GetArcadeWrenchCount()));
        Managers::SaveSystem::SaveCommonParameterAssets();
    }
    double Earned() const {
        double wrenches = 0;
        for (const LevelData& car : levelDatabase->GetMainFunnelLevelDataList()) {
            // The loop goes beyond the current car, so each one's tuning is loaded before its
            // completed steps are asked for.
            carModification->LoadTuningData(car);
            for (const TuningItem* step : carModification->GetSelectedCarCompletedTuningItems(car))
                wrenches += WorthOf(car, *step);
        }
        return wrenches;
    }
    // Three purchases at 40 add 120. DriverUpgradeManager has to have loaded its lessons before
    // this runs: with none loaded the sum is 0 and the catch-up would be too large.
    static double Spent() {
        double wrenches = 0;
        for (int level = 1; const DriverUpgrade* lesson = Hub::GetDriverUpgradeByLevel(level); level++)
            wrenches += lesson->progressLevel * lesson->cost;
        return wrenches;
    }

    Inject<ArcadeTuningCostHolderSO> costs{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<GenericParameter<bool>> oldStepsGaveWrenches{this, "OldStepsGaveWrenches"};
};
REGISTER(TuningWrenches)
