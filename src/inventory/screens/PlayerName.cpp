/*
 * Keeps the player's name in Preferences and lets two components share it. The text field stores
 * what is typed when editing ends; the popup counts how often the inventory is opened and may ask
 * for a name on the second opening. Both raise PlayerNameChanged after they write, and the field
 * reads the name back from Preferences on that event.
 */
#include <algorithm>
#include <string_view>

#include "core/hub/events/Tutorials.h"
#include "core/vocabulary/Tutorials.h"
#include "inventory/screens/InventoryPopup.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Format.h"
#include "platform/ui/InputField.h"

using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

namespace {
constexpr const char* nameKey = "_playerName";
constexpr const char* openedKey = "InventoryOpenedCount";
constexpr const char* askedKey = "CharacterNameChangePanelPopped";

// Text of blanks alone comes out empty: start is then the size, and npos + 1 wraps to 0, so
// nothing is left to take. For " Al " start is 1 and the length is 2 + 1 - 1 = 2.
std::string_view WithoutSpaceAround(std::string_view text) {
    const size_t start = std::min(text.find_first_not_of(" \t"), text.size());
    return text.substr(start, text.find_last_not_of(" \t") + 1 - start);
}
}  // namespace

/// Where the player reads and writes the driver's name.
class PlayerNameManager final : public Component {
public:
    Ref<InputField> _nameInputField;
    Ref<QXButton> _inputFieldActivateButton;
    FIELDS(_nameInputField, _inputFieldActivateButton)

private:
    void OnEnabled() override {
        // The event makes the field read the stored name back, so the trimmed text replaces what
        // was typed. Blank input is stored as an empty name, which the popup takes for none.
        Listen(_nameInputField->onEndEdit, [](const std::string& text) {
            Preferences::Set(nameKey, WithoutSpaceAround(text));
            InventoryHub::PlayerNameChanged();
        });
        if (_inputFieldActivateButton)
            Listen(_inputFieldActivateButton->onClick, [this] { _nameInputField->Select(); });
        Listen(InventoryHub::PlayerNameChanged, &PlayerNameManager::UpdatePlayerNameText);
        UpdatePlayerNameText();
    }
    void UpdatePlayerNameText() { _nameInputField->SetText(Preferences::GetText(nameKey), false); }
};
REGISTER(PlayerNameManager)

/// Asks for the driver's name, once. Who doesn't tell gets one.
class CharacterNameChangePanel final : public InventoryPopup {
    void OnEnabled() override {
        InventoryPopup::OnEnabled();
        Listen(InventoryHub::OpenInventory, &CharacterNameChangePanel::OnInventoryOpened);
    }
    void OnInventoryOpened() {
        // The first lesson has the screen for itself, also when it begins again.
        const bool isLessonOver =
            Managers::EventManager::IsTutorialCompleted.Or(true, TutorialType::InventoryInside);
        // An opening during the lesson puts the count back to 1, so the first opening after the
        // lesson makes it 2.
        const int count = isLessonOver ? Preferences::GetInt(openedKey) + 1 : 1;
        Preferences::Set(openedKey, count);
        // Just the count of 2 asks; at 3 and above the chance has passed, even without a name.
        if (count != 2 || Preferences::GetInt(askedKey) == 1 || !Preferences::GetText(nameKey).empty())
            return;
        Preferences::Set(askedKey, 1);
        SetVisibility(true);
    }
    void CloseButtonAction() override {
        SetVisibility(false);
        if (Preferences::GetText(nameKey).empty())
            Preferences::Set(nameKey, Text::Format("Player{0}", random->Range(100, 999)));
        InventoryHub::PlayerNameChanged();
    }

    Inject<Random> random{this};
};
REGISTER(CharacterNameChangePanel)

}  // namespace InventorySystem
