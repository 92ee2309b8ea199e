#pragma once
#include "core/util/Singleton.h"

class Button;

namespace RaceMechanics::Scripts::UI {

/// Opens and closes the garage.
class GarageButton : public Component {
public:
    Ref<Button> openButton, closeButton;
    Ref<SceneObject> notifObject;  // shows while there is something that the player hasn't looked at
    FIELDS(openButton, closeButton, notifObject)

    static void OpenButton();
    void CloseButton() const;

private:
    void OnEnabled() override;
    void OnStarted() override { SetNotificationActivity(); }
    void SetNotificationActivity() const;
};

/// The same for the hall where cars are upgraded.
class UpgradeAreaButton : public Component {
public:
    Ref<Button> openButton, closeButton;
    FIELDS(openButton, closeButton)

    static void OpenButton();
    static void CloseButton();

private:
    void OnEnabled() override;
};

}  // namespace RaceMechanics::Scripts::UI
