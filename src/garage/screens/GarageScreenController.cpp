#include <fmt/format.h>

#include <algorithm>

#include "core/data/levels/LevelUpgradeData.h"
#include "core/data/looks/GenericSpriteMappingSo.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/EventManager.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/ILevelUpgradeSettingsProvider.h"
#include "core/save/SaveSystem.h"
#include "core/screens/IInitializable.h"
#include "core/util/GameUtilities.h"
#include "core/vocabulary/AttributionTokens.h"
#include "core/vocabulary/Screens.h"
#include "garage/screens/CarTierPart.h"
#include "garage/screens/CustomizationPanel.h"
#include "garage/screens/GarageDriveButton.h"
#include "garage/screens/GarageUIStateApplier.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"

using Managers::EventManager;

namespace UI::Customization {

/// An upgrade of the car on its card: what it gives, and how far it is.
struct UpgradeStat {
    Ref<Label> value, level;
    Ref<Image> bar;
    FIELDS(value, level, bar)

    void Show(const std::string& text, int upgradeLevel, int maximum) const {
        value->SetText(text);
        level->SetText(fmt::format("{}/{}", upgradeLevel, maximum));
        bar->SetFillAmount(maximum > 0 ? static_cast<float>(upgradeLevel) / static_cast<float>(maximum) : 0);
    }
};

/// The main garage's screen: the car's card, the garage's cars, what this one wears, and how the next one is
/// unlocked.
class GarageScreenController_B final : public Component,
                                       public Interfaces::IInitializable,
                                       public ICustomizaitonScreen {
public:
    std::vector<Ref<CustomizationPanelTabButton>> tabButtons;
    Ref<CustomizationPanelItemContent> itemContent;
    Ref<QXButton> nextCarButton, previousCarButton, driveButton, unlockButton, garageUnlockButton;
    std::vector<Ref<CarTierPart>> carTierParts;
    Ref<Label> garageNameText, leagueText, carNameText, carTierText, carRatingText, tuningProgressText,
        lockedCarInfoText;
    UpgradeStat acceleration, topSpeed, stamina;
    std::vector<Ref<Image>> tierImages;
    Ref<SceneObject> lockedCarInfo, unlockedCarInfo;
    Ref<Garage::GarageUIStateApplier> garageUIStateApplier;
    FIELDS(tabButtons, itemContent, nextCarButton, previousCarButton, driveButton, unlockButton,
           garageUnlockButton, carTierParts, garageNameText, leagueText, carNameText, carTierText,
           carRatingText, tuningProgressText, lockedCarInfoText, acceleration, topSpeed, stamina, tierImages,
           lockedCarInfo, unlockedCarInfo, garageUIStateApplier)

    void Initialize() override;
    void OnButtonClicked(CustomizationPanelTabButton& tab) override;

private:
    void OnEnabled() override;

    void SetUpTabs();
    void SelectFirstTab();
    void ShowCar();
    void ShowGarage();
    /// What the player can unlock now, by the last that holds.
    void UpdateUnlockState();

    void OnNextCarButtonClicked() { EventManager::ChangeToNextCar(); }
    void OnPreviousCarButtonClicked() { EventManager::ChangeToPreviousCar(); }
    void OnUnlockButtonClicked() { UnlockCar().Forget(); }
    void OnGarageUnlockButtonClicked() { ReloadGarage().Forget(); }
    Task<> UnlockCar();
    Task<> ReloadGarage();
    void CountUnlock(bool isNewGarage);
    /// The new car is looked at for a moment, then it drives.
    Task<> DriveAway();

    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Interfaces::ILevelUpgradeSettingsProvider> levelUpgradeSettings{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Scriptables::CarSpriteHolderSO> carSpriteHolder{this};
    Inject<Scriptables::GenericSpriteMappingSo> genericSpriteMapping{this};
    Inject<GenericParameter<int>> _staminaUpgradeLevel{this, "StaminaUpgradeLevel"};
    Inject<GenericParameter<int>> _topSpeedUpgradeLevel{this, "TopSpeedUpgradeLevel"};
    Inject<GenericParameter<int>> _accelerationUpgradeLevel{this, "AccelerationUpgradeLevel"};
    Inject<GenericParameter<bool>> _isMph{this, "Mph"};
    // For analytics.
    Inject<GenericParameter<int>> _carID{this, "carID"};
    Inject<GenericParameter<int>> _carUnlockCount{this, "carUnlockCount"};
    Inject<GenericParameter<int>> _garageID{this, "garageID"};
    CustomizationPanelTabButton* _selectedTabButton = nullptr;
};
REGISTER(GarageScreenController_B)

void GarageScreenController_B::OnEnabled() {
    using Me = GarageScreenController_B;
    Listen(nextCarButton->onClick, &Me::OnNextCarButtonClicked);
    Listen(previousCarButton->onClick, &Me::OnPreviousCarButtonClicked);
    Listen(unlockButton->onClick, &Me::OnUnlockButtonClicked);
    Listen(garageUnlockButton->onClick, &Me::OnGarageUnlockButtonClicked);
}

void GarageScreenController_B::Initialize() {
    SetUpTabs();
    ShowCar();
    ShowGarage();
    UpdateUnlockState();
    if (garageUIStateApplier->CurrentState == "None") SelectFirstTab();
}

// What the car wears.

void GarageScreenController_B::SetUpTabs() {
    _selectedTabButton = nullptr;
    const LevelData* level = levelDatabase->GetCurrentLevelData();
    TuningItems* tunings = level ? carModification->GetSelectedCarTuningItems(*level) : nullptr;
    if (carModification->TestCustomization() || !tunings) return;
    auto& steps = tunings->TuningItemList;
    for (CustomizationPanelTabButton* tab : tabButtons) {
        const auto isOfKind = [tab](const TuningItem& step) { return step.Type == tab->CustomizationType; };
        const bool hasItems = std::ranges::any_of(
            steps, [&](const TuningItem& step) { return isOfKind(step) && !step.SingleModify; });
        tab->Object().SetActive(hasItems);
        if (!hasItems) continue;
        const auto opening = std::ranges::find_if(
            steps, [&](const TuningItem& step) { return isOfKind(step) && step.UnlockTab; });
        tab->Initialize(opening == steps.end() ? nullptr : &*opening);
    }
}

void GarageScreenController_B::SelectFirstTab() {
    for (CustomizationPanelTabButton* tab : tabButtons)
        if (tab->Object().IsActive()) return OnButtonClicked(*tab);
}

void GarageScreenController_B::OnButtonClicked(CustomizationPanelTabButton& tab) {
    if (&tab == _selectedTabButton) return;
    for (CustomizationPanelTabButton* each : tabButtons) each->SetSelectedState(each == &tab);
    itemContent->FillContent(tab.CustomizationType, tab.ConnectedTuningItem);
    EventManager::OnGarageTabButtonClicked(tab.CustomizationType);
    _selectedTabButton = &tab;
}

// The car and its garage.

void GarageScreenController_B::ShowCar() {
    const LevelData* level = levelDatabase->GetCurrentLevelData();
    if (!level) return;
    const bool locked = levelDatabase->IsCurrentLevelLocked();
    const auto [steps, completed] = carModification->GetTuningCounts(*level);
    carNameText->SetText(fmt::format("CAR {}", level->LevelID));
    carTierText->SetText(fmt::format("{} TIER", NameOf(level->CarTier)));
    carRatingText->SetText(locked ? "???" : std::to_string(levelSettings->GetCarRating()));
    tuningProgressText->SetText(locked ? "???" : fmt::format("{}/{}", completed, steps));

    const LevelUpgradeData* limits =
        levelUpgradeSettings->GetLevelUpgradeSettings(levelDatabase->GetRealLevelID());
    const int maximum = limits ? limits->MaxUpgradeAmount : 0;
    using Utilities::GameUtilities;
    const float gain = levelSettings->GetAcceleration(), speed = levelSettings->GetTopSpeed();
    acceleration.Show(
        _isMph->Value() ? GameUtilities::ConvertToMPH(gain) + " mph" : fmt::format("{:g} km/h", gain),
        _accelerationUpgradeLevel->Value(), maximum);
    topSpeed.Show(_isMph->Value() ? GameUtilities::ConvertToMPHRounded(speed) + " mph"
                                  : fmt::format("{:g} km/h", speed),
                  _topSpeedUpgradeLevel->Value(), maximum);
    stamina.Show(fmt::format("{:.1f} s", levelSettings->GetStamina()), _staminaUpgradeLevel->Value(),
                 maximum);

    for (Image* image : tierImages) image->SetColour(carSpriteHolder->GetCarTierColor(level->CarTier));
    lockedCarInfo->SetActive(locked);
    unlockedCarInfo->SetActive(!locked);
    lockedCarInfoText->SetText(fmt::format("Complete Car {} to unlock", levelDatabase->GetPreviousLevelID()));
    driveButton->SetInteractable(!locked);
}

void GarageScreenController_B::ShowGarage() {
    const auto cars = levelDatabase->GetGarageCars();
    for (size_t i = 0; i < carTierParts.size(); i++) {
        carTierParts[i]->Object().SetActive(i < cars.size());
        if (i < cars.size()) carTierParts[i]->Initialize(cars[i]);
    }
    const int garage = levelDatabase->GetCurrentGarageID();
    garageNameText->SetText(fmt::format("Garage {}", garage));
    leagueText->SetText(fmt::format("{} LEAGUE", genericSpriteMapping->GetRivalRaceLeagueTierText(garage)));
    leagueText->SetColour(genericSpriteMapping->GetRivalRaceLeagueTierStrokeColor(garage));
}

// Unlocking.

void GarageScreenController_B::UpdateUnlockState() {
    const auto& levels = *levelDatabase;
    const bool openedForUnlock = EventManager::GarageScreenOpenedForUnlock;
    garageUIStateApplier->SetState(openedForUnlock ? "NextLevel" : "None");
    if (openedForUnlock && levels.CanUnlockNextLevel()) {
        EventManager::ChangeCarToUnlock();
    } else if (!openedForUnlock && levels.CanUnlockCurrentLevel()) {
        garageUIStateApplier->SetState("CurrentLevel");
        EventManager::CanUnlockCurrentCar();
    }
    if (levels.CanUnlockNextGarage()) {
        garageUIStateApplier->SetState("NewGarage");
        EventManager::OnGarageTabButtonClicked(CustomizationType::BodyPaint);
    }
}

Task<> GarageScreenController_B::UnlockCar() {
    levelDatabase->UnlockCurrentLevel();
    if (garageUIStateApplier->CurrentState == "NextLevel") {
        EventManager::CurrentCarUnlocked();
    } else {
        EventManager::CreateNewPlayerCarToUnlock();
    }
    EventManager::GarageOpenedForUnlock = EventManager::GarageScreenOpenedForUnlock = false;
    Initialize();
    CountUnlock(false);
    EventManager::ChangeScreen(ScreenType::None);
    co_await DriveAway();
}

Task<> GarageScreenController_B::ReloadGarage() {
    garageUIStateApplier->SetState("None");
    EventManager::ChangeScreen(ScreenType::Transition);
    while (EventManager::Transitioning) co_await NextFrame();
    EventManager::OnGarageClosed();
    EventManager::IsGarageOpened = false;
    levelDatabase->SetCurrentLevelData(*levelDatabase->GetNextGaragesFirstLevelData(),
                                       levelDatabase->GetCurrentLevelData());
    levelDatabase->UnlockCurrentLevel();
    CountUnlock(true);
    EventManager::LoadParameterAssets();
    EventManager::IsGarageOpened = true;
    EventManager::NewGarageUnlockedYet();
    co_await DriveAway();
}

void GarageScreenController_B::CountUnlock(bool isNewGarage) {
    _carID->Add(1);
    _carUnlockCount->Add(1);
    if (isNewGarage) _garageID->Add(1);
    PipwhistleAPI::TrackEvent("carUnl");
    const std::string_view token =
        AttributionTokens::TryGetToken(fmt::format("car{}_unlocked", _carUnlockCount->Value()));
    if (!token.empty()) PipwhistleAPI::TrackMeasurementEvent(token);
    Managers::SaveSystem::SaveCommonParameterAssets();
}

Task<> GarageScreenController_B::DriveAway() {
    co_await Seconds(1.5);
    driveButton->GetComponent<GarageDriveButton_B>()->OnButtonClicked();
}

}  // namespace UI::Customization
