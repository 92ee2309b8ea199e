/*
 * Walks the player through two clicks with a spotlight: first on the button to the upgrade screen,
 * then on the upgrade button, after which the light goes out. Whether to do so is decided each
 * time the component is enabled, from finished tutorials, the current level and the onboarding
 * settings.
 */
#include "core/hub/QXButton.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ITutorialConditionProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Tutorials.h"
#include "inventory/screens/InventoryPopup.h"
#include "inventory/screens/Spotlight.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace InventorySystem {

/// Leads to the first lesson of the autopilot. Before its time there is no way there.
class AutoPilotUpgradeScreenInsideTutorial final : public Component {
public:
    Ref<Spotlight> tutorialOverlay;
    Ref<QXButton> upgradeScreenButton, upgradeButton;
    Ref<InventoryPopup> characterNameChangePanel;  // which may ask at the same moment
    FIELDS(tutorialOverlay, upgradeScreenButton, upgradeButton, characterNameChangePanel)

private:
    void OnEnabled() override {
        const bool guides = Guides();
        // IsOver is asked after Guides, which may itself complete the tutorial; the button can
        // then show at once.
        upgradeScreenButton->Object().SetActive(guides || IsOver());
        if (!guides) return;
        Listen(upgradeScreenButton->onClick, [this] { Point(upgradeButton, Lifetime()).Forget(); });
        Listen(upgradeButton->onClick, [this] { tutorialOverlay->Hide(); });
        Point(upgradeScreenButton, Lifetime()).Forget();
    }
    void OnDisabled() override {
        if (tutorialOverlay) tutorialOverlay->Hide();
    }

    bool IsOver() const {
        return gameSettings->IsTutorialSkipped() ||
               Hub::IsTutorialCompleted(TutorialType::AutoPilotUpgradeInside) ||
               featureData->IsFeatureUnlocked(TutorialType::AutoPilotUpgradeInside);
    }
    bool Guides() const {
        // Without onboarding, it guides only on the very level set for the autopilot button. With
        // onboarding, other levels will do as long as that button's tutorial isn't completed, but
        // the panel button's tutorial must be.
        if (IsOver() || !Hub::IsTutorialCompleted(TutorialType::InventoryInside)) return false;
        const bool hasOnboarding = gameSettings->OnboardingA() || gameSettings->OnboardingB();
        if (currentLevelID->Value() !=
            tutorialCondition->GetTutorialConditionValue(TutorialType::AutoPilotButton)) {
            // The level is another one and the button's tutorial is done, so this one is marked
            // completed instead of being shown: asking has a lasting effect here.
            if (Hub::IsTutorialCompleted(TutorialType::AutoPilotButton)) {
                Hub::CompleteSpesificTutorial(TutorialType::AutoPilotUpgradeInside);
                return false;
            }
            if (!hasOnboarding) return false;
        }
        return !hasOnboarding || Hub::IsTutorialCompleted(TutorialType::AutoPilotUpgradePanelButton);
    }
    Task<> Point(Ref<QXButton> button, CancelToken token) {
        co_await NextFrame(token);
        if (!IsOver()) characterNameChangePanel->Close();  // before anybody sees it
        co_await Seconds(0.05f, token);                    // until it has its place
        // Asked again, as the component may have stopped or the tutorial ended during the waits.
        if (!IsRunning() || IsOver()) co_return;
        tutorialOverlay->Show(button->Object());
    }

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    Inject<Interfaces::ITutorialConditionProvider> tutorialCondition{this};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
};
REGISTER(AutoPilotUpgradeScreenInsideTutorial)

}  // namespace InventorySystem
