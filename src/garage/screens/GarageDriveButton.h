#pragma once
#include "core/hub/QXButton.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/parameters/GenericParameter.h"

namespace UI::Customization {

/// Closes the garage and drives on, with the car that is shown.
class GarageDriveButton_B : public Component {
public:
    void OnButtonClicked();

private:
    void OnEnabled() override {
        Listen(GetComponent<Button>()->onClick, &GarageDriveButton_B::OnButtonClicked);
    }
    static void BackToTheRoad();

    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<GenericParameter<int>> _carID{this, "carID"};  // for analytics
    Inject<GenericParameter<int>> _levelId{this, "CurrentLevelID"};
};

}  // namespace UI::Customization
