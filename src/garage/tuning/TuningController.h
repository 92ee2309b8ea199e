#pragma once
#include "core/interfaces/ICarModificationProvider.h"
#include "core/parameters/GenericParameter.h"
#include "garage/catalogue/CustomizationItems.h"
#include "garage/tuning/CarTuningSO.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

struct LevelData;
namespace Interfaces {
class ICurrentLevelProvider;
class ICustomerGarageDataProvider;
class ISoundSettingsProvider;
}  // namespace Interfaces

/// Carries out a step of tuning that the player has paid for. What it gives is his at once, and counts; then
/// the car shows it.
class TuningController : public Component {
public:
    void Initialize(const LevelData* levelData) { _levelData = levelData; }

private:
    void OnEnabled() override;
    void OnDestroyed() override;

    void ApplyTuning(TuningItem* tuningItem);
    /// Those of the step; none in the place of one that the catalogue lacks.
    std::vector<CustomizationItemBase*> Unlock(const TuningItem& tuningItem) const;
    void Notify(CustomizationType tab) const;
    Task<> ShowInGarage(TuningItem& tuningItem, std::vector<CustomizationItemBase*> items);
    void Show(TuningItem& tuningItem, const std::vector<CustomizationItemBase*>& items) const;

    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::ISoundSettingsProvider> soundSettings{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    Ref<const LevelData> _levelData;
};
