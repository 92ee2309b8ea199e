/*
 * Fills one row of the upgrade screen from a PlayerUpgrade, keeps its button in step with the
 * currency, and sells the next level. Initialize has to come first, since the drawing, the price
 * check and the unlock notice all read _upgrade. Buy changes the upgrade itself, saves it, redraws
 * the row and then tells the hub.
 */
#include "hall/upgrades/PlayerUpgradeSection.h"

#include "core/hub/events/Currencies.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/Sounds.h"
#include "core/hub/events/Upgrades.h"
#include "core/screens/CanvasUtilities.h"
#include "core/util/Busy.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Driving.h"
#include "hall/upgrades/PlayerUpgradeUnlocks.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"

namespace Hub = Managers::EventManager;
using Utilities::CanvasUtilities;

namespace UI::Arcade {

REGISTER(PlayerUpgradeSection)

static std::string FormatValue(PlayerUpgradeType type, float value) {
    // A value of 1.5 reads 1.50s, but for ShiftSpeed 1.50 without the unit.
    return ToText(value, "F2") + (type == PlayerUpgradeType::ShiftSpeed ? "" : "s");
}

void PlayerUpgradeSection::OnEnabled() {
    Listen(button->onClick, &PlayerUpgradeSection::Buy);
    Listen(Hub::OnUpgradeCurrencyChanged, &PlayerUpgradeSection::UpdateButtonActivity);
}

void PlayerUpgradeSection::Initialize(PlayerUpgrade& upgrade) {
    _upgrade = &upgrade;
    UpdateVisuals();
    CheckUnlockCondition().Forget();
}

void PlayerUpgradeSection::UpdateVisuals() {
    const bool isMaximized = _upgrade->IsMaximized();
    headerText->SetText(_upgrade->Header);
    descriptionText->SetText(_upgrade->Description);
    // The stored level is one ahead of the one shown: 1 reads Lv 0.
    levelText->SetText(Text::Format("Lv {0}", _upgrade->Level - 1));
    currentValueText->SetText(FormatValue(_upgrade->UpgradeType, _upgrade->CurrentValue()));
    nextValueText->SetText(FormatValue(_upgrade->UpgradeType, _upgrade->NextValue()));
    if (const Sprite* icon = playerUpgradeData->GetIcon(_upgrade->UpgradeType)) iconImage->SetSprite(*icon);
    earningLayout->SetActive(!isMaximized);
    costText->SetText(isMaximized ? "MAX" : Utilities::CurrencyFormatter::Format(_upgrade->UpgradeCost()));
    moneyIconParent->SetActive(!isMaximized);
    UpdateButtonActivity();
    CanvasUtilities::LayoutArranger(this);
}

bool PlayerUpgradeSection::CanBuy() const {
    return _upgrade->CanLevelUp() && Hub::GetUpgradeCurrency() >= _upgrade->UpgradeCost();
}

void PlayerUpgradeSection::UpdateButtonActivity() {
    // The currency can change while the row is enabled but not yet initialized; CanBuy would then
    // read a null upgrade.
    if (!_upgrade) return;
    button->SetInteractable(CanBuy());
    buttonImage->SetSprite(CanBuy() ? buttonActiveSprite : buttonPassiveSprite);
}

void PlayerUpgradeSection::ShowUnlocked(bool isUnlocked) {
    button->Object().SetActive(isUnlocked);
    unlockConditionLabel->SetActive(!isUnlocked);
}

Task<> PlayerUpgradeSection::CheckUnlockCondition() {
    // Initialize may come again during the wait below; the first run then goes on alone and the
    // animation isn't started twice.
    if (_isUnlocking) co_return;
    const Busy unlocking(_isUnlocking);
    unlockConditionText->SetText(Text::Format("Unlocks at Car {0}", UnlockingCar(_upgrade->UpgradeType)));
    if (_upgrade->ReadyToUpgrade) {
        // Cleared and saved before the wait, so that the notice isn't due again if the row goes
        // away in the middle of it.
        _upgrade->ReadyToUpgrade = false;
        playerUpgradeData->SaveUpgradeData();
        ShowUnlocked(false);
        _animator->Set("unlocked", 1);
        co_await Seconds(1.9f);
    }
    ShowUnlocked(_upgrade->IsUpgradable);
}

void PlayerUpgradeSection::Buy() {
    if (!CanBuy()) return;
    Hub::HapticPulse(QX::Haptic::HapticType::Light);
    Hub::RemoveUpgradeCurrency(_upgrade->UpgradeCost());
    _upgrade->Level++;
    playerUpgradeData->SaveUpgradeData();
    UpdateVisuals();
    if (TutorialHighlight) TutorialHighlight->SetActive(false);
    // Raised once the new level is set and saved, so that listeners find it.
    Hub::OnPlayerUpgraded();
    Hub::OnPlayerUpgradedWithType(_upgrade->UpgradeType);
    Hub::CalculateReachableSpeed();
}

}  // namespace UI::Arcade
