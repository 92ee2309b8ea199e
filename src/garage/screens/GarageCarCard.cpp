#include "garage/screens/GarageCarCard.h"

#include <fmt/format.h>

#include "core/data/levels/LevelUpgradeData.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/util/GameUtilities.h"
#include "platform/data/Registry.h"

using Utilities::GameUtilities;

namespace UI::Customization {

REGISTER(GarageCarCard)

void UpgradeStat::Show(const std::string& text, int upgradeLevel, int maximum) const {
    value->SetText(text);
    level->SetText(fmt::format("{}/{}", upgradeLevel, maximum));
    bar->SetFillAmount(maximum > 0 ? static_cast<float>(upgradeLevel) / static_cast<float>(maximum) : 0);
}

void GarageCarCard::Show(const LevelData& level, int number) {
    const bool locked = levelDatabase->IsCurrentLevelLocked();
    const auto [steps, completed] = carModification->GetTuningCounts(level);
    carNameText->SetText(fmt::format("CAR {}", number));
    carTierText->SetText(fmt::format("{} TIER", NameOf(level.CarTier)));
    carRatingText->SetText(locked ? "???" : std::to_string(levelSettings->GetCarRating()));
    tuningProgressText->SetText(locked ? "???" : fmt::format("{}/{}", completed, steps));
    ShowStats();
    for (Image* image : tierImages) image->SetColour(carSpriteHolder->GetCarTierColor(level.CarTier));
    lockedCarInfo->SetActive(locked);
    unlockedCarInfo->SetActive(!locked);
    lockedCarInfoText->SetText(fmt::format("Complete Car {} to unlock", levelDatabase->GetPreviousLevelID()));
}

void GarageCarCard::ShowStats() {
    const LevelUpgradeData* limits =
        levelUpgradeSettings->GetLevelUpgradeSettings(levelDatabase->GetRealLevelID());
    const int maximum = limits ? limits->MaxUpgradeAmount : 0;
    const float gain = levelSettings->GetAcceleration(), speed = levelSettings->GetTopSpeed();
    acceleration.Show(
        mph->Value() ? GameUtilities::ConvertToMPH(gain) + " mph" : fmt::format("{:g} km/h", gain),
        accelerationUpgradeLevel->Value(), maximum);
    topSpeed.Show(
        mph->Value() ? GameUtilities::ConvertToMPHRounded(speed) + " mph" : fmt::format("{:g} km/h", speed),
        topSpeedUpgradeLevel->Value(), maximum);
    stamina.Show(fmt::format("{:.1f} s", levelSettings->GetStamina()), staminaUpgradeLevel->Value(), maximum);
}

}  // namespace UI::Customization
