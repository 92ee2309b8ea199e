/*
 * Runs the button of one car upgrade: its price, level, value, progress, milestone marks and the
 * offer to upgrade for watching an ad. Initialize has to run first, as it fetches the level's
 * limits; until then most handlers return at once. A purchase goes to ICarUpgrades, and the button
 * redraws when the event for its own upgrade comes back, whoever bought. Money changes refresh the
 * button alone, and a loop polls once a second whether an ad is ready.
 */
#include "economy/upgrades/UpgradeButton.h"

#include <DeveloperBuild.h>

#include <cmath>
#include <stdexcept>

#include "core/data/levels/LevelUpgradeData.h"
#include "core/hub/DebugAction.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/QXButton.h"
#include "core/hub/SoundManager.h"
#include "core/hub/VessikStaminaLeaderboard.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/DeveloperTools.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/Perks.h"
#include "core/hub/events/Sounds.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/ICarUpgrades.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/ILevelUpgradeSettingsProvider.h"
#include "core/screens/CanvasUtilities.h"
#include "core/util/CurrencyFormatter.h"
#include "core/util/FormatSpeed.h"
#include "core/util/ShownNumber.h"
#include "core/vocabulary/Driving.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Rewards.h"
#include "economy/upgrades/RewardAnimator.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/log/Log.h"
#include "platform/objects/Copy.h"
#include "platform/objects/World.h"
#include "platform/tasks/Task.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"

namespace Hub = Managers::EventManager;
using Utilities::CanvasUtilities;
using Utilities::CurrencyFormatter;
using Utilities::ShownNumber;

REGISTER(UpgradeButton)
REGISTER(UpgradeButtonWrenchDisplay)  // spare

/// What differs between the three upgrades.
struct Kind {
    const char* label;
    const char* analyticsName;
    const char* adName;
    TestUpgradeTypes test;
};

// The condition's number picks the row, so the rows must follow the order of
// CarUpgradeCondition_A.
const Kind& UpgradeButton::What() const {
    static const Kind kinds[] = {
        {"Stamina", "stamina", "rwBtn3Stamina", TestUpgradeTypes::Stamina},
        {"Top Speed", "topSpeed", "rwBtn3TopSpeed", TestUpgradeTypes::TopSpeed},
        {"Acceleration", "acceleration", "rwBtn3Acceleration", TestUpgradeTypes::Acceleration}};
    return kinds[static_cast<size_t>(upgradeCondition)];
}

float UpgradeButton::Value() const {
    switch (upgradeCondition) {
        case CarUpgradeCondition_A::STAMINA:
            return levelSettings->GetStamina();
        case CarUpgradeCondition_A::TOPSPEED:
            return levelSettings->GetTopSpeed();
        default:
            return levelSettings->GetAcceleration();
    }
}

// For a gain in stamina both values pass through ShownNumber before the subtraction, so the result
// is the difference of those two numbers and not of the raw ones.
std::string UpgradeButton::TextOf(float value, float before) const {
    if (upgradeCondition == CarUpgradeCondition_A::STAMINA)
        return ToLocalText(ShownNumber(value, "F1") - ShownNumber(before, "F1"), "F1") + " s";
    return Utilities::FormatCarSpeed(value, upgradeCondition == CarUpgradeCondition_A::TOPSPEED, mph->Value(),
                                     before);
}

int UpgradeButton::Level() const { return carUpgrades->GetLevel(upgradeCondition); }
bool UpgradeButton::IsMaximized() const { return carUpgrades->IsMaximized(upgradeCondition); }
std::string UpgradeButton::GetAdName() const { return What().adName; }

bool UpgradeButton::IsAffordable() { return Hub::GetSoftCurrency() > carUpgrades->GetCost(upgradeCondition); }
bool UpgradeButton::IsClaimableWithRewardedAllTime() {
    return Level() >= 9 && PipwhistleAPI::IsRewardedReady();
}
// The remainder fits at 4, 9, 14 and so on, but the call at the end asks for level 9 or more, so 4
// drops out and 9 is the first.
bool UpgradeButton::IsClaimableWithRewardedEvery5Level() {
    return Level() % 5 == 4 && !IsAffordable() && IsClaimableWithRewardedAllTime();
}

