#include "races/workshop/panels/UpgradeAreaPanel.h"

#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "platform/ui/Button.h"
#include "platform/ui/Label.h"
#include "races/workshop/data/CarDataSO.h"
#include "races/workshop/panels/Widgets.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::UI {

REGISTER(UpgradeAreaPanel)

void LeaveUpgradeArea() {
    RaceHub::CloseUpgradeArea();
    RaceHub::OnChangeScreen(UIScreenType::TUTORIAL);
}

void UpgradeAreaPanel::OnEnabled() {
    Listen(openGarageButton->onClick, [] { OpenGarageButtonAction(); });
    Listen(tapToContinueButton->onClick, [] { LeaveUpgradeArea(); });
    Listen(RaceHub::OnChangeScreen, [this](UIScreenType newScreen) {
        if (newScreen == UIScreenType::UPGRADEAREA) Reveal(*tapToContinueButton);
    });
}

void UpgradeAreaPanel::OpenGarageButtonAction() {
    RaceHub::CloseUpgradeArea();
    RaceHub::OpenGarage();
    RaceHub::OnChangeScreen(UIScreenType::GARAGE);
}

void UpgradeAreaPanel::UpdateLevelDisplayImages() const {
    constexpr int stats = 3;
    auto* car = Scriptables::CarDataSO::Instance().GetUpgradableCar();
    if (!car) return;
    const int level = car->CarLevel();
    const bool isLast = level > stats;
    const bool isComplete =
        isLast || (car->IsCurrentHandlingMaximized() && car->IsCurrentTopSpeedMaximized() &&
                   car->IsCurrentAccelerationMaximized());
    const int count = stats * (isLast ? car->UpgradeAmountsPerLevel().back() : car->GetUpgradeAmount());
    const int bought =
        car->CurrentHandlingLevel() + car->CurrentTopSpeedLevel() + car->CurrentAccelerationLevel();
    ShowMarks(*upgradeLevelDisplayParent, *upgradeLevelDisplayObject, count, isLast ? count : bought,
              isComplete ? maxSprite : upgradedSprite);
    UpdateCarLevelDisplay(level);
}

void UpgradeAreaPanel::UpdateCarLevelDisplay(int level) const {
    constexpr int last = 3;
    currentLevelText->SetText(Text::Format("TIER {0}", std::min(level, last)));
    nextLevelText->SetText(level == last ? "NEXT CAR" : Text::Format("TIER {0}", std::min(level + 1, last)));
}

}  // namespace RaceMechanics::Scripts::UI
