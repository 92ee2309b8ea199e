#pragma once
#include <vector>

#include "core/data/settings/TrafficPattern.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Races.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"

class Random;
namespace AB {
class ChestTierAb;
class InvestorMoneyAmountAb;
}  // namespace AB
namespace Interfaces {
class ICarModificationProvider;
class ICurrentLevelProvider;
}  // namespace Interfaces

namespace Scriptables {

/// The numbers that tune the whole game. Some answers are settled in code, others depend on the experiment
/// that the player takes part in.
class GameSetttingsSO : public Asset, public Interfaces::IGameSettingsProvider {
public:
    bool TestMode = false;
    bool SkipTutorial = false;

    // Seconds between two payments for driving, with the player's car and with the formula car.
    float GroupA_MoneyEarnInterval = 0.5f;
    float F1_MoneyEarnInterval = 0.3f;

    float DebugDeltaPositionThreshold = 10;
    Utilities::QualityLevel QualityLevel{};

    // Road and traffic.
    OrderedMap<LaneType, float> lanePositions;  // metres to the right of the middle
    std::vector<TrafficPattern> trafficPatterns;
    float playerFieldOfView = 300;  // metres of road ahead that traffic covers
    float splineOffsetAngle = 90;   // degrees: lanes lie to the right of the middle, with 0 above it

    // The camera behind the car.
    float cameraMaxDampingOffset = 1.5f;
    float cameraXFollowSpeed = 8;  // a second
    float carPivotPos = -1.75f;    // metres

    // Races.
    float raceHardLevelDistancePenalty = 10;  // percent
    float minInterval = 0.1f;                 // seconds between the scores of a money race
    float maxInterval = 1;

    // Offers.
    float performanceBoostMultiplier = 1.2f;
    float staminaBoostMultiplier = 2;
    float investorOfferTime = 25;        // seconds
    float investorOfferScreenTime = 20;  // seconds

    // Driving.
    float gameTopSpeedLimit = 240;  // km/h
    float gameDriftAngleLimit = 60;
    float driftMovementAtMaxAngle = 1.25f;
    float driftSpeedPenaltyPercent = 10;
    float idleSpeedCameraFov = 65;
    float topSpeedCameraFov = 75;
    float driftAngleFovPenalty = 10;

    // Money, in multiples of what the car's upgrades cost now.
    float BaseIncomeMultiplier = 2;
    float shopMoneyMultiplier = 0;
    float investorMoneyMultiplier = 0;
    float investorGold = 0;
    std::vector<float> offlineEarningMultipliers;  // a minute, for each garage

    // Seconds between advertisements and between chest offers.
    float adIntervalAndroid = 180;
    float adIntervalIOS = 120;
    float raceAdIntervalAndroid = 30;
    float chestOfferPopupTimeAndroid = 90;
    float chestOfferPopupTimeIOS = 60;
    bool customizationChestStack = false;  // chests wait in a stack for each car, and are offered on the road

    FIELDS(TestMode, SkipTutorial, GroupA_MoneyEarnInterval, F1_MoneyEarnInterval,
           DebugDeltaPositionThreshold, QualityLevel, lanePositions, trafficPatterns, playerFieldOfView,
           splineOffsetAngle, cameraMaxDampingOffset, cameraXFollowSpeed, carPivotPos,
           raceHardLevelDistancePenalty, minInterval, maxInterval, performanceBoostMultiplier,
           staminaBoostMultiplier, investorOfferTime, investorOfferScreenTime, gameTopSpeedLimit,
           gameDriftAngleLimit, driftMovementAtMaxAngle, driftSpeedPenaltyPercent, idleSpeedCameraFov,
           topSpeedCameraFov, driftAngleFovPenalty, BaseIncomeMultiplier, shopMoneyMultiplier,
           investorMoneyMultiplier, investorGold, offlineEarningMultipliers, adIntervalAndroid, adIntervalIOS,
           raceAdIntervalAndroid, chestOfferPopupTimeAndroid, chestOfferPopupTimeIOS, customizationChestStack)

    // Variants that are settled.

    bool UpgradeButtonHoldActive() const override { return true; }
    bool UpgradeButtonTapActiveAllTimeRW() const override { return false; }
    bool CustomizationChestStackAndUpgradesRW() const override { return false; }
    bool OnboardingA() const override { return true; }
    bool OnboardingB() const override { return false; }
    bool IsRaceInterstitialBlocked() const override { return false; }