// These events can arrive before Initialize. The handlers that need the level's limits check for
// them.
void UpgradeButton::OnEnabled() {
    using Me = UpgradeButton;
    Listen(Hub::OnSoftCurrencyChanged, &Me::UpdateButtonActivity);
    Listen(Hub::IncomeBoostStatusChanged, &Me::UpdateVisuals);
    Listen(Hub::RewardedEffectStatusChanged, &Me::UpdateVisuals);
    Listen(Hub::PerksReady, &Me::UpdateVisuals);
    Listen(Hub::UtcMidnightReached, &Me::UpdateBlackMarketIcon);
    Listen(Hub::ApplyTestUpgrade, &Me::ApplyTestUpgrade);
    Listen(Hub::OnUpgradedWithType, &Me::ShowUpgraded);
    Listen(Hub::UpgradeMilestoneReached, &Me::ShowMilestone);
    if (rewardedButton) Listen(rewardedButton->onClick, &Me::OnRewardedButtonClick);
    if (DEVELOPER_BUILD)
        Listen(DebugAction("Max Out Upgrade Buttons", "UPGRADE", Key('u'), HotkeyModifier::Alt), [this] {
            // The loop may run past the maximum: Upgrade then returns false and changes nothing.
            constexpr int almostAll = 39;
            for (int i = 0; i < almostAll; i++) carUpgrades->Upgrade(upgradeCondition, true);
        });
}

// Ends the polling loop. Enabling the button doesn't start it again; Initialize does.
void UpgradeButton::OnDisabled() { _watch.Cancel(); }

// Bar and banner animations hold widgets of this button and must not outlive it.
void UpgradeButton::OnDestroyed() {
    _progress.Kill();
    _banner.Kill();
}

void UpgradeButton::Initialize() {
    // Kept for as long as the button shows this level, so Initialize must run again when the level
    // changes.
    _levelUpgradeSettings = levelUpgradeSettings->GetLevelUpgradeSettings(currentLevel->GetRealLevelID());
    if (!_levelUpgradeSettings) throw std::runtime_error("There are no upgrades for the current level");
    upgradeConditionText->SetText(What().label);

    _progress.Show(upgradeProgressImage, Level(), _levelUpgradeSettings->RequiredUpgradeForWrench,
                   _levelUpgradeSettings->MaxUpgradeAmount, true);
    // The starting point for ShowUpgraded, which takes any rise above it for a doubling.
    _incomeMultiplier = carUpgrades->GetIncomeMultiplier(upgradeCondition);
    ShowWrenches();
    UpdateVisuals();
    UpdateButtonActivity();
    // Renewed before the token is taken, because OnDisabled may have cancelled the former one.
    _watch.Renew();
    WatchRewardedStatus(_watch.Token()).Forget();
    UpdateBlackMarketIcon();
}

// Vibration and sound for a purchase made through this button or its ad. It uses no member, so the
// ad's callback can call it even without the button.
static void Answer() {
    Hub::HapticPulse(QX::Haptic::HapticType::Light);
    Managers::SoundManager::PlaySound(SoundType::Upgrade);
}

// Draws nothing itself. A successful purchase raises OnUpgradedWithType, and ShowUpgraded does the
// rest.
void UpgradeButton::Upgrade(bool /*firstTap*/, bool free) {
    if (_levelUpgradeSettings && carUpgrades->Upgrade(upgradeCondition, free)) Answer();
}

