#pragma once
#include <string>
#include <string_view>

#include "platform/events/Event.h"
#include "platform/ui/Selectable.h"

class Label;

/// `Name` is whatever there are letters for.
ENUM(InputContent, Any, Digits, Name)

/// A line that the player types. It listens to the keyboard while it is the selected widget.
class InputField : public Selectable, public ClickHandler {
public:
    Event<const std::string&> onValueChanged;
    /// With Enter, or when the player goes elsewhere.
    Event<const std::string&> onEndEdit;
    Ref<Label> label;
    Ref<Graphic> placeholder;  // shows while it is empty
    InputContent content = InputContent::Any;
    int characterLimit = 0;  // none at 0
    FIELDS_AFTER(Selectable, label, placeholder, content, characterLimit, text)

    const std::string& Text() const { return text; }
    void SetText(std::string_view value, bool tell = true);

    /// Whether the phone's keyboard should show.
    static bool WantsKeyboard();

protected:
    void OnCreated() override;
    void MakeLook() override;
    void OnPointerClick(const PointerEvent& /*event*/) override {}

private:
    void OnSelected(bool isSelected) override;
    void OnKeys() override;
    void ShowText();

    std::string text;
    bool isEditing = false;
    double nextDeletion = 0;  // while Backspace stays held
};
