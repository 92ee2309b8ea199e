/*
 * Works out the numbers a car drives with on the current level. Most getters start from the
 * level's settings in Row() and put upgrade levels, perks, offers and driver or card effects on
 * top. Formula mode swaps top speed and acceleration for fixed ones, but stamina only changes one
 * of its factors. GetTopSpeed and GetAcceleration leave the driver out; GetTopSpeedLimit and
 * GetVelocityAdditionPerSecond build on them and add him, so a change to the first two reaches
 * both.
 */
#include "core/data/levels/LevelSettingsProvider.h"

#include <stdexcept>

#include "core/data/levels/F1BoostSettings.h"
#include "core/data/tables/rows/LevelSettings.h"
#include "core/hub/PerkStats.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Drivers.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/Offers.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IPlayerUpgradeData.h"
#include "core/interfaces/IVaultData.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Upgrades.h"
#include "platform/math/Rounding.h"

namespace Hub = Managers::EventManager;
using PerkSystem::EffectType;

namespace Data {

namespace {

// The results are used as factors, so 1 means no effect.
float OfferEffect(OfferType offer) { return Hub::GetOfferEffect(offer); }
float DriverMultiplier(DriverUpgradeType upgrade) { return Hub::GetDriverUpgradeMultiplier(upgrade); }

}  // namespace

LevelSettingsProvider::LevelSettingsProvider() = default;

const ::LevelSettings& LevelSettingsProvider::Row() const {
    // Throws instead of returning made-up values, so the getters that read the row must not be
    // called before there are settings.
    if (!levelSettings) throw std::logic_error("There are no settings for the current level");
    return *levelSettings;
}

// A race turns formula mode off even while the formula car is active.
bool LevelSettingsProvider::IsFormulaMode() const { return Hub::FormulaActive && !raceActive->Value(); }

std::pair<double, float> LevelSettingsProvider::GetCurrencyValues(CarUpgradeCondition_A condition) const {
    const ::LevelSettings& row = Row();
    switch (condition) {
        case CarUpgradeCondition_A::STAMINA:
            return {row.StaminaBaseCost, row.StaminaCostMultiplier};
        case CarUpgradeCondition_A::TOPSPEED:
            return {row.TopSpeedBaseCost, row.TopSpeedCostMultiplier};
        case CarUpgradeCondition_A::ACCELERATION:
            return {row.AccelerationBaseCost, row.AccelerationCostMultiplier};
    }
    // The switch has no default, so a compiler can warn about a condition that is added and not
    // handled. A value outside the three ends here.
    throw std::out_of_range("condition");
}

float LevelSettingsProvider::GetStamina() const {
    const float stamina = Row().StaminaBase + Row().StaminaIncreaseRate * staminaUpgradeLevel->Value();
    // The formula car's factor takes the place of the stamina offer, while upgrades and perks
    // count in both cases. A base of 100 with 3 upgrades of 10 gives 130, and a perk of 1.1 makes
    // it 143 before the last factor.
    return stamina * PerkStats::Get(EffectType::StaminaCapacity) *
           (IsFormulaMode() ? formula->f1StaminaMultiplier : OfferEffect(OfferType::DoubleStamina));
}

float LevelSettingsProvider::GetTopSpeed() const {
    // Upgrades, offers and perks have no effect on the formula car's speed, and the level's row is
    // not read.
    if (IsFormulaMode()) return formula->formulaTopSpeed;
    const float speed = Row().TopSpeedBase + Row().TopSpeedIncreaseRate * topSpeedUpgradeLevel->Value();
    return speed * OfferEffect(OfferType::PerformanceBoost) * PerkStats::Get(EffectType::TopSpeed);
}

float LevelSettingsProvider::GetAcceleration() const {
    if (IsFormulaMode()) return formula->formulaAcceleration;
    // The offer boosts only what the upgrades give.
    const float upgrades = Row().AccelerationIncreaseRate * accelerationUpgradeLevel->Value();
    // With a base of 10, upgrades worth 4 and an offer of 1.5 this is 10 + 6 = 16, not 21; the
    // perk then multiplies the whole sum.
    return (Row().AccelerationBase + upgrades * OfferEffect(OfferType::PerformanceBoost)) *
           PerkStats::Get(EffectType::Acceleration);
}

float LevelSettingsProvider::GetVelocityAdditionPerSecond() const {
    // The margin above 1 keeps a rounding error from passing for an offer. Outside formula mode a
    // running offer counts twice: within GetAcceleration and again as the 1.5 below.
    const bool isBoosted = OfferEffect(OfferType::PerformanceBoost) > 1.01f;
    return GetAcceleration() * DriverMultiplier(DriverUpgradeType::Acceleration) * (isBoosted ? 1.5f : 1);
}

float LevelSettingsProvider::GetTopSpeedLimit() const {
    return GetTopSpeed() * DriverMultiplier(DriverUpgradeType::TopSpeed);
}

float LevelSettingsProvider::GetStaminaReloadDeceleration() const {
    constexpr float withoutCards = 4;
    // The card's value replaces the 4 and is then divided by it, so without a card the factor is
    // 1, and a value of 5 gives 1.25.
    const float card = Hub::GetCardEffectValue.Or(withoutCards, CardUpgradeType::StaminaReload);
    return playerUpgradeData->GetUpgradeValues().StaminaReload * card / withoutCards;
}

float LevelSettingsProvider::GetBrakeTime() const {
    return playerUpgradeData->GetUpgradeValues().BrakeDeceleration;
}

float LevelSettingsProvider::GetFuelRegenerationTime() const {
    const bool isInVault = vaultData->IsVaultUnlocked(VaultType::FuelReloadTime);
    // An unlocked vault replaces the level's time altogether; the two are not combined.
    return isInVault ? vaultData->GetVaultValue(VaultType::FuelReloadTime) : Row().FuelRegenerationTime;
}

int LevelSettingsProvider::GetTrafficDensity() const {
    // This perk is added, not multiplied, and rounded to a whole number first, so here 0 means no
    // effect and not 1.
    return Row().TrafficDensity + ToInt(PerkStats::Get(EffectType::TrafficDensity));
}
float LevelSettingsProvider::GetIdleSpeed() const { return Row().IdleSpeed; }
float LevelSettingsProvider::GetFuel() const { return Row().FuelCapacity; }
float LevelSettingsProvider::GetFuelConsumption() const { return Row().FuelConsumption; }
int LevelSettingsProvider::GetCarGearCount() const { return Row().CarGearCount; }
// The row's own figure, which upgrades, offers and perks do not touch, unlike GetTopSpeed.
float LevelSettingsProvider::GetCarTopSpeed() const { return Row().CarTopSpeed; }
float LevelSettingsProvider::GetGearGrowthRatio() const { return Row().GrowthRatio; }
float LevelSettingsProvider::GetGearMinSpeedCoefficient() const { return Row().GearMinSpeedCoeff; }

int LevelSettingsProvider::GetCarRating() const {
    constexpr int inCollectionBookRace = 100;
    if (currentLevel->GetWorld() == GameWorld::CollectionBook) return inCollectionBookRace;
    // Each upgrade level adds one point: a base of 50 with levels 3, 2 and 1 gives 56.
    return currentLevel->GetCurrentBaseCarRating() + staminaUpgradeLevel->Value() +
           topSpeedUpgradeLevel->Value() + accelerationUpgradeLevel->Value();
}

}  // namespace Data
