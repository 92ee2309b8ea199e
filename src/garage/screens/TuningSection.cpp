/*
 * Runs one row of the tuning list: it shows a step with its price and sells it for wrenches.
 * Initialize binds the step and the price, and hub events then bring the row up to date. A click
 * pays, locks the buttons and hands the step to the car through Hub::ApplyTuning;
 * TuningActionCompleted redraws the row. GetCost, GetBalance and Pay are virtual, so a derived
 * section can take another currency through the same flow.
 */
#include "garage/screens/TuningSection.h"

#include <DeveloperBuild.h>
#include <fmt/format.h>

#include <algorithm>

#include "core/data/levels/LevelUpgradeData.h"
#include "core/data/looks/TuningMappingSO.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/DebugAction.h"
#include "core/hub/FreeMoment.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Tutorials.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;

namespace UI::Tuning {

REGISTER(TuningSection)

void TuningSection::OnEnabled() {
    Listen(Hub::TuningActionCompleted, &TuningSection::UpdateVisuals);
    Listen(Hub::OnWrenchCountChanged, &TuningSection::UpdateButtonActivity);
    Listen(Hub::HideTuningButtons, &TuningSection::HideTuningButton);
    Listen(button->onClick, &TuningSection::OnButtonClick);
    if (missingButton) Listen(missingButton->onClick, &TuningSection::TellWhatPaysWrenches);
    Listen(Hub::CompleteTuning, &TuningSection::OnButtonClick);
    if (DEVELOPER_BUILD)
        Listen(DebugAction("Complete All Tunings", "TUNING", Key('a')), &TuningSection::OnButtonClick);
}

void TuningSection::Initialize(TuningItem* item, const TuningItem* connectedTuningItem,
                               const LevelData& level) {
    _item = item;
    _connectedTuningItem = connectedTuningItem;
    // The price is fixed here. Later updates compare the balance with this stored value and do not
    // ask for the price again.
    _tuningCost = GetCost(level, *item);
    headerText->SetText(item->Header);
    UpdateVisuals();
}

double TuningSection::GetCost(const LevelData& level, const TuningItem& item) const {
    return carModification->GetTuningCost(level, item.ID);
}
double TuningSection::GetBalance() const { return Hub::GetWrenchCount(); }
void TuningSection::Pay(double cost) const { Hub::RemoveWrench(cost); }

void TuningSection::UpdateVisuals() {
    // Events can arrive between enabling and Initialize, while there is no step to draw.
    if (!_item) return;
    const LevelData* level = carModification->GetCurrentLevelData();
    const bool isFormulaHood =  // whose front wing has no picture of its own
        level && level->CarType == CarType::DC_003 && _item->Type == CustomizationType::Hood;
    tuningImage->SetSprite(
        tuningMapping->GetTuningSprite(isFormulaHood ? CustomizationType::Spoiler : _item->Type));
    costText->SetText(_tuningCost > 0 ? Utilities::CurrencyFormatter::Format(_tuningCost) : "Free");
    const bool waits = _connectedTuningItem && !_connectedTuningItem->IsCompleted;
    connectedQuestInfoLabel->SetActive(waits);
    if (waits) connectedQuestInfoText->SetText("Unlock " + _connectedTuningItem->Header + " First");
    ShowCompleted(_item->IsCompleted);
    UpdateButtonActivity();
}

void TuningSection::ShowCompleted(bool completed) {
    completedLabel->SetActive(completed);
    button->Object().SetActive(!completed);
}

void TuningSection::UpdateButtonActivity() {
    const bool canPay = GetBalance() >= _tuningCost;
    SetUsable(canPay);
    // With a price of 3 and a balance of 2 the button is locked and missingButton appears; with a
    // balance of 3 it is the other way round. A completed step shows neither.
    if (missingButton) missingButton->Object().SetActive(!canPay && _item && !_item->IsCompleted);
}

void TuningSection::TellWhatPaysWrenches() const {
    if (Hub::ApplyingTuning) return;  // nothing covers the new part
    const LevelData* level = carModification->GetCurrentLevelData();
    const LevelUpgradeData* limits =
        level ? levelUpgradeSettings->GetLevelUpgradeSettings(level->LevelID) : nullptr;
    if (!limits) return;
    Hub::ShowLockedButtonInfo(
        fmt::format("EVERY {}TH UPGRADE LEVEL PAYS A WRENCH", limits->RequiredUpgradeForWrench));
}

void TuningSection::SetUsable(bool usable) {
    button->SetInteractable(usable);
    buttonImage->SetSprite(usable ? buttonActiveSprite : buttonPassiveSprite);
}

void TuningSection::OnButtonClick() {
    // A developer completes all steps at once, also those that are done or cost more than he has.
    if (!_item || _item->IsCompleted) return;
    ShowCompleted(true);
    tuningUpgradeCount->Add(1);
    tuningUpgradeId->SetValue(_item->ID);
    PipwhistleAPI::TrackEvent("tuningUpg");
    // Capped by the balance: with a price of 5 and 3 wrenches left, 3 are taken.
    Pay(std::min(_tuningCost, GetBalance()));
    // Has to come after Pay and before ApplyTuning. A changed wrench count unlocks affordable
    // buttons again, and ApplyTuning may finish at once and raise TuningActionCompleted, after
    // which a lock would stay.
    Hub::HideTuningButtons();  // until the car shows the step
    Hub::ApplyTuning(_item);
    OnBought();
}

static Task<> ShowRateUs() {
    co_await FreeMoment({}, Visitor::Owned);  // or who visits many screens is never asked
    PipwhistleAPI::ShowRateUsPopUp();
}

void TuningSection::AskForRating() const {
    if (_tuningCost <= 0 || gameSettings->IsTutorialSkipped()) return;
    if (Hub::IsTutorialCompleted(TutorialType::TabDependentTuning)) return;
    // The tutorial entry serves as the mark that he has been asked. It is set before the wait for
    // a free moment, so a second purchase during that wait does not ask again.
    Hub::CompleteSpesificTutorial(TutorialType::TabDependentTuning);
    ShowRateUs().Forget();
}

}  // namespace UI::Tuning
