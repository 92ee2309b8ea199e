/*
 * Binds the fuel's settings and its manager, and holds three components around them: one decides
 * whether the manager runs, one shows or hides the fuel panels, and one lets a tester move the
 * clock. The first two both read the EnergySystemActive parameter but act separately, so the
 * panels can be visible while the manager is still off, below the first level or before loading
 * ends. The manager's switch waits for the parameter assets and for Orrick, and until both are
 * there each check leaves it disabled.
 */
#include <DeveloperBuild.h>

#include "core/hub/QXButton.h"
#include "core/hub/events/Fuel.h"
#include "core/time/Orrick.h"
#include "fuel/EnergyManager.h"
#include "fuel/EnergySystemConfig.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/objects/BindComponent.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/CanvasGroup.h"

namespace Hub = Managers::EventManager;
using OrrickSDK::Orrick;

namespace EnergySystem {

REGISTER(Configs::EnergySystemConfig)
INSTALLER(FuelInstaller) {
    BindAsset<Configs::EnergySystemConfig>(container, "fuel/EnergySystemConfig");
    BindComponent<EnergyManager>(container);
}

/// Switches the fuel on, for who has reached it in a game that has it.
class EnergySystemTestManager final : public Component {
private:
    void OnEnabled() override {
        Listen(energySystemActive->OnValueUpdated, &EnergySystemTestManager::Check);
        Listen(reachedMaxLevelID->OnValueUpdated, &EnergySystemTestManager::Check);
    }
    void OnStarted() override { CheckEnergySystemActivity().Forget(); }

    Task<> CheckEnergySystemActivity() {
        co_await Until([this] { return parameterAssetsLoaded->Value() && Orrick::IsInitialized(); });
        // Has to be set before Check, which would otherwise turn the manager off again. Values
        // that arrived during the wait are read afresh there.
        _isReady = true;
        Check();
    }
    void Check() {
        // All three must hold: with loading done and the feature on, a highest level of 2 keeps
        // the manager off and 3 turns it on. The result is passed on either way, so losing a
        // condition switches it off again.
        energyManager->SetEnabled(_isReady && energySystemActive->Value() &&
                                  reachedMaxLevelID->Value() >= Configs::EnergySystemConfig::firstLevel);
    }

    Inject<EnergyManager> energyManager{this};
    Inject<GenericParameter<bool>> energySystemActive{this, "EnergySystemActive"};
    Inject<GenericParameter<bool>> parameterAssetsLoaded{this, "ParameterAssetsLoaded"};
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
    bool _isReady = false;
};
REGISTER(EnergySystemTestManager)

/// Shows the fuel in a game that has it.
class EnergySystemActivitySetter final : public Component {
public:
    Ref<SceneObject> energyPanel, testPanel;
    FIELDS(energyPanel, testPanel)

private:
    void OnEnabled() override {
        Listen(energySystemActive->OnValueChanged, &EnergySystemActivitySetter::Show);
        // The listener covers later changes, so the value that already stands has to be shown
        // here.
        Show(energySystemActive->Value());
    }
    void Show(const bool& isActive) {
        energyPanel->SetActive(isActive);
        testPanel->SetActive(DEVELOPER_BUILD && isActive);
    }
    Inject<GenericParameter<bool>> energySystemActive{this, "EnergySystemActive"};
};
REGISTER(EnergySystemActivitySetter)

/// Moves the clock, for who tests how fuel comes and goes. The debug console shows it.
class EnergySystemTesterDisplay final : public Component {
public:
    Ref<CanvasGroup> testAreaCanvasGroup;
    Ref<QXButton> addOfflineWeekButton, addOfflineDayButton, addOfflineHourButton;
    Ref<QXButton> addOnlineHourButton, addOnlineMinuteButton, addOnlineSecondButton;
    FIELDS(testAreaCanvasGroup, addOfflineWeekButton, addOfflineDayButton, addOfflineHourButton,
           addOnlineHourButton, addOnlineMinuteButton, addOnlineSecondButton)

private:
    void OnCreated() override { ToggleEnergySystemTestAreaHandler(false); }
    void OnEnabled() override {
        Listen(Hub::ToggleEnergySystemTestArea,
               &EnergySystemTesterDisplay::ToggleEnergySystemTestAreaHandler);
        const struct {
            QXButton* button;
            void (*move)(int);
            int driven;  // seconds that count as driving
        } buttons[] = {{addOfflineWeekButton, &Orrick::AddWeek, 0},
                       {addOfflineDayButton, &Orrick::AddDay, 0},
                       {addOfflineHourButton, &Orrick::AddHour, 0},
                       {addOnlineHourButton, &Orrick::AddHour, 0},
                       {addOnlineMinuteButton, &Orrick::AddMinutes, 60},
                       {addOnlineSecondButton, &Orrick::AddSeconds, 1}};
        for (const auto& [button, move, driven] : buttons) {
            // The handler takes copies, because the table is a local that ends with OnEnabled.
            Listen(button->onClick, [move = move, driven = driven] {
                // The minute button publishes 60 and moves the clock by one minute; the day button
                // has 0, so it announces offline time and moves by one day. The announcement goes
                // out before the clock moves.
                driven > 0 ? Hub::PublishRuntimeTimeAdjusted(driven) : Hub::OfflineTimeAddedToEnergySystem();
                move(1);
            });
        }
    }
    void ToggleEnergySystemTestAreaHandler(bool isVisible) { testAreaCanvasGroup->Show(isVisible); }
};
REGISTER(EnergySystemTesterDisplay)

}  // namespace EnergySystem
