#pragma once
#include <DeveloperBuild.h>

#include "core/hub/QXButton.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/parameters/GenericParameter.h"
#include "driving/ICarContext.h"
#include "platform/input/Input.h"

namespace UI::Customization {

/// Closes the garage and drives on, with the car that is shown.
class GarageDriveButton_B : public Component {
public:
    void OnButtonClicked();

private:
    void OnEnabled() override { Listen(Need<Button>().onClick, &GarageDriveButton_B::OnButtonClicked); }
#if DEVELOPER_BUILD
    void OnFrame() override {
        if (Input::KeyDown(Key{'f'})) OnButtonClicked();
    }
#endif

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Mechanic::Car::ICarContext> carContext{this, "Player"};
    Inject<GenericParameter<int>> carID{this, "carID"};  // for analytics
};

}  // namespace UI::Customization
