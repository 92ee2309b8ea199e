/*
 * Fills the tuning panel and governs how the player leaves it and how much of the animation he
 * sees. The components don't call each other: they meet in the hub, where they read the current
 * panel and whether a step is being applied, and send or hear the events around both. The choice
 * to skip the animation is kept in the preferences and copied to a hub flag.
 */
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tuning.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/screens/IInitializable.h"
#include "core/screens/MiniPanel.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Screens.h"
#include "garage/screens/TuningList.h"
#include "platform/data/Registry.h"
#include "platform/storage/Preferences.h"

namespace Hub = Managers::EventManager;

namespace UI::Tuning {

/// The steps of tuning, below the road.
class TuningPanelController final : public Screens::MiniPanel, public Interfaces::IInitializable {
public:
    TuningList list;
    FIELDS_AFTER(MiniPanel, list)

    void Initialize() override { list.Show(*carModification); }

private:
    Inject<Interfaces::ICarModificationProvider> carModification{this};
};
REGISTER(TuningPanelController)

/// Who drives on is done with tuning.
class CloseTuningException final : public Component {
public:
    Ref<SceneObject> autoBotPanelCloser;  // takes the tap for it while the car drives by itself
    FIELDS(autoBotPanelCloser)

private:
    void CloseTuning() {
        // Both the throttle and the tap can come at any time, so the call does nothing when
        // another panel is open. It also waits out a running step: closing then would take the
        // panel away in the middle of it.
        if (Hub::CurrentPanelType == PanelType::Tuning && !Hub::ApplyingTuning)
            Hub::OnPanelChanged(PanelType::Upgrade);
    }
    void OnEnabled() override {
        Listen(carThrottleInput->OnValueChanged, [this](bool held) {
            // The value changes on press and on release; only the press closes.
            if (held) CloseTuning();
        });
        Listen(autoBotPanelCloser->Need<Button>().onClick, [this] { CloseTuning(); });
        Listen(autoBot->OnValueChanged, &CloseTuningException::UpdateCloser);
    }
    // Takes the value that autoBot already holds, since the listener speaks up only when it
    // changes.
    void OnStarted() override { UpdateCloser(); }
    void UpdateCloser() { autoBotPanelCloser->SetActive(Hub::DoesAutopilotDrive(autoBot->Value())); }

    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> autoBot{this, "AutoBot"};
};
REGISTER(CloseTuningException)

/// Hides the way out while the car gets a step.
class TuningCloseButtonStateSetter final : public Component {
public:
    Ref<SceneObject> closeButton;
    FIELDS(closeButton)

private:
    void OnEnabled() override {
        Listen(Hub::HideTuningButtons, [this] { closeButton->SetActive(false); });
        // Not simply shown again: the panel may have been left during the step, and then the
        // button stays hidden.
        Listen(Hub::TuningActionCompleted,
               [this] { closeButton->SetActive(Hub::CurrentPanelType == PanelType::Tuning); });
    }
};
REGISTER(TuningCloseButtonStateSetter)

/// Lets the player do without the camera's way to the part. Not for his first car.
class SkipTuningAnimationToggle final : public Component, public Interfaces::IInitializable {
public:
    Ref<SceneObject> skipAnimationLabel, skippingAnimationObject;
    Ref<QXButton> skipAnimationButton;
    FIELDS(skipAnimationLabel, skippingAnimationObject, skipAnimationButton)

    void Initialize() override {
        // Level 1 hides the label and level 2 shows it. In customers' garages it shows whatever
        // the level ID is.
        skipAnimationLabel->SetActive(currentLevel->GetWorld() == GameWorld::CustomersGarage ||
                                      currentLevelID->Value() > 1);
        Use(Preferences::GetInt(key) == 1);
    }

private:
    static constexpr auto key = "SkipTuningAnimation";

    void OnEnabled() override {
        // World and level may have changed since the last panel, so the label and the stored
        // choice are both looked up again.
        Listen(Hub::OnPanelChanged, [this] { Initialize(); });
        Listen(skipAnimationButton->onClick, [this] {
            // Flips what is stored: 1 becomes 0, and any other value becomes 1. Storing it before
            // Use keeps the next Initialize from bringing back the old choice.
            const bool skips = Preferences::GetInt(key) != 1;
            Preferences::Set(key, skips ? 1 : 0);
            Use(skips);
        });
        Initialize();
    }
    // The hub flag outlives this component, so it is lowered here; the stored preference stays and
    // raises it again the next time.
    void OnDestroyed() override { Hub::SkipTuningAnimation = false; }
    // Sets the flag and its sign on screen together, so the two can't disagree.
    void Use(bool skips) {
        Hub::SkipTuningAnimation = skips;
        skippingAnimationObject->SetActive(skips);
    }

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
};
REGISTER(SkipTuningAnimationToggle)

}  // namespace UI::Tuning
