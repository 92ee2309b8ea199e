/*
 * Fills the garage's card for a car with its names, tier, rating, tuning progress and three
 * upgrade bars. Tier, type and tuning counts come from the level passed in, while lock state,
 * rating and stats are asked of providers that speak of the current level. So the caller has to
 * pass the current level, or the card mixes two cars.
 */
#include "garage/screens/GarageCarCard.h"

#include <fmt/format.h>

#include "core/data/levels/LevelUpgradeData.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/PerkStats.h"
#include "core/util/FormatSpeed.h"
#include "core/vocabulary/Levels.h"
#include "platform/data/Registry.h"
#include "platform/text/NumberFormat.h"

using PerkSystem::EffectType;

namespace UI::Customization {

REGISTER(GarageCarCard)

void UpgradeStat::Show(const std::string& text, int upgradeLevel, int maximum) const {
    value->SetText(text);
    level->SetText(fmt::format("{}/{}", upgradeLevel, maximum));
    // A maximum of 0, which ShowStats passes for a level without upgrade settings, gives an empty
    // bar instead of a division by zero. Level 3 of 12 fills 0.25.
    bar->SetFillAmount(maximum > 0 ? static_cast<float>(upgradeLevel) / static_cast<float>(maximum) : 0);
}

void GarageCarCard::Show(const LevelData& level, int number) {
    const bool locked = currentLevel->IsCurrentLevelLocked();
    const auto [steps, completed] = carModification->GetTuningCounts(level);
    carNameText->SetText(fmt::format("CAR {}", number));
    nicknameText->SetText(carSpriteHolder->GetCarName(level.CarType));
    carTierText->SetText(fmt::format("{} TIER", NameOf(level.CarTier)));
    carRatingText->SetText(locked ? "???" : std::to_string(levelSettings->GetCarRating()));
    tuningProgressText->SetText(locked ? "???" : fmt::format("{}/{}", completed, steps));
    ShowStats();
    for (const Ref<Image> image : tierImages)
        image->SetColour(carSpriteHolder->GetCarTierColor(level.CarTier));
    lockedCarInfo->SetActive(locked);
    unlockedCarInfo->SetActive(!locked);
    lockedCarInfoText->SetText(fmt::format("Complete Car {} to unlock", currentLevel->GetPreviousLevelID()));
}

void GarageCarCard::ShowStats() {
    const LevelUpgradeData* limits =
        levelUpgradeSettings->GetLevelUpgradeSettings(currentLevel->GetRealLevelID());
    const int maximum = limits ? limits->MaxUpgradeAmount : 0;
    const bool inMiles = mph->Value();
    // With a new main car the player learns his perks anew.
    const bool losesPerks =
        currentLevel->IsCurrentLevelLocked() && currentLevel->GetWorld() == GameWorld::MainGarages;
    const auto without = [losesPerks](EffectType perk, float value) {
        // The perk sits in the value as a factor, so dividing takes it out: 120 with a perk of 1.2
        // shows as 100. For an open car, or outside the main garages, the value passes unchanged.
        return losesPerks ? value / PerkStats::Get(perk) : value;
    };
    acceleration.Show(
        Utilities::FormatCarSpeed(without(EffectType::Acceleration, levelSettings->GetAcceleration()), false,
                                  inMiles),
        accelerationUpgradeLevel->Value(), maximum);
    topSpeed.Show(
        Utilities::FormatCarSpeed(without(EffectType::TopSpeed, levelSettings->GetTopSpeed()), true, inMiles),
        topSpeedUpgradeLevel->Value(), maximum);
    stamina.Show(ToLocalText(without(EffectType::StaminaCapacity, levelSettings->GetStamina()), "F1") + " s",
                 staminaUpgradeLevel->Value(), maximum);
}

}  // namespace UI::Customization
