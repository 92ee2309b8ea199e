/*
 * Fills one car's entry in the strip and asks for a change of car when it is tapped. Lock and
 * selection are read only in `Initialize`, which must run again for the entry to show a change.
 */
#include "garage/screens/CarTierPart.h"

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Garages.h"
#include "platform/data/Registry.h"

namespace UI::Customization {

REGISTER(CarTierPart)

void CarTierPart::Initialize(const LevelData* levelData) {
    _levelData = levelData;
    const int id = currentLevel->GetLevelIDOfLevelData(*levelData);
    const bool isUnlocked = currentLevel->IsLevelUnlocked(id);
    // Compared by address, so a copy of the row would not count as selected.
    const bool isSelected = levelData == currentLevel->GetCurrentLevelData();
    lockIcon->SetActive(!isUnlocked);
    backgroundImage->SetSprite(isSelected ? selectedBackgroundSprite : unselectedBackgroundSprite);
    carNameText->SetText("CAR " + std::to_string(id));
    carImage->SetSprite(carSpriteHolder->GetCarSprite(levelData->CarType));
    carImage->Object().SetActive(isUnlocked);
    silhouette->SetSprite(carSpriteHolder->GetCarSprite(levelData->CarType));
    silhouette->Object().SetActive(!isUnlocked);
}

void CarTierPart::OnButtonClicked() {
    // Nothing is raised before `Initialize` or for the current car. A locked car is not held back
    // here.
    if (_levelData && _levelData != currentLevel->GetCurrentLevelData())
        Managers::EventManager::ChangeCarTo(_levelData);
}

}  // namespace UI::Customization