void UpgradeButton::ShowUpgraded(CarUpgradeCondition_A condition) {
    // The buttons of the other upgrades hear this event, too.
    if (condition != upgradeCondition || !_levelUpgradeSettings) return;
    _progress.Show(upgradeProgressImage, Level(), _levelUpgradeSettings->RequiredUpgradeForWrench,
                   _levelUpgradeSettings->MaxUpgradeAmount, false);
    // Stores the new factor and gives back the old one. With an interval of 10, level 10 raises it
    // from 1 to 2 and plays the banner; level 11 leaves it at 2.
    const float before = std::exchange(_incomeMultiplier, carUpgrades->GetIncomeMultiplier(upgradeCondition));
    if (_incomeMultiplier > before) {
        Hub::HapticPulse(QX::Haptic::HapticType::Medium);
        if (x2IncomeText) _banner.Play(*upgradeConditionText, *x2IncomeText, {-330, 0, 330});
    }
    // What his own car has gained doesn't show while he drives the race car.
    if (gainText) gainText->SetText(Value() > _value ? "+" + TextOf(Value(), _value) : "");
    if (answer) answer->SetTrigger("Upgraded");
    ShowWrenches();
    UpdateVisuals();
    UpdateButtonActivity();

    threeButtonUpgradeName->SetValue(What().analyticsName);
    threeButtonUpgradeNewLevel->SetValue(Level());
    const GameWorld world = currentLevel->GetWorld();
    const bool isAtHome = world == GameWorld::MainGarages || world == GameWorld::CustomersGarage;
    // The leaderboard gets stamina levels, and just those bought in one of the two garages.
    if (upgradeCondition == CarUpgradeCondition_A::STAMINA && isAtHome)
        VessikStaminaLeaderboard::Report(currentLevel->GetMainCarID(), Level());
    UpdateBlackMarketIcon();
}

/// Each car has its own milestones.
void UpgradeButton::ShowWrenches() const {
    const int interval = _levelUpgradeSettings->RequiredUpgradeForWrench;
    if (!wrenchDisplay || interval <= 0) return;
    // DestroyNow takes the child off the list at once. With a removal put off to the end of the
    // frame, this loop would not end. Going from the back spares the others from moving.
    while (!wrenchDisplayParent->Children().empty())
        World::DestroyNow(wrenchDisplayParent->Children().back());
    // One mark for each doubling: an interval of 10 and a maximum of 45 give marks at 10, 20, 30
    // and 40.
    for (int level = interval; level <= _levelUpgradeSettings->MaxUpgradeAmount; level += interval) {
        const SceneObject& mark = Copy(wrenchDisplay->Root(), wrenchDisplayParent);
        auto& wrench = mark.Need<UpgradeButtonWrenchDisplay>();
        wrench.UpdateVisuals(defaultColor, earnedColor);
        // Repeats the comparison for each mark, so at level 25 the marks at 10 and 20 are earned.
        if (Level() >= level) wrench.Earned(defaultColor, earnedColor);
    }
}

// isTaken goes from listener to listener. Whoever finds it set leaves the reward alone, so it
// isn't given twice.
void UpgradeButton::ShowMilestone(CarUpgradeCondition_A condition, RewardType reward, bool& isTaken) {
    if (condition == upgradeCondition && !isTaken && rewardAnimator)
        isTaken = rewardAnimator->PlayAnimation(reward);
}

void UpgradeButton::ApplyTestUpgrade(TestUpgradeTypes type) {
    if (type != What().test || !_levelUpgradeSettings) return;
    if (IsMaximized()) return Log::Error("Max Level Reached {}", NameOf(type));
    // Goes the normal way and costs money, so a test without enough of it changes nothing.
    Upgrade(true, false);
}

void UpgradeButton::OnRewardedButtonClick() {
    adName->SetValue(GetAdName());
    // Captures the service and the upgrade instead of the button, which may be gone when the ad
    // ends.
    const auto onEnd = [upgrades = carUpgrades.Get(), which = upgradeCondition](bool isWatched) {
        // An ad broken off gives nothing. A watched one still passes the check for the maximum in
        // Upgrade.
        if (isWatched && upgrades->Upgrade(which, true)) Answer();
    };
    adManager->ShowReward(onEnd, AdReward::ThisWorld);
}

// Call it after texts and icons have changed, as their sizes decide the layout.
void UpgradeButton::Arrange() const {
    CanvasUtilities::LayoutArranger(upgradeButtonLayoutGroup.Get());
    CanvasUtilities::LayoutArranger(upgradeButton.Get());
}

