#pragma once
#include "core/hub/QXButton.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/UIScreen.h"
#include "garage/screens/GarageCarCard.h"

class ArcadeGarageCarPoint;
class HallDoor;
namespace Interfaces {
class IGameSettingsProvider;
}

namespace UI::Customization::Arcade {

/// The car that the player has chosen in the hall: its card, and what he may do with it. While it shows, its
/// level is the current one.
class GarageCarSelectedScreenController : public Screens::UIScreen {
public:
    Ref<GarageCarCard> carCard;
    Ref<QXButton> driveButton, customizationButton, raceButton, backButton;
    FIELDS(carCard, driveButton, customizationButton, raceButton, backButton)

    void CarSelected(ArcadeGarageCarPoint* point);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnRaceButtonClicked();
    void OnBackButtonClicked();

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<HallDoor> hallDoor{this};
    Inject<GenericParameter<int>> carID{this, "carID"};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    Ref<const LevelData> _levelData;
    Ref<const LevelData> _levelBefore;  // of the car with which he came
};

}  // namespace UI::Customization::Arcade
