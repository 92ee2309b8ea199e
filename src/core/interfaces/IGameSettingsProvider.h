#pragma once
#include <utility>

struct TrafficPattern;
inline namespace Enums {
enum class LaneType;
}
namespace Utilities {
enum class QualityLevel;
}

namespace Interfaces {

/// The settings that hold for the whole game.
class IGameSettingsProvider {
public:
    virtual ~IGameSettingsProvider() = default;

    // Variants of the game that are compared with each other.

    virtual bool UpgradeButtonHoldActive() const = 0;
    virtual bool UpgradeButtonTapActiveAllTimeRW() const = 0;
    virtual bool CustomizationChestStackAndUpgradesRW() const = 0;
    virtual bool OnboardingA() const = 0;
    virtual bool OnboardingB() const = 0;
    virtual bool CustomizationChestStack() const = 0;
    virtual bool ChestTierDef() const = 0;
    virtual bool ChestTierA() const = 0;
    virtual bool ChestTierB() const = 0;
    virtual bool ChestTierC() const = 0;

    // Road, driving and camera.

    /// Metres to the right of the middle of the road.
    virtual float GetLanePosition(LaneType lane) const = 0;
    /// None when content has no pattern.
    virtual const TrafficPattern* GetRandomTrafficPattern() = 0;
    /// How many metres of road ahead of the player the traffic covers.
    virtual float GetPlayerFieldOfView() const = 0;
    /// Where from the middle of the road the lanes lie, in degrees: 0 is above it, 90 to the right.
    virtual float GetSplineOffsetAngle() const = 0;
    virtual float GetDriftAngleFovPenalty() const = 0;  // spare
    virtual float GetDriftAngleLimit() const = 0;
    /// km/h, for every car.
    virtual float GetTopSpeedLimit() const = 0;
    virtual float GetPerformanceBoostMultiplier() const = 0;
    virtual float GetStaminaBoostMultiplier() const = 0;
    virtual float GetIdleSpeedCameraFov() const = 0;
    virtual float GetCarPivotPos() const = 0;
    virtual float GetCameraXFollowSpeed() const = 0;

    virtual bool GetTestMode() const = 0;
    virtual bool IsTutorialSkipped() const = 0;
    virtual Utilities::QualityLevel GetQualityLevel() const = 0;
    virtual void SetQualityLevel(Utilities::QualityLevel level) = 0;

    // Money. Times are in seconds.

    /// Minutes, and the factor of the income meanwhile.
    virtual std::pair<float, float> GetIncomeBoostData() const = 0;
    /// Turns the tutorial off, and on again when called once more.
    virtual void DisableTutorial() = 0;
    virtual float MoneyEarnInterval() const = 0;
    virtual float GetF1MoneyEarnInterval() const = 0;
    virtual float GetShopMoneyMultiplier() const = 0;
    virtual float GetInvestorMoneyMultiplier() const = 0;
    virtual float GetInvestorGold() const = 0;
    virtual float GetRaceHardLevelDistancePenalty() const = 0;
    virtual float GetDebugDeltaPositionThreshold() const = 0;  // spare
    virtual float GetOfflineEarningMultiplier() const = 0;
    virtual float GetInvestorOfferTime() const = 0;
    virtual float GetInvestorOfferScreenTime() const = 0;
    /// The shortest and the longest.
    virtual std::pair<float, float> GetMoneyRaceIntervals() const = 0;
    /// For the current car.
    virtual double GetTuningCost(int tuningID) const = 0;

    virtual bool RaceMechanicsWithoutStamina() const = 0;

    // Advertisements and offers, in seconds.

    virtual float GetAdInterval() const = 0;
    virtual float GetRaceAdInterval() const = 0;
    virtual bool IsRaceInterstitialBlocked() const = 0;
    virtual float GetChestOfferPopupTime() const = 0;
    virtual float GetAdIntervalAndroid() const = 0;
    virtual float GetAdIntervalIOS() const = 0;
    virtual float GetChestOfferPopupTimeAndroid() const = 0;
    virtual float GetChestOfferPopupTimeIOS() const = 0;
};

}  // namespace Interfaces
