/*
 * Sells upgrades of the stat that upgradeType names, which a table of member pointers turns into
 * the right methods of the car. UpdateUpgradeButton fetches the car and redraws the button, the
 * marks and the stats, while a change of money redraws the button and its marks alone. A purchase
 * raises the levels, pays and redraws; once all three stats are full it raises the car's level and
 * goes on to an animation, the upgrade area or an offer of other cars.
 */
#include <DeveloperBuild.h>

#include "core/hub/RaceEventManager.h"
#include "core/hub/SoundManager.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "races/workshop/data/CarDataSO.h"
#include "races/workshop/data/CurrencyDataSO.h"
#include "races/workshop/panels/UpgradeAreaPanel.h"
#include "races/workshop/panels/Widgets.h"
#include "races/workshop/text/CalcUtils.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::UI {

using namespace Scriptables;

// The order must match the rows of stats, since Kind() uses the value as an index: TOPSPEED is 1
// and takes the second row.
ENUM(CarUpgradeType, HANDLING, TOPSPEED, ACCELERATION)

namespace {
/// What a car tells of a stat.
struct Stat {
    // Counts within the present body and goes back to 0 in LevelUp.
    Stored<int> (CarData::*level)();
    // Rises with each purchase and isn't reset by LevelUp; the bars of CarStatsPanel go by it.
    Stored<int> (CarData::*totalLevel)();
    bool (CarData::*isMaximized)();
    double (CarData::*cost)();
};
constexpr Stat stats[] = {
    {&CarData::CurrentHandlingLevel, &CarData::GetCurrentTotalHandlingLevel,
     &CarData::IsCurrentHandlingMaximized, &CarData::GetHandlingUpgradeCost},
    {&CarData::CurrentTopSpeedLevel, &CarData::GetCurrentTotalTopSpeedLevel,
     &CarData::IsCurrentTopSpeedMaximized, &CarData::GetTopSpeedUpgradeCost},
    {&CarData::CurrentAccelerationLevel, &CarData::GetCurrentTotalAccelerationLevel,
     &CarData::IsCurrentAccelerationMaximized, &CarData::GetAccelerationUpgradeCost},
};
}  // namespace

/// Sells upgrades of one stat. When all three are full, the car gets its next body, and after the last one
/// the player is offered other cars.
class CarUpgradeButton final : public Component {
public:
    CarUpgradeType upgradeType{};
    Ref<SceneObject> upgradeLevelDisplayParent;
    AssetRef<Template> upgradeLevelDisplayObject;  // a mark for each upgrade
    Ref<Button> button;
    Ref<Image> buttonImage;
    Ref<Label> upgradePriceText;
    Ref<SceneObject> moneyIcon;
    Sprite upgradedSprite, maxSprite;  // of the marks: one that was bought, and when all are
    Sprite buttonPassiveSprite, buttonUpgradeSprite, buttonMaxSprite;  // too little money, enough, full
    FIELDS(upgradeType, upgradeLevelDisplayParent, upgradeLevelDisplayObject, button, buttonImage,
           upgradePriceText, moneyIcon, upgradedSprite, maxSprite, buttonPassiveSprite, buttonUpgradeSprite,
           buttonMaxSprite)

private:
    void OnEnabled() override;
    void OnStarted() override { UpdateUpgradeButton(); }
    void OnFrame() override;

    void UpdateUpgradeButton();
    void UpdateButtonVisuals() const;
    void ButtonAction();
    void LevelUp();
    void ShowLevelUp();

    const Stat& Kind() const { return stats[static_cast<int>(upgradeType)]; }
    bool IsMaximized() const { return (_currentCar->*Kind().isMaximized)(); }
    double UpgradeCost() const { return (_currentCar->*Kind().cost)(); }

    Ref<CarData> _currentCar;
};
REGISTER(CarUpgradeButton)

void CarUpgradeButton::OnEnabled() {
    Listen(button->onClick, &CarUpgradeButton::ButtonAction);
    Listen(RaceHub::OnChangeScreen, [this](UIScreenType newScreen) {
        if (newScreen == UIScreenType::UPGRADEAREA) UpdateUpgradeButton();
    });
    Listen(RaceHub::MoneyAmountChanged, &CarUpgradeButton::UpdateButtonVisuals);
}

void CarUpgradeButton::UpdateUpgradeButton() {
    // Fetched anew each time, because the car to upgrade can change between visits.
    _currentCar = CarDataSO::Instance().GetUpgradableCar();
    UpdateButtonVisuals();
    Ref(UpgradeAreaPanel::Instance())->UpdateLevelDisplayImages();
    RaceHub::UpdateCarStatsPanel();
}