void UpgradeButton::UpdateVisuals() {
    if (!_levelUpgradeSettings) return;
    const double cost = carUpgrades->GetCost(upgradeCondition);
    levelText->SetText(Text::Format("Level {0}", Level()));
    if (gameSettings->GetTestMode()) Hub::PublishTestUpgradeCost(What().test, cost);
    upgradeCostText->SetText(CurrencyFormatter::Format(cost));
    // Remembers the value on show, from which the next purchase works out its gain.
    valueText->SetText(TextOf(_value = Value()));
    if (x2Icon) x2Icon->SetActive(!IsMaximized());
    // Follows the price text, because it replaces that with "MAX".
    if (IsMaximized()) ShowMaximum();
    Arrange();
}

// UpdateButtonActivity returns early at the maximum and so leaves this look in place. For a car
// with levels left it sets these parts anew.
void UpgradeButton::ShowMaximum() {
    upgradeButton->SetInteractable(false);
    if (buttonImage) buttonImage->SetSprite(buttonPassiveSprite);
    upgradeCostText->SetText("MAX");
    for (const Ref<SceneObject>& icon : {currencyParent, adIconParent})
        if (icon) icon->SetActive(false);
}

// Decides between paying with money and paying with an ad. The ad is offered either on the button
// itself, which then reads "FREE", or on a separate side button, but not on both at once.
void UpgradeButton::UpdateButtonActivity() {
    if (!_levelUpgradeSettings) return;
    SceneObject* side = rewardedButton ? &rewardedButton->Object() : nullptr;
    if (IsMaximized()) {
        // Nothing is left to buy, so the ad offer goes. The main button has been dealt with in
        // ShowMaximum.
        if (side) side->SetActive(false);
        return;
    }
    const bool isAffordable = Hub::GetSoftCurrency() >= carUpgrades->GetCost(upgradeCondition);
    const bool isTapVariant = gameSettings->UpgradeButtonTapActiveAllTimeRW() ||
                              gameSettings->CustomizationChestStackAndUpgradesRW();
    // Needs level 9 or more, too little money and an ad that is ready. Money goes first: whoever
    // can pay sees the price.
    const bool isFree = isTapVariant && Level() > 8 && !isAffordable && _isRewardedReady;

    // Without enough money the button still works when the ad stands in for the price.
    upgradeButton->SetInteractable(isAffordable || isFree);
    if (buttonImage)
        buttonImage->SetSprite(isAffordable || isFree ? buttonActiveSprite : buttonPassiveSprite);
    upgradeCostText->SetText(isFree ? "FREE"
                                    : CurrencyFormatter::Format(carUpgrades->GetCost(upgradeCondition)));
    if (currencyParent) currencyParent->SetActive(!isFree);
    if (adIconParent) adIconParent->SetActive(isFree);
    // Without money, with an ad ready and the hold setting on, the side button shows at levels 4,
    // 9 and 14. In the tap variant it shows at 4 only, because from level 9 on the main button
    // carries the offer.
    if (side) {
        side->SetActive(Level() % 5 == 4 && !isAffordable && _isRewardedReady &&
                        gameSettings->UpgradeButtonHoldActive() && !(isTapVariant && Level() > 8));
    }
    Arrange();
}

// Asks the same IsPaid that decides the payment, so the icon appears just while a milestone would
// give this currency. At the maximum no milestone is left, and it hides.
void UpgradeButton::UpdateBlackMarketIcon() {
    if (blackMarketIcon)
        blackMarketIcon->SetActive(carUpgrades->IsPaid(RewardType::PitStopCurrency) && !IsMaximized());
}

// The loop has no exit of its own: cancelling the token is what ends it, at one of the waits.
Task<> UpgradeButton::WatchRewardedStatus(CancelToken token) {
    co_await EndOfFrame(token);
    // Asked once more at the end of the frame, after the call in Initialize.
    UpdateBlackMarketIcon();
    for (;;) {
        co_await Seconds(1, token);
        const bool isReady = PipwhistleAPI::IsRewardedReady();
        // Redraws on a change only, so the layout isn't rebuilt every second. An ad that becomes
        // ready or is lost shows after about a second at the latest.
        if (isReady == _isRewardedReady) continue;
        _isRewardedReady = isReady;
        UpdateButtonActivity();
    }
}
