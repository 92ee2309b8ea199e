/*
 * Two small controls that show a shared value: a button that flips the autopilot flag, and a label
 * with the car's rating. Both draw themselves when enabled, then again after a press or an
 * upgrade, and keep no copy of the value.
 */
#include "core/hub/QXButton.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/save/SaveSystem.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

/// Switches the autopilot on and off.
class AutoBotStateController final : public Component {
public:
    Ref<QXButton> autoBotButton;
    Ref<SceneObject> activeState;
    FIELDS(autoBotButton, activeState)

private:
    void OnEnabled() override {
        Listen(autoBotButton->onClick, &AutoBotStateController::OnButtonClicked);
        UpdateVisuals();
    }
    void OnButtonClicked() {
        // The flag has to change before the save, or the old state would be stored.
        autoBot->SetValue(!autoBot->Value());
        Managers::SaveSystem::SaveCommonParameterAssets();
        UpdateVisuals();
    }
    void UpdateVisuals() { activeState->SetActive(autoBot->Value()); }

    Inject<GenericParameter<bool>> autoBot{this, "AutoBot"};
};
REGISTER(AutoBotStateController)

/// The rating of the car, which grows with every upgrade.
class PowerIndicator final : public Component {
public:
    Ref<Label> powerText;
    FIELDS(powerText)

private:
    void OnEnabled() override {
        Listen(Hub::OnUpgraded, &PowerIndicator::UpdatePower);
        // Shows the rating at once, since the event comes only with the next upgrade.
        UpdatePower();
    }
    void UpdatePower() {
        if (powerText) powerText->SetText(Text::Format("{0}", levelSettings->GetCarRating()));
    }
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
};
REGISTER(PowerIndicator)
