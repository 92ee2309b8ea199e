#pragma once
#include <vector>

#include "chests/ChestBase.h"
#include "chests/CustomizationCardData.h"
#include "core/parameters/GenericParameter.h"
#include "platform/injection/Inject.h"

class CarCustomizationSO;
struct LevelData;
namespace Interfaces {
class ICarModificationProvider;
class IGameSettingsProvider;
class ICurrentLevelProvider;
class ICustomerGarageDataProvider;
}  // namespace Interfaces

namespace ChestSystem {

class CustomizationTierXPDatabaseSO;

/// Draws the cards of a chest for the current car. What they give is the player's at once, whatever becomes
/// of the screen that shows them.
class ChestOpener : public Injectable {
public:
    using Cards = std::vector<CustomizationCardData>;

    /// The rarest come last, bolts after them. `isExtraItem` tells whether a card more than usual came.
    Cards GetRewards(const ChestBase& chest, bool manipulationStatuses, bool& isExtraItem);

private:
    using Item = ::Customization::Base::CustomizationItemBase;

    void GenerateRewardsDefault(const ChestBase& chest, bool isScripted, int extraItemCount, Cards& cards);
    void GenerateRewardsForChestTierA(const ChestBase& chest, int extraItemCount, Cards& cards);
    /// What the car's script says next, else one that the player lacks, else any. None when there is none.
    Item* DrawItem(CustomizationTierType tier);
    Item* TakeScripted();
    CustomizationCardData Give(Item& item);
    void AddBolts(const ChestBase& chest, Cards& cards) const;
    void SaveProgress() const;

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<CustomizationTierXPDatabaseSO> customizationTierXpDatabase{this};
    Inject<GenericParameter<float>> carCustomizationExperience{this, "CarCustomizationExperience"};
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    Inject<Random> random{this};

    Ref<const LevelData> _level;  // of the car that the chest is opened for
    Ref<CarCustomizationSO> _currentCustomization;
};

}  // namespace ChestSystem
