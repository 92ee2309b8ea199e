/*
 * Shows one generator and sells its levels. Initialize ties the section to a quest and draws it; a
 * click then checks the price, lets GeneratorUpgrades change the quest and draws everything again
 * from it. Changes of the player's money go the short way and touch just the button. The quest is
 * the single source of level and income, and this section keeps no copy of them.
 */
#include "economy/upgrades/QuestSection.h"

#include "core/data/levels/UpgradeQuest.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Sounds.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/interfaces/ICarUpgrades.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/screens/CanvasUtilities.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Driving.h"
#include "core/vocabulary/Tutorials.h"
#include "economy/display/LayoutForceArrangement.h"
#include "economy/upgrades/GeneratorUpgrades.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"

namespace Hub = Managers::EventManager;
using Utilities::CanvasUtilities;
using Utilities::CurrencyFormatter;

namespace CarUpgradeQuest::Core {

REGISTER(QuestSection)

namespace {
// Indexed by QuestType, so the order has to follow that enum.
constexpr const char* descriptions[] = {"Unlock to earn extra income per shift",
                                        "Unlock to earn extra income per overtake",
                                        "Unlock to earn extra income per drift"};
}  // namespace

void QuestSection::OnEnabled() {
    Listen(button->onClick, &QuestSection::ButtonClickAction);
    Listen(Hub::OnSoftCurrencyChanged, &QuestSection::UpdateButtonActivity);
}

// The animations refer to members and widgets of this section, so they must end with it.
void QuestSection::OnDestroyed() {
    _progress.Kill();
    _banner.Kill();
}

void QuestSection::Initialize(UpgradeQuest_A& quest) {
    // Makes the bar jump to this quest's level instead of gliding there from the level shown
    // before.
    _isInitialized = false;
    _quest = &quest;
    UpdateVisuals();
}

bool QuestSection::IsTutorialActive() const {
    // Nothing is free where nobody runs tutorials.
    return !gameSettings->IsTutorialSkipped() && IsTutorialSection &&
           !Hub::IsTutorialCompleted.Or(true, TutorialType::FirstUpgrade);
}

// At a price of 0, CanBuy holds even for a player without money, so the tutorial can't get stuck.
double QuestSection::Cost() const { return IsTutorialActive() ? 0 : _quest->NextCost(); }

bool QuestSection::CanBuy() const { return !_quest->IsMaximized() && Hub::GetSoftCurrency() >= Cost(); }

void QuestSection::ButtonClickAction() {
    // Tutorials switch buttons on whatever they cost.
    if (!_quest || !CanBuy()) return;
    // Price and lock state are read first: clearing the tutorial flag changes the price, and Buy
    // changes both level and lock.
    const double cost = Cost();
    const bool wasUnlocked = _quest->IsUnlocked;
    // Cleared before the redraw below, which then shows the real price of the next level.
    IsTutorialSection = false;
    Hub::HapticPulse(QX::Haptic::HapticType::Light);
    generatorUpgrades->Buy(*_quest, cost);

    // An unlock is tracked and plays no banner. With an interval of 25, buying level 25 plays it
    // and buying level 26 doesn't.
    if (!wasUnlocked) {
        PipwhistleAPI::TrackEvent("genUnl");
    } else if (_quest->DoubleIncomeInterval > 0 && _quest->Level % _quest->DoubleIncomeInterval == 0 &&
               x2IncomeText) {
        _banner.Play(*headerText, *x2IncomeText, {-530, -79.9f, 530});
    }
    UpdateVisuals();
}

void QuestSection::UpdateVisuals() {
    const auto money = [](double amount) { return "$" + CurrencyFormatter::Format(amount); };
    const auto show = [](const Ref<SceneObject>& part, bool isShown) {
        if (part) part->SetActive(isShown);
    };
    // The car's own upgrades multiply what generators earn, and the increase as well. With an
    // income of 10, an increase of 2 and a factor of 4, the texts are made from 40 and 48.
    const double factor = carUpgrades->GetIncomeMultiplier();
    const double income = _quest->CurrentIncome() * factor;
    const int interval = _quest->DoubleIncomeInterval;

    headerText->SetText(_quest->Header);
    descriptionText->SetText(descriptions[static_cast<size_t>(_quest->QuestType)]);
    levelText->SetText(_quest->IsUnlocked ? Text::Format("Lv {0}", _quest->Level) : "Locked");
    currentEarningText->SetText(money(income));
    plusEarningText->SetText(money(income + _quest->PlusIncome() * factor));
    if (const Sprite* icon = carUpgradeQuestHolder->GetQuestIcon(_quest->QuestType); icon && iconImage)
        iconImage->SetSprite(*icon);
    show(lockText, !_quest->IsUnlocked);
    show(earningLayout, _quest->IsUnlocked);
    show(earningArrow, !_quest->IsMaximized());
    plusEarningText->Object().SetActive(!_quest->IsMaximized());
    show(progressBar, _quest->IsUnlocked);

    const bool isFree = IsTutorialActive();
    // The maximum goes before the tutorial, so a finished generator never reads as free.
    costText->SetText(_quest->IsMaximized() ? "Max" : isFree ? "FREE" : CurrencyFormatter::Format(Cost()));
    show(currencyIcon, !isFree && !_quest->IsMaximized());
    progressText->SetText("");
    // With an interval of 10, level 20 reads "0 / 10", as 20 % 10 is 0. If 20 is the maximum, 19 %
    // 10 + 1 gives "10 / 10". Without an interval the text stays empty.
    if (interval > 0) {
        // A purchase that doubles ends with an empty bar, the very last one with a full bar.
        const int since =
            _quest->IsMaximized() ? (_quest->Level - 1) % interval + 1 : _quest->Level % interval;
        progressText->SetText(Text::Format("{0} / {1}", since, interval));
    }
    UpdateButtonActivity();
    _progress.Show(upgradeProgressImage, _quest->Level, interval, _quest->MaxLevel, !_isInitialized);
    _isInitialized = true;

    // The layout comes last, since the texts and the parts shown above decide the sizes.
    CanvasUtilities::LayoutArranger(button.Get());
    CanvasUtilities::LayoutArranger(earningLayout.Get());
    if (layoutForceArrangement) layoutForceArrangement->ForceRebuildLayout();
}

void QuestSection::UpdateButtonActivity() {
    // The money can change while the section is enabled but has no quest yet.
    if (!_quest) return;
    button->SetInteractable(CanBuy());
    if (buttonImage) buttonImage->SetSprite(CanBuy() ? buttonActiveSprite : buttonPassiveSprite);
}

}  // namespace CarUpgradeQuest::Core
