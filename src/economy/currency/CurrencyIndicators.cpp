/*
 * Keeps the labels of the balances in step with what the player owns. Each refresh runs through
 * `UpdateDisplay`, which writes `Amount()` unless the display is blocked and then calls
 * `AfterUpdate`. The subclasses decide where the amount comes from, which event announces a change
 * and what has to follow the text. `CurrencyIndicatorsHolder` works a level above them and
 * switches whole counters on or off by the player's progress.
 */
#include "economy/currency/CurrencyIndicators.h"

#include "core/hub/events/Currencies.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/screens/CanvasUtilities.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/text/NumberFormat.h"
#include "platform/ui/Button.h"

namespace Hub = Managers::EventManager;
using Utilities::CanvasUtilities;
using Utilities::CurrencyFormatter;

namespace Indicators {

REGISTER(SoftCurrencyIndicator)
REGISTER(HardCurrencyIndicator)
REGISTER(ArcadeWrenchIndicator)
REGISTER(UpgradeCurrencyIndicator)
REGISTER(WrenchIndicator)
REGISTER(DriverTokenIndicator)
REGISTER(CurrencyIndicatorsHolder)

void CurrencyIndicator::OnCreated() {
    // What flies here may land while another screen shows.
    Listen(blockEvent, &CurrencyIndicator::BlockDisplay);
}

void CurrencyIndicator::OnEnabled() {
    Listen(Hub::StartGame, &CurrencyIndicator::UpdateDisplay);
    Listen(Hub::UpdateCurrencyDisplays, &CurrencyIndicator::UpdateDisplay);
    // Changes that came while the indicator was disabled went unheard, so it reads the balance
    // afresh.
    UpdateDisplay();
}

void CurrencyIndicator::UpdateDisplay() {
    // Lifting the block only clears the flag. The label keeps what was last written into it until
    // the next event leads here.
    if (!_blockDisplayUpdate) _currencyText->SetText(Amount());
    AfterUpdate();
}

void ParameterIndicator::OnEnabled() {
    CurrencyIndicator::OnEnabled();
    Listen(balance->OnValueUpdated, &ParameterIndicator::UpdateDisplay);
}

std::string ParameterIndicator::Amount() const { return CurrencyFormatter::Format(balance->Value()); }

void ShopCurrencyIndicator::OnEnabled() {
    ParameterIndicator::OnEnabled();
    // `Forget` lets the wait run on by itself, since an event handler can't await it.
    Listen(Hub::OnSpesificTutorialCompleted, [this] { UpdateOnUpgradePanel().Forget(); });
}

void ShopCurrencyIndicator::AfterUpdate() {
    if (!plusButton) return;
    // `currentScreen` is the indicator's own field and not a question to the hub, so only an
    // indicator set to Idle can show its button.
    const bool isLearned =
        gameSettings->IsTutorialSkipped() || Hub::IsTutorialCompleted(TutorialType::TabDependentTuning);
    plusButton->Object().SetActive(isLearned && currentScreen == ScreenType::Idle);
}

Task<> ShopCurrencyIndicator::UpdateOnUpgradePanel() {
    // The tutorial may complete while another panel is open, and the plus button is judged anew
    // only by a refresh.
    co_await Until([] { return Hub::CurrentPanelType == PanelType::Upgrade; });
    UpdateDisplay();
}

SoftCurrencyIndicator::SoftCurrencyIndicator()
    : ShopCurrencyIndicator("SoftCurrency", Hub::BlockSoftCurrencyDisplay) {}
HardCurrencyIndicator::HardCurrencyIndicator()
    : ShopCurrencyIndicator("HardCurrency", Hub::BlockHardCurrencyDisplay) {}
ArcadeWrenchIndicator::ArcadeWrenchIndicator()
    : ParameterIndicator("ArcadeWrenchCount", Hub::BlockArcadeWrenchDisplay) {}
UpgradeCurrencyIndicator::UpgradeCurrencyIndicator()
    : ParameterIndicator("UpgradeCurrency", Hub::BlockUpgradeCurrencyDisplay) {}

void HubIndicator::OnEnabled() {
    CurrencyIndicator::OnEnabled();
    Listen(changedEvent, &HubIndicator::UpdateDisplay);
    Listen(Hub::OnPanelChanged, &HubIndicator::UpdateDisplay);
}

void HubIndicator::AfterUpdate() { CanvasUtilities::LayoutArranger(counterLayout.Get()); }

WrenchIndicator::WrenchIndicator()
    : HubIndicator(Hub::BlockWrenchCurrencyDisplay, Hub::OnWrenchCountChanged) {}
DriverTokenIndicator::DriverTokenIndicator()
    : HubIndicator(Hub::BlockDriverTokenDisplay, Hub::OnDriverTokenChanged) {}

// Wrenches are printed as the plain number, while driver tokens go through the formatter like the
// parameter balances.
std::string WrenchIndicator::Amount() const { return ToText(Hub::GetWrenchCount()); }
std::string DriverTokenIndicator::Amount() const { return CurrencyFormatter::Format(Hub::GetDriverToken()); }

void CurrencyIndicatorsHolder::OnEnabled() {
    Listen(Hub::StartGame, &CurrencyIndicatorsHolder::Initialize);
    Listen(Hub::ChangeScreen, &CurrencyIndicatorsHolder::OnScreenChange);
    Initialize();
}

void CurrencyIndicatorsHolder::Initialize() {
    constexpr int lastLevelWithout = 2;
    const bool isSkipped = gameSettings->IsTutorialSkipped();
    // A highest level of 2 still hides the counter and 3 shows it. A skipped tutorial shows it at
    // once.
    upgradeCurrencyIndicator->SetActive(isSkipped || reachedMaxLevelID->Value() > lastLevelWithout);
    // A screen may come without this counter, so the reference can be empty.
    if (driverTokenIndicator) {
        driverTokenIndicator->SetActive(isSkipped || Hub::IsTutorialCompleted(TutorialType::RivalRaceButton));
    }
}

void CurrencyIndicatorsHolder::OnScreenChange(ScreenType screen) {
    // Progress may have moved on since the holder was enabled, so the chest screen decides again.
    if (screen == ScreenType::Chest) Initialize();
}

}  // namespace Indicators
