/*
 * Lets a player through to the debug console by password. Each time it is enabled it hides its
 * canvas, and if the password is already known on this device it raises OpenDebugConsole at once;
 * otherwise it prepares the field and waits for the apply button. DebugConsole remembers a right
 * entry, so it isn't asked for again until the password changes.
 */
#include "core/hub/events/DeveloperTools.h"
#include "platform/data/Registry.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/InputField.h"
#include "platform/ui/Label.h"
#include "publishing/debug/DebugConsole.h"

/// Asks for the password of the debug console. The settings show it after some hidden taps.
class DebugConsoleActivationPanel final : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    Ref<InputField> inputField;
    Ref<Label> placeholder;
    Ref<Button> applyButton, closeButton;
    FIELDS(canvasGroup, inputField, placeholder, applyButton, closeButton)

private:
    void OnEnabled() override {
        Listen(applyButton->onClick, &DebugConsoleActivationPanel::EnterFunction);
        Listen(closeButton->onClick, [this] { ChangeCanvasState(false); });
        Initialize();
    }
    void Initialize() {
        // Nothing in this class shows the canvas; whoever wants the question asked has to.
        ChangeCanvasState(false);
        if (DebugConsole::KnowsPassword()) return Managers::EventManager::OpenDebugConsole();
        Ask("Enter password...");
    }
    void EnterFunction() {
        // The answer goes into the placeholder, and Ask empties the field to make way for it.
        if (!DebugConsole::EnterPassword(inputField->Text())) return Ask("OMG you hacked us!");
        inputField->SetText("");  // nobody shall read it over his shoulder
        ChangeCanvasState(false);
        Managers::EventManager::OpenDebugConsole();
    }
    void Ask(const char* text) {
        inputField->SetText("");
        placeholder->SetText(text);
    }
    void ChangeCanvasState(bool isShown) { canvasGroup->Show(isShown); }
};
REGISTER(DebugConsoleActivationPanel)
