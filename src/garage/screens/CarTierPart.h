#pragma once
#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/hub/QXButton.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace UI::Customization {

/// One of the garage's cars in the strip. A tap shows it on the stand.
class CarTierPart : public Component {
public:
    Ref<Image> carImage, backgroundImage;
    Ref<SceneObject> lockIcon;
    Ref<Image> silhouette;  // of one that is locked
    Ref<Label> carNameText;
    Sprite selectedBackgroundSprite, unselectedBackgroundSprite;
    FIELDS(carImage, silhouette, backgroundImage, lockIcon, carNameText, selectedBackgroundSprite,
           unselectedBackgroundSprite)

    void Initialize(const LevelData* levelData);

private:
    void OnEnabled() override { Listen(Need<Button>().onClick, &CarTierPart::OnButtonClicked); }
    void OnButtonClicked();

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Scriptables::CarSpriteHolderSO> carSpriteHolder{this};
    Ref<const LevelData> _levelData;
};

}  // namespace UI::Customization
