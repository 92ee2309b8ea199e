#pragma once
#include "core/interfaces/ICarModificationProvider.h"
#include "garage/dressing/CustomizationHandlers.h"
#include "platform/data/OrderedMap.h"

class CarCustomizationSO;

/// Dresses a car as the player has it, and puts on what he chooses. Each car has its own; only the current
/// one's takes new items.
class CustomizationController : public Component {
public:
    void Initialize(const LevelData* levelData);
    /// As the car is built.
    void ApplyDefaultCustomizations(const LevelData* levelData);
    /// As a rival drives it, without rust. What the player has of such a car is not touched.
    void ApplyRandomCustomizations(const LevelData* levelData);
    void ApplyRivalLook(const Colour& paint, const std::string& plate);
    /// A locked item is only shown, unless tuning gives it.
    void ApplyCustomization(CustomizationItemBase* item, bool isTuning);

private:
    using Items = std::vector<CustomizationItemBase*>;

    void OnCreated() override;
    void OnEnabled() override;

    CarCustomizationSO* Catalogue() const;
    /// A rival may drive the very car that the player has.
    bool IsCurrentCar() const {
        return _levelData && !_isRival && carModification->GetCurrentLevelData() == _levelData;
    }
    void Dress(const LevelData* levelData, bool isRival);
    void ApplyCustomizations();
    /// Only of the current car the catalogue keeps what it wears.
    void PutOn(Items items);
    void PutOn(CustomizationItemBase& item);
    void ResetCustomizations();
    /// None, with a word in the log, when the car can't wear the item.
    CustomizationHandlerBase* HandlerOf(const CustomizationItemBase* item);

    Inject<Interfaces::ICarModificationProvider> carModification{this};
    OrderedMap<CustomizationType, CustomizationHandlerBase*> handlers;
    Ref<const LevelData> _levelData;
    bool _isRival = false;
};
