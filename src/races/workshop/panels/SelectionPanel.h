#pragma once
#include <string>
#include <vector>

#include "platform/assets/Template.h"
#include "platform/data/Enum.h"
#include "platform/objects/Component.h"

class Button;
class Image;

namespace RaceMechanics::Scripts::UI {

ENUM(CustomizationButtonState, Locked, ReadyToUnlock, Unlocked, Equiped)

/// Something that the player may put on.
class CustomizationSelectButton : public Component {
public:
    Ref<Button> button;
    Ref<Image> displayImage;
    Ref<SceneObject> equipedPanel, notifObject;
    FIELDS(button, displayImage, equipedPanel, notifObject)

    std::string SaveName;
    CustomizationButtonState State{};
};

/// What the player has of one kind, in the order in which he got it. One of them is on his car.
class CustomizationSelectionPanelBase : public Component {
public:
    Ref<SceneObject> content;
    AssetRef<Template> selectButton;
    FIELDS(content, selectButton)

    /// Makes the buttons anew.
    virtual void Initialize() = 0;
    virtual void RefreshButtons() = 0;

protected:
    std::vector<Ref<CustomizationSelectButton>> _buttons;
};

}  // namespace RaceMechanics::Scripts::UI
