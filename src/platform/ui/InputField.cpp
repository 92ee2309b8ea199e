/*
 * Holds one line of typed text, filters what goes into it and shows it with a blinking caret.
 * Typing and Backspace in OnKeys go through SetText, which drops refused characters, stores the
 * rest and redraws. ShowText builds the view from the text and the editing state, which OnSelected
 * switches. The caret is added for the label alone and never gets into the stored text.
 */
#include "platform/ui/InputField.h"

#include <algorithm>
#include <cctype>
#include <cmath>

#include "platform/data/Registry.h"
#include "platform/drawing/Fonts.h"
#include "platform/input/Input.h"
#include "platform/time/Clock.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/Pointers.h"
#include "platform/ui/Style.h"

REGISTER(InputField)

namespace {
bool IsWithin(char letter) { return (letter & 0xc0) == 0x80; }  // not the first byte of a character

bool Allows(InputContent content, std::string_view character) {
    const auto byte = static_cast<unsigned char>(character.front());
    if (byte < ' ') return false;
    if (content == InputContent::Digits) return std::isdigit(byte);
    return content == InputContent::Any || Fonts::HasLetter(character);
}
}  // namespace

void InputField::OnCreated() {
    Selectable::OnCreated();
    ShowText();
}

void InputField::MakeLook() {
    AddComponent<Image>().SetSprite(Style::field);
    Label& hint = Style::AddLabel(Object(), "Placeholder", Style::WordsOf(Name()), 2 * Style::gap);
    hint.align = TextAlign::Left;
    hint.SetColour(Style::quietText);
    placeholder = &hint;
    label = &Style::AddLabel(Object(), "Text", "", 2 * Style::gap);
    label->align = TextAlign::Left;
    // Marks that the player types have to show as typed, and the text stays on one line.
    label->richText = label->wrap = false;
}

void InputField::SetText(std::string_view value, bool tell) {
    std::string allowed;
    int characters = 0;
    for (size_t size; !value.empty(); value.remove_prefix(size)) {
        // Takes one whole UTF-8 character, since a cut inside it would leave broken bytes: "aé" is
        // read in steps of 1 and 2 bytes.
        for (size = 1; size < value.size() && IsWithin(value[size]);) size++;
        const std::string_view character = value.substr(0, size);
        if (!Allows(content, character)) continue;
        // Refused characters do not count: with `Digits` and a limit of 3, "12a34" becomes "123".
        if (characterLimit > 0 && ++characters > characterLimit) break;
        allowed += character;
    }
    if (allowed == text) return;
    text = std::move(allowed);
    ShowText();
    if (tell) onValueChanged(text);
}

void InputField::ShowText() {
    const bool hasCaret = isEditing && std::fmod(Clock::UnscaledTime(), 1.0) < 0.5;
    if (label) label->SetText(hasCaret ? text + "|" : text);
    if (placeholder) placeholder->Object().SetActive(text.empty() && !isEditing);
}

void InputField::OnSelected(bool isSelected) {
    // Being told the same state twice must not report the end of editing again.
    if (std::exchange(isEditing, isSelected) == isSelected) return;
    ShowText();
    if (!isSelected) onEndEdit(text);
}

void InputField::OnKeys() {
    if (!isEditing) return;
    if (!Input::TypedText().empty()) SetText(text + Input::TypedText());
    const bool isPressed = Input::KeyDown(Key::Backspace);
    const bool isDue = Input::KeyHeld(Key::Backspace) && Clock::UnscaledTime() >= nextDeletion;
    if ((isPressed || isDue) && !text.empty()) {
        // After the first deletion a held key waits 0.5 seconds, then takes one character every
        // 0.04 seconds at most.
        nextDeletion = Clock::UnscaledTime() + (isPressed ? 0.5 : 0.04);
        size_t end = text.size() - 1;
        while (end > 0 && IsWithin(text[end])) end--;
        SetText(text.substr(0, end));
    }
    // Needed without any typing too, or the caret would not blink.
    ShowText();
    if (Input::KeyDown(Key::Enter)) Pointers::Select(nullptr);
}

bool InputField::WantsKeyboard() { return dynamic_cast<InputField*>(Pointers::Selected()) != nullptr; }
