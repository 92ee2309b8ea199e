#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/hub/EventManager.h"
#include "core/hub/QXButton.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"

using Managers::EventManager;

namespace UI::Panel {

/// The way to tuning, until the car is complete: then the same place leads to the next car, and from the last
/// car to the next garage.
class TuningButtonArea_B final : public Component {
public:
    PanelType inactivePanelType{}, activePanelType{};
    Ref<QXButton> tuningButton, unlockNextCarButton, unlockNextGarageButton, joinCustomerGarageButton,
        panelDeactivateButton;
    FIELDS(inactivePanelType, activePanelType, tuningButton, unlockNextCarButton, unlockNextGarageButton,
           joinCustomerGarageButton, panelDeactivateButton)

private:
    void OnEnabled() override;
    void OnStarted() override { UpdatePanelState(inactivePanelType); }

    void UpdatePanelState(PanelType current);
    QXButton& OpeningButton() const;
    void Open() { Change(activePanelType); }
    void Close() { Change(inactivePanelType); }
    static void Change(PanelType panel);
    void OpenGarage();
    void OpenGarageForNextCar();
    Task<> VisitNextCar();
    static void EnterGarage(bool forUnlock);
    /// The formula car can't be tuned.
    static bool IsFormulaInTheWay();
    void OnOffer(OfferType offer) {
        if (offer == OfferType::F1) UpdatePanelState(inactivePanelType);
    }

    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<Scriptables::GameLoopSettingsSO> gameLoopSettings{this};
    bool isOpening = false;
};
REGISTER(TuningButtonArea_B)

void TuningButtonArea_B::OnEnabled() {
    isOpening = false;
    Listen(EventManager::OnPanelChanged, &TuningButtonArea_B::UpdatePanelState);
    Listen(EventManager::RewardedEffectActivated, &TuningButtonArea_B::OnOffer);
    Listen(EventManager::RewardedOfferCounterExpired, &TuningButtonArea_B::OnOffer);
    Listen(tuningButton->onClick, &TuningButtonArea_B::Open);
    Listen(panelDeactivateButton->onClick, &TuningButtonArea_B::Close);
    Listen(unlockNextCarButton->onClick, &TuningButtonArea_B::OpenGarageForNextCar);
    Listen(unlockNextGarageButton->onClick, &TuningButtonArea_B::OpenGarage);
    Listen(joinCustomerGarageButton->onClick, &TuningButtonArea_B::OpenGarage);
}

QXButton& TuningButtonArea_B::OpeningButton() const {
    const auto& levels = *levelDatabase;
    if (EventManager::DungeonModeActive) return *tuningButton;
    if (levels.CanUnlockNextGarage()) return *unlockNextGarageButton;
    if (levels.CanUnlockCustomerGarage()) return *joinCustomerGarageButton;
    return levels.CanUnlockNextLevel() ? *unlockNextCarButton : *tuningButton;
}

void TuningButtonArea_B::UpdatePanelState(PanelType current) {
    const bool isOpen = current == activePanelType;
    const QXButton& opening = OpeningButton();
    for (const auto& button :
         {tuningButton, unlockNextCarButton, unlockNextGarageButton, joinCustomerGarageButton})
        button->Object().SetActive(!isOpen && button == &opening);
    panelDeactivateButton->Object().SetActive(isOpen);
}

bool TuningButtonArea_B::IsFormulaInTheWay() {
    if (EventManager::FormulaActive) EventManager::ShowLockedButtonInfo("RACE CAR ACTIVE!");
    return EventManager::FormulaActive;
}

void TuningButtonArea_B::Change(PanelType panel) {
    if (!IsFormulaInTheWay()) EventManager::OnPanelChanged(panel);
}

void TuningButtonArea_B::OpenGarage() {
    if (!IsFormulaInTheWay()) EnterGarage(false);
}

void TuningButtonArea_B::OpenGarageForNextCar() {
    if (!isOpening && !IsFormulaInTheWay()) VisitNextCar().Forget();
}

Task<> TuningButtonArea_B::VisitNextCar() {
    isOpening = true;
    if (!gameLoopSettings->GarageOpenedBefore()) {  // the first visit begins behind a cover
        EventManager::ChangeScreen(ScreenType::Transition);
        gameLoopSettings->SetGarageOpenedBefore(true);
        while (EventManager::Transitioning) co_await NextFrame();
    }
    isOpening = false;
    EnterGarage(true);
}

void TuningButtonArea_B::EnterGarage(bool forUnlock) {
    EventManager::PauseGame();
    EventManager::IsGarageOpened = true;
    if (forUnlock) EventManager::GarageScreenOpenedForUnlock = true;
    EventManager::ChangeSceneAdditive(EventManager::WeekendEventLoaded ? SceneType::EventGarage
                                                                       : SceneType::Garage);
    EventManager::OnGarageOpened();
    EventManager::ChangeScreen(ScreenType::Garage);
}

}  // namespace UI::Panel
