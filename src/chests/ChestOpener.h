#pragma once
#include <vector>

#include "chests/ChestTables.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/parameters/GenericParameter.h"
#include "garage/catalogue/CarCustomizationSO.h"

class Random;

namespace ChestSystem {

/// A card out of a chest: an item for the current car, or bolts.
struct CustomizationCardData {
    CustomizationItemBase* Item = nullptr;
    bool isDuplicate = false;  // the player had it
    double amount = 0;         // of bolts
};

/// Draws the cards of a chest. What they give is the player's at once.
class ChestOpener : public Injectable {
public:
    using Cards = std::vector<CustomizationCardData>;

    /// The rarest come last. `isExtraItem` tells whether a card more than usual came.
    Cards GetRewards(const ChestBase& chest, bool manipulated, bool& isExtraItem);

private:
    /// An item that the player lacks, if the car has one of the tier, else any of it.
    CustomizationItemBase* DrawItem(CustomizationTierType tier);
    CustomizationItemBase* TakeScripted();
    CustomizationTierType SelectTier(const std::vector<TierRandomizationData>& ranges) const;
    CustomizationCardData Give(CustomizationItemBase& item);
    void AddBolts(const ChestBase& chest, Cards& cards) const;

    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<ChestCollectionSO> chestCollection{this};
    Inject<GenericParameter<float>> _experience{this, "CarCustomizationExperience"};
    Inject<GenericParameter<int>> _maxLevelID{this, "ReachedMaxLevelID"};
    Inject<GenericParameter<int>> _currentLevelID{this, "CurrentLevelID"};
    Inject<Random> random{this};
    CarCustomizationSO* _currentCustomization = nullptr;
    CarVariantType variant{};
};

}  // namespace ChestSystem