void CarUpgradeButton::UpdateButtonVisuals() const {
    // The money can change before the first UpdateUpgradeButton, and there may be no car to
    // upgrade.
    if (!_currentCar) return;
    const bool isMaximized = IsMaximized();
    const int now = _currentCar->GetUpgradeAmount();
    // An amount of 4 gives 4 marks. With 0 there is none for the present level, and the last entry
    // of the list stands in, so that the row of marks doesn't vanish.
    const int count = now > 0 ? now : CarData::UpgradeAmountsPerLevel().back();
    const int bought = (_currentCar->*Kind().level)();
    // A full stat fills all its marks whatever its level says, since LevelUp sets that level to 0.
    ShowMarks(*upgradeLevelDisplayParent, *upgradeLevelDisplayObject, count, isMaximized ? count : bought,
              isMaximized ? maxSprite : upgradedSprite);
    button->SetInteractable(!isMaximized);
    moneyIcon->SetActive(!isMaximized);
    if (isMaximized) {
        upgradePriceText->SetText("MAX");
        buttonImage->SetSprite(buttonMaxSprite);
    } else {
        const bool isEnough = CurrencyDataSO::Instance().MoneyAmount() >= UpgradeCost();
        upgradePriceText->SetText(Extensions::CalcUtils::FormatNumberMoney(UpgradeCost()));
        buttonImage->SetSprite(isEnough ? buttonUpgradeSprite : buttonPassiveSprite);
    }
}

void CarUpgradeButton::ButtonAction() {
    CurrencyDataSO& money = CurrencyDataSO::Instance();
    // Read once before the levels rise, so that the price tested is also the price taken, even if
    // the cost goes by the level. A full stat isn't tested here, because its button isn't
    // interactable.
    const double cost = UpgradeCost();
    if (money.MoneyAmount() < cost) return;
    (_currentCar->*Kind().level)() += 1;
    (_currentCar->*Kind().totalLevel)() += 1;
    // Comes after both counters, so that a redraw set off by the money already sees the new level.
    money.SetMoneyAmount(money.MoneyAmount() - cost);
    ::Managers::SoundManager::PlaySound(SoundType::Upgrade);
    UpdateUpgradeButton();
    // Asks about all three stats, not just this button's, and must do so before LevelUp empties
    // their levels.
    const bool isFull =
        std::ranges::all_of(stats, [this](const Stat& stat) { return (_currentCar->*stat.isMaximized)(); });
    if (!isFull) return;
    LevelUp();
    // Asked after LevelUp, so it is about the new level. If the car can still be upgraded, the
    // animation runs; otherwise it depends on whether a car is left to unlock.
    if (!_currentCar->IsUpgradeMaximized()) return ShowLevelUp();
    if (!CarDataSO::Instance().GetNextCarToUnlock()) return GoToUpgradeArea();  // with the next of his cars
    RaceHub::OnChangeScreen(UIScreenType::NULL_);
    RaceHub::ShowCarOffer();
}

void CarUpgradeButton::LevelUp() {
    _currentCar->CarLevel() += 1;
    // With four upgrades in each stat, the three levels go from 4 to 0 while the totals stay at 4.
    for (const Stat& stat : stats) (_currentCar->*stat.level)() = 0;
    Ref(UpgradeAreaPanel::Instance())->UpdateLevelDisplayImages();
}

void CarUpgradeButton::ShowLevelUp() {
    RaceHub::OnChangeScreen(UIScreenType::NULL_);
    // The upgrade screen is announced only when the animation calls back, and that event makes
    // each button fetch its car and redraw.
    RaceHub::RunUpgradeAnimation([] { RaceHub::OnChangeScreen(UIScreenType::UPGRADEAREA); });
}

void CarUpgradeButton::OnFrame() {
    const bool isAsked = DEVELOPER_BUILD && Input::KeyDown(Key('u'));
    // Each upgrade button gets the key press, so only the one for handling answers, or the car
    // would rise several levels at once. The step is free, and is skipped while handling is full.
    if (!isAsked || upgradeType != CarUpgradeType::HANDLING || !button->IsInteractable()) return;
    LevelUp();
    if (!_currentCar->IsUpgradeMaximized()) return ShowLevelUp();
    if (!CarDataSO::Instance().GetNextCarToUnlock()) return;
    RaceHub::OnChangeScreen(UIScreenType::NULL_);
    // Unlocks the next car directly, where ButtonAction would show the offer.
    RaceHub::RunNewCarAnimation([] {
        RaceHub::UnlockNextCar();
        RaceHub::OnChangeScreen(UIScreenType::UPGRADEAREA);
    });
}

}  // namespace RaceMechanics::Scripts::UI
