#pragma once
#include <vector>

#include "core/util/Singleton.h"
#include "platform/data/Enum.h"
#include "platform/drawing/Colour.h"
#include "platform/ui/Sprite.h"

class Button;
class Image;

namespace RaceMechanics::Scripts::UI {

class GarageButton;

ENUM(GarageNavigationButtonType, CAR_BUTTON, COLOR_BUTTON, WHEEL_BUTTON, SPOILER_BUTTON, NEON_BUTTON, LOCKED)

/// Whether the player got something since he last looked there. Cars and spoilers never tell.
bool HasNews(GarageNavigationButtonType tab);

/// A tab of the garage.
class GarageNavigationButton : public Component {
public:
    GarageNavigationButtonType ButtonType{};
    Ref<Button> button;
    Ref<Image> backgroundImage;
    Sprite selectedSprite, defaultSprite;
    Ref<Image> iconImage;
    Colour waitingIconColor;
    Ref<SceneObject> notifObject;
    FIELDS(ButtonType, button, backgroundImage, selectedSprite, defaultSprite, iconImage, waitingIconColor,
           notifObject)

    /// Opens its screen, on which the player sees what is new.
    void OnSelected() const;
    void OnWaiting() const;
    bool IsNotifActive() const;  // spare

private:
    void OnEnabled() override;
    void ButtonAction();
    void Show(const Sprite& background, const Colour& icon) const;
};

/// All of them, and the way to the upgrades.
class GarageNavigationController : public Extensions::Singleton<GarageNavigationController> {
public:
    std::vector<Ref<GarageNavigationButton>> menuButtons;
    Ref<Button> openUpgradeAreaButton;
    Ref<GarageButton> garageButton;
    FIELDS(menuButtons, openUpgradeAreaButton, garageButton)

    void OnMenuButtonClicked(const GarageNavigationButton& clickedButton) const;

private:
    void OnEnabled() override;
};

}  // namespace RaceMechanics::Scripts::UI
