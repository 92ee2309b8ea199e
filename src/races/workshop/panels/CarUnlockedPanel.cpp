/*
 * When its screen is announced, it writes the car's name, has the stats redrawn and reveals the
 * button that leads to the upgrade area.
 */
#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"
#include "platform/text/Format.h"
#include "platform/ui/Button.h"
#include "platform/ui/Label.h"
#include "races/workshop/data/CarDataSO.h"
#include "races/workshop/panels/Widgets.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::UI {

/// Names the car that was bought.
class CarUnlockedPanel final : public Component {
public:
    Ref<Button> tapToContinueButton;
    Ref<Label> unlockedCarText;
    FIELDS(tapToContinueButton, unlockedCarText)

private:
    void OnEnabled() override {
        Listen(tapToContinueButton->onClick, [] { GoToUpgradeArea(); });
        Listen(RaceHub::OnChangeScreen, [this](UIScreenType type) {
            if (type == UIScreenType::CARUNLOCKEDPANEL) Show();
        });
    }
    void Show() const {
        // Takes the equipped car for the bought one, so the purchase must have equipped it before
        // this screen is announced. There has to be such a car, as its name is read without a
        // test.
        const auto* car = Scriptables::CarDataSO::Instance().GetCurrentEquipedCar();
        unlockedCarText->SetText(Text::Format("<color=#FFA800>{0}</color>\nUNLOCKED", car->CarDisplayName));
        // Panels with garageStats then show this same car.
        RaceHub::UpdateCarStatsPanel();
        Reveal(*tapToContinueButton);
    }
};
REGISTER(CarUnlockedPanel)

}  // namespace RaceMechanics::Scripts::UI
