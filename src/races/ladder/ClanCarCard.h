/*
 * Holds one of the player's cars as a card that can be selected, with its rating beside a race.
 * The getters answer from the card's own `CarCardData`.
 */
#pragma once
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "races/ladder/CarCardData.h"

namespace Scriptables {
class CarSpriteHolderSO;
}

/// The player's car, beside the races that have buttons of their own.
class ClanCarCard final : public Component {
public:
    Ref<Label> carLabel;
    Ref<Image> tierBadgeImage, carImage;
    std::vector<Ref<Label>> playerRatingLabel;
    Ref<Button> carSelectionButton;
    Ref<SceneObject> availableRatingObject, hardLevelRatingObject;
    Ref<SceneObject> selectedObject, selectedFlagObject, defaultObject;
    FIELDS(carLabel, tierBadgeImage, carImage, playerRatingLabel, carSelectionButton, availableRatingObject,
           hardLevelRatingObject, selectedObject, selectedFlagObject, defaultObject)

    void Initialize(const CarCardData& item, const Scriptables::CarSpriteHolderSO& carSpriteHolder,
                    int raceRating);
    void SetSelected(bool isSelected);
    // Null until the card has been given a car; `GetCarRating` is 0 until then.
    const LevelData* GetLevelData() const { return _carCardData.LevelData; }
    int GetCarRating() const { return _carCardData.CarRating; }

private:
    void OnEnabled() override;

    // The data is held by value, but the `LevelData` in it is a plain pointer that the card does
    // not own, so that row has to outlive the card's use of it.
    CarCardData _carCardData;
    bool _isSelected = false;
};

/// Marks an object as a car's card.
class ClanCarCardSimple final : public Component {};
