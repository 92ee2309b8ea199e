/*
 * Keeps a table of developer actions, each with an entry in the debug console and perhaps a key.
 * DebugAction fills the table and hands out the event to listen to, while RunDebugHotkeys walks it
 * for keys that went down. Both ways raise the same event, so listeners can't tell them apart.
 */
#include "core/hub/DebugAction.h"

#include <map>
#include <string>

#include "core/hub/events/DeveloperTools.h"
#include "platform/memory/PerGame.h"
#include "platform/ui/GuiPanel.h"
#include "platform/ui/InputField.h"

namespace {
constexpr struct {
    HotkeyModifier modifier;
    Key key;
} modifierKeys[] = {
    {HotkeyModifier::Shift, Key::Shift}, {HotkeyModifier::Ctrl, Key::Ctrl}, {HotkeyModifier::Alt, Key::Alt}};

// Modifiers are bits: Shift with Ctrl is 3, and 3 & 4 is 0, so Alt isn't among them.
bool Has(HotkeyModifier modifiers, HotkeyModifier one) {
    return static_cast<int>(modifiers) & static_cast<int>(one);
}

struct Action {
    Key key;
    HotkeyModifier modifiers;
    Event<> run;

    bool IsPressedNow() const {
        if (key == Key() || !Input::KeyDown(key)) return false;
        for (const auto& [modifier, held] : modifierKeys) {
            const bool isNeeded = Has(modifiers, modifier);
            // With only Shift needed, a held Ctrl is passed over; with none needed, one held
            // modifier refuses.
            if ((isNeeded || modifiers == HotkeyModifier::None) && Input::KeyHeld(held) != isNeeded)
                return false;
        }
        return true;
    }
    /// "Alt+R"
    std::string Keys() const {
        std::string text;
        for (const auto& [modifier, held] : modifierKeys)
            if (Has(modifiers, modifier)) text += std::string(NameOf(held)) + '+';
        const std::string_view name = NameOf(key);
        return name.empty() ? text + static_cast<char>(std::toupper(static_cast<int>(key)))
                            : text + std::string(name);
    }
};
PER_GAME std::map<std::pair<std::string, std::string>, Action> actions;  // by category and name
}  // namespace

Event<>& DebugAction(const char* name, const char* category, Key key, HotkeyModifier modifiers) {
    // A second call with the same category and name gets the first entry; its key and modifiers
    // are ignored.
    const auto [place, isNew] = actions.try_emplace({category, name}, key, modifiers);
    Action& action = place->second;
    if (isNew) {
        const std::string title = key == Key() ? name : std::string(name) + "  [" + action.Keys() + "]";
        // The reference stays valid because a map doesn't move its entries when others are added.
        Managers::EventManager::AddOrUpdateMethodToDebugConsole(
            title, [&action] { action.run(); }, category);
    }
    return action.run;
}

void RunDebugHotkeys() {
    if (!Input::AnyKeyDown() || InputField::WantsKeyboard() || GuiPanel::WantsKeyboard()) return;
    for (auto& [name, action] : actions)
        if (action.IsPressedNow()) action.run();
}