    // Variants that the player's experiment decides.

    bool ChestTierDef() const override;
    bool ChestTierA() const override;
    bool ChestTierB() const override;
    bool ChestTierC() const override;
    float GetInvestorMoneyMultiplier() const override;
    float GetInvestorOfferTime() const override;
    std::pair<float, float> GetIncomeBoostData() const override;

    float GetLanePosition(LaneType lane) const override;
    const TrafficPattern* GetRandomTrafficPattern() override;
    double GetTuningCost(int tuningID) const override;
    bool RaceMechanicsWithoutStamina() const override { return raceMode->Value() == RaceMode::Rivalry; }

    // These last until the game is closed.

    bool IsTutorialSkipped() const override { return TestMode || SkipTutorial; }
    void DisableTutorial() override { SkipTutorial = !SkipTutorial; }
    Utilities::QualityLevel GetQualityLevel() const override { return QualityLevel; }
    void SetQualityLevel(Utilities::QualityLevel level) override { QualityLevel = level; }

    // The settings as they stand.

    bool CustomizationChestStack() const override { return customizationChestStack; }
    bool GetTestMode() const override { return TestMode; }
    float MoneyEarnInterval() const override { return GroupA_MoneyEarnInterval; }
    float GetF1MoneyEarnInterval() const override { return F1_MoneyEarnInterval; }
    float GetDebugDeltaPositionThreshold() const override { return DebugDeltaPositionThreshold; }
    float GetPlayerFieldOfView() const override { return playerFieldOfView; }
    float GetSplineOffsetAngle() const override { return splineOffsetAngle; }
    float GetCameraDampOffset() const { return cameraMaxDampingOffset; }  // spare
    float GetCameraXFollowSpeed() const override { return cameraXFollowSpeed; }
    float GetCarPivotPos() const override { return carPivotPos; }
    float GetRaceHardLevelDistancePenalty() const override { return raceHardLevelDistancePenalty; }
    std::pair<float, float> GetMoneyRaceIntervals() const override { return {minInterval, maxInterval}; }
    float GetPerformanceBoostMultiplier() const override { return performanceBoostMultiplier; }
    float GetStaminaBoostMultiplier() const override { return staminaBoostMultiplier; }
    float GetInvestorOfferScreenTime() const override { return investorOfferScreenTime; }
    float GetTopSpeedLimit() const override { return gameTopSpeedLimit; }
    float GetDriftAngleLimit() const override { return gameDriftAngleLimit; }
    float GetDriftMovementAtMaxAngle() const { return driftMovementAtMaxAngle; }  // spare
    float GetDriftPenaltyPercent() const { return driftSpeedPenaltyPercent; }     // spare
    float GetIdleSpeedCameraFov() const override { return idleSpeedCameraFov; }
    float GetTopSpeedCameraFov() const { return topSpeedCameraFov; }  // spare
    float GetDriftAngleFovPenalty() const override { return driftAngleFovPenalty; }
    float GetShopMoneyMultiplier() const override { return shopMoneyMultiplier; }
    float GetInvestorGold() const override { return investorGold; }
    float GetOfflineEarningMultiplier() const override;
    float GetAdInterval() const override { return adIntervalAndroid; }
    float GetAdIntervalAndroid() const override { return adIntervalAndroid; }
    float GetAdIntervalIOS() const override { return adIntervalIOS; }
    float GetRaceAdInterval() const override { return raceAdIntervalAndroid; }
    float GetChestOfferPopupTime() const override { return chestOfferPopupTimeAndroid; }
    float GetChestOfferPopupTimeAndroid() const override { return chestOfferPopupTimeAndroid; }
    float GetChestOfferPopupTimeIOS() const override { return chestOfferPopupTimeIOS; }

private:
    void Read(const Json& content, DataReader& reader) override;

    Inject<AB::ChestTierAb> chestTierAb{this};
    Inject<AB::InvestorMoneyAmountAb> investorMoneyAmountAb{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<GenericParameter<RaceMode>> raceMode{this, "RaceMode"};
    Inject<Random> random{this};
};

}  // namespace Scriptables
