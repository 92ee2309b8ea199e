/*
 * Gives widgets without a design of their own a readable caption and ready-made children. WordsOf
 * turns an object's name into the caption, and AddImage and AddLabel build on AddFilling, which
 * makes a child that fills its parent. Callers can move or resize that child afterwards.
 */
#include "platform/ui/Style.h"

#include <cctype>

#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"

// "_buyCarButton" becomes "Buy car button" letter by letter, and then loses " button".
std::string Style::WordsOf(std::string_view name) {
    std::string words;
    bool wasLower = false;
    name = name.substr(0, name.find('('));  // "(Clone)"
    for (const char letter : name) {
        const bool isUpper = std::isupper(static_cast<unsigned char>(letter));
        // A capital starts a word only after a small letter or a digit: "Level2Map" gives "Level2
        // map", while "HUD" stays one word, "Hud".
        if (letter == '_' || letter == ' ' || (isUpper && wasLower)) {
            if (!words.empty() && words.back() != ' ') words += ' ';
        }
        wasLower = std::islower(static_cast<unsigned char>(letter)) ||
                   std::isdigit(static_cast<unsigned char>(letter));
        if (letter == '_' || letter == ' ') continue;
        words += static_cast<char>(words.empty() ? std::toupper(letter) : std::tolower(letter));
    }
    // What kind of widget it is can be seen.
    for (const std::string_view kind :
         {" button", " label", " text", " image", " toggle", " slider", " panel"}) {
        // The space in front of each kind keeps a name that is nothing else, so "Button" stays.
        // Only one kind is removed: "BuyButtonText" gives "Buy button".
        if (words.ends_with(kind)) return words.substr(0, words.size() - kind.size());
    }
    return words;
}

namespace {
SceneObject& AddFilling(SceneObject& parent, const char* name, float margin) {
    SceneObject& child = SceneObject::New(name, &parent);
    child.AddComponent<RectTransform>().Fill(margin);
    return child;
}
}  // namespace

Image& Style::AddImage(SceneObject& parent, const char* name, const char* sprite, float margin) {
    Image& image = AddFilling(parent, name, margin).AddComponent<Image>();
    image.SetSprite(sprite);
    return image;
}

Label& Style::AddLabel(SceneObject& parent, const char* name, std::string_view text, float margin) {
    Label& label = AddFilling(parent, name, margin).AddComponent<Label>();
    label.size = textSize;
    label.autoSize = true;
    label.SetText(text);
    return label;
}
