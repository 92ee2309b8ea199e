#pragma once
#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/ILevelUpgradeSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace UI::Customization {

/// An upgrade of the car on its card: what it gives, and how far it is.
struct UpgradeStat {
    Ref<Label> value, level;
    Ref<Image> bar;
    FIELDS(value, level, bar)

    void Show(const std::string& text, int upgradeLevel, int maximum) const;
};

/// What the garage's screens tell about the car that is shown.
class GarageCarCard : public Component {
public:
    Ref<Label> carNameText, nicknameText, carTierText, carRatingText, tuningProgressText, lockedCarInfoText;
    UpgradeStat acceleration, topSpeed, stamina;
    std::vector<Ref<Image>> tierImages;
    Ref<SceneObject> lockedCarInfo, unlockedCarInfo;
    FIELDS(carNameText, nicknameText, carTierText, carRatingText, tuningProgressText, lockedCarInfoText,
           acceleration, topSpeed, stamina, tierImages, lockedCarInfo, unlockedCarInfo)

    /// Cars in customers' garages have numbers of their own.
    void Show(const LevelData& level, int number);

private:
    void ShowStats();

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Interfaces::ILevelUpgradeSettingsProvider> levelUpgradeSettings{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Scriptables::CarSpriteHolderSO> carSpriteHolder{this};
    Inject<GenericParameter<int>> staminaUpgradeLevel{this, "StaminaUpgradeLevel"};
    Inject<GenericParameter<int>> topSpeedUpgradeLevel{this, "TopSpeedUpgradeLevel"};
    Inject<GenericParameter<int>> accelerationUpgradeLevel{this, "AccelerationUpgradeLevel"};
    Inject<GenericParameter<bool>> mph{this, "Mph"};
};

}  // namespace UI::Customization
