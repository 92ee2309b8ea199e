#include "core/hub/UntilPress.h"

#include "platform/ui/Pointers.h"
#include "platform/ui/Selectable.h"

namespace {
PER_GAME Ref<Selectable> button;  // that shows it, or did until the last press
}

void UntilPress::ClickedAnywhere() {
    if (shown.IsEmpty()) button = nullptr;
    shown(false);
    shown.RemoveAll();
}

bool UntilPress::Begin() {
    Selectable* clicked = Pointers::Selected();
    if (button && button == clicked && shown.IsEmpty()) return false;
    ClickedAnywhere();  // with two fingers something else may show
    button = clicked;
    return true;
}
