/*
 * Offers chests by distance driven. A target is kept as a total distance: the current reading plus
 * a stretch that grows with the car's upgrades. One endless loop waits for the garage, sets a
 * target if there is none, polls until the target is reached and the road is clear, makes the
 * offer and sets the next target. A game start sets the target anew beside that loop, which sees
 * the new value at its next check. Both work only when offers are based on distance.
 */
#include <algorithm>
#include <cmath>

#include "chests/offers/ChestOfferTimer.h"
#include "core/data/levels/LevelUpgradeData.h"
#include "core/hub/FreeMoment.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Offers.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelUpgradeSettingsProvider.h"
#include "driving/ICarContext.h"
#include "driving/path/PathFollower.h"
#include "platform/data/Registry.h"
#include "platform/math/Normalize.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace Chest {

/// Offers a chest each time the player has driven some way. The better his car, the longer the way.
class ChestDistanceRewardTimer final : public ChestOfferTimer {
public:
    // Metres for a car without upgrades, and for one with all of them.
    float baseDistanceMin = 2250, baseDistanceMax = 3500;
    // Only the ratio of these three counts, because their sum is divided out: 0.5 each gives the
    // same result as 1 each.
    float staminaEffectMultiplier = 0.5f, topSpeedEffectMultiplier = 0.5f,
          accelerationEffectMultiplier = 0.5f;
    // Added on top of the distance from the upgrades. A negative value counts as 0.
    float baseExtraPercentage = 15;
    FIELDS(baseDistanceMin, baseDistanceMax, staminaEffectMultiplier, topSpeedEffectMultiplier,
           accelerationEffectMultiplier, baseExtraPercentage)

private:
    void OnEnabled() override {
        // This override replaces the base method, so the base has to be called for its own set-up
        // to happen.
        ChestOfferTimer::OnEnabled();
        Listen(Hub::StartGame, &ChestDistanceRewardTimer::OnStartGame);
    }
    void OnStarted() override {
        if (IsDistanceBased()) RunDistanceBasedRewardLoop().Forget();
    }

    Task<> RunDistanceBasedRewardLoop() {
        co_await Frames(3);
        while (true) {
            co_await WaitForGarage();
            co_await Seconds(0.33);
            // A game start may already have set a target, which is then kept.
            if (_nextChestDistance < 0) co_await ScheduleNextChestDistance();
            do {
                co_await Until(IsRoadClear);
                // The road must be clear both before and after this second, so a brief gap does
                // not count. It also sets the pace, as an offer that is not due is checked about
                // once a second.
                co_await Seconds(1);
            } while (!IsRoadClear() || !IsDue());
            co_await OfferChest();
            // The next stretch counts from the reading after the offer, not from the old target:
            // at 5000 with a stretch of 3000, the next chest is due at 8000.
            co_await ScheduleNextChestDistance();
        }
    }

    /// A new world counts from its own start.
    void OnStartGame() {
        if (IsDistanceBased()) RecalculateTargetDistanceOnStartGame().Forget();
    }
    Task<> RecalculateTargetDistanceOnStartGame() {
        co_await WaitForGarage();
        co_await Seconds(0.2);
        co_await ScheduleNextChestDistance();
    }

    Task<> ScheduleNextChestDistance() {
        co_await WaitForDistanceInitialization();
        _nextChestDistance = GetPlayerTotalDistance() + GetChestDistance();
    }
    /// While the world is built the reading is 0, or jumps. Gives up after some seconds.
    Task<> WaitForDistanceInitialization() const {
        // 20 samples of 0.25 seconds make at most 5 seconds, after which the caller goes on with
        // whatever the reading is.
        constexpr int mostSamples = 20;
        constexpr double farthestJump = 1500;
        for (int i = 0; i < mostSamples; i++) {
            const double first = GetPlayerTotalDistance();
            co_await Seconds(0.25);
            const double distance = GetPlayerTotalDistance();
            // Two readings must agree: 0 then 2000 is a jump and fails, while 2000 then 2010
            // passes.
            if (distance >= 1 && std::abs(distance - first) <= farthestJump) co_return;
        }
    }

    bool IsDue() const override {
        // A negative target means none is set, and without this test any reading would pass it.
        // While another offer is active the chest stays due and comes later.
        return _nextChestDistance >= 0 && GetPlayerTotalDistance() >= _nextChestDistance &&
               !Hub::IsAnyOfferActive();
    }
    double GetPlayerTotalDistance() const {
        return playerCar->PathFollower ? playerCar->PathFollower->GetTotalDistanceTravelled() : 0;
    }

    // Half of all upgrades gives a progress of 0.5 and, with the default values, 2875 metres. The
    // extra 15 percent makes that 3306.25, which lies within the limits of 1900 and 3600.
    float GetChestDistance() const {
        const LevelUpgradeData* upgrades =
            levelUpgradeSettings->GetLevelUpgradeSettings(currentLevel->GetRealLevelID());
        // At least 1, so that the division below is never by zero, even without settings for the
        // level.
        const auto most = static_cast<float>(std::max(1, upgrades ? upgrades->MaxUpgradeAmount : 1));
        const auto share = [most](int level) {
            return std::clamp(static_cast<float>(level) / most, 0.0f, 1.0f);
        };
        // If all multipliers are 0, the small floor avoids 0 / 0 and progress becomes 0.
        const float weights = std::max(
            staminaEffectMultiplier + topSpeedEffectMultiplier + accelerationEffectMultiplier, 0.0001f);
        const float progress = (share(staminaUpgradeLevel->Value()) * staminaEffectMultiplier +
                                share(topSpeedUpgradeLevel->Value()) * topSpeedEffectMultiplier +
                                share(accelerationUpgradeLevel->Value()) * accelerationEffectMultiplier) /
                               weights;
        float distance = Normalize(progress, 0, 1, baseDistanceMin, baseDistanceMax);
        distance *= 1 + std::max(0.0f, baseExtraPercentage) / 100;
        // With the defaults a fully upgraded car comes to 3500 * 1.15 = 4025 and is cut to 3600.
        distance = std::clamp(distance, baseDistanceMin - 350, baseDistanceMax + 100);
        // Applied after the limits, so the stretch may exceed them: 3600 becomes 5400.
        return gameSettings->ChestTierC() ? distance * 1.5f : distance;
    }

    Inject<Mechanic::Car::ICarContext> playerCar{this, "Player"};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ILevelUpgradeSettingsProvider> levelUpgradeSettings{this};
    Inject<GenericParameter<int>> staminaUpgradeLevel{this, "StaminaUpgradeLevel"};
    Inject<GenericParameter<int>> topSpeedUpgradeLevel{this, "TopSpeedUpgradeLevel"};
    Inject<GenericParameter<int>> accelerationUpgradeLevel{this, "AccelerationUpgradeLevel"};
    double _nextChestDistance = -1;  // none yet
};
REGISTER(ChestDistanceRewardTimer)

}  // namespace Chest
