/*
 * Switches a car's screen between its tuning panel and its customization panel, and leads back out
 * of it. The tab buttons only raise hub events; the highlighting follows when OnPanelChanged comes
 * back, so a panel opened from elsewhere marks the right tab too. On a fresh opening Initialize
 * picks the first panel from how far the car is tuned, whether new parts wait and whether a step
 * can be paid. The flag for new parts lives in Preferences and is cleared once the customization
 * panel shows.
 */
#include <algorithm>

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tuning.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Screens.h"
#include "garage/tuning/CarTuningSO.h"
#include "hall/tuning/ArcadeTuningCostHolderSO.h"
#include "hall/world/ArcadeGarageCarPoint.h"
#include "platform/data/Registry.h"
#include "platform/storage/Preferences.h"

namespace Hub = Managers::EventManager;

namespace UI::Customization::Arcade {

/// Work on a car where it stands in the hall: a tab for its steps of tuning, and one for what it wears.
class ArcadeGarageScreenController final : public Component, public Interfaces::IInitializable {
public:
    Ref<QXButton> tuningButton, customizationButton, backButton;
    Ref<SceneObject> tuningSelected, customizationSelected;
    Ref<SceneObject> customizationTabNotification;  // chests have brought new parts
    FIELDS(tuningButton, customizationButton, backButton, tuningSelected, customizationSelected,
           customizationTabNotification)

    void Initialize() override;

private:
    void OnEnabled() override;
    void OnDisabled() override { _isOpen = false; }
    void OnPanelChanged(PanelType panel);
    void ShowBusy(bool isBusy);
    void Leave();
    // Each level has its own flag: level 12 uses NotifyCustomizationTab12. Whatever sets it has to
    // build the same key and store 1, since HasNewParts takes other values for no.
    std::string NotificationKey() const {
        return "NotifyCustomizationTab" + std::to_string(currentLevelID->Value());
    }
    bool HasNewParts() const { return Preferences::GetInt(NotificationKey()) == 1; }
    bool CanPayStep(const LevelData* level) const;

    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<ArcadeTuningCostHolderSO> costs{this};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    bool _isOpen = false;
};
REGISTER(ArcadeGarageScreenController)

void ArcadeGarageScreenController::OnEnabled() {
    Listen(tuningButton->onClick,
           [this] { Hub::ActivateArcadeTuning(carModification->GetCurrentLevelData()); });
    Listen(customizationButton->onClick,
           [this] { Hub::ActivateCustomization(carModification->GetCurrentLevelData()); });
    Listen(backButton->onClick, &ArcadeGarageScreenController::Leave);
    Listen(Hub::OnPanelChanged, &ArcadeGarageScreenController::OnPanelChanged);
    // Until the car shows the step that was bought, the player stays.
    Listen(Hub::HideTuningButtons, [this] { ShowBusy(true); });
    Listen(Hub::TuningActionCompleted, [this] { ShowBusy(false); });
}

void ArcadeGarageScreenController::Initialize() {
    // Only the first call after OnDisabled gets past this; a later one leaves the chosen panel and
    // the busy state as they are.
    if (std::exchange(_isOpen, true)) return;  // a popup above it has closed
    ShowBusy(false);
    const LevelData* level = carModification->GetCurrentLevelData();
    const bool isTuned = level && carModification->IsAllTuningCompleted(*level);
    // A fully tuned car opens on its parts. Otherwise new parts win only when no step can be paid:
    // with 500 in money and an open step at 400 tuning opens, with 300 customization does if the
    // flag is 1. Without a level the flag alone decides.
    const bool showsParts = isTuned || (HasNewParts() && !CanPayStep(level));
    (showsParts ? Hub::ActivateCustomization : Hub::ActivateArcadeTuning)(level);
}

// A step that the cost table doesn't know comes back with a cost of 0 and so counts as one that
// can be paid.
bool ArcadeGarageScreenController::CanPayStep(const LevelData* level) const {
    TuningItems* steps = level ? carModification->GetSelectedCarTuningItems(*level) : nullptr;
    return steps && std::ranges::any_of(steps->TuningItemList, [&](const TuningItem& step) {
               return !step.IsCompleted &&
                      costs->GetCost(level->LevelID, step.ID).Cost <= Hub::GetSoftCurrency();
           });
}

void ArcadeGarageScreenController::OnPanelChanged(PanelType panel) {
    const bool isCustomizing = panel == PanelType::Customization;
    // Has to come before HasNewParts is read below, or the dot would stay lit on the very tab that
    // the player has just opened.
    if (isCustomizing) Preferences::Set(NotificationKey(), 0);
    tuningSelected->SetActive(!isCustomizing);
    customizationSelected->SetActive(isCustomizing);
    customizationTabNotification->SetActive(HasNewParts());
}

void ArcadeGarageScreenController::ShowBusy(bool isBusy) {
    backButton->Object().SetActive(!isBusy);
    tuningButton->SetInteractable(!isBusy);
    customizationButton->SetInteractable(!isBusy);
}

void ArcadeGarageScreenController::Leave() {
    (Hub::CurrentPanelType == PanelType::Tuning ? Hub::OnArcadeTuningPanelClosed
                                                : Hub::OnArcadeCustomizationPanelClosed)();
    // With a selected point the car is picked again and the camera turned to it; the hall screen
    // is asked for directly only when there is none.
    ArcadeGarageCarPoint* point = Hub::SelectedCarPoint;
    if (!point) return Hub::ChangeScreen(ScreenType::Hall);
    Hub::OnCarSelectButtonClicked(point);
    Hub::FocusCameraOn(point->FocusPoint->transform.Position(), point->ZoomAmount);
}

}  // namespace UI::Customization::Arcade
