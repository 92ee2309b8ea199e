#include "platform/ui/Button.h"

#include "platform/data/Registry.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/Style.h"

REGISTER(Button)

void Button::MakeLook() {
    AddComponent<Image>().SetSprite(Style::button);
    if (!Object().GetComponentInChildren<Label>(true))
        Style::AddLabel(Object(), "Label", Style::WordsOf(Name()), Style::gap);
}

void Button::OnPointerClick(const PointerEvent& /*event*/) { onClick(); }
