#include "core/parameters/GenericParameter.h"
#include "core/util/Extensions.h"
#include "platform/data/Registry.h"
#include "platform/ui/Button.h"

/// Ends the player's combos when he taps a button: one below its object, or one that is named.
class IdleScreenButtonDetector : public Component {
public:
    std::vector<Ref<Button>> _buttons;
    FIELDS(_buttons)

private:
    void OnCreated() override {
        for (Button* button : Object().GetComponentsInChildren<Button>(true)) AddIfNew(_buttons, button);
    }
    void OnEnabled() override {
        for (Button* button : _buttons) {
            if (button) Listen(button->onClick, &IdleScreenButtonDetector::EndCombos);
        }
    }
    void EndCombos() {
        driftComboCount->SetValue(0);
        overtakeComboCount->SetValue(0);
    }

    Inject<GenericParameter<int>> driftComboCount{this, "DriftComboCount"};
    Inject<GenericParameter<int>> overtakeComboCount{this, "OvertakeComboCount"};
};

REGISTER(IdleScreenButtonDetector)
