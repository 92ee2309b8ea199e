/*
 * Shows how many upgrades of the current tier the car has, and leads out of the upgrade area, to
 * the garage or back to the start. Arriving at the screen reveals the continue button and offers
 * one video for money. A change to another screen withdraws that offer, so that it doesn't go on
 * waiting for a video out of sight.
 */
#include "races/workshop/panels/UpgradeAreaPanel.h"

#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "platform/ui/Button.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "races/workshop/data/CarDataSO.h"
#include "races/workshop/hud/CurrencyTweener.h"
#include "races/workshop/panels/Widgets.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::UI {

REGISTER(UpgradeAreaPanel)

namespace {
constexpr int lastTier = 3;
}

void LeaveUpgradeArea() {
    RaceHub::CloseUpgradeArea();
    RaceHub::OnChangeScreen(UIScreenType::TUTORIAL);
}

void UpgradeAreaPanel::OnEnabled() {
    Listen(openGarageButton->onClick, [] { OpenGarageButtonAction(); });
    Listen(tapToContinueButton->onClick, [] { LeaveUpgradeArea(); });
    Listen(moneyRWButton->OnRewarded, [this](bool isWatched) {
        if (isWatched) Ref(CurrencyTweener::Instance())->Animate(*rwButtonMoneyIcon, videoMoney);
    });
    Listen(RaceHub::OnChangeScreen, [this](UIScreenType newScreen) {
        if (newScreen != UIScreenType::UPGRADEAREA) return moneyRWButton->Withdraw();
        Reveal(*tapToContinueButton);
        moneyRWButton->Offer();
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
    // Without an upgradable car the display stays as it was.
    if (!car) return;
    const int level = car->CarLevel();
    const bool isDone = level > lastTier;
    const bool isComplete =
        isDone || (car->IsCurrentHandlingMaximized() && car->IsCurrentTopSpeedMaximized() &&
                   car->IsCurrentAccelerationMaximized());
    // The three stats share one row: with 4 upgrades per stat there are 12 marks, and levels 2, 1
    // and 3 fill the first 6. Past the last tier the final entry gives the amount, which must
    // exist, and all marks count as reached.
    const int count = stats * (isDone ? car->UpgradeAmountsPerLevel().back() : car->GetUpgradeAmount());
    const int bought =
        car->CurrentHandlingLevel() + car->CurrentTopSpeedLevel() + car->CurrentAccelerationLevel();
    ShowMarks(*upgradeLevelDisplayParent, *upgradeLevelDisplayObject, count, isDone ? count : bought,
              isComplete ? maxSprite : upgradedSprite);
    UpdateCarLevelDisplay(level);
}

void UpgradeAreaPanel::UpdateCarLevelDisplay(int level) const {
    // Level 2 reads TIER 2 and TIER 3, level 3 reads TIER 3 and NEXT CAR. The cap keeps a higher
    // level from showing a tier above the last.
    const auto name = [](int tier) { return Text::Format("TIER {0}", std::min(tier, lastTier)); };
    currentLevelText->SetText(name(level));
    nextLevelText->SetText(level == lastTier ? "NEXT CAR" : name(level + 1));
}

}  // namespace RaceMechanics::Scripts::UI
